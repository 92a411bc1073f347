#include "ui/ui_notice.h"

#include "common/translation.h"
#include "core/format.h"
#include "data/resource_cache.h"
#include "platform/log.h"
#include "ui/ui.h"

#include <map>

DEFINE_CLASS(UINotice)
DEFINE_CLASS(UIDefaultNotice)

UINotice::Kind& UINotice::KindOf(const std::string& name)
{
    static std::map<std::string, Kind> kinds;
    return kinds[name];
}

void UINotice::PlayQueued(const std::string& name, Message message)
{
    Kind& kind = KindOf(name);
    kind.isPlaying ? kind.queue.push_back(std::move(message)) : Play(name, message);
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
    for (const Ref<Tweener>& tweener : notice.tween)
        if (tweener) {
            tweener->ToBeginning();
            tweener->PlayForward();
        }
}

void UINotice::EndPlay()
{
    object().SetActive(false);
    OnEndPlay();
    const std::string name(Class().name);
    Kind& all = KindOf(name);
    all.isPlaying = false;
    if (all.queue.empty()) return;
    const Message next = std::move(all.queue.front());
    all.queue.pop_front();
    Play(name, next);
}

void UINotice::OnDestroy()
{
    Super::OnDestroy();
    Kind& all = KindOf(std::string(Class().name));
    if (all.notice == this) all.notice = nullptr;
}

void UIDefaultNotice::Initialize(const Message& text)
{
    const bool hasIcon = text.size() >= 3;
    icon->object().SetActive(hasIcon);
    const std::string line = text.empty() ? "" : Translation::Again(Translation::Get(text[0]));
    message->text = hasIcon ? " " + line : line;
    if (!hasIcon) return;
    icon->atlas = text[1];
    icon->sprite = text[2];
    const Vector2 size = icon->NaturalSize();
    if (size.x > 0) icon->SetSize(size);
}
