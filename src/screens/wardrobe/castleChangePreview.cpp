#include "screens/wardrobe/castleChangePreview.h"

#include "base/calendar.h"
#include "base/constants/cityBuildConstDef.h"
#include "base/constants/dressDef.h"
#include "base/constants/mapDef.h"
#include "base/records/cityEdge.h"
#include "base/records/mainCity.h"
#include "base/records/platform.h"
#include "base/records/worldmap.h"
#include "base/settings.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/loop/loop.h"
#include "engine/scene/overlaps.h"
#include "engine/scene/part.h"
#include "engine/texture/texture.h"
#include "screens/chat/rows/chatHeadNode.h"
#include "screens/chat/rows/chatTextNode.h"
#include "screens/city/mainCityDefine.h"
#include "screens/wardrobe/castleChangeSettingView.h"
#include "screens/wardrobe/dressKinds.h"
#include "screens/worldMap/marches/troopsMatrixPreview.h"
#include "screens/worldMap/marches/worldMapMoveLine.h"
#include "screens/worldMap/objects/worldMapBuildingPreview.h"
#include "state/chat/chatSkinRead.h"
#include "state/player/gametop.h"
#include "state/player/lordInfoCtrl.h"
#include "state/wardrobe/castleSkinRead.h"
#include "state/wardrobe/dressltCtrl.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "ui/nodes/animations.h"
#include "ui/nodes/effects.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/press.h"
#include "ui/timers.h"

using engine::Vec2;

namespace {
constexpr Vec2 marchStart{-70, 100}, marchEnd{86, 328};
constexpr float underMenu = 206;  // from above
constexpr float curtainFrom = -700, curtainTo = 1340, sweep = 1;
constexpr int sweepTag = 1, hintTag = 2;

std::string presentTime() { return dateText("%m-%d %H:%M:%S", serviceFunctions::systemTime(), true); }

/// The height of what is tried on, between the menu and the name, against that on a screen of 960.
float stageShare() {
    constexpr float usual = 220;
    return (usual - castleChangePreview::wheelRaise()) / usual;
}
float stageMiddle() { return engine::screenSize().h - 316 + castleChangePreview::wheelRaise() / 2; }

/// What a screen shows by itself: nobody answers its taps.
ChatRecordRef chatRecord() {
    auto record = std::make_shared<ChatRecord>();
    record->direction = VeskDFIsRA() ? gChatDirection::right : gChatDirection::left;
    record->preview = std::make_shared<ChatPreview>(
        ChatPreview{.isRA = VeskDFIsRA(), .theme = gChatTheme::normal, .bottomTextTip = "", .isRobot = true, .noCheckShowBubbleId = true});
    return record;
}
}  // namespace

float castleChangePreview::wheelRaise() {
    constexpr float usual = 960, onShort = 65, lowest = -210;
    const float more = engine::screenSize().h - usual;
    return more < 0 ? onShort : std::max(lowest, -more / 2);
}

void castleChangePreview::lookAtCity() {
    constexpr float usual = 0.6f, largest = 1.3f, tallest = 268, middle = 84;  // above the point that is looked at
    const float height = engine::screenSize().h, least = height / mainCityDefine::groundHeight;
    const float scale = std::max(least, usual * std::min(stageShare(), largest));
    VeskDSendMessage(
        MESSAGE_MAINCITYVIEW_OFFSET_BUILD{.buildIndex = cityBuildConstDef::buildIndexDef::index_Castle,
                                          .scale = scale,
                                          .xOffset = engine::screenSize().w / 2,
                                          .yOffset = std::min(height - underMenu - tallest * scale, stageMiddle() - middle * scale)});
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_PASS_EDGE{});  // on short screens it stands near it; the heading hides what lies beyond
}

castleChangePreview::castleChangePreview(engine::Body screen) : baseView(std::move(screen)) {
    curtain_.setPosition({curtainFrom, curtain_.position().y});
    onPress(jump_, [this] {
        if (isFromWorld_) return onJump();
        jump_.setEnabled(false);
        changeWorld(!toWorld_);
    });
    chatDress_.setVisible(false);
}

void castleChangePreview::onMessageListener() {
    VeskDAddMessage<MESSAGE_CASTLE_SKIN_CHANGE>(this, [this](auto& wish) {
        if (wish.skinID) refreshCastleSkin(wish.skinID);
    });
    VeskDAddMessage<MESSAGE_FILE_DOWNLOAD_SUCCESS>(this, [this](auto& arrived) { bubbleDownCallBack(arrived.file); });
    VeskDAddMessage<MESSAGE_WORLD_MAP_CASTLE_WAR_LV_EFFECT>(this, [this](auto&) {
        if (worldBuild_) worldBuild_->updateWarLvEffect();
    });
    VeskDAddMessage<MESSAGE_WORLD_MAP_CASTLE_OFFICEICON>(this, [this](auto&) {
        if (worldBuild_) worldBuild_->updateOfficeIcon();
    });
    VeskDAddMessage<MESSAGE_WORLD_MAP_CASTLE_PRISIONICON>(this, [this](auto&) {
        if (worldBuild_) worldBuild_->updatePrisionIcon();
    });
    VeskDAddMessage<MESSAGE_WORLD_MAP_CASTLE_SHOW>(this, [this](auto&) { updateCastleShow(); });
    VeskDAddMessage<MESSAGE_UI_CASTLE_CHANGE>(this, [this](auto&) { showChangeEffect(); });
}

void castleChangePreview::fitToScreen() {
    const float height = engine::screenSize().h, tile = 650 + std::max(0.f, -wheelRaise());
    curtain_.setSize({curtain_.size().w, tile});
    curtain_.setPosition({curtain_.position().x, height - tile / 2});
    chatDress_.setPosition({0, wheelRaise() / 2});
    if (bgArea_) {
        bgArea_->setSize({640, tile});
        bgArea_->setPosition({0, height - tile});
        placeWorldCastle();
    }
    if (armyNode_) createArmyNode();
    if (marchDress_) showMarch(marchDress_);
    updateCastleShow();
}

void castleChangePreview::setDressType(int kind) {
    dressType_ = kind;
    jump_.setVisible(kind == DressKind::Castle);
    basket_.setPosition(kind == DressKind::Castle ? besideJump_ : jump_.position());
}

// --- A line of a chat

void castleChangePreview::createChatLine() {
    head_ = engine::create<chatHeadNode>();
    head_->setScale(0.8f);
    chatDress_.add(head_);
    bubble_ = engine::create<chatTextNode>();
    bubble_->setMaxtextw(160);
    chatDress_.add(bubble_);
    initHead(gAvatarFrameId::AVATAR_FRAME_ID_NORMAL);
    initBubble();
}

void castleChangePreview::initHead(int64_t avatarFrameId) {
    const OwnLord lord = VeskDGetCtrl<lordInfoCtrl>().getBaseInfo();
    const auto record = chatRecord();
    record->imageId = lord.imageId;
    record->avatarUrl = lord.avatar;
    record->avatarFrameId = avatarFrameId;
    if (avatarFrameId == gAvatarFrameId::AVATAR_FRAME_ID_KING) record->headWearId = gHeadWearId::HEAD_ID_KING;
    head_->init(record);
    head_->imgPlayer().setScale(1.1f);
    updateCastleShow();
}

void castleChangePreview::initBubble() {
    const auto record = chatRecord();
    record->showBubbleId = bubbleID_ ? bubbleID_ : gBubbleId::BUBBLE_ID_SELF;
    if (record->showBubbleId == gBubbleId::BUBBLE_ID_NORMAL || record->showBubbleId == gBubbleId::BUBBLE_ID_OTHER)
        record->showBubbleId = gBubbleId::BUBBLE_ID_SELF;
    record->bubbleId = record->showBubbleId;
    record->content = bubbleText_.empty() ? i18n("common_text_3507") : bubbleText_;
    record->text = record->content;
    record->bottomText = presentTime();
    bubble_->init(record);
    const float headWidth = head_->getWidth() * head_->scale().x;
    head_->setPosition({VeskDFIsRA() ? headWidth / 2 : -headWidth, 0});
    bubble_->setPosition({VeskDFIsRA() ? -bubble_->getWidth() * head_->scale().x : 0, 80 - bubble_->getHeight()});
    updateCastleShow();
}

void castleChangePreview::updateChatDress(const DressRecord* dress) {
    const std::string kind = dress ? dressltCtrl::getDressType(dress->dressID) : "";
    const bool isFrame = kind == gDressType::CHAT_AVATAR_FRAME, isBubble = kind == gDressType::CHAT_TEXT_FRAME;
    chatDress_.setVisible(isFrame || isBubble);
    if (chatDress_.visible() && !head_) createChatLine();
    if (isFrame) initHead(std::max<int64_t>(gAvatarFrameId::AVATAR_FRAME_ID_NORMAL, chatSkinRead::getHeadIDByCid(dress->dressID)));
    if (isBubble) {
        bubbleID_ = chatSkinRead::getBubbleIDByCid(dress->dressID);
        bubbleText_ = castleSkinRead::getName(dress->dressID);
        initBubble();
    }
    if (chatDress_.visible()) changeWorld(true);
}

void castleChangePreview::bubbleDownCallBack(const std::string& file) {
    const auto* bubble = bubbleID_ ? chatSkinRead::getBubbleCfg(bubbleID_) : nullptr;
    if (bubble && !file.empty() && (file == bubble->rightbg || file == bubble->leftbg)) initBubble();
}

// --- A march

/// It has come half of its way, and creeps on.
void castleChangePreview::createArmyNode() {
    const Vec2 halfway = (marchStart + marchEnd) / 2.f;
    const float scale = std::min(1.3f, 0.86f * stageShare());  // there is room for a lion that leads them
    const bool wasVisible = armyNode_ && armyNode_->visible();
    if (armyNode_) armyNode_->remove();
    armyNode_ = engine::create<engine::Node>();
    armyAt_ = Vec2(VeskDFIsRA() ? 288 : 368, stageMiddle() - 66 * scale) - halfway * scale;
    armyNode_->setScale(scale);
    armyNode_->setPosition(armyAt_);
    armyNode_->setVisible(wasVisible);
    node().add(armyNode_, -1);
    warMatrix_ = engine::create<troopsMatrixPreview>();
    warMatrix_->name = "warMatrix";
    warMatrix_->initData(marchStart, marchEnd, {{401, 1000}, {501, 1000}, {601, 1000}, {710, 1000}});
    warMatrix_->setScale(1.5f);
    warMatrix_->setSoliderVisible(true);
    moveLine_ = engine::create<worldMapMoveLine>(marchStart, marchEnd);
    moveLine_->setMoveLineColor(gMapMoveLineColor::moveLineColorGreen);
    moveLine_->setPosition(marchStart);
    moveLine_->showMoveline(0);
    armyNode_->add(moveLine_, -1);
    armyNode_->add(warMatrix_);
    warMatrix_->setMoveLine(moveLine_.get());
    warMatrix_->setMoveTimeData({.currentMoveTime = 10, .moveTimeSpan = {{0.5, 10}, {1, 9999}}});
    warMatrix_->beginMove(0);
}

void castleChangePreview::showMarch(int64_t skinID) {
    marchDress_ = skinID;
    if (!armyNode_) createArmyNode();
    const int64_t subType = dressltCtrl::getSubType(skinID);
    warMatrix_->marchEffect(castleSkinRead::getMarchType(skinID), subType == gDressSubType::MARCH_EFFECT_SNIPER ? 1 : 0.5f);
    using enum troopsMatrixUtil::EffectType;
    const auto effect = warMatrix_->getEffectType();
    const bool isLed = effect == EffectType_Panther || effect == EffectType_Lion;  // its troops follow at a distance; the line stays
    const Vec2 way = marchEnd - marchStart, shift = isLed ? way * (100 / way.y) : Vec2(0);
    armyNode_->setPosition(armyAt_ + shift * armyNode_->scale().x);
    moveLine_->setPosition(marchStart - shift);
}

// --- The map's ground

void castleChangePreview::initWorldCastle(const DressRecord* dress) {
    if (bgArea_) return;
    bgArea_ = engine::create<engine::Image>();
    bgArea_->setFrame("bg_mapTile");
    bgArea_->setTiled(true);
    bgArea_->setAnchor({0, 0});
    bgArea_->setOpacity(0);
    engine::setOverlaps(*bgArea_);  // lines of a chat stand before its castle
    node().add(bgArea_, -2);
    worldBuild_ = engine::create<worldMapBuildingPreview>();
    CityData city = VeskDGetCtrl<kingdomMapCtrl>().getCityData(gametop::getPlayerID());
    city.isSafe = false;
    worldBuild_->initCityData(std::move(city));
    worldBuild_->image_crown.setVisible(false);
    worldBuild_->node().setVisible(false);
    bgArea_->add(worldBuild_);
    fitToScreen();
    if (dress) VeskDSendMessage(MESSAGE_CASTLE_SKIN_CHANGE{.skinID = dress->dressID});
}

/// As large as the menu above allows the tallest of all. Its signs keep their size.
void castleChangePreview::placeWorldCastle() {
    constexpr float signs = 0.88f, largest = 1.2f, tallest = 202, raised = 45;
    const float lowest = stageMiddle() - 110 * stageShare() + 46;
    const float scale = std::min(largest, (engine::screenSize().h - underMenu - lowest) / (tallest + raised));
    worldBuild_->node().setPosition({320, lowest + raised * scale - bgArea_->position().y});
    worldBuild_->node().setScale(scale);
    engine::part(worldBuild_->node(), "Node_signs").setScale(signs / scale);
}

void castleChangePreview::refreshCastleSkin(int64_t skinID) {
    const std::string kind = dressltCtrl::getDressType(skinID);
    const bool isMarch = kind == gDressType::MARCH || kind == gDressType::MARCH_SUIT;
    if (kind != gDressType::CASTLE && kind != gDressType::CASTLE_NAMEPLATE && !isMarch) return changeWorld(true);
    if (!bgArea_) return;
    if (isMarch) {
        changeWorld(true);
        showMarch(skinID);
    } else if (kind == gDressType::CASTLE_NAMEPLATE) {
        showNameplate(skinID);
    } else {
        if (castleSkinRead::isWorldDress(skinID) || isFromWorld_) updateCastleShow();  // over the map no city stands behind
        else changeWorld(false);
        showCastle(skinID);
        if (armyNode_ && armyNode_->visible()) {
            worldBuild_->node().setVisible(true);
            armyNode_->setVisible(false);
        }
    }
    worldBuild_->image_crown.setVisible(false);
}

/// Once it is painted, so that the wheel never stops.
void castleChangePreview::showCastle(int64_t skinID) {
    constexpr float again = 0.05f;
    castleSkin_ = skinID;
    if (engine::prepareFrame(worldMapDefine::getCityImageName(1, skinID))) return worldBuild_->updateData({.castleSkin = skinID});
    VeskDDelayCallOnce(
        id(), "castle", [this] { showCastle(castleSkin_); }, again);
}

/// It folds up, and unfolds in its new look.
void castleChangePreview::showNameplate(int64_t skinID) {
    changeWorld(true);
    worldBuild_->updateData({.nameBox = skinID});
    engine::Node& plate = worldBuild_->image_nameBgSkin;
    if (!plate.visible()) return;
    plate.stop(hintTag);
    plate.run(engine::sequence({engine::scaleYTo(0.2f, 0), engine::call([this] {
                                    if (hint_) return VeskDResetEffectNode(*hint_);
                                    hint_ = VeskDCreateEffectNode(
                                        {{.plist = "et_tishi_button_01.plist", .pos = {0, -80}, .scale = {0.4f, 0.6f}},
                                         {.plist = "et_tishi_button_02.plist", .pos = {0, -80}, .scale = {2.5f, 1.2f}}});
                                    hint_->name = "et_node";
                                    worldBuild_->node().add(hint_, 5);
                                }),
                                engine::delay(0.2f), engine::scaleYTo(0.2f, 1)}),
              hintTag);
}

void castleChangePreview::updateCastleShow() {
    if (!bgArea_) return;
    const bool isAlways = dressType_ == DressKind::Castle || dressType_ == DressKind::Nameplate;
    const bool isShown = isAlways || VeskDConfigGet(Config::castleChangeSetting_ShowCastle).value_or(true);
    worldBuild_->node().setVisible(toWorld_ && dressType_ != DressKind::March && isShown);
    if (dressType_ == DressKind::March && !armyNode_) createArmyNode();
    if (armyNode_) armyNode_->setVisible(dressType_ == DressKind::March);
}

void castleChangePreview::refreshWorldCastle() {
    worldBuild_->updateWarLvEffect();
    worldBuild_->updateOfficeIcon();
    worldBuild_->updatePrisionIcon();
}

void castleChangePreview::showJump(bool toWorld) { jumpPicture_.setFrame(toWorld ? "icon_alliance_mycity.png" : "btn_map_world_02.png"); }

// --- From one to the other

/// Behind a curtain that sweeps across.
void castleChangePreview::changeWorld(bool toWorld) {
    if (!bgArea_ || toWorld == toWorld_) {
        jump_.setEnabled(true);
        return updateCastleShow();
    }
    constexpr float half = sweep / 2;
    toWorld_ = toWorld;
    showJump(toWorld);
    jump_.setEnabled(false);
    curtain_.stop(sweepTag);
    bgArea_->stop(sweepTag);
    const float height = curtain_.position().y;
    curtain_.setPosition({curtainFrom, height});
    curtain_.run(engine::sequence({engine::moveTo(sweep, {curtainTo, height}), engine::call([this] { jump_.setEnabled(true); })}),
                 sweepTag);
    const auto change = [this] {
        updateCastleShow();
        if (toWorld_) refreshWorldCastle();
        else if (armyNode_) armyNode_->setVisible(false);
    };
    bgArea_->run(engine::sequence({engine::delay(half), engine::call(change), engine::fadeTo(half, toWorld ? 255.f : 0.f)}), sweepTag);
}

void castleChangePreview::showWorldScene(int64_t dressID) {
    isFromWorld_ = toWorld_ = true;
    initWorldCastle(nullptr);
    showJump(true);
    if (dressltCtrl::getDressType(dressID) == gDressType::CASTLE) worldBuild_->updateData({.castleSkin = dressID});
    bgArea_->setOpacity(255);
    updateCastleShow();
    refreshWorldCastle();
}

/// Something was put on.
void castleChangePreview::showChangeEffect() {
    if (changeEffect_) changeEffect_->remove();
    changeEffect_ = VeskDCreatAnimation("animationCastleChange", false);
    if (!changeEffect_) return;
    changeEffect_->setPosition({320, engine::screenSize().h - 435 + wheelRaise()});
    node().add(changeEffect_, -1);
}
