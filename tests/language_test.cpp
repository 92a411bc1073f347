// Tests that all texts on the screen change when the player chooses another language.
#include "account/asset.h"
#include "common/translation.h"
#include "engine/utf8.h"
#include "engine/widgets/label.h"
#include "screens/battle/stage_widgets.h"
#include "screens/parts/ui_asset_detail_popup.h"
#include "stages/stage.h"
#include "started_game.h"
#include "ui/ui_notice.h"

namespace {
// Counts a text as Chinese from its first character at or above U+4E00, where the common Chinese
// characters begin. The loop has no step of its own: NextCharacter moves place on.
bool isChinese(const std::string& text)
{
    for (std::size_t place = 0; place < text.size();)
        if (NextCharacter(text, place) >= 0x4e00) return true;
    return false;
}

// Returns the name and text of each label with Chinese text, a line each.
std::string ChineseLabels()
{
    std::string found;
    for (const auto* label : SceneObject::Root().GetAllBelow<Label>())
        if (isChinese(label->text)) found += label->object().name + ": " + label->text + "\n";
    return found;
}

// Checks Chinese first, so that the English check can't pass merely because the screen has no
// labels. Leaves the game in English, which the callers rely on afterwards.
void ExpectAllLabelsFollowTheLanguage()
{
    APP::SetLanguage("Chinese (Simplified)");
    FrameLoop::Steps(5);
    EXPECT_NE(ChineseLabels(), "");
    APP::SetLanguage("English");
    FrameLoop::Steps(5);
    EXPECT_EQ(ChineseLabels(), "");
}
}

TEST(Language, ChangesAllTextsOnTheScreen)
{
    StartGame();
    EnterTheLobby();
    UI::OpenUI("Windows", "UISettingsWindow");
    // The rarity is a translated text inside another one, so both parts have to change with the
    // language.
    UIDefaultNotice::Play(
        {Translation::Get("Achievement_Notice_ITEM_RECIPE_UNLOCKED_FORMAT", Translation::Get("#ENUM_RARITY_EPIC"))});
    UIDefaultNotice::Play(true, {Translation::Get("Error_EmptyDeck")}); // waits for the first notice to end
    ExpectAllLabelsFollowTheLanguage();
    // Time for the second notice to appear. It was queued before the language changed twice, and
    // must still come out in English.
    FrameLoop::Steps(150);
    EXPECT_EQ(ChineseLabels(), "");
    for (const char* window : {"UIAchievementWindow", "UIDeckWindow", "UIMapWindow"}) {
        UI::OpenUI("Windows", window);
        ExpectAllLabelsFollowTheLanguage();
    }
    UI::CloseUI("UIMapWindow");
    Stage::Translate(ContextName::Scenario, StageQuality::Nightmare, 1);
    StepUntil([] { return Stage::current() && !Stage::currentIsLobby() && !UIMask::isRunning; });
    FrameLoop::Steps(100);
    // A reference, not a copy: the checks below read the label's current text. No frame passes
    // after SetLanguage, so the sign has to change at once.
    const std::string& sign = UI::i->object().GetBelow<UIStageIndexSign>()->counter->text;
    EXPECT_FALSE(isChinese(sign));
    APP::SetLanguage("Chinese (Simplified)");
    EXPECT_TRUE(isChinese(sign));
    ExpectAllLabelsFollowTheLanguage();
}

TEST(Language, AlsoChangesTextsThatWereLoadedInAnotherLanguage)
{
    StartGame();
    APP::SetLanguage("Chinese (Simplified)");
    // The second start happens with Chinese chosen, so the texts loaded by it are Chinese before
    // the switch to English.
    StartGame();
    EnterTheLobby();
    APP::SetLanguage("English");
    UI::Open<UIAssetDetailPopup>("Popups")->Initialize(Asset::gold);
    FrameLoop::Steps(5);
    EXPECT_EQ(ChineseLabels(), "");
}
