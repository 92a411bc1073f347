// Tests windows of the lobby: the postbox, the account with its name and coupons, and the storyteller. Also tests the
// badges for what is new.
#include "account/achievement.h"
#include "account/asset.h"
#include "common/platform_services.h"
#include "common/time_controller.h"
#include "common/translation.h"
#include "complaints.h"
#include "engine/input.h"
#include "engine/screen.h"
#include "engine/widgets/button.h"
#include "engine/widgets/toggle.h"
#include "events/events.h"
#include "items/item.h"
#include "items/item_table.h"
#include "screens/lobby/storyteller.h"
#include "screens/lobby/ui_account_window.h"
#include "screens/lobby/ui_add_asset_notice.h"
#include "screens/lobby/ui_postbox_window.h"
#include "screens/lobby/ui_settings_window.h"
#include "shop/chest.h"
#include "shop/message.h"
#include "shop/product.h"
#include "stages/context.h"
#include "started_game.h"
#include "ui/cutscenes/ui_dialog_cutscene.h"
#include "ui/menu.h"
#include "units/unit.h"
#include "units/unit_table.h"

#include <ctime>
#include <iostream>

namespace {
// Unlocks and opens a menu, and returns its window.
template <class Window>
Window& Open(const std::string& name)
{
    // Unlocking comes first, so that a test needn't earn the menu by playing. The window is looked
    // up by its class and not by the menu's name, so the two arguments must belong together, and
    // the window must exist after three frames.
    Menu& menu = *MenuTable::FindMenu(name);
    menu.Unlock();
    menu.Open(false);
    FrameLoop::Steps(3);
    return *UI::Find(Window::className)->template Get<Window>();
}
}

TEST(PostboxWindow, TakesAllContentsAndOnlyDeletesReadMessages)
{
    StartGame();
    EnterTheLobby();
    Asset& gems = *AssetExtension::ToAssetEntity(Asset::gems);
    // Starts from zero, so that the sum below is exactly what the messages paid.
    gems.Set(0);
    // One message of each kind: gems paid directly, gems inside a chest, and a notice with nothing
    // to take.
    Message::CreateContent({ChestContentType::Asset, Asset::gems, 20});
    Message::CreateChest({ChestContentType::Asset, Asset::gems, 30}, *ChestTable::i->FindFirstReference());
    Message::CreateNotice();
    auto& window = Open<UIPostboxWindow>("Postbox");
    // Counts the rows anew on each call. The window updates its list in a later frame, so a step
    // comes between each change and its count.
    const auto rows = [&] { return window.messageDetailGrid->object().Children().size(); };
    EXPECT_EQ(rows(), 3);
    // Fills the roster to its limit, so that the hero in the next message is one too many.
    while (Account::i->rosterSize() < Account::i->rosterSizeLimit())
        Unit::Create(true, UnitFactionName::Player, "Dagna", 2, 1);
    Message::CreateContent({ChestContentType::Unit, "Dagna", 2});
    FrameLoop::Step(0.02f);
    EXPECT_EQ(rows(), 4);

    window.OnClick_ClearMessages();
    FrameLoop::Step(0.02f);
    EXPECT_EQ(rows(), 4) << "must not delete unread messages";
    // Reading a single message removes its row, so four rows become three.
    window.messageDetailGrid->object().GetBelow<UIMessageDetail>()->OnClick_Read();
    FrameLoop::Step(0.02f);
    EXPECT_EQ(rows(), 3);
    window.OnClick_ReadAllMessages();
    FrameLoop::Step(0.02f);
    // Of the 50 gems sent, only 20 are paid out. The other 30 are in the chest, which goes into
    // the bag unopened.
    EXPECT_EQ(gems.currentAmount(), 20);
    EXPECT_EQ(Account::i->bagSize(), 1);
    EXPECT_EQ(Account::i->rosterSize(), Account::i->rosterSizeLimit() + 1)
        << "a hero must come even if the roster is full";
    // One message stays in the list after it has been read, and so gives the clear button
    // something to delete.
    EXPECT_EQ(rows(), 1);
    EXPECT_TRUE(window.ClearMessagesButton->object().isActive());
    window.OnClick_ClearMessages();
    FrameLoop::Steps(2);
    EXPECT_EQ(rows(), 0);

    // The notice for the gems taken above must be over, or the check below would see that one.
    StepUntil([] { return !UIAddAssetNotice::isPlaying(); });
    // An asset that no table knows stands for a message from an older save. Taking it must neither
    // fail nor announce a gain.
    Message::CreateContent({ChestContentType::Asset, "NoLongerThere", 20});
    window.OnClick_ReadAllMessages();
    EXPECT_FALSE(UIAddAssetNotice::isPlaying()) << "the player has received nothing";

    // The first notice gets its frame, while the second leaves a refresh pending when the window
    // is disposed. The frames after that must not touch the window that is gone.
    Message::CreateNotice();
    FrameLoop::Step(0.02f);
    Message::CreateNotice();
    UI::DisposeUI(UIPostboxWindow::className); // before the window has refreshed its list
    FrameLoop::Steps(2);
    EXPECT_EQ(Complaints(), "");
}

TEST(PostboxWindow, OpensQuicklyWithTwoHundredMessages)
{
    StartGame();
    EnterTheLobby();
    for (int i = 0; i < 200; ++i) Message::CreateContent({ChestContentType::Asset, Asset::gems, i + 1});
    // Lets the work of creating the messages finish before the clock starts. The measured time
    // then covers opening the menu and the three frames that Open runs.
    FrameLoop::Steps(3);
    const std::clock_t start = std::clock(); // processor time, which doesn't depend on other processes
    Open<UIPostboxWindow>("Postbox");
    const double taken = static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC;
    std::cout << "opened in " << taken << " s\n";
    EXPECT_LT(taken, 0.5); // seconds, with sanitizers
}

TEST(Badges, GoOutOnceThePlayerHasSeenOrTakenWhatIsNew)
{
    StartGame();
    EnterTheLobby();
    using enum NewMarkKey;
    // Each entry has a step that turns its badge on and one that must turn it off. The lambdas
    // capture nothing, so they fit into plain function pointers. All entries share one running
    // game, in this order.
    const struct {
        NewMarkKey badge;
        void (*bring)();
        void (*see)();
    } news[] = {
        {MessageUpdated, [] { Message::CreateNotice(); },
         [] { Open<UIPostboxWindow>("Postbox").OnClick_ReadAllMessages(); }},
        {ItemUpdated, [] { Item::Create("Sword_Rare"); }, [] { ItemTable::i->FindFirstInstance()->MarkAsRead(); }},
        {UnitUpdated, [] { Unit::Create(true, UnitFactionName::Player, "Dagna", 2, 1); },
         [] { UnitTable::i->instanceList.back()->MarkAsRead(); }},
        {AchievementUpdated, [] { Events::ItemCraftCountUpdateRequest.Ask(1); },
         [] {
             // Taking the reward is what puts this badge out. The single craft reported by the
             // step before must be enough to complete the task.
             Events::GetReward.Ask(
                 AchievementTable::i->FindInstance([](const Achievement& task) { return task.model() == "Craft_1"; }));
         }},
        {FreeSummonAvailable, [] {}, // a hero is free each day
         [] {
             ProductTable::i->FindInstance([](const Product& each) { return each.MID() == "Heroes_Free"; })
                 ->RequestPurchase(1, true);
         }},
    };
    // The badge must be on before see() runs, or a badge that never lights would pass. Two frames
    // after each step give it time to change.
    for (const auto& [badge, bring, see] : news) {
        bring();
        FrameLoop::Steps(2);
        EXPECT_TRUE(UINewMark::GetState(badge)) << EnumName(badge);
        see();
        FrameLoop::Steps(2);
        EXPECT_FALSE(UINewMark::GetState(badge)) << EnumName(badge);
    }
}

TEST(AccountWindow, TheFirstNameIsFreeAndTheNextCostsAVideo)
{
    StartGame();
    EnterTheLobby();
    auto& window = Open<UIAccountWindow>("Account");
    // Looks the popup up on each call, because it is closed and opened again many times here and a
    // stored pointer would dangle. Null means that it is closed.
    const auto popup = [] {
        SceneObject* opened = UI::Find(UICreateNicknamePopup::className);
        return opened ? opened->Get<UICreateNicknamePopup>() : nullptr;
    };
    ASSERT_TRUE(popup()) << "must ask a player without a name";
    // Accepts the suggested name. This must not use up the free change, as the check of
    // firstButton below shows.
    popup()->OnConfirm();
    FrameLoop::Steps(2);
    EXPECT_FALSE(popup()) << "must accept the suggested name";
    window.OnClick_ChangeNickname();
    FrameLoop::Steps(2);
    EXPECT_TRUE(popup()->firstButton->isActiveSelf()) << "the first name of the player's own must still be free";
    // Blanks, and a character without a width; and a name of which the ranking would leave nothing.
    for (const char* unusable : {" \u200b　", "# #"}) {
        popup()->label->SetValue(unusable);
        popup()->OnConfirm();
        FrameLoop::Steps(2);
        ASSERT_TRUE(popup()) << unusable;
        EXPECT_EQ(TextInput::Focused(), popup()->label) << "the player must be able to type another name";
        EXPECT_EQ(UIDefaultNotice::i()->message->text, Translation::Get("Account_Nickname_InvalidNicknameNotice"));
    }
    // With an empty input, the first OnConfirm fills in the suggestion and the second acts as the
    // other half of a double tap. No frame passes between them, and the popup must still be open
    // 60 frames later.
    popup()->rankUserName = "守火人 4711";
    popup()->label->SetValue("");
    popup()->OnConfirm();
    popup()->OnConfirm();
    FrameLoop::Steps(60);
    ASSERT_TRUE(popup()) << "a double tap must not accept a suggestion that the player hasn't read";
    EXPECT_EQ(popup()->label->Value(), "守火人 4711");
    // Counts characters and not bytes: three Chinese characters, a blank and four digits make 8,
    // though they take 14 bytes in UTF-8.
    EXPECT_EQ(popup()->length->text, "8/12 个字");
    // The blanks at both ends are dropped, as the shown nickname proves.
    popup()->label->SetValue(" 烬火 ");
    popup()->OnConfirm();
    FrameLoop::Steps(3);
    EXPECT_FALSE(popup());
    EXPECT_EQ(window.nickname->text, "烬火");
    EXPECT_EQ(window.maxScenarioStage->text, "还没守过夜");
    // Sets the progress directly, without playing. The text must then give both the quality and
    // the number.
    ContextExtension::ToContext(ContextName::Scenario)->stageControl.SetMaxStageIdx(StageQuality::Nightmare, 12);
    EXPECT_EQ(Account::i->GetScenarioMaxStageText(), "梦魇, 12");

    window.OnClick_ChangeNickname();
    FrameLoop::Steps(2);
    // The input still holds the current name, so there is nothing to pay for.
    popup()->VideoConfirm();
    FrameLoop::Steps(3);
    EXPECT_FALSE(popup()) << "must close without a video if the name is the same";
    window.OnClick_ChangeNickname();
    FrameLoop::Steps(2);
    ASSERT_TRUE(popup());
    // The player's own first name has been given, so the free button is gone and only the video is
    // left.
    EXPECT_FALSE(popup()->firstButton->isActiveSelf());
    popup()->label->SetValue("");
    popup()->VideoConfirm();
    FrameLoop::Steps(3);
    // An empty name must not start the wait for the next change either.
    EXPECT_EQ(TimeController::GetCountdown(TimeCtrlKey::NickNameCd).Value(), 0);
    popup()->label->SetValue("守夜人");
    // Answers at once, within VideoConfirm, so the checks below need no frame. It takes the focus
    // away first, to prove that the popup gives it back.
    PlatformServices::ShowVideo = [](RewardedVideo video) { // the player closes the video early
        TextInput::Focused()->Blur();
        video.onClosed();
    };
    popup()->VideoConfirm();
    EXPECT_EQ(TextInput::Focused(), popup()->label) << "the player may want to change the name";
    EXPECT_EQ(TimeController::GetCountdown(TimeCtrlKey::NickNameCd).Value(), 0)
        << "the wait for the next change must not begin without a video";
    PlatformServices::ShowVideo = [](RewardedVideo video) { video.onWatched(); };
    // Keeps the ranking's answer, so that the test can give it late and more than once. It is
    // static because the lambda below captures nothing and could not reach a local variable.
    static Callback<void(bool)> answerOfRanking;
    PlatformServices::ClaimRankUserName = [](const std::string&, Callback<void(bool)> answer) {
        answerOfRanking = std::move(answer);
    };
    popup()->VideoConfirm();
    FrameLoop::Steps(3);
    EXPECT_EQ(Account::i->nickname(), "守夜人");
    EXPECT_FALSE(popup());
    window.OnClick_ChangeNickname();
    EXPECT_FALSE(popup()) << "must not allow a second change on the same day";
    EXPECT_EQ(window.renameButton->object().Parent()->Get<Sprite>()->sprite, UI::SPRITE_FORMAT_BUTTON_OFF);
    const auto waitForNotices = [] { StepUntil([] { return !UIDefaultNotice::isPlaying(); }); };
    // From here on, a playing notice can only come from the ranking's answer, so older ones have
    // to end first.
    waitForNotices();
    // A refusal gives the change back: the popup opens again on the same day, with the free
    // button.
    answerOfRanking(false);
    window.OnClick_ChangeNickname();
    FrameLoop::Steps(2);
    ASSERT_TRUE(popup()) << "a name that is taken in the ranking must not count";
    EXPECT_TRUE(popup()->firstButton->isActiveSelf());
    EXPECT_TRUE(UIDefaultNotice::isPlaying());
    waitForNotices();
    // Repeats the refusal for the same name. The player has been told once, so this one must stay
    // silent.
    answerOfRanking(false);
    EXPECT_FALSE(UIDefaultNotice::isPlaying()) << "must not say again at each start that the name is taken";
    // Uses up the change that the refusal gave back, this time without a video.
    popup()->label->SetValue("守灯人");
    popup()->OnConfirm();
    FrameLoop::Steps(3);
    window.OnClick_ChangeNickname();
    EXPECT_FALSE(popup()) << "the video paid for one change on this day, not for two";
    waitForNotices();
    // Accepts the name and then refuses it. A refusal that comes after an acceptance must not show
    // a notice.
    for (const bool isRanked : {true, false}) answerOfRanking(isRanked);
    // Puts another name in the place of the one awaiting an answer, as a save from a second
    // computer would. The refusal is then for a name that this save isn't asking about.
    Account::i->stringData.Set(Account::KEY_STRING_NICKNAME_UNANSWERED, "chosen on that computer");
    answerOfRanking(false);
    EXPECT_FALSE(UIDefaultNotice::isPlaying()) << "the player may have this name on another computer";
    // An acceptance empties the entry even though it holds a different name.
    answerOfRanking(true);
    EXPECT_EQ(Account::i->stringData.Get(Account::KEY_STRING_NICKNAME_UNANSWERED), "")
        << "the first computer may get this save back, and must not say that the name is taken";
    EXPECT_EQ(Complaints(), "");
}

TEST(Storyteller, TellsTheTaleForThePlayersProgress)
{
    StartGame();
    EnterTheLobby();
    SceneObject& odo = *SceneObject::Find("Odo");
    const SceneObject& bubble = *odo.Get<Storyteller>()->mark;
    // The progress rises from case to case within one game, so each new tale has to bring the
    // bubble back after the last one put it out.
    const struct {
        StageQuality quality;
        int night;
        const char* tale;
    } cases[] = {{StageQuality::Normal, 1, "UIDialogCutscene_002"},
                 {StageQuality::Normal, 20, "UIDialogCutscene_003"},
                 {StageQuality::Nightmare, 50, "UIDialogCutscene_006"}};
    for (const auto& [quality, night, tale] : cases) {
        ContextExtension::ToContext(ContextName::Scenario)->stageControl.SetMaxStageIdx(quality, night);
        // Switching the object off and on makes it decide anew whether there is a tale to tell.
        // Setting the progress alone isn't relied on for that.
        odo.SetActive(false);
        odo.SetActive(true); // as when the player enters the lobby again
        EXPECT_TRUE(bubble.isActive()) << tale;
        odo.Get<Storyteller>()->Tell();
        FrameLoop::Steps(2);
        ASSERT_TRUE(UIDialogCutscene::current) << tale;
        EXPECT_EQ(UIDialogCutscene::current->object().name, tale);
        // Ends the tale and then closes its window. Only after this may the bubble go out, and it
        // has two frames to do so.
        UIDialogCutscene::current->Done();
        UIDialogCutscene::current->Close();
        FrameLoop::Steps(2);
        EXPECT_FALSE(bubble.isActive()) << tale;
    }
    EXPECT_EQ(Complaints(), "");
}

TEST(AccountWindow, ACouponPaysOnce)
{
    StartGame();
    EnterTheLobby();
    Asset& gems = *AssetExtension::ToAssetEntity(Asset::gems);
    // From zero, the final 1000 proves that the second attempt paid nothing.
    gems.Set(0);
    auto& popup = *UI::Open<UICouponPopup>("Popups");
    FrameLoop::Steps(2);
    for (int time = 0; time < 2; ++time) {
        // The blank in front must not spoil the code. The keys have to reach the popup although
        // its input has no focus.
        Input::Type(" lights-on"); // without a tap on the input
        Input::PressKey(Input::enterKey);
        FrameLoop::Step(0.02f);
        // An accepted code empties the input, while a refused one stays there for the player to
        // correct.
        EXPECT_EQ(popup.label->Value(), time == 0 ? "" : " lights-on");
    }
    EXPECT_EQ(gems.currentAmount(), 1000);
}

TEST(DefaultNotice, IsReadableInTheStripAboveAWindow)
{
    Screen::OpenHeadless();
    StartGame();
    EnterTheLobby();
    Open<UISettingsWindow>("Settings");
    for (const std::string& language : Translation::languageList()) {
        Translation::SetLanguage(language);
        for (const std::string& term : Localisation::TermNames()) {
            // Picks the texts shown as notices by the names of their terms. Error_EmptyDeck, for
            // example, is taken for its beginning, while terms that start with GameResult are left
            // out even if they contain "Notice".
            const bool isNotice = term.find("Notice") != std::string::npos && !term.starts_with("GameResult");
            if (!isNotice && !term.starts_with("Error_") && !term.starts_with("Menu_Locked")) continue;
            UIDefaultNotice::Play({term});
            FrameLoop::Step(0.02f);
            EXPECT_GE(UIDefaultNotice::i()->message->ShownFont(), 28) << language << ": " << term;
            // One picture per language is enough. Its name is the first two letters of the
            // language, so English gives En.png and Chinese (Simplified) gives Ch.png.
            if (term == "Account_Notice_SAVE_FAILED") {
                FrameLoop::Steps(20);
                EXPECT_TRUE(Screen::SavePicture("pictures/notices/" + language.substr(0, 2) + ".png"));
            }
        }
    }
}

TEST(AddAssetNotice, CoversNothingThatCanBeTapped)
{
    Screen::OpenHeadless();
    StartGame();
    EnterTheLobby();
    // In each list the first menu is the window, and a second one is a tab in it. The first also
    // names the picture and is the one closed at the end.
    const std::initializer_list<const char*> windows[] = {
        {"Inventory", "InventoryEquipTab"}, {"Altar", "AltarSalvage"}, {"Postbox"}, {"Account"}};
    for (const auto& menus : windows) {
        const std::string name = *menus.begin();
        SCOPED_TRACE(name);
        // The comma joins both calls into one loop body, so each menu is unlocked right before it
        // opens. The window has to come before its tab.
        for (const char* menu : menus) MenuTable::FindMenu(menu)->Unlock(), MenuTable::FindMenu(menu)->Open(false);
        FrameLoop::Steps(20);
        // The account window asks a player without a name for one, and that popup would lie over
        // the buttons to be checked.
        UI::CloseUI(UICreateNicknamePopup::className);
        // The texts are pairs of an asset and its amount, so these eight make the four rows
        // expected below.
        UINotice::Play("UIAddAssetNotice", {Asset::gold, "81000", Asset::gems, "3000", "Material_Leather", "10",
                                            "Material_Nightshard", "1"});
        FrameLoop::Steps(20);
        EXPECT_TRUE(Screen::SavePicture("pictures/notices/" + name + ".png"));
        const auto rows = UI::Find("UIAddAssetNotice")->GetAllBelow<UIAddAssetNotice_AssetUI>();
        EXPECT_EQ(rows.size(), 4);
        // Tests nine points of each row: its corners, the middles of its edges and its centre. In
        // a row 200 wide, x is -100, 0 or 100.
        for (const auto* row : rows)
            for (const float x : {-0.5f, 0.f, 0.5f})
                for (const float y : {-0.5f, 0.f, 0.5f}) {
                    const Vector2 size = row->object().size;
                    const Vector3 point = row->object().ToWorld({x * size.x, y * size.y, 0});
                    // Asks what a tap at this point would hit with the notice on the screen. Null,
                    // or an object that is neither a button nor a toggle, is fine.
                    const SceneObject* covered = Input::Receiver({point.x, point.y});
                    // The name is read only if the check fails, and then covered can't be null.
                    EXPECT_FALSE(covered && (covered->Get<Button>() || covered->Get<Toggle>())) << covered->name;
                }
        MenuTable::FindMenu(name)->Close();
        // Gives the window time to close, so that its buttons don't count in the next round.
        FrameLoop::Steps(20);
    }
}
