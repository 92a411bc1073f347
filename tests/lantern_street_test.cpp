// Tests Lantern Street as the player sees it, with none, some and all of its lanterns lit. Draws it into
// pictures/lanterns/.
#include "account/asset.h"
#include "common/translation.h"
#include "complaints.h"
#include "engine/screen.h"
#include "engine/widgets/frame_renderer.h"
#include "engine/widgets/label.h"
#include "screens/lobby/ui_vip_window.h"
#include "shop/product.h"
#include "started_game.h"
#include "ui/menu.h"
#include "ui/ui_notice.h"

#include <iostream>

namespace {
// Buys gold with diamonds until this many lanterns are lit. Each VIP level after the first lights one.
void Light(int lanterns)
{
    // Refilled on each call, so that the purchases below don't run out of diamonds.
    AssetExtension::ToAssetEntity(Asset::gems)->Set(1'000'000);
    // The loop ends one level above the number of lanterns: Light(3) buys until level 4, and
    // Light(0) buys nothing at level 1. It can't put lanterns out, so a test has to ask for rising
    // numbers.
    Product& gold = *ProductTable::i->FindInstance([](const Product& each) { return each.MID() == "GoldChest"; });
    while (Account::i->vipLevel() <= lanterns) gold.RequestPurchase(1, false);
}

void TakePicture(const std::string& name)
{
    EXPECT_TRUE(Screen::SavePicture("pictures/lanterns/" + name + ".png"));
}
}

// Without a graphics card, frames are slow if many pixels have to be repainted.
TEST(LanternStreet, HardlyAddsToThePixelsThatTheLobbyRepaints)
{
    Screen::OpenHeadless(540, 960);
    StartGame();
    EnterTheLobby();
    FrameLoop::Steps(200);
    Light(8);
    // A notice still on the screen would add pixels to the first measurement but not to the
    // second.
    StepUntil([] { return !UIDefaultNotice::isPlaying(); });
    // Runs 110 frames and adds up the last 100. The first 10 are left out because showing or
    // hiding the street itself causes repainting.
    const auto countPixels = [](bool isShown) {
        SceneObject::Find("Street")->SetActive(isShown);
        double pixels = 0;
        for (int frame = 0; frame < 110; ++frame) {
            FrameLoop::Step(0.02f);
            Screen::Draw();
            if (frame >= 10) pixels += FrameRenderer::PixelsPainted();
        }
        return pixels;
    };
    const double with = countPixels(true);
    const double without = countPixels(false);
    // With zero pixels the ratio printed below would mean nothing.
    EXPECT_GT(without, 0);
    // The lanterns may add less than a tenth: if the lobby repaints 1,000,000 pixels without them,
    // it must stay below 1,100,000 with them.
    EXPECT_LT(with, 1.1 * without);
    std::cout << with / without << " times as many pixels as without the lanterns\n";
}

TEST(LanternStreet, ShowsEachLitLanternAndFitsItsTextsInBothLanguages)
{
    Screen::OpenHeadless(720, 1280);
    StartGame();
    EnterTheLobby();
    FrameLoop::Steps(200); // until the subtitle with the city's name is gone
    // In rising order, because Light only ever adds lanterns.
    for (const int lanterns : {0, 3, 8}) {
        Light(lanterns);
        StepUntil([] { return !UIDefaultNotice::isPlaying(); });
        TakePicture(FormatText("square_{0}", lanterns));
        for (const std::string& language : Translation::languageList()) {
            // The language is set before the window opens and the window is closed at the end of
            // each round, so each language gets a newly opened window.
            Translation::SetLanguage(language);
            MenuTable::FindMenu("Lanterns")->Open(false);
            FrameLoop::Steps(40);
            auto* street = UI::i->object().GetBelow<UIVipWindow>();
            ASSERT_TRUE(street);
            TakePicture(FormatText("street_{0}_{1}", lanterns, language == "English" ? "en" : "zh"));
            int lit = 0;
            for (const auto* row : street->object().GetAllBelow<UIVipLevelDetail>()) lit += row->light->isActive();
            EXPECT_EQ(lit, lanterns);
            for (const auto* label : street->object().GetAllBelow<Label>()) {
                // Width and height are checked separately, each with one unit of tolerance. The
                // text is printed on failure, to show which label is too long.
                EXPECT_LE(label->TextSize().x, label->object().size.x + 1) << label->text;
                EXPECT_LE(label->TextSize().y, label->object().size.y + 1) << label->text;
            }
            MenuTable::FindMenu("Lanterns")->Close();
            FrameLoop::Steps(20);
        }
    }
    MenuTable::FindMenu("Shop")->Open(false);
    MenuTable::FindMenu("ShopUnitTab")->Open(false);
    FrameLoop::Steps(40);
    TakePicture("shop");
    MenuTable::FindMenu("Shop")->Close();
    FrameLoop::Steps(20);

    // Both notices are started together, so that one picture and one check cover them both.
    UIDefaultNotice::Play({"Lantern_AllLit"});
    UINotice::Play("UIAchievementNotice", {"Lantern_AllLit"});
    FrameLoop::Steps(20);
    TakePicture("square_notices");
    // Returns the world y of a part's edge, with side 1 for +height/2 and -1 for -height/2. For a
    // part 40 high, side -1 starts from the local point y = -20.
    const auto edgeOf = [](const char* name, const char* part, float side) {
        const SceneObject& object = *SceneObject::Find(name)->Child(part);
        return object.ToWorld({0, side * object.size.y / 2, 0}).y;
    };
    for (const char* notice : {"UIDefaultNotice", "UIAchievementNotice"})
        EXPECT_GE(edgeOf(notice, "Line", -1), edgeOf("Street", "Rope", 1)) << notice << " must not cover the lanterns";
    EXPECT_EQ(Complaints(), "");
}
