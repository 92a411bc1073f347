/*
 * Keeps one flag for each key and a list of the badges that have appeared. SetState() stores the
 * flag first, because the badges with that key read it again in Refresh().
 */
#include "ui/widgets/new_mark.h"

#include <algorithm>
#include <array>

DEFINE_CLASS(UINewMark)

namespace {
std::array<bool, EnumList<NewMarkKey>().size()> state;
std::vector<Ref<UINewMark>> marks; // in the order in which they appeared
}

void UINewMark::SetState(Key key, bool flag)
{
    state[static_cast<std::size_t>(key)] = flag;
    const auto standing = marks; // a copy, because a badge that appears may add others
    for (const auto& mark : standing)
        if (mark && std::find(mark->keys.begin(), mark->keys.end(), key) != mark->keys.end()) mark->Refresh();
}

bool UINewMark::GetState(Key key)
{
    return state[static_cast<std::size_t>(key)];
}

void UINewMark::Refresh()
{
    object().SetActive(std::any_of(keys.begin(), keys.end(), &GetState));
}

void UINewMark::OnStart()
{
    isStarted = true;
    Refresh();
}

void UINewMark::OnEnable()
{
    // A badge hidden by Refresh() stays in the list until it's destroyed. It comes through here
    // again whenever it reappears, hence the check for duplicates.
    if (std::find(marks.begin(), marks.end(), this) == marks.end()) marks.push_back(this);
    if (isStarted) Refresh();
}

void UINewMark::OnDestroy()
{
    std::erase(marks, this);
}
