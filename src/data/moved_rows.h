// For tables that know the row of a snapshot by its model: a row keeps its snapshot when a later version of the game
// moves it, although its MID says where it stands. Such a table calls this before missing snapshots are made.
#pragma once

#include <algorithm>
#include <set>
#include <string>

template <class Table>
void FollowMovedRows(Table& table)
{
    std::set<std::string> found;
    std::erase_if(table.snapshotList, [&](const auto& snapshot) {
        const auto* row = table.FindReference([&](const auto& row) { return row.model == snapshot->model; });
        if (!row) return false;
        snapshot->MID = row->MID;
        return !found.insert(row->MID).second; // of two, the first has been rewarded
    });
}
