/*
 * Keeps labels with an asset's amount, limit or restock time up to date, and decides which bar of
 * counters is visible. Enabling a label looks up its asset by SID and draws it; disabling drops
 * the asset, so an event that arrives in between changes nothing. Subclasses supply the text, may
 * replace the colour, and choose the events that lead to Refresh. The bars share one static list,
 * in the order in which they woke.
 */
#include "screens/parts/asset_counters.h"

#include "account/account.h"
#include "account/asset.h"
#include "common/ui_settings.h"
#include "core/format.h"
#include "engine/text_markup.h"
#include "events/events.h"

#include <algorithm>

DEFINE_CLASS(UIAssetLabel)
DEFINE_CLASS(UIAssetCounter)
DEFINE_CLASS(UIStageTicketCounter)
DEFINE_CLASS(UIAssetRestockCounter)
DEFINE_CLASS(UIAssetCounterBar)

void UIAssetLabel::Initialize(const std::string& identifier)
{
    SID = identifier;
    label = object().Get<Label>();
    asset = AssetExtension::ToAssetEntity(SID);
    if (!asset) return;
    Refresh();
}

void UIAssetLabel::OnDisableSubRoutine()
{
    asset = nullptr;
}

void UIAssetLabel::Refresh()
{
    // Also protects text and color, which use the asset without a check of their own.
    if (!label || !asset) return;
    label->text = text();
    label->color = color();
}

Color UIAssetLabel::color() const
{
    return ParseColor(asset->reference->translation.color).value_or(Color{1, 1, 1, 1});
}

bool UIAssetLabel::isOwn(const Asset* changed) const
{
    // Compares SIDs; the answer is false while the label is disabled, since it then has no asset.
    return changed && asset && changed->SID() == asset->SID();
}

void UIAssetCounter::OnStartSubRoutine()
{
    Listen(Events::AssetCurrentAmountChange,
           {.validator = Bind<&UIAssetCounter::IsAssetMatched>(this), .confirm = Bind<&UIAssetCounter::Refresh>(this)});
    Listen(Events::OnLanguageChanged, {.confirm = Bind<&UIAssetCounter::Refresh>(this)});
}

bool UIAssetCounter::IsAssetMatched()
{
    return isOwn(Trigger::Required(&TriggerBlackboard::currentAmountChangingAsset, "currentAmountChangingAsset"));
}

std::string UIAssetCounter::text() const
{
    const std::string amount = ToText(asset->currentAmount(), asset->format());
    return viewMaxAmount ? amount + "/" + ToText(asset->reference->range.to, asset->format()) : amount;
}

UIStageTicketCounter::UIStageTicketCounter()
{
    // Set in the constructor because enabling looks up the asset by SID.
    SID = Asset::stageTicket;
}

void UIStageTicketCounter::OnStartSubRoutine()
{
    Super::OnStartSubRoutine();
    // Raising the limit changes the text even when the number of tickets stays the same, so it
    // needs a listener of its own.
    Listen(Events::AccountStageTicketMaxLevelUpDone, {.confirm = Bind<&UIStageTicketCounter::Refresh>(this)});
}

std::string UIStageTicketCounter::text() const
{
    return Account::i->stageTicketMaxSizeCounterLabel();
}

Color UIStageTicketCounter::color() const
{
    const UISettings::ColorPalette& palette = UISettings::i->color;
    return Account::i->stageTicketMaxExceed() ? palette.counterMax : palette.counterNormal;
}

void UIAssetRestockCounter::OnStartSubRoutine()
{
    Listen(Events::AssetRestockTimerChange, {.validator = Bind<&UIAssetRestockCounter::IsAssetMatched>(this),
                                             .confirm = Bind<&UIAssetRestockCounter::Refresh>(this)});
}

bool UIAssetRestockCounter::IsAssetMatched()
{
    return isOwn(Trigger::Required(&TriggerBlackboard::currentRestockAsset, "currentRestockAsset"));
}

std::string UIAssetRestockCounter::text() const
{
    if (AssetExtension::CheckIsMax(*asset)) return {};
    // The portion may already be due; the lower bound keeps negative numbers out of the label.
    const std::int64_t left = std::max<std::int64_t>(asset->secondsUntilFreeAsset(), 0);
    // For example, 5025 seconds left give 01:23:45.
    return FormatText("{0:D2}:{1:D2}:{2:D2}", left / 3600 % 24, left / 60 % 60, left % 60);
}

void UIAssetCounterBar::OnWake()
{
    // Joins the list before Activate, so that bars which wake later can find this one and hide it.
    barList.push_back(this);
    Activate();
}

void UIAssetCounterBar::Activate()
{
    for (UIAssetCounterBar* bar : barList)
        if (bar != this) bar->DeActivate();
    isActivated = true;
    object().SetActive(true);
}

void UIAssetCounterBar::DeActivate()
{
    isActivated = false;
    object().SetActive(false);
}

void UIAssetCounterBar::OnDestroy()
{
    // Leaves the list first, so that back() can't return the bar being destroyed. If this bar was
    // hidden, the visible one stays as it is.
    std::erase(barList, this);
    if (isActivated && !barList.empty()) barList.back()->Activate();
}
