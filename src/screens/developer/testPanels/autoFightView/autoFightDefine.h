#pragma once

// What soldiers and groups of the demonstration are doing, and on which side.

enum SoldierState { SoldierStateNone, SoldierStateRun, SoldierStateHit, SoldierStateDeath, SoldierStateWait };
enum GroupState { GroupStateNone, GroupStateRun, GroupStateHit, GroupStateDeath, GroupStateWait };
enum class GroupType { None = 1, Attack, Defense };
