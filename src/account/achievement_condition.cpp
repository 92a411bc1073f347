/*
 * Turns the condition text of a table row into an event name, a check and, for some kinds, a
 * count. The constructor calls Read(), which parses the parameters once and stores them in the
 * functions that it passes to SetStep() or SetCount(). The achievement listens for the event and
 * calls CheckValidity() when it is reported; many checks read the event's value, so they mean
 * something only at that moment. The progress functions use the count instead and can be called at
 * other times.
 */
#include "account/account.h"
#include "account/achievement.h"
#include "account/asset.h"
#include "core/query_parameter.h"
#include "engine/log.h"
#include "events/events.h"
#include "stages/context.h"
#include "stages/stage.h"
#include "units/unit.h"

#include <algorithm>

AchievementCondition::AchievementCondition(const Achievement& achievement, const QueryData& text)
    : achievement(achievement)
{
    // Read() may throw, so start with a check that can be called and fails. Each case reads its
    // parameters before it sets the event, so after an error the event name is still empty and the
    // achievement listens for no condition.
    SetStep("", [] { return false; });
    try {
        Read(text);
    } catch (const std::exception& error) {
        Log::Error(FormatText(Achievement::LOG_FORMAT_INVALID_CONDITION_NAME,
                              text.app + " (" + achievement.MID() + ": " + error.what() + ")"));
    }
}

void AchievementCondition::SetStep(std::string event, std::function<bool()> check)
{
    eventName = std::move(event);
    CheckValidity = std::move(check);
}

void AchievementCondition::SetCount(std::string event, std::int64_t target, std::function<std::int64_t()> current)
{
    eventName = std::move(event);
    CheckValidity = [target, current] { return current() >= target; };
    // The check compares the full amount, but the progress stops at the target: 700 of 500 is
    // shown as 500 of 500.
    count = [target, current] { return Progress{std::min(current(), target), target}; };
}

namespace {
bool CheckBagSize(ContextName context, int bagSize)
{
    const Stage* stage = Stage::current();
    return stage && stage->context->model() == context && Account::i->bagSize() >= bagSize;
}

// The parameters of the RankedUnit conditions. Their event, such as UnitEnter, has to be about a unit of this faction
// and rank on this stage.
struct RankedUnit {
    ContextName context;
    int stage;
    UnitFactionName faction;
    UnitRankName rank;

    // Parsing happens when the row is read, so a bad parameter is logged by the condition's
    // constructor and doesn't surface during a fight.
    explicit RankedUnit(const QueryData& text)
        : context(Parameter<ContextName>(text, "context")), stage(Parameter<int>(text, "stage")),
          faction(Parameter<UnitFactionName>(text, "faction")), rank(Parameter<UnitRankName>(text, "rank"))
    {}

    bool Matches(const Unit* unit) const
    {
        const Stage* current = Stage::current();
        return current && !current->isConcluded() && current->context->stageModel() == context &&
               current->idx == stage && unit && unit->attribute.faction() == faction && unit->attribute.rank() == rank;
    }
};
}

void AchievementCondition::Read(const QueryData& text)
{
    using Type = AchievementConditionType;
    const Type type = StringAndGenericTypeExchangeExtension::ToType<Type>(text.app);

    const auto setRankedUnit = [&](const BusEvent<Ref<Unit>>& event) {
        SetStep(event, [wanted = RankedUnit(text), event] { return wanted.Matches(event.Value()); });
    };
    const auto setAsset = [&](const BusEvent<Ref<Asset>>& event, const char* fieldName,
                              std::int64_t (Asset::*amount)() const) {
        const auto model = Parameter<std::string>(text, "model");
        SetCount(event, Parameter<int>(text, "amount"), [model, amount]() -> std::int64_t {
            const Asset* asset = AssetExtension::ToAssetEntity(model);
            return asset ? (asset->*amount)() : 0;
        });
        // SetCount() has just stored the check of the amount; isEnough keeps a copy of it before
        // it is replaced. The new check also asks which asset is changing. With model=Currency_001
        // and amount=500, a change of another asset completes nothing, even if the player holds
        // 600 of Currency_001.
        CheckValidity = [isEnough = CheckValidity, model, event, fieldName] {
            const Asset* changing = Trigger::Required(event.fields.first, fieldName);
            return changing && changing->model() == model && isEnough();
        };
    };
    // The counter is read through Account::i at each call, so the account must exist when the
    // condition is checked or its progress is shown, but not yet when the row is read.
    const auto setCounter = [&](const BusEvent<>& event, int (Account::*counter)() const) {
        SetCount(event, Parameter<int>(text, "amount"), [counter] { return (Account::i->*counter)(); });
    };

    // A new kind needs a case here. Without one it keeps the empty event name and is never
    // checked.
    switch (type) {
    case Type::ContextEnter:
        SetStep(Events::StageEnter, [context = Parameter<ContextName>(text, "context")] {
            const Stage* stage = Events::StageEnter.Value();
            return stage && stage->context->model() == context;
        });
        break;
    case Type::StageEnter:
        SetStep(Events::StageEnter,
                [context = Parameter<ContextName>(text, "context"), idx = Parameter<int>(text, "stage")] {
                    const Stage* stage = Events::StageEnter.Value();
                    return stage && stage->context->stageModel() == context && stage->idx == idx;
                });
        break;
    case Type::StageClear: {
        mode = Parameter<ContextName>(text, "context");
        const auto quality = Parameter<StageQuality>(text, "quality");
        const int idx = Parameter<int>(text, "stage");
        // Only a victory on exactly this stage and quality counts here. Victories from before the
        // achievement existed are left to CatchUp(), which uses the count below.
        SetStep(Events::StageWin, [this, quality, idx] {
            const Stage* stage = Events::StageWin.Value();
            return stage && stage->context->stageModel() == mode && stage->quality() == quality && stage->idx == idx;
        });
        count = [this, quality, idx]() -> Progress {
            const Context* context = ContextExtension::ToContext(mode);
            if (!context) return {0, idx};
            const StageQuality best = context->stageControl.maxStageQuality();
            // Relies on StageQuality being declared in ascending order. For stage 3 at Normal: a
            // best quality above Normal gives 3 of 3, one below gives 0 of 3, and Normal itself
            // gives the best stage, such as 5 of 3. CatchUp() accepts such a surplus.
            return {best > quality ? idx : best < quality ? 0 : context->stageControl.maxStageIdx(), idx};
        };
        break;
    }
    case Type::BagSizeOnStageEnter:
    case Type::BagSizeOnChestLoot:
        // The explicit string gives both branches one type, whatever the types of the two events
        // are.
        SetStep(type == Type::BagSizeOnStageEnter ? std::string(Events::StageEnter) : Events::ChestLoot,
                [context = Parameter<ContextName>(text, "context"), bagSize = Parameter<int>(text, "bagSize")] {
                    return CheckBagSize(context, bagSize);
                });
        break;
    case Type::RankedUnitActivate: setRankedUnit(Events::UnitActivate); break;
    case Type::RankedUnitEnter: setRankedUnit(Events::UnitEnter); break;
    case Type::RankedUnitFade:
        // Has to run first: the check that it stores is copied into isRanked and then narrowed to
        // units whose isCounted is still false.
        setRankedUnit(Events::UnitFade);
        // UnitFade is reported again with each hit on a defeated unit.
        CheckValidity = [isRanked = CheckValidity] {
            const Unit* unit = Events::UnitFade.Value();
            return unit && !unit->isCounted && isRanked();
        };
        break;
    case Type::RankedUnitDissolve: setRankedUnit(Events::UnitDissolve); break;
    case Type::CreateUnitList: SetStep(Events::UnitListCreate, [] { return true; }); break;
    case Type::AssetAmount:
        setAsset(Events::AssetCurrentAmountChange, "currentAmountChangingAsset", &Asset::currentAmount);
        break;
    case Type::AssetTotalAmount:
        setAsset(Events::AssetTotalAmountChange, "totalAmountChangingAsset", &Asset::totalAmount);
        break;
    case Type::ApplyCoupon:
        SetStep(Events::ApplyCoupon,
                [key = Parameter<std::string>(text, "key")] { return Events::ApplyCoupon.Value() == key; });
        break;
    case Type::MapSpotFocus: SetStep(Events::MapSpotFocus, [] { return true; }); break;
    case Type::NpcEnter:
        SetStep(Events::NpcEnter, [unitModel = Parameter<std::string>(text, "unitModel")] {
            return Events::NpcEnter.Value() == unitModel;
        });
        break;
    case Type::StageEnterAfterScenarioClear:
        // The stage and quality describe the player's best scenario result, not the stage being
        // entered. They must match exactly: with stage=3, a player whose best is stage 4 no longer
        // qualifies.
        SetStep(Events::StageEnter, [context = Parameter<ContextName>(text, "context"),
                                     quality = Parameter<StageQuality>(text, "quality"),
                                     idx = Parameter<int>(text, "stage")] {
            const Stage* stage = Events::StageEnter.Value();
            return stage && stage->context->stageModel() == context &&
                   Account::i->GetScenarioMaxStageQuality() == quality && Account::i->GetScenarioMaxStageIndex() == idx;
        });
        break;
    case Type::ItemPurchaseCount: setCounter(Events::ItemPurchaseCountUpdateDone, &Account::itemPurchaseCount); break;
    case Type::ItemCraftCount: setCounter(Events::ItemCraftCountUpdateDone, &Account::itemCraftCount); break;
    case Type::ItemSalvageCount: setCounter(Events::ItemSalvageCountUpdateDone, &Account::itemSalvageCount); break;
    case Type::UnitSummonCount: setCounter(Events::UnitSummonCountUpdateDone, &Account::unitSummonCount); break;
    case Type::UnitCraftCount: setCounter(Events::UnitCraftCountUpdateDone, &Account::unitCraftCount); break;
    case Type::UnitSalvageCount: setCounter(Events::UnitSalvageCountUpdateDone, &Account::unitSalvageCount); break;
    case Type::WindowOpen:
        SetStep(Events::WindowOpen, [name = Parameter<std::string>(text, "name")] {
            const SceneObject* window = Events::WindowOpen.Value();
            return window && window->name == name;
        });
        break;
    }
}

AchievementCondition::Progress AchievementCondition::GetProgress() const
{
    Progress progress = count ? count() : Progress();
    // A completed achievement stays full even if the amount falls later: after 500 of 500 is
    // reached and 300 spent, it still shows 500. It also cuts 5 of 3 down to 3 of 3.
    if (achievement.isComplete()) progress.current = progress.target;
    return progress;
}

float AchievementCondition::GetProgressValue() const
{
    const Progress progress = GetProgress();
    if (progress.target == 0) return 1; // nothing to do, so it's done
    // Both numbers are converted first, since an integer division would turn 3 of 5 into 0 instead
    // of 0.6.
    return static_cast<float>(progress.current) / static_cast<float>(progress.target);
}

std::string AchievementCondition::GetProgressText() const
{
    const Progress progress = GetProgress();
    return FormatText("{0:N0} / {1:N0}", progress.current, progress.target);
}
