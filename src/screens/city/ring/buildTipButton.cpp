#include "screens/city/ring/buildTipButton.h"

#include "base/calendar.h"
#include "base/constants/activityDef.h"
#include "base/constants/buildDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/constants/soundDataList.h"
#include "base/constants/wholeDefine.h"
#include "base/records/mainCity.h"
#include "base/settings.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "screens/city/ring/buildTipHandlers.h"
#include "state/activities/activityShowCtrl.h"
#include "state/army/resurrectionCtrl.h"
#include "state/city/exoticPavilionCtrl.h"
#include "state/heroes/godArmsCtrl.h"
#include "state/player/contactCtrl.h"
#include "state/queues/queueCtrl.h"
#include "state/warGems/warGemCtrl.h"
#include "ui/dialogs/commonSpeedUpByItemBox.h"
#include "ui/guide/mildGuideManager.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/effects.h"
#include "ui/nodes/mirroring.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/dialogs.h"
#include "ui/phone/userSDKManager.h"
#include "ui/playerFacts.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"

REGISTER_VIEW(buildTipButton)

namespace {
using Entity = const cityBuildBaseEntity*;

bool hasSpeedUps() { return hasSpeedUpItems(gQueueTypeDef::free_build_queue); }
bool notSeenToday(const Setting<int64_t>& setting) {
    return !serviceFunctions::isSameDay(VeskDConfigGet(setting).value_or(0), serverTime());
}
bool opens(int64_t activity) { return VeskDGetCtrl<activityShowCtrl>().isActivityOpen(activity); }

/// What turns around a button that has something new to offer. Each stays as a child of that name once it was shown.
struct Effect {
    std::string_view name;
    bool turns;
    std::vector<EffectPiece> parts;
};
const Effect& lookOf(std::string_view name) {
    static const std::vector<Effect> effects = {
        {"et_effect_lowguide", true, {{.plist = "et_xwjyd_01.plist", .zorder = -1}, {.plist = "et_xwjyd_02.plist", .zorder = 1}}},
        {"et_effect_vip",
         true,
         {{.plist = "et_pyramid_active_01.plist", .scale = {1.2f, 1.2f}},
          {.plist = "et_pyramid_active_01.plist", .scale = {1.2f, 1.2f}, .rotate = 180}}},
        {"et_pyramid_entrance",
         true,
         {{.plist = "et_pyramid_active_01.plist", .scale = {1.2f, 1.2f}},
          {.plist = "et_pyramid_active_01.plist", .scale = {1.2f, 1.2f}, .rotate = 180}}},
        {"et_lifeTree", false, {{.plist = "et_anniulvdian_01.plist", .scale = {1.47f, 1.47f}}}},
    };
    return *std::ranges::find(effects, name, &Effect::name);
}

/// Operations that may have something new to offer.
struct Glow {
    std::string_view operation;
    bool (*shines)(Entity building);
    std::string_view effect = "et_effect_lowguide";
};
constexpr Glow glows[] = {
    {"OpUpgrade", [](Entity building) { return building && building->isCanUpgrade; }},
    {"OpWar", [](Entity building) { return building && building->isCanUpgrade; }},
    {"OpStarUpgrade", [](Entity building) { return building && building->isCanUpgradeStar; }},
    {"OpSpeedUpByTool", [](Entity) { return hasSpeedUps(); }},
    {"OpStarSpeedUp", [](Entity) { return hasSpeedUps(); }},
    {"OpDiscuss", [](Entity) { return true; }},
    {"OpCityGift", [](Entity) { return true; }},
    {"OpCityLevelGift", [](Entity) { return true; }},
    {"OpPyramid", [](Entity) { return opens(gActivityTimeActivityID::PYRAMIDACTIVITY); }, "et_pyramid_entrance"},
    {"OpWarGem", [](Entity) { return VeskDGetCtrl<warGemCtrl>().isHasEmptyPanel(); }, "et_pyramid_entrance"},
    {"OpArtifact", [](Entity) { return VeskDGetCtrl<godArmsCtrl>().isCanUnlock() || VeskDGetCtrl<godArmsCtrl>().isCanFreeRefine(); },
     "et_pyramid_entrance"},
    {"OpResuscitate", [](Entity) { return VeskDGetCtrl<resurrectionCtrl>().getResurrectionState() == gResurrectionActivityState::OPEN; },
     "et_lifeTree"},
    {"OpPremiumVipMall", [](Entity) { return notSeenToday(Config::MainCityView_clickPremiumVipMallBtn); }, "et_effect_vip"},
    {"OpSupport", [](Entity) { return userSDKManager::sdkMessageCount().serviceCount > 0; }, "et_effect_vip"},
    {"OpPetExchange", [](Entity) { return notSeenToday(Config::MainCityView_clickPetExchangeBtn) && holdsPetPoints(); }},
    {"OpForeignPavilion",
     [](Entity) {
         return opens(gActivityTimeActivityID::EXOTIC_PAVILION_ACTIVITY) && !VeskDGetCtrl<exoticPavilionCtrl>().getIsGetDailyReward() &&
                VeskDGetCastleLv() >= CASTLE_LV4_LIMITED;
     },
     "et_effect_vip"},
};

/// Fields show what they yield.
std::string_view pictureFor(const factionCtrl::Button& operation, int64_t bid) {
    struct Row {
        int bid;
        std::string_view boost, collect;
    };
    static constexpr Row rows[] = {
        {BUILDID::FARM, "icon_building_up_food.png", "icon_middle_food.png"},
        {BUILDID::SAWMILL, "icon_building_up_wood.png", "icon_middle_wood.png"},
        {BUILDID::IRON_MINE, "icon_building_up_iron.png", "icon_middle_iron.png"},
        {BUILDID::STEEL, "icon_building_up_silver.png", "icon_middle_silver.png"},
        {BUILDID::CRYSTAL_MINE, "icon_building_up_crystal.png", "icon_middle_crystal.png"},
    };
    for (const Row& row : rows) {
        if (row.bid == bid && operation.OpName == "OpBoostByTool") return row.boost;
        if (row.bid == bid && operation.OpName == "OpCollect") return row.collect;
    }
    return operation.PicFile;
}

constexpr int64_t boostSeconds = 86400;
constexpr std::string_view ticking[] = {"OpSpeedUpByGold", "OpSpeedUpByTool", "OpBoost", "OpCollect", "OpPyramid", "OpResuscitate"};
}  // namespace

buildTipButton::buildTipButton(engine::Body body) : baseView(furnished(std::move(body), "buildTipButton")) {
    button_.onClick([this] { btnClickCallBack(); });
    reset();
}

void buildTipButton::reset() {
    operation_ = {};
    node().name.clear();
    VeskDManagerRemoveTimer(id(), timeHandler);
    setActive(true);
    icon_.setFlip(false, false);
    setGlow("");
    for (engine::Node* part : {&top_, &bottom_, &redPoint}) part->setVisible(false);
}

void buildTipButton::initWithData(Operation operation) {
    if (!operation.opType) return;
    reset();
    operation_ = std::move(operation);
    const factionCtrl::Button& type = *operation_.opType;
    node().name = type.OpName;  // by which guide and tests find it
    icon_.setFrame(pictureFor(type, kind()));
    name_.setText(i18n(kind() == BUILDID::STAR_BRAVE_STATUE && type.OpName == "OpStarSpeedUp" ? "common_text_018" : type.Desc));
    icon_.setFlip(!VeskDFIsRA() && (type.OpName == "OpSpeedUpByTool" || type.OpName == "OpStarSpeedUp"), false);
    redPoint.setVisible(type.OpName == "OpFriend" && !VeskDGetCtrl<contactCtrl>().getRecvInviteMap().empty());
    if (type.OpName == "OpBoostByTool" && operation_.buildEntity) {
        setTop(timesText(operation_.buildEntity->getBoostToolNum()), false);
        setBottom(VeskDConverSecondToDate(boostSeconds));
    }
    updateTime();
    if (std::ranges::count(ticking, type.OpName)) timeHandler = VeskdCreateTimer(id(), [this](float) { updateTime(); });
}

void buildTipButton::updateTime() {
    const std::string_view name = getOpName();
    const auto glow = std::ranges::find(glows, name, &Glow::operation);
    setGlow(glow != std::end(glows) && glow->shines(operation_.buildEntity) ? glow->effect : "");
    if (!operation_.buildEntity) return;
    if (name == "OpCollect") setActive(operation_.buildEntity->getIsCanHarvestTrain() || operation_.buildEntity->getCurrentHarvest() > 0);
    if (name == "OpBoost") updateBoostGold();
    if (name == "OpSpeedUpByGold") showSpeedUpPrice();
    if (name == "OpSpeedUpByGold" || name == "OpSpeedUpByTool") greyIfInVain();
}

/// A battle's end heals the wounded for nothing; a tap says so.
void buildTipButton::greyIfInVain() {
    if (!operation_.buildEntity) return;  // the ring has closed, since the work is done
    const auto queue = operation_.buildEntity->getQueue();
    if (!queue || !queueCtrl::isTooLate(*queue, queue->remaining())) return;
    icon_.setGrey(true);
    top_.setVisible(false);
    setGlow("");
}

/// The price falls with the time. The ring closes when there is nothing left to speed up.
void buildTipButton::showSpeedUpPrice() {
    auto& building = *operation_.buildEntity;
    const auto queue = building.getQueue();
    if (!queue || queue->remaining() <= 0) {
        VeskDManagerRemoveTimer(id(), timeHandler);
        return VeskDSendMessage(MESSAGE_MAINCITYVIEW_REMOVE_BUILD_TIP{building.getBuildIndex()});
    }
    const bool cooling = building.getHasSpeedUpCooling();
    icon_.setGrey(cooling);
    if (!cooling && queueCtrl::isFree(*queue)) return setTop(i18n("common_text_049"), false);
    if (!cooling) return setTop(formatnumberthousands(queueCtrl::getSpeedUpGold(*queue)), true);
    setTop(VeskDConverSecondToDate(building.getSpeedUpCoolingTime(), {.isEnglishStyle = true}), false);
    textTop.setColour({230, 230, 230});
}

void buildTipButton::updateBoostGold() {
    const int64_t left = operation_.buildEntity->getBuffRemainTime();
    setActive(left <= 0);
    top_.setVisible(false);
    bottom_.setVisible(false);
    name_.setText(left > 0 ? i18n("common_text_536", {{"time", VeskDConverSecondToDate(left, {.isEnglishStyle = true})}})
                           : i18n(operation_.opType->Desc));
    if (left > 0) return;
    setTop(formatnumberthousands(operation_.buildEntity->getBoostGold()), true);
    setBottom(VeskDConverSecondToDate(boostSeconds));
}

void buildTipButton::setActive(bool active) {
    isActive = active;
    icon_.setGrey(!active);
}

void buildTipButton::setTop(std::string_view text, bool coin) {
    top_.setVisible(true);
    coin_.setVisible(coin);
    textTop.setText(text);
    textTop.setColour(gold_);
    VeskDToCenter(top_, 4, VeskDFIsRA());
}

void buildTipButton::setBottom(std::string_view text) {
    bottom_.setVisible(true);
    textBottom.setText(text);
}

void buildTipButton::setGlow(std::string_view effect) {
    for (const Glow& glow : glows)
        if (engine::Node* shown = button_.find(glow.effect, true)) shown->setVisible(glow.effect == effect);
    if (effect.empty() || button_.find(effect, true)) return;
    const Effect& look = lookOf(effect);
    const auto made = VeskDCreateEffectNode(look.parts);
    made->name = effect;
    if (look.turns) made->add(engine::create<engine::Sprite>("dh_pyramid_active_01.png")).run(engine::forever(engine::rotateBy(3, 360)));
    button_.add(made, 2);
    made->setPosition({button_.size().w / 2, button_.size().h / 2});
}

void buildTipButton::playSound() {
    const std::string name = std::string(getOpName()) + (getOpName() == "OpCollect" ? std::to_string(kind()) : "");
    if (gSoundDataList("buildopsound", name)) VeskDPlaySound("buildopsound", name);
    else VeskDPlaySound(0.6f);
}

void buildTipButton::btnClickCallBack() {
    if (!operation_.opType) return;
    playSound();
    mildGuideManager::operationBegun(getOpName());
    if (!isActive && getOpName() == "OpCollect") VeskDShowMsgTip(i18n("common_text_noYield"));
    if (isActive) engine::Fn<>(operation_.handler)();
    else VeskDSendMessage(MESSAGE_MAINCITYVIEW_REMOVE_BUILD_TIP{});
}
