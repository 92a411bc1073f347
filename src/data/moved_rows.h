// For tables in which the MID of a row contains its position. If a new version of the game moves a row, this function
// finds its snapshot by the model and corrects the MID. Call it before PolyfillSnapshotList(), which creates missing
// snapshots.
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
        return !found.insert(row->MID).second; // keeps the first of two, because that one may have given its reward
    });
}
