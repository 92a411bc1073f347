// Tests the screens that are always open in the lobby or in battles, with small templates in place of the real ones.
#include "account/account.h"
#include "common/clock.h"
#include "common/platform_services.h"
#include "engine/box_collider.h"
#include "engine/input.h"
#include "engine/screen.h"
#include "figures/npc.h"
#include "loaded_city.h"
#include "screens/lobby/rank_controller.h"
#include "screens/lobby/ui_dashboard_context.h"
#include "screens/lobby/ui_lobby_context.h"
#include "screens/parts/ui_banner_adapter.h"
#include "show.h"
#include "stages/deck.h"
#include "ui/menu_button.h"
#include "ui/ui.h"
#include "units/unit.h"

namespace {
// The lambdas that replace `ShowBanner` capture nothing and `Clicked` is reached by name from
// templates, so both report through these globals. `requestedBanner` keeps the last height that
// was asked for. `clicks` counts handler calls until a test takes the number out.
int requestedBanner = 0, clicks = 0;

// Templates name `Clicked.Count` in `OnClickEvent`, so a click on an NPC ends in this counter on
// the same object.
class Clicked : public Behaviour {
    CLASS(Clicked, Behaviour)
    HANDLERS(Count)
    void Count() { ++clicks; }
};
DEFINE_CLASS(Clicked)
}

TEST(UILobbyContext, EnablesTheMapButtonOnlyWithAHeroInTheDeck)
{
    LoadCity();
    PlatformServices::ShowBanner = [](int height) { requestedBanner = height; };
    Account::i->openMapOnEnterLobby = true;
    // The flag above and this count start with values other than the expected ones, so the checks
    // below prove that opening the lobby changed them.
    MenuButton::MenuOpenCount = 3;
    DeckSlotControl& deck = Account::i->currentScenarioDeck()->slot;
    // The predicate accepts each unit, which empties the deck before the lobby is shown.
    deck.RemoveAll([](const Unit&) { return true; });
    // Both buttons are active in the template. If "On" is inactive afterwards, the context must
    // have switched it off.
    SceneObject& top = Show(R"(<Object><UILobbyContext enabledMapWindowButton="On" disabledMapWindowButton="Off"/>
                               <Object name="On"/><Object name="Off"/></Object>)");
    EXPECT_FALSE(top.Child("On")->isActive());
    EXPECT_TRUE(top.Child("Off")->isActive());
    EXPECT_FALSE(Account::i->openMapOnEnterLobby);
    EXPECT_EQ(requestedBanner, 160);
    EXPECT_EQ(MenuButton::MenuOpenCount, 0);
    // The same slot is filled and then emptied while the screen stays open, so the buttons must
    // follow each change of the deck. The cast is needed because the list must have one element
    // type, and a plain `nullptr` has another.
    for (Unit* hero : {Unit::Create(true, UnitFactionName::Player, "Bram", 1, 1), static_cast<Unit*>(nullptr)}) {
        deck.SetSlotUnit(0, hero);
        EXPECT_EQ(top.Child("On")->isActive(), hero != nullptr);
        EXPECT_EQ(top.Child("Off")->isActive(), !hero);
    }
}

TEST(UILobbyContext, OpensTheRankingBoardOfTheSceneOverItsMask)
{
    Show("<Object><Trigger/></Object>");
    // The canvas has no name yet and the board is inactive, so the first `OpenRank` can find
    // nothing.
    SceneObject& canvas = Show(R"(<Object><Object name="Board" active="false"><RankController/></Object></Object>)");
    SceneObject& top =
        Show(R"(<Object><UILobbyContext RankMask="Mask"/><Object name="Mask" active="false"/></Object>)");
    top.Get<UILobbyContext>()->OpenRank(); // does nothing, because there is no board yet
    // Renaming the existing object is enough for the second call to succeed. A failed search must
    // therefore not be remembered.
    canvas.name = "Canvas";
    top.Get<UILobbyContext>()->OpenRank();
    EXPECT_TRUE(canvas.Child("Board")->isActive());
    EXPECT_TRUE(top.Child("Mask")->isActive());
    // The board and the mask lie in different trees. Closing starts at the board, yet it must hide
    // the mask as well.
    canvas.Child("Board")->Get<RankController>()->CloseRankPlan();
    EXPECT_FALSE(canvas.Child("Board")->isActive());
    EXPECT_FALSE(top.Child("Mask")->isActive());
}

TEST(UIDashboardContext, MakesRoomForABannerOnlyInBattles)
{
    constexpr const char* dashboard =
        R"(<Object><UIDashboardContext topUi="Bar"/><Object name="Bar" at="0 800"/></Object>)";
    PlatformServices::bannerHeight.SetValue(-160); // a banner at the upper edge
    // No stage is in play here, so the bar stays at 800 although a banner height is already set.
    EXPECT_EQ(Show(dashboard).Child("Bar")->position.y, 800);
    // The dashboard is shown anew after this, because the first one was opened outside a battle.
    CLOCK::IsStageInPlay = [] { return true; };
    Screen::testSize = {1080, 1920};
    SceneObject& top = Show(dashboard);
    // Reads the position at each call, because the bar moves between the checks.
    const auto barHeight = [&] { return top.Child("Bar")->position.y; };
    FrameLoop::Step(0.02f);
    // The banner of 160 at the upper edge pushes the bar down: 800 - 160 = 640.
    EXPECT_EQ(barHeight(), 640);
    // The bar must move back as soon as the height changes, without another frame.
    PlatformServices::bannerHeight.SetValue(0);
    EXPECT_EQ(barHeight(), 800);
    // The template has no adapter on the bar, so the context added it and must take it away when
    // it is hidden. The frame gives the removal time to finish.
    top.SetActive(false);
    FrameLoop::Step(0.02f);
    EXPECT_FALSE(top.Child("Bar")->Get<UIBannerAdapter>());
}

TEST(ShowBanner, RequestsABannerAtTheUpperEdgeWhileItIsActive)
{
    // Must be set before the object is shown, because the request is made when the component
    // becomes active.
    PlatformServices::ShowBanner = [](int height) { requestedBanner = height; };
    SceneObject& top = Show("<Object><ShowBanner/></Object>");
    EXPECT_EQ(requestedBanner, -160);
    top.SetActive(false);
    // Hiding the object asks for height 0, which withdraws the banner.
    EXPECT_EQ(requestedBanner, 0);
}

TEST(UIBannerAdapter, ReturnsToTheSamePlaceHoweverOftenItWasHidden)
{
    Screen::testSize = {1080, 1920};
    // The banner is there before the adapter, which must therefore take up the present height and
    // not just later changes.
    PlatformServices::bannerHeight.SetValue(160);
    SceneObject& top = Show(R"(<Object at="0 -800"><UIBannerAdapter isLocal="true"/></Object>)");
    // Ends active, as it began. If each return added the banner height to the current place, y
    // would climb from -640 to -480 and -320.
    for (const bool isActive : {false, true, false, true}) top.SetActive(isActive);
    EXPECT_EQ(top.position.y, -640);
    PlatformServices::bannerHeight.SetValue(0);
    EXPECT_EQ(top.position.y, -800);
}

TEST(UINpcContext, PassesTapsToTheNpcBehindUnitsUnlessSomethingElseCoversIt)
{
    // Two NPCs, each under another collider of the same size. The first cover is in the layer
    // `Combatant`, which lets taps through to the NPC. The second has no such layer and blocks
    // them.
    Show(R"(<Object>
        <Object size="100 100"><Clicked/><BoxCollider/><NPC OnClickEvent="Clicked.Count"/></Object>
        <Object size="100 100" layer="Combatant"><BoxCollider/></Object>
        <Object at="300 0" size="100 100"><Clicked/><BoxCollider/><NPC OnClickEvent="Clicked.Count"/></Object>
        <Object at="300 0" size="100 100"><BoxCollider/></Object></Object>)");
    SceneObject& ui = Show("<Object><ScreenRoot/><UI/></Object>");
    UI::OpenUI("Contexts", "UINpcContext");
    // Taps, lets one frame handle the tap, and returns the clicks it caused. `std::exchange` also
    // sets the counter back to 0, so each check counts from the start.
    const auto tap = [](Vector2 point) {
        Input::Tap(point);
        FrameLoop::Step(0.02f);
        return std::exchange(clicks, 0);
    };
    EXPECT_EQ(tap({0, 0}), 1);
    EXPECT_EQ(tap({300, 0}), 0); // something covers the NPC
    EXPECT_EQ(tap({0, 300}), 0); // there is no NPC
    // A window in the UI now covers the point where the first tap succeeded, so the same tap must
    // no longer reach the NPC.
    SceneObject::Create("Window", &ui).Add<BoxCollider>().size = {1000, 1000, 0};
    EXPECT_EQ(tap({0, 0}), 0);
}
