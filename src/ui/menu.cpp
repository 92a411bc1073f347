#include "ui/menu.h"

DEFINE_CLASS(MenuData)
DEFINE_CLASS(SpotData)
DEFINE_CLASS(MenuTable)

Menu* MenuData::control()
{
    return _control ? _control.Get() : Initialize();
}

Menu* MenuData::Initialize()
{
    _control =
        MenuTable::i ? MenuTable::i->FindInstance([this](const Menu& menu) { return menu.name() == name; }) : nullptr;
    if (_control) _control->data = this;
    return _control;
}

void MenuReference::SubInitializeData(const MenuScheme& scheme)
{
    model = scheme.model;
    name = scheme.name;
    initial_state = scheme.initial_state;
}

MenuSnapshot::MenuSnapshot(const MenuReference& reference)
    : InstanceSnapshot(reference), model(reference.model), name(reference.name), state(reference.initial_state)
{}

void Menu::SetUnlock(bool value)
{
    snapshot->isUnlocked = value;
    if (value) SetNew();
    SetDirty();
}

std::vector<MenuScheme> MenuTable::ReadRows()
{
    spotDataList.clear();
    for (const SpotDataPartList& part : spotDataPartList)
        spotDataList.insert(spotDataList.end(), part.partList.begin(), part.partList.end());

    std::vector<MenuScheme> rows;
    const auto add = [&](const MenuData& data) {
        MenuScheme& row = rows.emplace_back();
        row.model = row.name = data.name;
    };
    for (const Ref<MenuData>& data : menuDataList) add(*data);
    for (const Ref<SpotData>& data : spotDataList) add(*data);
    return rows;
}

Menu& MenuTable::GetInstanceToAllocate(MenuReference& reference, std::shared_ptr<MenuSnapshot> snapshot)
{
    return CreateInstance<DefaultMenu>(&reference, std::move(snapshot));
}
