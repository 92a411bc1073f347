// Short messages that disappear after a moment. Each class of notices has a single object, which is reused, and a queue
// of messages. The template's last tween must end the message with onFinished="UINotice.EndPlay".
//
//   UIDefaultNotice::Play({"Battle_DragHint"});                         replaces the current message
//   UIDefaultNotice::Play(true, {"Account_Bag_Notice_LevelUp"});        waits until earlier messages have ended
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

    // Play a notice by the name of its class, for callers that can't include its header.
    static void Play(const std::string& name, const Message& message);
    static void PlayQueued(const std::string& name, Message message);
    // Plays messages that are still in the queue of a class although none of its messages is showing. That happens when
    // a notice was destroyed with its stage, or had to wait for a mask. Called by the interface in every frame.
    static void PlayWaiting();

    // Ends the current message and plays the next one in the queue.
    void EndPlay();

    UIDivisionCategory category() const override { return UIDivisionCategory::UINotice; }
    void OnDestroy() override;

protected:
    // What all messages of a class share.
    struct Kind {
        Ref<UINotice> notice; // created with the first message
        std::deque<Message> queue;
        bool isPlaying = false; // from the start of a message until it ends or the notice is destroyed
    };
    static Kind& KindOf(const std::string& name);

    // Puts the message into the notice. The notice's tweens restart afterwards.
    virtual void Initialize(const Message& message) = 0;
    virtual void OnEndPlay() {}
    // Moves the notice so that `board`, one of its children, lies in the screen's NoticePlace. Without a place, the
    // board returns to where the template has it.
    void AlignWithPlace(const SceneObject& board);

private:
    static std::map<std::string, Kind>& Kinds();
    static void PlayNext(const std::string& name, Kind& kind);

    std::vector<Ref<Tweener>> tween;
};

// The base class of a notice, with the notice's own class as T:
//
//   class UIDefaultNotice : public UINoticeOf<UIDefaultNotice> { CLASS(UIDefaultNotice, UINotice) … };
template <class T>
class UINoticeOf : public UINotice {
public:
    static void Play(const Message& message) { UINotice::Play(T::className, message); }
    static void Play(bool useQueue, Message message)
    {
        useQueue ? PlayQueued(T::className, std::move(message)) : Play(message);
    }
    static bool isPlaying() { return KindOf(T::className).isPlaying; }
    // Returns the notice's object, or `nullptr` before the first message.
    static T* i() { return static_cast<T*>(KindOf(T::className).notice.Get()); }
};

// Shows a text or a translated term, alone or with an icon: {text, atlas, sprite}.
class UIDefaultNotice : public UINoticeOf<UIDefaultNotice> {
    CLASS(UIDefaultNotice, UINotice)
    FIELDS_OF(Super, message, icon)

    Ref<Label> message;
    Ref<Sprite> icon;

    void OnWake() override;
    void OnUpdate() override { MoveToPlace(); }

protected:
    void Initialize(const Message& text) override;

private:
    struct Exit {
        Ref<Tweener> tween;
        float delay; // as the template sets it
    };
    void MoveToPlace(); // moves to the screen's NoticePlace

    std::vector<Exit> exits; // the tweens of the notice's own object, which end the message

    // Position and size that the template gives to the strip with the text.
    Vector3 ownPosition;
    Vector2 ownSize;
};
