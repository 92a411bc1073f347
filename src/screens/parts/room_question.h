// What a player hears whose barracks or stores are full: where room can be made, and the way there. In a battle, and
// while that door is locked, he only hears that they are full.
#pragma once

struct Storage;

void AskForRoom(const Storage& store); // Storage::roster or Storage::inventory
