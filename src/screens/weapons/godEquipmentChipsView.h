#pragma once
#include "base/constants/wholeDefineEvent.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// One page of the miraculous weapons: ten floating chips, or the weapon that they were merged into. It speaks to its screen by messages.
class godEquipmentChipsView : public baseView {
public:
    godEquipmentChipsView();
    void setIndex(int page) { index = page; }
    void initData(int64_t weapon);
    /// MESSAGE_UI_GODEQUIP_NOTIFY_UNLOCK.
    void checkAllChipsUnlock() const;
    engine::Node* getChip(int64_t weapon, int chipIndex) const;  // null for another weapon's
    void updateSource();
    void onMessageListener() override;

private:
    struct Chip {
        engine::Image* image = nullptr;  // its tag is its number
        engine::Vec2 rest{0};
        int status = gWeaponChipStatus::LOCKED, unlockLevel = 0;
        engine::Ref<engine::Node> unlocking, unlockable, opening;  // marks, made when first needed
    };
    void updateChips(bool byMessage);
    void setChipStatus(Chip& chip, int status, bool byMessage);
    void showUnlocking(Chip& chip, bool byMessage);
    void followUnlock(Chip& chip);
    void showOpening(Chip& chip);
    void startFloating(const Chip& chip, float pause);

    void btnChipCallBack(Chip& chip);
    void explainLock(const Chip& chip) const;
    void zoomOn(Chip& chip);
    void offerUnlock(int chipIndex) const;
    void backNormalView();

    void mergeBack(int64_t merged);
    void showMerge();

    int index = 1;
    int64_t weaponID = 0;
    std::array<Chip, gWeaponChipNum> chipsArray;
    Chip* zoomed_ = nullptr;
    bool isRun = false;  // the choice of how to unlock is about to open
    uint64_t unlockTimer_ = 0;
    engine::Node& chips_ = child("Node_chips");
    engine::Node& figure_ = child("Node_equipment");
};
