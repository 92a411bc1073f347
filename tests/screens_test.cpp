// Draws each screen of resources/UI into pictures/, in both languages, and checks that its texts exist and fit, and
// that its buttons can be tapped. To look at one screen: ./test -R UISettingsWindow
#include "account/asset.h"
#include "app/ui_agreement_popup.h"
#include "common/translation.h"
#include "complaints.h"
#include "engine/input.h"
#include "engine/screen.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "engine/widgets/scroll_view.h"
#include "loaded_city.h"
#include "screens/lobby/rank_controller.h"
#include "screens/lobby/ui_account_window.h"
#include "screens/parts/asset_counters.h"
#include "screens/parts/ui_asset_detail_popup.h"
#include "screens/parts/ui_room_confirm.h"
#include "services/desktop_kits.h"
#include "services/rank_data_controller.h"
#include "ui/cutscenes/ui_dialog_cutscene.h"
#include "ui/ui.h"
#include "ui/ui_cancelable.h"
#include "ui/ui_default_confirm.h"
#include "ui/ui_hud_instance.h"
#include "ui/ui_notice.h"
#include "ui/widgets/new_mark.h"
#include "units/level_tables.h"

#include <gtest/gtest.h>

namespace {
std::vector<std::string> AllScreens()
{
    std::vector<std::string> paths;
    for (const std::string& path : Resources::List("UI"))
        if (!path.starts_with("UI/Parts/")) paths.push_back(path);
    return paths;
}

std::string NameOf(const std::string& path)
{
    return path.substr(path.rfind('/') + 1);
}

// Returns the gold that the most expensive level of a unit costs.
AssetRequirement HighestFee()
{
    AssetRequirement highest;
    for (const UnitLevelReference* row : UnitLevelTable::i->referenceList())
        for (const auto& [rarity, fees] : row->requirement)
            if (fees[0].amount > highest.amount) highest = fees[0];
    return highest;
}

// Prepares a screen like the code that opens it in the game.
void Fill(SceneObject& screen)
{
    for (const auto& key : EnumList<NewMarkKey>()) UINewMark::SetState(key.value, true);
    if (auto* popup = screen.Get<UIAgreementPopup>()) popup->Initialize("Privacy", true);
    if (auto* confirm = screen.Get<UIDefaultConfirm>())
        confirm->Initialize(Translation::Get("Account_Inventory_LevelUpConfirm_Title"),
                            Translation::Get("Account_Inventory_LevelUpConfirm_Description"), {});
    if (auto* confirm = screen.Get<UIRoomConfirm>()) confirm->Initialize(Storage::roster, 10);
    if (auto* popup = screen.Get<UIAssetDetailPopup>()) {
        const AssetRequirement fee = HighestFee();
        // With nearly enough gold, both numbers are as long as they can be.
        AssetExtension::ToAssetEntity(fee.model)->Set(fee.amount - 1);
        popup->Initialize({fee, {"Material_Nightshard", 12}, {"Fragment_Zuma_3_Rare_Hero", 100}});
    }
    if (auto* subtitle = screen.Get<UILocationNameSubtitle>())
        subtitle->Initialize(Translation::Get("Stage_WitheredFields_Title"));
    if (auto* board = screen.Get<RankController>()) {
        DesktopKits::Provide();
        if (!RankDataController::_instance) SceneObject::Create("Ranking").Add<RankDataController>();
        board->SwitchRankDataView(board->rankType);
    }
    if (screen.Get<UIDefaultNotice>()) UIDefaultNotice::Play({Translation::Get("Error_EmptyDeck")});
}

class EveryScreen : public testing::TestWithParam<std::string> {};
}

TEST_P(EveryScreen, HasTextsThatFitAndButtonsThatCanBeTapped)
{
    LoadCity();
    Clone(*Resources::Template("Managers/TimeController"));
    Job::i->isComplete = false; // otherwise, loading masks would close immediately
    for (const std::string& language : Translation::languageList()) {
        Translation::SetLanguage(language);
        const Ref<SceneObject> screen = UI::Open(*Resources::Template(GetParam()));
        ASSERT_TRUE(screen);
        Fill(*screen);
        FrameLoop::Steps(60);
        if (screen && screen->Get<UIAccountWindow>()) { // this window asks players without a name for one
            UI::DisposeUI("UICreateNicknamePopup");
            FrameLoop::Steps(20);
        }
        if (screen && screen->Get<UIWindow>() && UIDialogCutscene::current) { // the map window starts a dialog
            UIDialogCutscene::current->Close();
            FrameLoop::Steps(30); // until the closed dialog no longer blocks what is below it
        }
        ASSERT_TRUE(Screen::SavePicture("pictures/" + NameOf(GetParam()) + "_" + (language == "English" ? "en" : "zh") +
                                        ".png"));
        if (!screen) continue; // a short effect has already ended
        for (const auto* label : screen->GetAllBelow<Label>()) {
            EXPECT_LE(label->TextSize().x, label->object().size.x + 1) << label->text;
            EXPECT_LE(label->TextSize().y, label->object().size.y + 1) << label->text;
            EXPECT_GE(label->ShownFont(), 28) << label->text;
            EXPECT_TRUE(label->term.empty() || Translation::Exists(label->term)) << label->term;
        }
        for (const Button* button : screen->GetAllBelow<Button>()) {
            const SceneObject& object = button->object();
            if (!button->isEnabled() || object.GetAbove<ScrollView>()) continue; // a list may hide its lower rows
            const Vector3 middle = object.WorldPosition();
            const SceneObject* receiver = Input::Receiver({middle.x, middle.y});
            const bool isReplaced = receiver && receiver->Get<Button>(); // some buttons take turns at one place
            EXPECT_TRUE(isReplaced || Input::TapPoint(object)) << object.name << " can't be tapped";
        }
        std::set<std::string> assets;
        for (const auto* counter : screen->GetAllBelow<UIAssetCounter>())
            EXPECT_TRUE(assets.insert(counter->SID).second) << "two counters show the asset " << counter->SID;
        // The next language needs a new copy, because some screens load their texts only when they open.
        const std::string folder = GetParam().substr(0, GetParam().rfind('/'));
        if (std::ranges::count(std::array{"UI/Windows", "UI/Popups", "UI/Confirms"}, folder)) {
            UICancelable::Cancel();
            FrameLoop::Steps(30);
            EXPECT_FALSE(screen && screen->isActive()) << "the back key doesn't close the screen";
        }
        if (screen) Destroy(*screen);
        FrameLoop::Step(0.02f);
    }
    EXPECT_EQ(Complaints(), "");
}

INSTANTIATE_TEST_SUITE_P(UI, EveryScreen, testing::ValuesIn(AllScreens()),
                         [](const auto& test) { return NameOf(test.param); });
