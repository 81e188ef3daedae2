#pragma once
#include "state/ctrl.h"

// Titles that the victors of the great wars give to lords and to kingdoms; 0: none. No such war is fought yet: cheats give them.

class legendLordCtrl : public Ctrl {
public:
    int64_t getLordTitleID() const;
    int64_t getKingdomTitleID() const;
};
class kingStarCtrl : public Ctrl {
public:
    int64_t getLordTitleID() const;
    int64_t getKingdomTitleID() const;
};
class hegemonCtrl : public Ctrl {
public:
    int64_t getLordTitleID() const;
};
