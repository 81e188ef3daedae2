#pragma once
#include "base/records/heroes.h"
#include "state/ctrl.h"
#include "state/weapons/weapons.h"

/// The player's miraculous weapons, and which candidates of their awakenings he has ticked. Attributes are per mille.
class miraculousWeaponCtrl : public Ctrl {
public:
    bool isWeaponMerged(int64_t weaponID) const { return own(weaponID).isMerged; }
    bool isWeaponAwaked(int64_t weaponID) const { return !own(weaponID).candidates.empty(); }  // a result is pending
    bool isWeaponSeniorAwaked(int64_t weaponID) const { return isWeaponAwaked(weaponID) && own(weaponID).isSenior; }
    Weapon getWeaponInfo(int64_t weaponID) const;
    int64_t getCurWeaponFc() const { return weaponsPower(realm(), realm().uid()); }
    int64_t getOriMaxWeaponFc() const { return player<Weapons>().highestPower; }
    WakeTerms getWakeCountAndCost(int64_t weaponID, int kind) const { return wakeTermsOf(realm(), realm().uid(), weaponID, kind); }

    struct Chip {
        int64_t weaponID = 0;
        int chipIndex = 0, status = 0, cityLevel = 0;  // gWeaponChipStatus
    };
    Chip getWeaponChipsInfo(int64_t weaponID, int chipIndex) const;
    std::optional<Chip> hasAnyChipsBeUnlock() const;

    struct Attribute {
        int64_t buffType = 0, value = 0;
    };
    /// What its attributes can reach, for a weapon that isn't merged.
    std::vector<Attribute> getWeaponShowBuffList(int64_t weaponID) const;
    /// The strongest first, which is marked.
    std::vector<Candidate> getSortRemakeBuff(int64_t weaponID) const;
    std::set<int> getSelectedKeyTab(int64_t weaponID) const;
    void changeSelectedStatus(int64_t weaponID, int key, bool isSelected);
    /// What saving would leave: of the only candidate, or of the ticked ones.
    WeaponValues getRemakeValuePreShow(int64_t weaponID) const;

    bool isPerfect(int64_t weaponID) const;  // no awakening can raise it

    void reqUnlock(int64_t weaponID, int chipIndex, int kind);  // MESSAGE_SERVER_GODEQUIP_UNLOCK_UPDATE, also when the time is over
    void reqMerge(int64_t weaponID);                            // MESSAGE_SERVER_GODEQUIP_MERGE_BACK
    void reqAwake(int64_t weaponID, int count, int kind = gAwakeOpType::NORMAL);  // MESSAGE_SERVER_GODEQUIP_WAKE_BACK
    void reqSave(int64_t weaponID, const std::set<int>& keys = {});               // MESSAGE_SERVER_GODEQUIP_SAVE_BACK
    void reqCancel(int64_t weaponID);                                             // MESSAGE_SERVER_GODEQUIP_CANCEL_BACK

private:
    static const OwnWeapon& own(int64_t weaponID) { return player<Weapons>()[weaponID]; }
    std::set<std::pair<int64_t, int>> ticked_;  // weapon and key
};
