/*
 * Shows messages through one reusable object for each class of notice. Kinds maps the class name
 * to that object, its queue and its playing state. Play shows a message at once, while PlayQueued
 * stores it if it has to wait. The queue moves on through EndPlay, or through PlayWaiting when no
 * message is showing that could end. UIDefaultNotice fills in the text and icon, stretches its
 * exit delays to the reading time and follows its NoticePlace.
 */
#include "ui/ui_notice.h"

#include "common/translation.h"
#include "core/format.h"
#include "core/mask_state.h"
#include "engine/log.h"
#include "ui/notice_place.h"
#include "ui/ui.h"

#include <algorithm>

DEFINE_CLASS(UINotice)
DEFINE_CLASS(UIDefaultNotice)

std::map<std::string, UINotice::Kind>& UINotice::Kinds()
{
    // References into a std::map stay valid when entries are added, so a Kind& survives further
    // calls of KindOf.
    static std::map<std::string, Kind> kinds;
    return kinds;
}

UINotice::Kind& UINotice::KindOf(const std::string& name)
{
    // A new name gets an entry that is idle, with no object and an empty queue.
    return Kinds()[name];
}

void UINotice::PlayQueued(const std::string& name, Message message)
{
    Kind& kind = KindOf(name);
    // A queue with entries counts too, or the new message would overtake those that wait.
    if (kind.isPlaying || !kind.queue.empty() || MaskState::isRunning)
        kind.queue.push_back(std::move(message));
    else
        Play(name, message);
}

void UINotice::PlayWaiting()
{
    if (MaskState::isRunning) return;
    for (auto& [name, kind] : Kinds())
        if (!kind.isPlaying) PlayNext(name, kind);
}

void UINotice::PlayNext(const std::string& name, Kind& kind)
{
    if (kind.queue.empty()) return;
    const Message next = std::move(kind.queue.front());
    // Removed before it plays, so a message whose notice can't be opened is logged and dropped,
    // not tried again in every frame.
    kind.queue.pop_front();
    Play(name, next);
}

void UINotice::Play(const std::string& name, const Message& message)
{
    Kind& kind = KindOf(name);
    if (!kind.notice || kind.notice->object().isDying()) {
        SceneObject* opened = UI::OpenUI("Notices", name);
        kind.notice = opened ? opened->GetBelow<UINotice>() : nullptr;
        if (!kind.notice) {
            Log::Error(FormatText("Notice Not Found: {0}", name));
            return;
        }
        kind.notice->tween.clear();
        for (Tweener* tweener : opened->GetAllBelow<Tweener>()) kind.notice->tween.emplace_back(tweener);
    }
    kind.isPlaying = true;
    UINotice& notice = *kind.notice;
    notice.object().SetActive(true);
    notice.Initialize(message);
    // Must follow Initialize, which may change the delays that the tweens start with.
    for (const Ref<Tweener>& tweener : notice.tween)
        if (tweener) tweener->PlayFromBeginning();
}

void UINotice::EndPlay()
{
    // Hidden before the next message plays, because that message uses the same object and
    // activates it again.
    object().SetActive(false);
    OnEndPlay();
    const std::string name(Class().name);
    Kind& all = KindOf(name);
    all.isPlaying = false;
    PlayNext(name, all);
}

void UINotice::OnDestroy()
{
    Super::OnDestroy();
    Kind& all = KindOf(std::string(Class().name));
    // Play may already have replaced a dying notice, whose destruction must not clear the state of
    // its successor.
    if (all.notice != this) return;
    all.notice = nullptr;
    // The queue is kept, and PlayWaiting goes on with it.
    all.isPlaying = false;
}

void UINotice::AlignWithPlace(const SceneObject& board)
{
    const SceneObject* place = NoticePlace::Of(Class().name);
    // With the place at x = 300 and the board at x = 50 within the notice, the notice moves to
    // 250, which puts the board at 300.
    object().position = place ? UI::i->object().ToLocal(place->WorldPosition()) - board.position : Vector3{};
}

void UIDefaultNotice::OnWake()
{
    Super::OnWake();
    for (Tweener* tween : object().GetAllBelow<Tweener>())
        if (&tween->object() == &object()) exits.push_back({tween, tween->delay});
}

void UIDefaultNotice::MoveToPlace()
{
    constexpr float end = 56; // width of the line's round ends
    SceneObject& words = message->object();
    SceneObject& sign = icon->object();
    SceneObject& line = *words.Parent();
    // Saved once, before the first change below. A zero ownSize means that nothing has been saved
    // yet.
    if (ownSize == Vector2{}) ownPosition = line.position, ownSize = line.size;
    const SceneObject* place = NoticePlace::Of(Class().name);
    line.position = place ? UI::i->object().ToLocal(place->WorldPosition()) : ownPosition;
    line.size = place ? place->size : ownSize;

    // The icon is as high as the line allows, and the text begins after it.
    float begin = end, rest = end;
    if (sign.isActive() && sign.size.y > 0) {
        constexpr float gap = 20;
        const float scale = (line.size.y - gap) / sign.size.y, width = sign.size.x * scale;
        sign.scale = {scale, scale, 1};
        // For a line of 400 by 60 and an icon of 80 by 80, scale is 40 / 80 = 0.5, width is 40, x
        // is -200 + 20 + 20 = -160 and begin becomes 80.
        sign.position.x = -line.size.x / 2 + gap + width / 2;
        begin = gap + width + gap, rest = gap;
    }
    // In that example the text is 400 - 80 - 20 = 300 wide, centred at (80 - 20) / 2 = 30. Without
    // an icon both margins are 56 and the centre is 0.
    words.size = {line.size.x - begin - rest, line.size.y - 20};
    words.position.x = (begin - rest) / 2;
}

void UIDefaultNotice::Initialize(const Message& text)
{
    const bool hasIcon = text.size() >= 3;
    icon->object().SetActive(hasIcon);
    const std::string line = text.empty() ? "" : Translation::Retranslate(Translation::Get(text[0]));
    message->text = hasIcon ? " " + line : line;
    if (hasIcon) {
        icon->Show(text[1], text[2]);
        const Vector2 size = icon->NaturalSize();
        if (size.x > 0) icon->SetSize(size);
    }
    // A Chinese character has three bytes, and takes as long to read as three letters.
    constexpr float shortest = 2.2f, bytesPerSecond = 20;
    // A line of 60 bytes stays for 3 seconds. One of 30 bytes would get 1.5, so the minimum of 2.2
    // applies. A longer delay in the template still wins.
    const float stay = std::max(shortest, static_cast<float>(line.size()) / bytesPerSecond);
    for (const Exit& exit : exits)
        if (exit.tween) exit.tween->delay = std::max(exit.delay, stay);
    // Comes after the icon is set, because its activity and size determine the layout.
    MoveToPlace();
}
