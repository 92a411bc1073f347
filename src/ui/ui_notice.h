// Short messages that show for a moment. Each kind of notice has one object, used again and again, and one
// queue of messages. The template's last tween ends the message: onFinished="UINotice.EndPlay".
//
//   UIDefaultNotice::Play({"Battle_DragHint"});                         at once, in place of one that shows
//   UIDefaultNotice::Play(true, {"Account_Bag_Notice_LevelUp"});        after those that show or wait
#pragma once

#include "engine/widgets/label.h"
#include "engine/widgets/sprite.h"
#include "engine/widgets/tween.h"
#include "ui/ui_division.h"

#include <deque>
#include <map>
#include <string>
#include <vector>

class UINotice : public UIDivision {
    CLASS(UINotice, UIDivision)
    HANDLERS(EndPlay)

    using Message = std::vector<std::string>;

    // By the name of its class, for who knows no more of it.
    static void Play(const std::string& name, const Message& message);
    static void PlayQueued(const std::string& name, Message message);
    // What waits though nothing shows, behind a message that went with its stage or until a mask has gone. The
    // interface calls it every frame.
    static void PlayWaiting();

    // Hides the notice, and plays the next message that waits.
    void EndPlay();

    UIDivisionCategory category() const override { return UIDivisionCategory::UINotice; }
    void OnDestroy() override;

protected:
    // What all notices of one kind share.
    struct Kind {
        Ref<UINotice> notice; // made when first played
        std::deque<Message> queue;
        bool isPlaying = false; // from a message's beginning to its end, or that of the notice
    };
    static Kind& KindOf(const std::string& name);

    // Shows the message.
    virtual void Initialize(const Message& message) = 0;
    virtual void OnEndPlay() {}

private:
    static std::map<std::string, Kind>& Kinds();
    static void PlayNext(const std::string& name, Kind& kind);

    std::vector<Ref<Tweener>> tween;
};

// class UIDefaultNotice : public UINoticeOf<UIDefaultNotice> { CLASS(UIDefaultNotice, UINotice) … };
template <class T>
class UINoticeOf : public UINotice {
public:
    static void Play(const Message& message) { UINotice::Play(T::className, message); }
    static void Play(bool useQueue, Message message)
    {
        useQueue ? PlayQueued(T::className, std::move(message)) : Play(message);
    }
    static bool isPlaying() { return KindOf(T::className).isPlaying; }
    // The one object; none before the first message.
    static T* i() { return static_cast<T*>(KindOf(T::className).notice.Get()); }
};

// A line of text or a term of the translations, alone or with an icon: {text, atlas, sprite}.
class UIDefaultNotice : public UINoticeOf<UIDefaultNotice> {
    CLASS(UIDefaultNotice, UINotice)
    FIELDS_OF(Super, message, icon)

    Ref<Label> message;
    Ref<Sprite> icon;

    void OnUpdate() override { TakePlace(); }

protected:
    void Initialize(const Message& text) override;

private:
    void TakePlace(); // that of the screen (notice_place.h)

    Vector3 ownPosition;
    Vector2 ownSize; // of the message's line as its template has it
};
