/*
 * Fills the panel for one stage and starts that stage when the player presses the button.
 * Refresh() stores the stage and draws everything about it. ShowTickets() and the buttons for
 * playing and for tickets work with the stored stage and do nothing until there is one.
 * FindEnemies(), FindBoss() and ShowRewards() are static and take the stage as a parameter, so the
 * map's spots and the rows of the nests can use them without a panel.
 */
#include "screens/lobby/ui_map_stage_info.h"

#include "account/asset.h"
#include "common/platform_services.h"
#include "common/rank_colors.h"
#include "common/translation.h"
#include "core/format.h"
#include "engine/text_markup.h"
#include "engine/widgets/arrange.h"
#include "screens/lobby/ui_lobby_context.h"
#include "screens/parts/deal.h"
#include "screens/parts/ui_asset_icon.h"
#include "stages/stage.h"
#include "stages/stage_bonuses.h"
#include "stages/stage_table.h"
#include "ui/ui.h"
#include "ui/ui_mask.h"
#include "ui/ui_notice.h"
#include "units/mob_tables.h"
#include "units/unit_table.h"

#include <algorithm>
#include <set>

DEFINE_CLASS(UIMapWindow_StageInfo)
DEFINE_CLASS(UIMapWindow_StageInfo_EnemyInfo)

std::vector<const UnitReference*> UIMapWindow_StageInfo::FindEnemies(const StageReference& stage)
{
    // Collects the core first, then the mobs of each rank that the waves name. A stage without a
    // mob group has at most its core.
    std::vector<const UnitReference*> enemies;
    if (const UnitReference* core = UnitTable::Find(stage.enemy.core)) enemies.push_back(core);
    const MobGroupReference* group =
        MobGroupTable::i->FindReference([&](const MobGroupReference& row) { return row.model == stage.enemy.model; });
    if (!group) return enemies;
    // A set, because several waves can name the same rank.
    std::set<UnitRankName> ranks;
    for (const auto& wave : stage.enemy.phase)
        for (const QueryData& query : wave)
            for (const auto& clause : query.clauseData)
                if (const auto rank = EnumFromName<UnitRankName>(clause.key)) ranks.insert(*rank);
    for (const UnitRankName rank : ranks)
        for (const std::string& model : group->rankedMIDs(rank)) {
            const UnitReference* unit = UnitTable::Find(model);
            // The same unit can stand under several ranks or be the core as well, but it gets only
            // one picture.
            if (unit && std::ranges::find(enemies, unit) == enemies.end()) enemies.push_back(unit);
        }
    // Sorts downwards by order, and by rank where the orders are equal. The stable sort leaves the
    // core before mobs that are equal in both.
    std::ranges::stable_sort(enemies, std::greater(),
                             [](const UnitReference* unit) { return std::pair(unit->order, unit->attribute.rank()); });
    return enemies;
}

const UnitReference* UIMapWindow_StageInfo::FindBoss(const StageReference& stage)
{
    const auto enemies = FindEnemies(stage);
    // The list is sorted already, so with several bosses this finds the one with the highest
    // order.
    const auto boss = std::ranges::find(enemies, UnitRankName::Boss,
                                        [](const UnitReference* unit) { return unit->attribute.rank(); });
    return boss == enemies.end() ? nullptr : *boss;
}

void UIMapWindow_StageInfo::Refresh(const StageReference& shown)
{
    stage = &shown;
    if (stageTitle) stageTitle->text = shown.GetDisplayTitle();
    if (stageLocation) {
        stageLocation->text = shown.GetLocationName();
        // The boss of a siege is the nest, which the location names already.
        if (const UnitReference* boss = shown.isSiege() ? nullptr : FindBoss(shown); boss && boss->figure())
            stageLocation->text +=
                FormatText(" · [{0}]{1}[-]", ToColorCode(ColorExtensionMethods::ToColorData(UnitRankName::Boss).main),
                           Translation::Get("Map_Boss", Translation::Get(boss->figure()->translation.title)));
    }
    if (stageDescription)
        stageDescription->text = Translation::Get(shown.translation.description) +
                                 (shown.isSiege() ? "\n" + Translation::Get("Nest_Lifeless") : "");
    if (playLabel) playLabel->text = Translation::Get(shown.isSiege() ? "Map_PlaySiege" : "Map_Play");
    const auto enemies = FindEnemies(shown);
    // If the first list has 5 pictures, 5 enemies still use it and 6 enemies switch to the second
    // list. Enemies beyond the size of the second list are not shown.
    const auto& chosen = enemies.size() > enemyInfoList.size() ? crowdInfoList : enemyInfoList;
    // Goes through both lists, because the panel is used again for other stages and pictures from
    // the last one may still be visible in either.
    for (const auto* list : {&enemyInfoList, &crowdInfoList})
        for (std::size_t i = 0; i < list->size(); ++i) {
            const bool isShown = list == &chosen && i < enemies.size();
            (*list)[i]->object().SetActive(isShown);
            if (isShown) (*list)[i]->Initialize(*enemies[i]);
        }
    if (levelLabel) levelLabel->text = FormatText("Lv. {0}", shown.difficulty);
    ShowRewards(shown, rewardViewList);
    if (rewardFactorLabel) {
        const int factor = ClearBonusChestTable::FactorOf(shown);
        rewardFactorLabel->text = factor > 1 ? Translation::Get("Map_FirstVictory_FORMAT", factor) : "";
    }
    ShowTickets();
    // The numbers of visible enemies and rewards may have changed.
    for (Grid* grid : object().GetAllBelow<Grid>(true)) grid->Reposition();
}

void UIMapWindow_StageInfo_EnemyInfo::Initialize(const UnitReference& enemy)
{
    const auto* figure = enemy.figure();
    if (figure && sprite) sprite->Show(figure->icon.atlas, figure->icon.small);
    if (figure && modelLabel) {
        modelLabel->text = Translation::Get(figure->translation.title);
        // The colour shows the rank, because a boss can have the same name as the enemies around it.
        modelLabel->color = ColorExtensionMethods::ToColorData(enemy.attribute.rank()).main;
    }
}

void UIMapWindow_StageInfo::ShowRewards(const StageReference& stage, const std::vector<Ref<SceneObject>>& frames)
{
    const ClearBonusChestReference* chest = ClearBonusChestTable::Find(stage.context, stage.quality, stage.idx);
    for (std::size_t i = 0; i < frames.size(); ++i) {
        // A frame stays hidden if the stage has no chest, if the chest has fewer rewards than
        // there are frames, or if the reward has no model.
        const bool isOffered = chest && i < chest->reward.size() && !chest->reward[i].model.empty();
        frames[i]->SetActive(isOffered);
        if (isOffered) UIAssetDetailButton::Show(*frames[i], chest->reward[i].model);
    }
}

void UIMapWindow_StageInfo::ShowTickets()
{
    // The windows pass this method to FollowAssets(), so it can be called before Refresh() has
    // stored a stage.
    if (!stage) return;
    const bool hasTicket = stage->ticket.IsConsumable();
    feeUI.Initialize(stage);
    if (ticketInfo) ticketInfo->SetActive(hasTicket);
    if (noTicketInfo) noTicketInfo->SetActive(!hasTicket);
}

void UIMapWindow_StageInfo::OnClick_MoreTicketsButton()
{
    if (stage) UIAssetDetailButton::Open(stage->ticket.model);
}

void UIMapWindow_StageInfo::OnClick_PlayStageButton()
{
    if (!stage || UIMask::isRunning) return;
    // In a battle, the bag's links to more gold lead to the map. So ask before the player loses that battle.
    if (Stage::isFighting()) return void(UI::OpenUI("Confirms", "UITownPortalConfirm"));
    if (UILobbyContext::IsScenarioDeckEmpty()) return UIDefaultNotice::Play({"Error_EmptyDeck"});
    // The ticket is required here but consumed only after Translate() has succeeded, so a refused
    // change of stage costs the player nothing.
    if (!RequireDeal({.fees = {stage->ticket}})) return;
    if (!Stage::Translate(stage->context, stage->quality, stage->idx)) return;
    RequirementExtension::Consume(stage->ticket);
    PlatformServices::ShowBanner(0);
}

void UIMapWindow_StageInfo::OnClick_CloseStageInfoButton()
{
    object().SetActive(false);
}
