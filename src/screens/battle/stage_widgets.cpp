/*
 * Fills in a sign with a stage's title, place and progress, and a display of the price of entering
 * a stage. Play() adds the sign to the HUD and initializes it; after that, each phase that is
 * entered starts a coroutine that moves the slider to the new share. The slider and the fading for
 * bosses both wait while sliderIsWaiting is set, until the animator's handler clears it. The fee
 * is independent of the sign and is set up by a single call.
 */
#include "screens/battle/stage_widgets.h"

#include "account/asset.h"
#include "core/format.h"
#include "data/resource_cache.h"
#include "engine/game_time.h"
#include "events/events.h"
#include "stages/phase.h"
#include "stages/stage.h"
#include "ui/ui.h"
#include "units/unit.h"

#include <algorithm>
#include <cstdlib>

DEFINE_CLASS(UIStageIndexSign)
DEFINE_CLASS(UIStageIndexSignAnimator)

// --- the sign

void UIStageIndexSign::Play(const Phase& phase)
{
    const auto* original = UI::i ? ResourceCache::LoadUI<SceneObject>({"HUDs", className}) : nullptr;
    if (original && UI::i->signContainer)
        AddChild(*UI::i->signContainer, *original).Get<UIStageIndexSign>()->Initialize(phase);
}

static float ShareOfWaves(const Phase& phase)
{
    // idx counts from 0, so the second of four phases gives 0.5. The lower bound of 1 prevents a
    // division by zero when the list is empty.
    return (phase.idx + 1) / static_cast<float>(std::max<std::size_t>(phase.stage->reference->enemy.phase.size(), 1));
}

void UIStageIndexSign::Initialize(const Phase& phase)
{
    if (counter) counter->text = phase.stage->displayTitle();
    if (location) location->text = phase.stage->locationName();
    if (slider) slider->fill = 0;
    // Must be set before FillTo(), because the coroutine started there checks it at once.
    sliderIsWaiting = !sliderInitializeImmediately;
    FillTo(ShareOfWaves(phase));
    ListenFor(Events::PhaseEnter, [this](const Phase& entered) { FillTo(ShareOfWaves(entered)); });
    Trigger::Register(*this);
}

void UIStageIndexSign::OnUpdate()
{
    const bool hasBoss = std::ranges::any_of(Unit::activeList, [](const Unit* unit) {
        return !unit->isConsumed && !unit->isCore() && unit->attribute.rank() == UnitRankName::Boss;
    });
    // Alpha changes by 3 per second, so a full fade takes a third of a second.
    const float change = GameTime::delta * (hasBoss ? -3.0f : 3.0f);
    if (plate && !sliderIsWaiting) plate->alpha = std::clamp(plate->alpha + change, 0.0f, 1.0f);
}

void UIStageIndexSign::OnDisable()
{
    Trigger::Unregister(*this);
}

void UIStageIndexSign::FillTo(float value)
{
    // Starts from what the slider shows now, so that a phase entered in the middle of an animation
    // causes no jump.
    if (slider) sliderLastValue = slider->fill;
    sliderNextValue = value;
    StartCoroutine(Fill(++lastStep));
}

Coroutine UIStageIndexSign::Fill(int step)
{
    while (sliderIsWaiting) co_await NextFrame();
    // A later FillTo() raises lastStep, which ends this loop, so two coroutines never pull the
    // slider in different directions.
    for (float progress = 0; progress < 1 && step == lastStep;) {
        // With a duration of 0.5 and a frame of 0.1 seconds, progress grows by 0.2. The cap makes
        // the last step end at the target, and the lower bound allows a duration of 0.
        progress = std::min(progress + GameTime::delta / std::max(sliderAnimationDuration, 0.001f), 1.f);
        if (slider) slider->fill = sliderLastValue + (sliderNextValue - sliderLastValue) * progress;
        co_await NextFrame();
    }
}

void UIStageIndexSignAnimator::OnEnterComplete()
{
    if (auto* sign = object().GetAbove<UIStageIndexSign>()) sign->sliderIsWaiting = false;
}

// --- the fee

bool UIStageEntryFee::Initialize(const StageReference* stage)
{
    const bool isFree = !stage || stage->ticket.amount == 0, canPay = isFree || stage->ticket.IsConsumable();
    if (feeObject) feeObject->SetActive(!isFree);
    if (finger) finger->SetActive(canPay);
    if (const auto* plate = button ? button->object().Get<Sprite>() : nullptr) {
        // Remembered once, before this code first turns the button grey, so that a later call can
        // restore it.
        if (look.empty()) look = plate->sprite;
        button->SetNormalSprite(canPay ? look : UI::SPRITE_FORMAT_BUTTON_OFF);
    }
    if (isFree) return true;
    const Asset* asset = AssetExtension::ToAssetEntity(stage->ticket.model);
    if (asset && feeIcon) feeIcon->Show(asset->favicon().atlasName, asset->favicon().spriteName);
    if (feeLabel) feeLabel->text = FormatText("{0:N0}", std::abs(stage->ticket.amount));
    return canPay;
}
