#pragma once
#include "base/records/allianceEvents.h"
#include "state/ctrl.h"

/// The beast of the player's alliance. alliancePetRead has what the tables say of it. A request that is refused is also answered by
/// MESSAGE_ALLIACNE_PET_NORMAL_ERR; changes by others come as MESSAGE_ALLIACNE_PET_UPDATE_INFO.
class alliancePetCtrl : public Ctrl {
public:
    int getAlliancePetState() const;  // gAlliancePetState
    int64_t getAlliancePetType() const;
    int getAlliancePetLv() const;
    PetData getAlliancePetData() const;
    int getAlliancePetLeftLife() const;  // per cent

    // Seconds left: of the blessing; until it leaves; until one can be summoned, and how long that wait was; until the next donation.
    int64_t getAlliancePetBlessingTimeCD() const, getAlliancePetReturnTimeCD() const;
    int64_t getAlliancePetCallTimeCD() const, getAlliancePetTotalTime() const;
    int64_t getDonateTimeCD() const;
    bool checkDonateLock() const;  // that wait bars donations

    // For a gAScienceDonateType.
    bool checkDonateType(int type) const;
    std::optional<ItemId> getDonateResID(int64_t petType, int key) const;

    bool checkScienceTotalLv(int64_t lv) const;  // the alliance's sciences have come so far
    int64_t getMapAltarId() const;               // 0: there is none

    void sendReqPetInfo();                               // MESSAGE_ALLIACNE_PET_REQ_INFO_BACK
    void sendReqCallPet(int64_t petType, bool forGold);  // MESSAGE_ALLIACNE_PET_CALLBACK
    void sendReqReducePetCD(int64_t gold);               // the price that he agreed to: MESSAGE_ALLIACNE_PET_DONATE_BACK
    void sendReqReducePetCDList();                       // MESSAGE_ALLIACNE_PET_DONATE_LIST_BACK
    void reqDonatePet(int type);                         // MESSAGE_ALLIACNE_PET_DONATE_SUCCESS
    void sendReqCleanWorshipCD();                        // for gold: MESSAGE_ALLIACNE_PET_DONATE_CD_CLEAN_SUCCESS
    void sendReqTrial();                                 // the new state is the answer
    void sendReqWorshipRank();                           // MESSAGE_ALLIACNE_PET_WORSHIP_RANK

private:
    const struct Beast& beast() const;
    int64_t leftIn(int state) const;
    void ask(std::string_view name, std::vector<int64_t> args, Realm::Work work);
};
