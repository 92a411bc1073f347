// For tables in which the key of a row (its MID) contains its position. If a new version of the game moves a row, this
// function finds its snapshot by the model and corrects the MID. Call it before PolyfillSnapshotList(), which creates
// missing snapshots.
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
        // If two snapshots belong to one row, keep the first, because its reward may already have been given.
        return !found.insert(row->MID).second;
    });
}
