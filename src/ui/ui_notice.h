// Short messages that show for a moment. Each kind of notice has one object, used again and again, and one
// queue of messages. The template's last tween ends the message: onFinished="UINotice.EndPlay".
//
//   UIDefaultNotice::Play({Translation::Get("Mail_Sent")});              at once, in place of one that shows
//   UIDefaultNotice::Play(true, {Translation::Get("Unit_LevelUp")});     after those that show or wait
#pragma once

#include "platform/widgets/label.h"
#include "platform/widgets/sprite.h"
#include "platform/widgets/tween.h"
#include "ui/ui_division.h"

#include <deque>
#include <string>
#include <vector>

class UINotice : public UIDivision {
    CLASS(UINotice, UIDivision)
    HANDLERS(EndPlay)

    using Message = std::vector<std::string>;

    // By the name of its class, for who knows no more of it.
    static void Play(const std::string& name, const Message& message);
    static void PlayQueued(const std::string& name, Message message);

    // Hides the notice, and plays the next message that waits.
    void EndPlay();

    UIDivisionCategory category() const override { return UIDivisionCategory::UINotice; }
    void OnDestroy() override;

protected:
    // What all notices of one kind share.
    struct Kind {
        Ref<UINotice> notice; // made when first played
        std::deque<Message> queue;
        // From a message's beginning to its end. A notice destroyed in between leaves it true: what waits
        // goes on waiting until the next message has ended.
        bool isPlaying = false;
    };
    static Kind& KindOf(const std::string& name);

    // Shows the message.
    virtual void Initialize(const Message& message) = 0;
    virtual void OnEndPlay() {}

private:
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

protected:
    void Initialize(const Message& text) override;
};
