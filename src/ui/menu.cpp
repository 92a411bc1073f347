/*
 * Opens, closes and unlocks menus, and builds their table from lists of assets. A MenuData asset
 * and the Menu of the same name refer to each other; the link is made after loading, or at first
 * use. Opening a menu closes its sibling tabs and opens its default children before its own
 * window, while closing removes the window first and then the children. Main menus share a counter
 * that decides about the banner. ReadRows() has to run before PostprocessInstanceList(), because
 * it creates the spots that are linked there.
 */
#include "ui/menu.h"

#include "common/platform_services.h"
#include "common/translation.h"
#include "engine/log.h"
#include "events/events.h"
#include "ui/menu_button.h"
#include "ui/screen_layer.h"
#include "ui/ui.h"
#include "ui/ui_notice.h"

DEFINE_CLASS(MenuData)
DEFINE_CLASS(SpotData)
DEFINE_CLASS(MenuTable)

Menu* MenuData::control()
{
    // A failed search isn't remembered, so a call before the table is loaded is simply tried again
    // next time.
    return _control ? _control.Get() : Initialize();
}

Menu* MenuData::Initialize()
{
    _control = MenuTable::FindMenu(name);
    if (_control) _control->data = this;
    return _control;
}

Menu* MenuData::Required()
{
    // Logs an unknown name, whereas control() stays silent and suits the lists of tabs and
    // children.
    Menu* menu = control();
    if (!menu) Log::Error(FormatText("Menu Not Found: {0}", name));
    return menu;
}

void MenuData::Open()
{
    if (Menu* menu = Required()) menu->Open(false);
}

void MenuData::Close()
{
    if (Menu* menu = Required()) menu->Close();
}

void MenuData::Unlock()
{
    if (Menu* menu = Required()) menu->Unlock();
}

MenuSnapshot::MenuSnapshot(const MenuReference& reference)
    : InstanceSnapshot(reference), model(reference.model), name(reference.name), state(reference.initial_state)
{}

void Menu::SetUnlock(bool value)
{
    snapshot->isUnlocked = value;
    // Unlocking also marks the menu as new; locking leaves that mark alone.
    if (value) SetNew();
    SetDirty();
}

bool Menu::isActivated() const
{
    const SceneObject* window = data && data->prefab ? UI::Find(data->prefab->name) : nullptr;
    return window && window->isActive();
}

void Menu::Open(bool isMainMenu)
{
    if (!data || !data->prefab) return;
    // An open menu stays as it is unless something covers it. Then it is closed and opened again.
    if (isActivated()) {
        if (!ScreenLayer::IsCovered(data->prefab->name)) return;
        Close();
    }
    // Child lists may form a circle: A opens B, and B opens A while A's window doesn't exist yet.
    // The second call ends here, and is logged once per menu.
    if (isOpening) {
        if (!std::exchange(isCycleLogged, true)) Log::Error(FormatText("Menu Is Its Own Child: {0}", name()));
        return;
    }
    isMainMenuOpen = isMainMenu;
    // The first main menu sets the banner to 0; a second one only raises the count from 1 to 2.
    // isMainMenuOpen remembers that this menu was counted.
    if (isMainMenu && MenuButton::MenuOpenCount++ == 0) PlatformServices::ShowBanner(0);
    for (const Ref<MenuData>& tab : data->tabMenuList)
        if (tab && tab != data)
            if (Menu* menu = tab->control()) menu->Close();
    // A named variable, so that it lives until the method returns, while the children and the
    // window open.
    const ScreenLayer layer(*data->prefab);
    isOpening = true;
    // An exception that left this loop would leave isOpening set, and the menu would refuse to
    // open from then on.
    for (const Ref<MenuData>& child : data->defaultChildMenuList)
        if (child) RunSafely(child->name, [&] { child->Open(); });
    isOpening = false;
    UI::Open(*data->prefab);
    MenuButton::RefreshAll(data);
}

void Menu::Close()
{
    // Also ends circles of children: a menu's window is gone before its children close, so a call
    // that comes back stops here.
    if (!isActivated()) return;
    CloseThis();
    // Not the list that Open() uses: a child listed here is closed even if it was opened
    // separately.
    for (const Ref<MenuData>& child : data->childMenuList)
        if (child)
            if (Menu* menu = child->control()) menu->Close();
}

void Menu::CloseThis()
{
    if (!UI::i) {
        Log::Error(UI::LOG_FORMAT_UI_NOT_READY);
        return;
    }
    // The flag is cleared at once, so closing twice can't lower the count twice. The banner
    // returns when the last counted menu closes.
    if (std::exchange(isMainMenuOpen, false) && --MenuButton::MenuOpenCount == 0)
        PlatformServices::ShowBanner(MenuButton::BANNER_HEIGHT);
    if (SceneObject* window = data && data->prefab ? UI::Find(data->prefab->name) : nullptr;
        window && window->isActive()) {
        window->SetActive(false); // runs the window's OnDisable before the buttons refresh
        Destroy(*window);
    }
    MenuButton::RefreshAll(data);
}

void Menu::Unlock()
{
    // A second unlock gives no notice and no event.
    if (isUnlocked()) return;
    const auto* spot = dynamic_cast<const SpotData*>(data.Get());
    // Only the first scenario spot of a quality announces a new difficulty. Later spots are
    // unlocked without a notice.
    if (spot && spot->context == ContextName::Scenario && spot->idx == 1)
        UIDefaultNotice::Play(
            true, {Translation::Get("MapWindow_Notice_UNLOCK_DIFFICULTY",
                                    Translation::Get(FormatText("MapWindow_Difficulty_{0}", spot->quality)))});
    // Comes before the event and the refresh, so that both find the menu unlocked.
    SetUnlock(true);
    Events::MenuUnlock.Report(this);
    MenuButton::RefreshAll(data);
}

SpotData* SpotData::NextSpot() const
{
    return nextUnlockData.empty() ? nullptr : dynamic_cast<SpotData*>(nextUnlockData.front().Get());
}

Menu* MenuTable::FindMenu(const std::string& name)
{
    return i ? i->FindInstance([&](const Menu& menu) { return menu.name() == name; }) : nullptr;
}

SpotData* MenuTable::FindSpot(ContextName context, StageQuality quality, int idx) const
{
    const auto found = std::ranges::find_if(spotDataList, [&](const Ref<SpotData>& spot) {
        return spot && spot->context == context && spot->quality == quality && spot->idx == idx;
    });
    return found == spotDataList.end() ? nullptr : found->Get();
}

// Creates the spots of a road and appends them to `spots`.
static void BuildRoad(const SpotDataPartList& part, std::vector<Ref<SpotData>>& spots)
{
    for (int idx = 1; idx <= part.count; ++idx) {
        auto& spot = CreateAsset<SpotData>();
        spot.name = FormatText("{0}_{1}_{2}", part.context, part.quality, idx);
        spot.context = part.context;
        spot.quality = part.quality;
        spot.idx = idx;
        // Only a spot that starts the whole list is open from the beginning, not the first spot of
        // each road.
        spot.isAlwaysUnlocked = spots.empty();
        // Links roads as well as spots: after a road of 3 spots, the third leads to spot 1 of the
        // next road, unless that road has `begins` set.
        if (!spots.empty() && !(part.begins && idx == 1)) spots.back()->nextUnlockData = {&spot};
        spots.emplace_back(&spot);
    }
}

SchemeList MenuTable::ReadRows()
{
    // Reading the table again must not add the spots twice.
    spotDataList.clear();
    // No menus and no parts at all make a valid, empty table. Parts without menus point to a list
    // that wasn't read.
    bool isIncomplete = menuDataList.empty() && !spotDataPartList.empty();
    for (const SpotDataPartList& part : spotDataPartList) {
        // A part with a count is generated; otherwise it must list its spots itself.
        if (part.count > 0) {
            BuildRoad(part, spotDataList);
            continue;
        }
        spotDataList.insert(spotDataList.end(), part.partList.begin(), part.partList.end());
        isIncomplete |= part.partList.empty();
    }
    // If one asset of a list can't be read, the whole list is empty. Loading the table anyway would lose what the
    // player has unlocked.
    if (isIncomplete) throw std::runtime_error("a list of menus is empty");

    SchemeList rows("MenuTable");
    // The name is also the model, and FindMenu() searches by it, so it should be unique across
    // both lists.
    const auto add = [&](const MenuData& data) { rows.Add({{"model", data.name}, {"name", data.name}}); };
    for (const Ref<MenuData>& data : menuDataList) add(*data);
    for (const Ref<SpotData>& data : spotDataList) add(*data);
    return rows;
}

Menu& MenuTable::GetInstanceToAllocate(MenuReference& reference, std::shared_ptr<MenuSnapshot> snapshot)
{
    return CreateInstance<DefaultMenu>(&reference, std::move(snapshot));
}

Coroutine MenuTable::PostprocessInstanceList()
{
    // Until this has run, a menu that nobody has looked up has no data, and its Open() does
    // nothing.
    for (const Ref<MenuData>& data : menuDataList) data->Initialize();
    for (const Ref<SpotData>& data : spotDataList) data->Initialize();
    co_return;
}
