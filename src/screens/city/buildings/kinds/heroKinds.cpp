#include "base/constants/buildDef.h"
#include "base/constants/cityBuildConstDef.h"
#include "base/constants/factionDef.h"
#include "base/constants/wholeDefineInterface.h"
#include "base/constants/wholeDefineItem.h"
#include "base/records/heroes.h"
#include "base/records/items.h"
#include "base/records/mainCity.h"
#include "screens/city/buildings/cityBuildCreator.h"
#include "screens/city/buildings/kinds/kindHelpers.h"
#include "state/army/resurrectionCtrl.h"
#include "state/heroes/heroCenotaphCtrl.h"
#include "state/heroes/heroJailCtrl.h"
#include "state/heroes/heroTrainGroundCtrl.h"
#include "state/heroes/petCtrl.h"
#include "ui/nodes/animations.h"
#include "ui/nodes/effects.h"
#include "ui/playerFacts.h"

// Homes of pets, prisoners, heroes in training and the fallen. They read the state of their feature at each message about it.

using engine::Vec2;
using namespace cityBuildConstDef;

namespace {
class cityBuildPetCenter : public cityBuildBaseEntity {
public:
    cityBuildPetCenter() { buildIndex = bid = fixedBuildDef::PetCenter; }

private:
    void loadView() override { loadBaseView(), showNamePlate("common_text_2915"); }
    void onMessageListener() override {
        VeskDAddMessage<MESSAGE_MAINCITYVIEW_UPDATE_PET_CENTER_VIEW>(this, [this](auto&) { updateView(); });
        VeskDAddMessage<MESSAGE_ITEM_CHANGE_TYPE>(this, [this](auto& change) {
            if (change.itemType == gItemType::PET_FRAGMENT) updateView();
        });
        updateView();
    }
    void onAfterReconnected() override { updateView(); }
    void updateTopTip() override { updateView(); }

    static bool canUnlock() { return VeskDGetCtrl<petCtrl>().getHasCanUnlockPet(); }
    static bool canAdvance() {
        const auto& pets = VeskDGetCtrl<petCtrl>();
        return pets.getCanReceiveSpecialSkillToolNum() > 0 || pets.getHasCanAdvancePet();
    }
    void bubble(int64_t topType, bool due) {
        if (due) showBubble(topType);
        else if (!hasQueueBubble()) hideBubble(topType);
    }
    void updateView() {
        updateIsLock();
        if (getIsLocked()) return;
        checkPetUnlock();
        checkPetSkillSend();
    }
    void checkPetUnlock() { bubble(topType::TOP_TYPE_PET_UNLOCK, canUnlock()); }
    void checkPetSkillSend() {
        if (!canUnlock()) bubble(topType::TOP_TYPE_PET_SKILL_SEND, canAdvance());
    }
    bool isCustomIdle() override { return !getIsLocked() && !canUnlock() && !canAdvance(); }
};

class cityBuildPrison : public cityBuildBaseEntity {
public:
    cityBuildPrison() { buildIndex = buildIndexDef::index_Prison, bid = BUILDID::HERO_PRISON; }

private:
    void loadView() override { loadBaseView(), showNamePlate("buildDes_name_125"); }
    void onMessageListener() override {
        cityBuildBaseEntity::onMessageListener();
        VeskDAddMessage<MESSAGE_SERVER_HEROJAIN_NOTICEOTHERHERO, MESSAGE_SERVER_HEROJAIN_RELEASESUCCESS,
                        MESSAGE_SERVER_HEROJAIN_EXECUTESUCCESS, MESSAGE_MAINCITYVIEW_UPDATE_PRISON_VIEW,
                        MESSAGE_MAINCITYVIEW_UPDATE_MONUMENT_VIEW>(this, [this](auto&) { updateView(); });
    }
    void onAfterInitWithBuildCell() override { updateView(); }
    void updateViewAfterBuild() override { updateView(); }
    void updateTopTip() override { updateView(); }

    static bool hasPrisoner() { return VeskDGetCtrl<heroJailCtrl>().isAnyoneInMyJail(); }
    void updateView() {
        updateIsLock();
        checkHasPrisioner();
        checkIdle();
    }
    void checkHasPrisioner() {
        if (getIsLocked() || hasQueueBubble()) return;
        if (hasPrisoner()) showBubble(topType::TOP_TYPE_HAS_PRISONER);
        else hideBubble(topType::TOP_TYPE_HAS_PRISONER);
    }
    /// Its prisoners make it busy; while it is locked, the blessing of the fallen does.
    void checkIdle() {
        if (getIsLocked() ? VeskDGetCtrl<heroCenotaphCtrl>().isOpenBlessing() : hasPrisoner()) showEffect(), hideZAnimation();
        else hideEffect(), showZAnimation();
    }
    bool isCustomIdle() override { return !getIsLocked() && !hasPrisoner(); }

    void showEffect() {
        const bool byzantine = VeskDGetFactionType() == FACTION_TYPE::FACTION_BYZANTINE;
        if (effect_) {
            if (!byzantine) VeskDResetEffectNode(*effect_);
            return;
        }
        effect_ =
            byzantine
                ? VeskDCreatAnimation("yingxiongjianyu_bzt")
                : VeskDCreateEffectNode(
                      {{.plist = "et_jinzitaloading_01.plist", .pos = {143.47f, 27.63f}, .scale = {0.09f, 0.135f}, .rotate = -131.65f},
                       {.plist = "et_jinzitaloading_01.plist", .pos = {73.76f, -56.02f}, .scale = {0.36f, 0.36f}, .rotate = -104.94f},
                       {.plist = "et_jianyujz_01.plist", .pos = {61.15f, -45.59f}, .scale = {0.448f, 0.672f}, .rotate = -33.46f},
                       {.plist = "et_jinzitaloading_05.plist", .pos = {127.71f, 34.75f}, .scale = {0.18f, 0.18f}},
                       {.plist = "et_jianyujz_01.plist", .pos = {47.68f, 24.77f}, .scale = {0.38f, 0.569f}, .rotate = -14.91f},
                       {.plist = "et_jinzitaloading_01.plist", .pos = {44.06f, 25.74f}, .scale = {0.12f, 0.135f}, .rotate = -130.31f}});
        if (!effect_) return;
        effect_->setPosition(byzantine ? Vec2(-30, 0) : Vec2(0));
        node().add(effect_, 3);
    }
    void hideEffect() {
        if (const auto old = std::exchange(effect_, nullptr)) old->remove();
    }
    engine::Ref<engine::Node> effect_;
};

class cityBuildTrainHall : public cityBuildBaseEntity {
public:
    cityBuildTrainHall() { buildIndex = buildIndexDef::index_TrainHall, bid = BUILDID::HERO_TRAIN_GROUND; }

private:
    void loadView() override { loadBaseView(), showNamePlate("buildDes_name_123"); }
    void onMessageListener() override {
        cityBuildBaseEntity::onMessageListener();
        VeskDAddMessage<MESSAGE_MAINCITYVIEW_UPDATE_TRAIN_HALL_VIEW, MESSAGE_SERVER_HEROTRAIN_TRAINSUCCESS,
                        MESSAGE_SERVER_HEROTRAIN_STOPSUCCESS, MESSAGE_SERVER_HEROTRAIN_GAINSUCCESS, MESSAGE_SERVER_HEROTRAIN_NOTIFY,
                        MESSAGE_SERVER_HEROTRAIN_SPEEDSUCCESS>(this, [this](auto&) { updateView(); });
    }
    void onAfterInitWithBuildCell() override { updateView(); }
    void updateTopTip() override { updateView(); }

    void updateView() {
        updateIsLock();
        checkHasTraning();
        checkHasReward();
        checkHasCanTrain();
    }
    void checkHasTraning() {
        setEffect("et_training", VeskDGetCtrl<heroTrainGroundCtrl>().isHaveTrainning(), 3, [] {
            return VeskDCreateEffectNode({{.plist = "et_diaoxiang_02.plist", .scale = Vec2(0.68f)},
                                          {.plist = "et_mijinggezi_01.plist", .scale = {1.1f, 1.3f}},
                                          {.plist = "et_mijinggezi_03.plist"}});
        });
    }
    static bool hasReward() { return VeskDGetCtrl<heroTrainGroundCtrl>().isExclamationOrisZZZ().reward; }
    void checkHasReward() {
        if (getIsLocked() || hasQueueBubble()) return;
        if (hasReward()) showBubble(topType::TOP_TYPE_HERO_REWARD);
        else hideBubble(topType::TOP_TYPE_HERO_REWARD);
    }
    void checkHasCanTrain() { VeskDGetCtrl<heroTrainGroundCtrl>().isExclamationOrisZZZ().idle ? showZAnimation() : hideZAnimation(); }
    bool isCustomIdle() override { return !getIsLocked() && !hasReward(); }
};

class cityBuildResurrectionHall : public cityBuildBaseEntity {
public:
    cityBuildResurrectionHall() { buildIndex = buildIndexDef::index_ResurrectionHall, bid = fixedBuildDef::ResurrectionHall; }

private:
    void loadView() override { loadBaseView(), showNamePlate("common_text_3458"); }
    void onMessageListener() override {
        VeskDAddMessage<MESSAGE_MAINCITYVIEW_UPDATE_RESURRECTION_HALL_VIEW, MESSAGE_MAINCITYVIEW_UPDATE_NIGHT_CFG>(
            this, [this](auto&) { updateView(); });
        updateView();
    }
    static bool isOpen(const revivalCtrl& revival) { return revival.getResurrectionState() == gResurrectionActivityState::OPEN; }
    void updateView() {
        updateIsLock();
        if (getIsLocked()) return;
        setEffect("et_lifeTree", isOpen(VeskDGetCtrl<resurrectionCtrl>()), 3, [] {
            return VeskDCreateEffectNode(
                {{.plist = "et_lifetree_01_01.plist"}, {.plist = "et_gongfang_complete_02.plist", .scale = {1.16f, 1.2f}}});
        });
        const bool water = isOpen(VeskDGetCtrl<lifeWaterCtrl>()), day = VeskDGetDayPeriod() == gDay::DAY_TIME;
        setEffect("et_nodeDay", water && day, 3, [] { return springs("animationFHQSDay"); });
        setEffect("et_nodeNight", water && !day, 3, [] { return springs("animationFHQSNight"); });
    }
    static engine::Ref<engine::Node> springs(std::string_view layout) {
        auto water = VeskDCreatAnimation(layout);
        if (water) water->setPosition({0, -20});
        return water;
    }
};
}  // namespace

REGISTER_BUILD(cityBuildPetCenter)
REGISTER_BUILD(cityBuildPrison)
REGISTER_BUILD(cityBuildTrainHall)
REGISTER_BUILD(cityBuildResurrectionHall)
