#pragma once
#include "base/records/wardrobe.h"
#include "state/ctrl.h"
#include "state/wardrobe/dresses.h"

/// What the player has to wear and wears, and his collection of castles. The shop for it stands in shopCtrl.
class dressCtrl : public Ctrl {
public:
    /// Holdings, and items of the bag that bring some. A look that is held has one record with `isOwn`.
    DressesByKind getDressWardrobeData() const;

    // Dresses that are worn, by gDressType; the classic one where nothing else is. 0 before the login.
    int64_t getCurDressID(std::string_view kind) const;
    int64_t getDressOfCastle() const { return getCurDressID(gDressType::CASTLE); }
    bool isCurrentSetting(int64_t dressID) const;

    int64_t getRemainTimeOfDress(int64_t dressID) const;  // s; 0 for ever; below 0: there is nothing to show
    bool isClassic(int64_t dressID) const;                // everybody has it

    /// MESSAGE_ITEM_CASTLE_DRESS_CHANGE and MESSAGE_UI_CASTLE_CHANGE. Of a look that is held, or a classic one.
    void selectDress(int64_t dressID) { wear("selectDress", dressID); }
    void restoreAchiDress(int64_t dressID) { wear("restoreAchiDress", dressID); }

    // --- The collection

    std::vector<CollectionRecord> getIllustratedCastle() const;
    int64_t getPermanentCastleDressNum() const;  // of the collection
    std::vector<CollectionTask> getTaskList() const;
    struct Claimable {
        int64_t count = 0, stage = 0;  // how many, and the one to show: the next, or the last when all are claimed
        bool areAllClaimed = false;
    };
    Claimable getLastCanGet() const;
    /// MESSAGE_CASTLE_DRESS_STAGE_CHANGE.
    void illustrateReceive(int64_t stage);

private:
    void wear(std::string_view request, int64_t dressID);
};
