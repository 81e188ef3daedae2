#include "screens/city/buildings/cityBuildBaseEntity.h"

#include "base/calendar.h"
#include "base/constants/buildDef.h"
#include "base/constants/errDef.h"
#include "base/constants/gameDefines.h"
#include "base/constants/guideDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/constants/wholeDefine.h"
#include "base/fileNames.h"
#include "base/records/mainCity.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "engine/texture/texture.h"
#include "screens/city/buildings/cityBuildCreator.h"
#include "screens/city/buildings/cityBuildMgr.h"
#include "screens/city/mainCityView.h"
#include "state/city/buildFacts.h"
#include "state/city/buildLogic.h"
#include "state/city/cityCtrl.h"
#include "state/city/cityltCtrl.h"
#include "state/city/factionCtrl.h"
#include "state/guide/guideCtrl.h"
#include "ui/nodes/animations.h"
#include "ui/nodes/ornaments.h"
#include "ui/playerFacts.h"
#include "ui/scenes.h"
#include "ui/timers.h"

// Its cell, level, stars and touches. States, effects, produce and queues stand in sources of their own.

using engine::Vec2;
using namespace BUILDID;

// --- The cell

std::optional<BuildCell> cityBuildBaseEntity::getBuildCell() const { return VeskDGetCtrl<cityCtrl>().getBuildCellByIndex(buildIndex); }

template <class T>
static T fieldOf(const cityBuildBaseEntity& build, T BuildCell::*field, T otherwise) {
    const auto cell = build.getBuildCell();
    return cell ? (*cell).*field : otherwise;
}
int64_t cityBuildBaseEntity::getIid() const { return fieldOf(*this, &BuildCell::iid, int64_t{0}); }
int64_t cityBuildBaseEntity::getBuildBid() const { return bid ? bid : fieldOf(*this, &BuildCell::bid, int64_t{0}); }
int cityBuildBaseEntity::getBuildLv() const { return fieldOf(*this, &BuildCell::lv, 1); }
int cityBuildBaseEntity::getBuildStarLv() const { return fieldOf(*this, &BuildCell::starLv, 0); }
int cityBuildBaseEntity::getBuildState() const { return fieldOf(*this, &BuildCell::state, BUILD_STATE::NORMAL); }
int cityBuildBaseEntity::getBuildStarState() const { return fieldOf(*this, &BuildCell::stateEx, BUILD_STAR_STATE::NORMAL); }

void cityBuildBaseEntity::initWithBuildCell(const BuildCell& cell) {
    endTime();
    setBuildIndex(cell.index);
    setBuildBid(cell.bid);
    setState(cell.state);
    updateLv();
    for (const int64_t type : {gQueueTypeDef::build_star_queue_privilege, gQueueTypeDef::build_star_queue, gQueueTypeDef::glorious_upgrade})
        updateStarLv({.queueType = ownQueue(type) ? type : 0});
    if (producesResource()) reBeginTime();
    if (bid == EMBASSY) updateAllianceHelpList();
    if (getIsOpening()) {
        showAnimBuildWorker(true);
        showBuildLock();
    }
    postKindRefresh();
    showBuildLv();
    onAfterInitWithBuildCell();
}

/// The kind listens to its message and draws itself anew.
void cityBuildBaseEntity::postKindRefresh() {
    switch (bid) {
        case WISHING_WELL:
            return VeskDSendMessage(MESSAGE_MAINCITYVIEW_UPDATE_WISHINGWELL_VIEW{});
        case HOSTPITAL:
            return VeskDSendMessage(MESSAGE_MAINCITYVIEW_UPDATE_HOSPTIAL_VIEW{});
        case BLACK_SMITH:
            return VeskDSendMessage(MESSAGE_MAINCITYVIEW_UPDATE_BLACKSMITH_VIEW{});
        case HALL_OF_WAR:
            return VeskDSendMessage(MESSAGE_MAINCITYVIEW_UPDATE_HALLOFWAR_VIEW{});
        case ELITE_PALACE:
            return VeskDSendMessage(MESSAGE_MAINCITYVIEW_UPDATE_ELITE_PALACE_VIEW{});
        case CRYSTAL_MINE:
            return VeskDSendMessage(MESSAGE_MAINCITY_UPDATE_CRYSTAL_MINE{});
        case NEBULA_PALACE:
            return VeskDSendMessage(MESSAGE_MAINCITYVIEW_UPDATE_NEBULA_PALACE{});
        case MARKET:
        case DRILL_GROUDS:
            return checkGuide();
        default:
            return;
    }
}

void cityBuildBaseEntity::initWithoutCell() {
    endTime();
    if (getBuildBid() == MATERIAL_WORKSHOP) {
        setState(BUILD_STATE::NORMAL);
        if (!getIsCanHarvestTrain())
            VeskDCreateDelayTimer(
                id(), [this] { delayUpdateState(); }, 3);
    }
    onAfterInitWithoutBuildCell();
}

// --- The view

void cityBuildBaseEntity::loadBaseView() {
    cityBuildBase::loadBaseView();
    if (auto* button = getNode("buildBtn")) {
        engine::onTouch(*button, [this](engine::Touch& touch, engine::Phase phase) {
            buildButtonCallFun(touch, phase);
            return true;
        });
        engine::setTouch(*button, engine::Touch::Pass);
    }
    hideBuildLv();
}

std::string cityBuildBaseEntity::pictureOf(const ViewItem& item) const {
    const std::string own = VeskDGetCtrl<factionCtrl>().getBuildImgWithNation(getBuildBid());
    return own.empty() ? item.nodeImg : own;
}

/// Buildings grow: a frame's name with the number of its look behind it.
void cityBuildBaseEntity::updateViewModel() {
    static const cityBuildViewDef::Models looks = {{0, 4, 1}, {5, 9, 2}, {10, 17, 3}, {18, 25, 4}, {26, 130, 5}};
    auto* picture = getNode<engine::Sprite>("buildImg");
    const ViewItem* item = getCfgItemByName("buildImg");
    if (!picture || !item) return;
    const std::string frame = pictureOf(*item), stem(VeskDStripExtension(frame));
    const std::string grown = stem + "_" + std::to_string(cityBuildViewDef::getViewModelByLv(getBuildLv(), looks)) + ".png";
    picture->setFrame(engine::hasFrame(grown) ? grown : frame);
}

void cityBuildBaseEntity::showNamePlate(std::string_view textKey) {
    auto* city = cityBuildMgr.mainCity;
    const auto isBusy = [this] {
        const auto* seen = dynamic_cast<const mainCityView*>(VeskDCurrentSceneShowView("mainCityView"));
        return !seen || seen->ringAt() == buildIndex || getQueue() || getIsOpening();
    };
    const auto place = [this] {  // its picture changes with its level
        constexpr float low = 0.25f;
        const auto* picture = getNode("buildImg");
        const engine::Rect box = picture ? picture->box() : engine::Rect{};
        return Vec2(box.x + box.w / 2, box.y + box.h * low);
    };
    VeskDShowNameOnTouchEvent(
        node(), {.name = i18n(textKey), .place = place, .scale = 0.8f, .layer = city ? city->names : nullptr, .isBusy = isBusy});
}

void cityBuildBaseEntity::buildButtonCallFun(engine::Touch& touch, engine::Phase phase) {
    if (phase == engine::Phase::Moved) {
        singleIsMoved = singleIsMoved || touch.dragged(TOUCH_MOVED_ERROR_VALUE);
        return;
    }
    const bool moved = phase != engine::Phase::Began && std::exchange(singleIsMoved, false);
    if (phase == engine::Phase::Ended && moved) phase = engine::Phase::Cancelled;
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_BUILD_BTN_EVENT{buildIndex, getNode("buildBtn"), phase});
}

bool cityBuildBaseEntity::getIsCanMove() const { return cityltCtrl::buildAttr(getBuildBid(), BUILD_ATTR::ISEXCHANGE) != 0; }

// --- Messages

void cityBuildBaseEntity::onMessageListener() {
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_CITYBUFF_DISAPPEAR>(this, [this](auto&) { updateBuff(); });
    listenToUpgradeMark();
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_TRAIN_ARMY_IMMDIATELY_BACK>(this, [this](auto& answer) { sMsgTrainArmyImmediatelyBack(answer); });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_BUILD_TRAIN_FAILED>(this, [this](auto& answer) { sMsgBuildTrainFailed(answer); });
    listenToStars();
}
void cityBuildBaseEntity::listenToUpgradeMark() {
    VeskDAddMessage<MESSAGE_SERVER_UPDATE_BUILD_CAN_UPGRADE>(this, [this](auto&) { sMsgUpdateBuildCanUpgrade(); });
}
void cityBuildBaseEntity::listenToStars() {
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_BUILDSTAR_QUEQUE_CALLBACK>(this, [this](auto& end) { sMsgStarEnded(end); });
    VeskDAddMessage<MESSAGE_BUILD_STAR_UPGRADE>(this, [this](auto& begin) { sMsgStarBegins(begin); });
}

void cityBuildBaseEntity::onExitOther() { VeskDManagerRemoveTimerByTarget(id()); }

// --- Level

void cityBuildBaseEntity::updateTextLv() {
    const int lv = getBuildLv(), star = getBuildStarLv();
    if (lv == 1 && getBuildState() == BUILD_STATE::BUILDING) return setTextLv("0");
    const std::string shown = std::to_string(VeskDGetBuildWarLv(lv).textLv);
    setTextLv(star > 0 ? shown + "-" + std::to_string(star) : shown);
}

void cityBuildBaseEntity::updateLv() {
    const int64_t kind = getBuildBid();
    if (kind == MATERIAL_WORKSHOP) return;
    const ShownLevel level = VeskDGetBuildWarLv(getBuildLv());
    updateTextLv();
    udpateIsCanUpGrade();
    if (kind == CASTLE) postCastleLevel();
    if (auto* badge = getNode<engine::Sprite>("buildLvBg"); badge && level.isShowWarLv != isShowWarLv) {
        isShowWarLv = level.isShowWarLv;
        badge->setFrame(isShowWarLv ? "icon_main_build_warlv.png" : "icon_main_build_lv.png");
    }
    if (kind == TURRET) updateIsLock();
    if (kind == MIRACLE && level.isShowWarLv && level.textLv > 0) showBuildLv();
    updateViewModel();
    updateLvPos();
}

void cityBuildBaseEntity::showBuildLv() {
    if (getIsLocked() || getIsOpening()) return;
    const auto war = buildLogic::isBuildWarLv(getBuildLv());
    const auto* kind = cityltCtrl::building(getBuildBid());
    if (kind && !kind->isupgrade && !kind->openstar) return;
    if (getBuildBid() == MIRACLE && !(war.isWar && war.level > 0)) return;
    if (getBuildBid() == STAR_BRAVE_STATUE && getBuildStarLv() <= 0) return;
    for (const auto name : {"textLv", "buildLvBg"})
        if (auto* piece = getNode(name)) piece->setVisible(true);
}

void cityBuildBaseEntity::hideBuildLv() {
    for (const auto name : {"textLv", "buildLvBg", "imgUpgrade"})
        if (auto* piece = getNode(name)) piece->setVisible(false);
}

void cityBuildBaseEntity::updateLvPos() {
    if (const auto places = cityBuildViewDef::getBuildLvPosByIndex(buildIndex))
        for (const auto& [name, at] :
             {std::pair("buildLvBg", places->badge), std::pair("imgUpgrade", places->mark), std::pair("textLv", places->text)})
            if (auto* piece = getNode(name)) piece->setPosition(at);
    updateStarLvPos();
}

void cityBuildBaseEntity::updateStarLvPos() {
    const auto* badge = getNode("buildLvBg");
    if (getBuildStarLv() <= 0 || !badge) return;
    if (auto* text = getNode("textLv")) text->setPosition(badge->position() + Vec2(23, -10) * badge->scale());
    if (auto* mark = getNode("imgUpgrade")) mark->setPosition(badge->position() + Vec2(70, 20) * badge->scale());
}

// --- Marks

void cityBuildBaseEntity::udpateIsCanUpGrade() {
    const int64_t kind = getBuildBid();
    if (!kind || getIsOpening() || isFixedBuild) return;
    if (const auto cell = getBuildCell()) setIsCanUpgrade(buildLogic::isShowUpgrade(kind, cell->iid));
}

static bool canRaiseStar(int64_t bid, int64_t iid) {
    if (!buildLogic::isBuildingStarUnlock(bid, iid)) return false;
    const auto check = buildLogic::isCanUpgradeStar(bid, iid);
    return check.ok && check.requirement && buildLogic::checkUpgradeStarCond(OPERATE_MODE::NORMAL, *check.requirement) == gErrDef::Err_None;
}

void cityBuildBaseEntity::udpateIsCanUpgradeStar() {
    const int64_t kind = getBuildBid();
    if (!kind) return;
    if (kind != CASTLE && VeskDGetCtrl<guideCtrl>().isGuideNotCompleted(gGuideModule::CITY_STAR_LV)) return;
    setIsCanUpgradeStar(canRaiseStar(kind, getIid()));
}

void cityBuildBaseEntity::sMsgUpdateBuildCanUpgrade() {
    const auto refresh = [this] {
        udpateIsCanUpGrade();
        updateStarLv();
    };
    const double now = std::floor(VeskDGetCurrentTime()), last = std::exchange(udpateIsCanUpGradeTime, now);
    if (last >= 0 && now <= last + 1) VeskDDelayCallOnce(id(), "cityBuildBaseEntity_UpdateUpgrade", refresh, 0.5f, true);
    else refresh();
}

// --- Stars

void cityBuildBaseEntity::updateStarLv(const MESSAGE_BUILD_STAR_UPGRADE& data) {
    if (data.index.value_or(buildIndex) != buildIndex || !getBuildCell()) return;
    if (getBuildStarLv() > 0) updateStarLvBgLight();
    udpateIsCanUpgradeStar();
    refreshBuildStarState(data);
    updateStarLvPos();
}

void cityBuildBaseEntity::updateStarLvBgLight() {
    constexpr Vec2 lampPlace{83, 35};
    auto* badge = getNode<engine::Sprite>("buildLvBg");
    if (!badge) return;
    badge->setFrame("icon_main_buildstar_lv.png");
    updateTextLv();
    const int star = getBuildStarLv();
    auto* lamp = badge->find<engine::Sprite>("spStarLight");
    if (!lamp) {
        lamp = &badge->add(engine::create<engine::Sprite>());
        lamp->name = "spStarLight";
        lamp->setPosition(lampPlace);
    }
    lamp->setFrame(cityltCtrl::getBuildStarLight(star, getBuildBid()));
    engine::Node* shine = badge->find("buildStar_light");
    if (!shine) {
        const auto made = VeskDCreatAnimation("Node_buildStar_light");
        if (!made) return;
        shine = &badge->add(made);
        shine->name = "buildStar_light";
        shine->setPosition(lampPlace);
    }
    const std::string lit = "Node_" + std::to_string(cityltCtrl::getBuildStarColor(star, getBuildBid()));
    for (const auto& child : shine->children()) child->setVisible(child->name == lit);
}

void cityBuildBaseEntity::refreshBuildStarState(const MESSAGE_BUILD_STAR_UPGRADE& data) {
    if (data.queueType == gQueueTypeDef::build_star_queue)
        VeskDSendMessage(MESSAGE_MAINCITYVIEW_UPDATE_BUILDSTAR_COOLING_PANEL{buildIndex, this});
    if (data.queueType == gQueueTypeDef::build_star_queue_privilege)
        VeskDSendMessage(MESSAGE_MAINCITYVIEW_UPDATE_BUILDSTAR_SECOND_QUEUE_COOLING_PANEL{buildIndex, this});
}
