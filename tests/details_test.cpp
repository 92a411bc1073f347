// Tests the detail views of items, owned or not, and the icons of recipes.
#include "account/sort_keys.h"
#include "common/translation.h"
#include "complaints.h"
#include "engine/resources.h"
#include "engine/screen.h"
#include "engine/widgets/label.h"
#include "items/item.h"
#include "items/item_table.h"
#include "items/recipes.h"
#include "screens/parts/recipe_icons.h"
#include "screens/parts/ui_item_detail.h"
#include "screens/units/ui_unit_window.h"
#include "started_game.h"
#include "units/unit_recipes.h"

#include <cmath>
#include <map>

namespace {
// Puts detail views and icons onto one large board in the running game, fills them with real items
// and recipes, and checks their texts, positions and visibility. Add creates a view at a given
// height, Initialize gives it an item or a model, and a few frames later the layout is measured or
// saved as a picture. Since the views share the board, they need different positions, and a test
// that builds them repeatedly must destroy the old ones.
struct Details : testing::Test {
    Details()
    {
        Screen::OpenHeadless();
        StartGame();
        EnterTheLobby();
        board = &AddChild(UI::i->object(), *Resources::Template("UI/Parts/Popup"));
        board->size = {1000, 1700};
        FrameLoop::Steps(20);
    }
    template <class T>
    T& Add(float y, float x = 0)
    {
        T& added = *UI::AddInstance<T>(*board);
        added.object().position = {x, y, 0};
        return added;
    }

    SceneObject* board;
};
}

TEST_F(Details, ShowAllOptionsOfAnItem)
{
    const Item& item = *Item::Create("Sword_Legendary");
    auto& detail = Add<UIItemDetail>(560);
    detail.Initialize(item.SID());
    const auto& lines = detail.option->object().Children();
    // Checked before any frame has run, so Initialize itself must already place the lines.
    EXPECT_NE(lines.front()->position.y, lines.back()->position.y)
        << "the lines must not lie on top of each other, not even for a frame";
    FrameLoop::Step(0.02f);
    EXPECT_EQ(detail.option->object().Children().size(), 5u)
        << "below the main option there must be the unique one and four others";
    // A find that returns 0 means that the label begins with this text; what follows it may vary.
    EXPECT_EQ(detail.mainLabel->text.find(UnitEffectExtension::ToKeyText(*item.mainOption())), 0u);

    auto& possible = Add<UIItemReferenceDetail>(40);
    // This view describes a model and not an owned item, so it takes the name of the model instead
    // of a SID.
    possible.Initialize("Sword_Legendary");
    FrameLoop::Step(0.02f);
    EXPECT_EQ(possible.mainOption->object().Children().size(), 2u);
    EXPECT_TRUE(possible.subOptionButton->isActive());
    auto& plain = Add<UIItemReferenceDetail>(-560);
    plain.Initialize("Helmet_Normal");
    EXPECT_FALSE(plain.subOptionButton->isActive());
    FrameLoop::Steps(10);
    EXPECT_TRUE(Screen::SavePicture("pictures/details/items.png"));

    possible.OpenSubOptionList();
    FrameLoop::Steps(20);
    auto* popup = UI::i->object().GetBelow<UIItemSubOptionListPopup>();
    ASSERT_TRUE(popup);
    EXPECT_GT(popup->grid->object().Children().size(), 6u);
    EXPECT_TRUE(Screen::SavePicture("pictures/details/options.png"));
    popup->Initialize({});
    FrameLoop::Steps(2);
    EXPECT_FALSE(UI::i->object().GetBelow<UIItemSubOptionListPopup>())
        << "the popup must close if there are no options";
    EXPECT_EQ(Complaints(), "");
}

TEST_F(Details, CanBeReachedFromTheWindowOfAHero)
{
    auto& detail = Add<UIItemDetail>(0);
    // The connector sits on the same object as the detail view and passes the item on to it, which
    // is why both must name the same item below. Before Initialize it has no item and must answer
    // with an empty SID.
    auto& connector = detail.object().Add<UIUnitWindow_Menu_UIItemDetail>();
    EXPECT_EQ(connector.SID(), "");
    Item& item = *Item::Create("Sword_Legendary");
    connector.Initialize(item.SID());
    EXPECT_EQ(detail.item, &item);
    EXPECT_EQ(connector.item(), &item);
    EXPECT_EQ(connector.SID(), item.SID());
}

TEST_F(Details, ShowEveryItemWithReadableTexts)
{
    for (const std::string& language : Translation::languageList()) {
        // The language is set before the views are created, so that texts set during creation are
        // in that language, too.
        Translation::SetLanguage(language);
        auto& possible = Add<UIItemReferenceDetail>(300);
        auto& detail = Add<UIItemDetail>(-300);
        auto& reforging = Add<UIItemRediceDetail>(0);
        for (const ItemReference* row : ItemTable::i->referenceList()) {
            Item& item = *Item::Create(row->model);
            possible.Initialize(row->model);
            detail.Initialize(item.SID());
            reforging.Initialize(item.SID());
            FrameLoop::Steps(2);
            EXPECT_EQ(reforging.noOption->isActive(), reforging.currentOption->object().Children().empty())
                << row->model;
            for (const auto* label : board->GetAllBelow<Label>()) {
                // One unit of tolerance allows for rounding. The check of the font below is needed
                // as well, because a label could otherwise fit by shrinking its text until nobody
                // can read it.
                EXPECT_LE(label->TextSize().x, label->object().size.x + 1) << row->model << ": " << label->text;
                EXPECT_GE(label->ShownFont(), 28) << row->model << ": " << label->text;
            }
            float previous = 1e9f; // height of the previous line; the next must be beside it or clearly below it
            // The height carries over from the main options to the unique ones, so the second grid
            // must not overlap the first either.
            for (const Ref<Grid>& grid : {possible.mainOption, possible.uniqueOption})
                for (const auto& option : grid->object().Children()) {
                    const float y = option->WorldPosition().y;
                    // After a line at 400, one at 400.5 counts as beside it and one at 370 as
                    // below it, but one at 385 fails because the texts would overlap. The first
                    // line passes because the starting value is so large.
                    EXPECT_TRUE(std::abs(y - previous) < 1 || y < previous - 20) << row->model;
                    previous = y;
                }
            if (row->model == "Rune_Legendary") {
                EXPECT_TRUE(Screen::SavePicture(FormatText("pictures/details/rune_{0}.png", language)));
            }
            // Otherwise the items of all models and languages would pile up in the inventory.
            item.Dispose();
        }
        // Old views would cover those of the next language, and their labels would be measured
        // again.
        Destroy(possible.object());
        Destroy(detail.object());
        Destroy(reforging.object());
    }
    EXPECT_EQ(Complaints(), "");
}

TEST_F(Details, ShowAndSortRecipes)
{
    // The types don't appear among the parameters, so they can't be deduced and the calls have to
    // name them through operator(). Five icons stand in a row from x = -380 to 380, so each table
    // needs at least five recipes.
    const auto add = [&]<class Icon, class Table>(float y) {
        for (int i = 0; i < 5; ++i) {
            Icon& icon = Add<Icon>(y, 190.f * static_cast<float>(i - 2));
            icon.Initialize(Table::i->instanceList[i]->SID());
            EXPECT_NE(icon.buttonSprite->sprite, "");
            EXPECT_FALSE(icon.newMark->object().isActive());
        }
    };
    add.operator()<UIUnitRecipeIcon, UnitRecipeTable>(300);
    add.operator()<UIItemRecipeIcon, ItemRecipeTable>(0);
    FrameLoop::Steps(10);
    EXPECT_TRUE(Screen::SavePicture("pictures/details/recipes.png"));

    // The map sorts by its keys, just as a list sorted by these names would be. Two recipes with
    // the same sorting name would overwrite each other here.
    std::map<std::string, std::string> order;
    for (const ItemRecipe* recipe : ItemRecipeTable::i->instanceList)
        order[AccountExtension::ToSortingName(*recipe, ItemRecipeSortMethod::Default)] = recipe->model() + " ";
    std::string first;
    // Four names with their spaces make 56 characters, so the loop takes a fifth and stops at 68,
    // the length of the expected text. It doesn't check for the end of the map, which must
    // therefore hold enough entries.
    for (auto entry = order.begin(); first.size() < 60; ++entry) first += entry->second;
    EXPECT_EQ(first.find("Amulet_Epic Amulet_Legendary Amulet_Magic Amulet_Normal Amulet_Rare "), 0u);
    // The recipe with the smallest sorting name comes first in a list, and for this method that
    // must be a legendary one.
    const ItemRecipe* rarest =
        *std::ranges::min_element(ItemRecipeTable::i->instanceList, {}, [](const ItemRecipe* recipe) {
            return AccountExtension::ToSortingName(*recipe, ItemRecipeSortMethod::RarityDescending);
        });
    EXPECT_EQ(rarest->itemReference()->rarity, Rarity::Legendary);
    EXPECT_EQ(Complaints(), "");
}
