/*
 * Fills a grid with the player's chests, and turns a slot into the content of its chest once that
 * opens. The slots are pooled: RefreshList() hides them all, and AddSlot() takes hidden ones
 * before it creates more. A tap and the button for all chests both go through OnClick_OpenChest(),
 * which checks the room first. The opening comes back as an event to ChestOpenConfirm(), which
 * swaps the icon and collects what deserves a notice. PlayNotices() has to follow, since it shows
 * only what was collected.
 */
#include "screens/inventory/ui_bag_window.h"

#include "account/account.h"
#include "account/asset.h"
#include "account/storages.h"
#include "common/platform_services.h"
#include "common/translation.h"
#include "core/strings.h"
#include "engine/box_collider.h"
#include "events/events.h"
#include "items/item.h"
#include "screens/parts/content_icon.h"
#include "screens/parts/deal.h"
#include "screens/parts/ui_created_notices.h"
#include "screens/parts/ui_item_icon.h"
#include "screens/parts/ui_unit_icon.h"
#include "shop/chest.h"
#include "stages/stage.h"
#include "ui/menu_button.h"
#include "ui/ui.h"
#include "ui/ui_default_confirm.h"
#include "ui/ui_notice.h"
#include "units/unit.h"

#include <algorithm>
#include <utility>

DEFINE_CLASS(UIBagWindow)
DEFINE_CLASS(UIBagWindow_List_UIChestIcon)
DEFINE_CLASS(UIChestIcon)
DEFINE_CLASS(UIChestSortButton)
DEFINE_CLASS(UIBagSizeCounter)

void UIBagWindow::OnStartSubRoutine()
{
    Listen(Events::ChestOpen, {.confirm = Bind<&UIBagWindow::ChestOpenConfirm>(this)});
    ListenFor(Events::ChestLoot, [this](const Chest& chest) { ShowLoot(chest); });
}

void UIBagWindow::OnEnableSubRoutine()
{
    RefreshList();
    if (!Stage::currentIsLobby()) PlatformServices::ShowBanner(0);
}

void UIBagWindow::OnDisableSubRoutine()
{
    // Mirrors OnEnableSubRoutine(). Both need the same condition, or the banner would keep the
    // setting of an open window after the bag closes.
    if (!Stage::currentIsLobby()) PlatformServices::ShowBanner(-MenuButton::BANNER_HEIGHT);
}

// --- the list

void UIBagWindow::RefreshList()
{
    // Has to come before AddSlot(), which reuses hidden slots only. Otherwise each refresh would
    // add a second set of slots beside the first.
    for (const auto& slot : chestIconList) slot->Deinitialize();
    const auto isEmpty = [](const Chest& chest) {
        return StringValidationExtension::IsNotValid(chest.content().model);
    };
    // Chests without a valid model in their content go first, or the next loop would give them
    // slots too.
    for (Chest* chest : ChestTable::i->FindInstances(isEmpty)) chest->Dispose();
    for (const Chest* chest : ChestTable::i->instanceList) AddSlot(*chest);
    RefreshGrid(true);
}

void UIBagWindow::RefreshGrid(bool toStart)
{
    const bool hasChests = !ChestTable::i->instanceList.empty();
    // Counts the closed chests by their slots, so callers fill the slots before they call this
    // method.
    RefreshOpenAll();
    if (emptyNotice) emptyNotice->SetActive(!hasChests);
    UI::ResetGrid(chestIconGrid, toStart);
}

// Adds a chest that the player has just found. This happens if the bag is open during a battle.
void UIBagWindow::ShowLoot(const Chest& chest)
{
    AddSlot(chest);
    RefreshGrid(false);
}

void UIBagWindow::AddSlot(const Chest& chest)
{
    const auto idle =
        std::ranges::find_if(chestIconList, [](const auto& slot) { return !slot->object().isActiveSelf(); });
    if (idle != chestIconList.end()) return (*idle)->Initialize(chest.SID());
    auto* icon = chestIconGrid ? UI::AddInstance<UIChestIcon>(chestIconGrid->object()) : nullptr;
    if (!icon) return;
    // Sits on the same object as the UIChestIcon, because icon() looks for it there and
    // Initialize() already uses it.
    auto& slot = icon->object().Add<UIBagWindow_List_UIChestIcon>();
    slot.Initialize(chest.SID());
    chestIconList.emplace_back(&slot);
}

// --- opening

namespace {
// Counts the room that is left for heroes and items while several chests are opened one after the other.
struct Room {
    int heroes = Account::i->rosterSizeLimit() - Account::i->rosterSize();
    int items = Account::i->inventorySizeLimit() - Account::i->inventorySize();

    // Reserves room for the chest's content and returns `nullptr`. If there is no room left, returns the full storage.
    const Storage* Refuse(const Chest& chest)
    {
        const ChestContent::Type type = chest.content().type;
        // The count drops after the comparison. With room for 1 hero, the first hero chest sees 1
        // and passes, and the second sees 0 and is refused. A storage above its limit starts below
        // zero and refuses at once. Content of other types passes without being counted.
        if (type == ChestContent::Type::Unit && heroes-- <= 0) return &Storage::roster;
        if (type == ChestContent::Type::Item && items-- <= 0) return &Storage::inventory;
        return nullptr;
    }
};
}

bool UIBagWindow::OnClick_OpenChest(const std::string& chestSID)
{
    Chest* chest = ChestTable::i->FindBySID(chestSID);
    if (!chest) return false;
    // A new Room reads the account's current sizes, so this check does not rely on the forecast
    // made in OnClick_OpenAllChest().
    const Storage* refusal = Room().Refuse(*chest);
    if (refusal)
        ShowNoRoom(*refusal);
    else
        chest->Open();
    return !refusal;
}

std::vector<Chest*> UIBagWindow::ClosedChests() const
{
    std::vector<Chest*> chests;
    // An opened slot stays active to show its content, so `isOpen` has to be checked as well. A
    // hidden slot still refers to the chest it showed last, which is why being active matters too.
    for (const auto& slot : chestIconList)
        if (Chest* chest = slot->icon()->chest.Get(); chest && slot->object().isActiveSelf() && !slot->isOpen)
            chests.push_back(chest);
    return chests;
}

// Shows the button only if there are several chests to open: it costs a video, and a tap opens a single chest for free.
void UIBagWindow::RefreshOpenAll()
{
    if (OpenAllButton) OpenAllButton->object().SetActive(ClosedChests().size() > 1);
}

void UIBagWindow::OnClick_OpenAllChest()
{
    const std::vector<Chest*> chests = ClosedChests();
    if (chests.empty()) return;
    Room room;
    const Storage* refusal = nullptr;
    // Rehearses the openings on one shared Room, without opening anything. The search stops at the
    // first refusal, so `refusal` names the storage that is too full for the chest at
    // `firstRefused`.
    const auto firstRefused =
        std::ranges::find_if(chests, [&](const Chest* chest) { return (refusal = room.Refuse(*chest)) != nullptr; });
    const Callback<void()> watch{this, [this] {
                                     PlatformServices::ShowVideo(
                                         {.placement = "OpenAllChest", .onWatched = Bind<&UIBagWindow::OpenAll>(this)});
                                 }};
    if (!refusal) return watch();
    if (firstRefused == chests.begin()) return ShowNoRoom(*refusal); // a video would open nothing
    // Counts the refused chest and all after it, even those that would fit, because OpenAll()
    // stops at the first refusal. If the third of 5 chests is refused, 5 - 2 = 3 stay shut.
    const auto shut = static_cast<int>(chests.end() - firstRefused);
    UIDefaultConfirm::Ask(Translation::Get("BagWindow_OpenAll"), Translation::Get("BagWindow_SomeStayShut", shut),
                          watch);
}

void UIBagWindow::OpenAll()
{
    // Asks for the closed chests again, as the list may have changed during the video. The loop
    // runs over a copy, so slots can become open meanwhile.
    for (const Chest* chest : ClosedChests())
        if (!OnClick_OpenChest(chest->SID())) break;
    StartCoroutine(PlayNotices());
}

// Plays the notice for new heroes, and then the one for new items that are Rare or better.
Coroutine UIBagWindow::PlayNotices()
{
    // The exchange empties the list as it is handed over, so a second routine started by another
    // quick tap does not show the same heroes again. The items are taken only after the wait, and
    // so include those collected in the meantime.
    if (!newHeroes.empty()) UICreateUnitNotice::Play(true, std::exchange(newHeroes, {}));
    while (UICreateUnitNotice::isPlaying()) co_await NextFrame();
    if (!newTreasures.empty()) UICreateItemNotice::Play(true, std::exchange(newTreasures, {}));
}

void UIBagWindow::ChestOpenConfirm()
{
    const TriggerBlackboard& blackboard = Trigger::i->blackboard;
    const Chest& chest = *blackboard.openingChest;
    // Collected before the search for the slot, so that content is announced even if its chest has
    // no slot here.
    if (blackboard.chestContainingUnit) newHeroes.push_back(blackboard.chestContainingUnit->SID());
    if (const Item* item = blackboard.chestContainingItem; item && item->rarity() >= Rarity::Rare)
        newTreasures.push_back(item->SID());
    const auto slot = std::ranges::find_if(chestIconList, [&](const auto& each) { return each->SID() == chest.SID(); });
    if (slot == chestIconList.end()) return;
    const auto& [type, model, value] = chest.content();
    const auto identify = [](const auto& thing) { return thing ? thing->SID() : std::string(); };
    (*slot)->ReplaceIcon(type,
                         type == ChestContent::Type::Item   ? identify(blackboard.chestContainingItem)
                         : type == ChestContent::Type::Unit ? identify(blackboard.chestContainingUnit)
                                                            : identify(blackboard.chestContainingAsset),
                         value);
    // Has to follow ReplaceIcon(), which marks the slot as open. With two closed chests, opening
    // one leaves 1, and the button disappears.
    RefreshOpenAll();
}

void UIBagWindow::OnClick_PurchaseContainer()
{
    Account::i->RequestBagLevelUp();
}

// --- a chest and its slot

void UIChestIcon::Initialize(const std::string& identifier)
{
    SID = identifier;
    chest = ChestTable::i->FindBySID(SID);
    if (chest) Refresh();
}

void UIChestIcon::Refresh()
{
    if (chestSprite) chestSprite->sprite = chest->icon().spriteName;
}

static void SetTouchable(SceneObject& object, bool value)
{
    if (auto* box = object.Get<BoxCollider>()) box->SetEnabled(value);
}

void UIBagWindow_List_UIChestIcon::Initialize(const std::string& SID)
{
    isOpen = false;
    object().name = FormatText(ENABLED, SID);
    icon()->Initialize(SID);
    SetTouchable(object(), true);
    object().SetActive(true);
}

void UIBagWindow_List_UIChestIcon::Deinitialize()
{
    object().name = DISABLED;
    // Undoes ReplaceIcon(). Without this, the old content would still cover the slot when it is
    // reused for another chest.
    if (SceneObject* content = object().Child("UIIcon")) Destroy(*content);
    object().Child("Sprite")->SetActive(true);
    object().Child("Opening")->SetActive(false);
    object().SetActive(false);
}

void UIBagWindow_List_UIChestIcon::OnClick()
{
    auto* window = object().GetAbove<UIBagWindow>();
    if (!window || isOpen) return;
    window->OnClick_OpenChest(SID());
    // Runs after a refusal too. In that case the tap has added nothing, and only content that was
    // already waiting can appear.
    window->StartCoroutine(window->PlayNotices());
}

void UIBagWindow_List_UIChestIcon::ReplaceIcon(ChestContent::Type type, const std::string& content, int amount)
{
    isOpen = true;
    // Has to be set before ShowContent(), which reads it to find the hero, item or asset.
    contentSID = content;
    SetTouchable(object(), false);
    object().Child("Sprite")->SetActive(false);
    object().Child("Opening")->SetActive(true);
    SceneObject* shown = ShowContent(type, amount);
    if (!shown) return;
    shown->name = "UIIcon";
    SetTouchable(*shown, false);
    // Fits the icon to the slot's width: a slot 90 wide and an icon 120 wide give 0.75. The icon
    // then grows from zero to that scale.
    const float scale = object().size.x / shown->size.x;
    shown->scale = {0, 0, 1};
    TweenScale::Begin(*shown, 0.3f, {scale, scale, 1}).ease = Ease::Overshoot;
}

SceneObject* UIBagWindow_List_UIChestIcon::ShowContent(ChestContent::Type type, int amount)
{
    const auto show = [this](auto* shown) -> SceneObject* {
        if (!shown) return nullptr;
        shown->Initialize(contentSID);
        shown->HideMarks(); // everything here is new, so a mark would say nothing
        return &shown->object();
    };
    if (type == ChestContent::Type::Item) return show(UI::AddInstance<UIItemIcon>(object()));
    if (type == ChestContent::Type::Unit) return show(UI::AddInstance<UIUnitIcon>(object()));
    // Only this branch uses the amount; a hero or an item is a single thing, known by its SID.
    return AddContentIcon(object(), {type, contentSID, amount});
}
