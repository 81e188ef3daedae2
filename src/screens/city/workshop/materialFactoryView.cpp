#include "screens/city/workshop/materialFactoryView.h"

#include "base/constants/cityBuildConstDef.h"
#include "base/constants/equipDef.h"
#include "base/constants/gameDefines.h"
#include "base/constants/guideDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/constants/wholeDefine.h"
#include "base/records/effects.h"
#include "base/records/guide.h"
#include "base/records/mainCity.h"
#include "base/records/player.h"
#include "base/records/scenes.h"
#include "base/settings.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "engine/scene/part.h"
#include "screens/research/researchParts.h"
#include "state/city/stuffWorkshopCtrl.h"
#include "state/descriptions/equipDesRead.h"
#include "state/descriptions/itemDesRead.h"
#include "state/guide/guideCtrl.h"
#include "state/queues/queueCtrl.h"
#include "ui/animations/animationGainItem.h"
#include "ui/guide/hand.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/panels.h"
#include "ui/playerFacts.h"
#include "ui/scenes.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonItemTips.h"

REGISTER_VIEW(materialFactoryView)

using engine::Vec2;

static constexpr Setting<int64_t> MaterialFactoryView_materialQuality{"Game:MaterialFactoryView:materialQuality~integer"};

namespace {
constexpr size_t TOTAL_POS = 7, wheelPlaces = 6;

void offerVipCentre(std::string_view key, int level) {
    VeskDShowMsgBox(i18n(key, {{"lv", level}}), i18n("mail_text_67"), {}, [](int answer, commonPromptBox&) {
        if (answer == MSGBOX_CALLBACK_YES) VeskDOpenPanel("vipCenterView");
    });
}

void bob(engine::Node& arrow, Vec2 way) {
    arrow.run(engine::forever(engine::sequence({engine::moveBy(0.8f, way), engine::moveBy(0.8f, -way)})));
}
}  // namespace

materialFactoryView::materialFactoryView() : basePanel("materialFactoryView"), tip_(widget<commonItemTips>("CCS_commonItemTips_item")) {
    VeskDPlaySound("innerbuildsound", BUILDID::MATERIAL_WORKSHOP);
    bindButtons();
    bob(child("Sprite_arrL"), {15, -35});
    bob(child("Sprite_arrR"), {-15, -35});
    tip_.setDesAlign(engine::Align::Centre);
    while (wheel_.size() < wheelPlaces) child("Node_singles").add(wheel_.emplace_back(engine::create<materialFactoryMainSingle>()));
    engine::onTouch(node(), [this](engine::Touch& touch, engine::Phase phase) {
        if (touchMid_) followDrag(touch.point, phase != engine::Phase::Began && phase != engine::Phase::Moved);
        return true;
    });
    VeskDAskForPage(node(), [] { VeskDGetCtrl<stuffWorkshopCtrl>().sendRefresh(); });
    updateQuality({}, true);
}

void materialFactoryView::bindButtons() {
    const auto onTap = [this](std::string_view name, auto act) {
        child<engine::Button>(name).onClick([act] {
            VeskDPlaySound();
            act();
        });
    };
    const auto choose = [this](int quality) {
        if (quality != quality_) updateQuality(quality, false);
    };
    bindBtnClose();
    onTap("Button_help", [] { VeskDShowHelpMsgTip(i18n("common_text_2360"), {.align = VeskDFLabelR()}); });
    onTap("Button_bag", [this] {
        closePanel();
        VeskDOpenPanel("storageBoxView", {{"tab", gEquipMaterialType::MATERIAL}});
    });
    onTap("Button_grey", [choose] { choose(gQualityDef::WHITE); });
    onTap("Button_green", [choose] { choose(gQualityDef::GREEN); });
    onTap("Button_speed", [this] { offerWorkshopSpeedUp(speedCount_); });
}

void materialFactoryView::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_MATERIAL_FACTORY_UPDATE>(this, [this](auto& update) { updateView(update); });
    VeskDAddMessage<MESSAGE_UI_MATERIAL_FACTORY_PRESS>(this, [this](auto& press) { beginDrag(press); });
    VeskDAddMessage<MESSAGE_UI_MATERIAL_FACTORY_GUIDE_STAR>(this, [this](auto&) { showGuideDrag(); });
    VeskDAddMessage<MESSAGE_MAINSCEN_NEWDAY>(this, [](auto&) { VeskDGetCtrl<stuffWorkshopCtrl>().sendRefresh(); });  // with new speed-ups
    VeskDAddMessage<MESSAGE_EFFECTS_CHANGED>(this, [this](auto&) { updateQuality({}, true); });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_SHOW_COLLECTITEMS>(this, [](auto& gained) {
        if (!gained.items.empty()) VeskDPopGainItem(gained.items.front().id, gained.items.front().count);  // the others fly
    });
}

static void lookAtWorkshop(bool atOnce) {
    const float height = engine::screenSize().h;
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_OFFSET_BUILD{.buildIndex = cityBuildConstDef::buildIndexDef::index_Material_WorkShop,
                                                       .scale = 1,
                                                       .yOffset = height / 2 + (height >= 1386 ? 115 : 55),
                                                       .noOffsetDuration = atOnce});
}

void materialFactoryView::onEnterPanel() {
    lookAtWorkshop(false);
    VeskDGetCtrl<guideCtrl>().updateGuideModule(gGuideModule::MATERIAL_FACTORY);
}

void materialFactoryView::onExitPanel() {
    VeskDSendMessage(MESSAGE_SERVER_CLOSE_GUIDE{});
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_OFFSET_BUILD{.offsetType = MAINCITYVIEW_OFFSET_TYPE_RECOVER});
}

void materialFactoryView::fitToScreen() {
    constexpr float borderHeight = 332, leastBorderScale = 2.3f, materialWidth = 80, fitsShelf = 1100;
    const float height = engine::screenSize().h;
    const bool isShort = height < 960;
    const float bottom = isShort ? height - 690 : std::max(286.f, height - 926);
    child("Top_Panel").setSize({640, std::max(100.f, height - 1126)});
    child("Bottom_Panel").setSize({640, bottom});
    child("Image_shelf").setVisible(height > fitsShelf);
    child("Image_border").setScale(std::max(leastBorderScale, (height - bottom) / borderHeight));
    child("Node_sbgs").setScale(isShort ? 0.8f : 1);
    const float radius = isShort ? 200 : 240, across = 2 * radius + materialWidth;
    child("Node_wheelArea").setSize({across, across});
    for (size_t index = 0; index < wheel_.size(); ++index) wheel_[index]->node().setPosition(placeOnRing(radius, 60 * float(index)));
    if (node().inScene()) lookAtWorkshop(true);
}

// --- The wheel

void materialFactoryView::updateQuality(std::optional<int> setQuality, bool isQuiet) {
    const int wanted = setQuality.value_or(int(VeskDConfigGet(MaterialFactoryView_materialQuality).value_or(0)));
    int quality = wanted > gQualityDef::WHITE ? gQualityDef::GREEN : gQualityDef::WHITE;
    if (!VeskDGetCtrl<stuffWorkshopCtrl>().mayRefine(quality)) {
        quality = gQualityDef::WHITE;
        if (!isQuiet) offerVipCentre("common_text_2972", stuffWorkshopCtrl::getChangeQualityVip());
    } else if (!isQuiet) {
        VeskDShowMsgTip(i18n("common_text_2359", {{"quality", equipDesRead::getQualityName(quality)}}));
    }
    showQuality(quality);
    VeskDConfigSet(MaterialFactoryView_materialQuality, quality);
}

void materialFactoryView::showQuality(int quality) {
    quality_ = quality;
    const auto showSide = [this](const std::string& side, bool isChosen) {
        engine::part<engine::Button>(node(), "Button_" + side).setFrames(isChosen ? "btn_gfyh_an2.png" : "btn_gfyh_an3.png");
        engine::part(node(), "Text_" + side).setColour(isChosen ? colours::cardHeading : colours::quiet);
    };
    showSide("grey", quality == gQualityDef::WHITE);
    showSide("green", quality == gQualityDef::GREEN);
    const std::vector<FactoryMaterial> materials = equipDesRead::getFactoryList(quality);
    for (size_t index = 0; index < std::min(materials.size(), wheel_.size()); ++index) wheel_[index]->initData(materials[index]);
}

void materialFactoryView::beginDrag(const MESSAGE_UI_MATERIAL_FACTORY_PRESS& press) {
    if (touchMid_) return;
    touchMid_ = press.data.mid;
    dragged_.setFrame(itemDesRead::getIcon(press.data.mid));
    dragged_.setVisible(true);
    const double seconds = std::floor(double(press.data.time) * VeskDGetCtrl<stuffWorkshopCtrl>().getDiscount());
    tip_.customData(itemDesRead::getName(press.data.mid), VeskDConvertSecondToString(seconds));
    tip_.node().setPosition(tip_.getRootShowPos(centre_.toWorld(press.pos)));
    tip_.node().setVisible(true);
    VeskDSendMessage(MESSAGE_UI_MATERIAL_FACTORY_TOUCH_CHANGE{press.data.mid, false});
}

/// The free slot shows the material while it hovers; that it was taken shows only with the realm's answer.
void materialFactoryView::followDrag(Vec2 point, bool hasEnded) {
    const ItemId mid = *touchMid_;
    const bool isInZone = isInDropZone(point);
    dragged_.setPosition(dragged_.parent()->toLocal(point));
    if (emptyPos_) VeskDSendMessage(MESSAGE_UI_MATERIAL_FACTORY_TOUCH_MOVE{mid, isInZone && !hasEnded, *emptyPos_});
    if (!hasEnded) return;
    touchMid_.reset();
    dragged_.setVisible(false);
    tip_.node().setVisible(false);
    VeskDSendMessage(MESSAGE_UI_MATERIAL_FACTORY_TOUCH_CHANGE{mid, true});
    if (isInZone) drop(mid);
}

bool materialFactoryView::isInDropZone(Vec2 point) const {
    const engine::Rect overBuilding{-170, -122, 340, 230};
    return overBuilding.contains(centre_.toLocal(point)) || strip_.contains(point);
}

void materialFactoryView::drop(ItemId mid) {
    constexpr int firstDrop = 17001;
    if (VeskDIsGameGuide()) VeskDGetCtrl<guideCtrl>().CompleteGuideStep(firstDrop);  // also when all is full, or the lesson never ended
    if (!emptyPos_) {
        VeskDPlaySound();
        return VeskDShowMsgTip(i18n("common_text_2220"), itemDesRead::getIcon(mid));
    }
    VeskDPlaySound("materialFactory", mid / 10 * 10 + 1);
    adding_.askAt(node(), [mid] { VeskDGetCtrl<stuffWorkshopCtrl>().sendRefinery(mid); });
}

/// A finger drags the first material to the middle, again and again until he has done so himself.
void materialFactoryView::showGuideDrag() {
    using namespace engine;
    if (centre_.find("spriteHand", true)) return;
    Node& hand = centre_.add(VeskDFingerAction({.isTutorial = true}), 2);
    hand.name = "spriteHand";
    const auto endOnceDone = [&hand] {
        if (VeskDGetCtrl<guideCtrl>().isGuideNotCompleted(gGuideModule::MATERIAL_FACTORY)) return;
        hand.remove();
        VeskDSendMessage(MESSAGE_SERVER_CLOSE_GUIDE{});
    };
    hand.run(forever(sequence({call([this, &hand] { hand.setPosition(wheel_.front()->node().position()); }), engine::show(),
                               fadeTo(0.2f, 255), scaleTo(0.2f, 1.2f), scaleTo(0.2f, 1), delay(0.5f), moveTo(1, {0, 0}), delay(0.5f),
                               fadeTo(0.5f, 0), hide(), delay(0.5f), call(endOnceDone)})));
}

engine::Node* materialFactoryView::gameGuide_getTarget(std::string_view itemName) {
    return basePanel::gameGuide_getTarget(itemName == "drag:wheel" ? "Node_wheelArea" : itemName);
}

// --- The strip

void materialFactoryView::updateView(const MESSAGE_SERVER_MATERIAL_FACTORY_UPDATE& update) {
    constexpr float slotWidth = 110;
    if (!update.list) return;
    if (update.haveNew && !isCollecting_) VeskDGetCtrl<stuffWorkshopCtrl>().sendGetStuff();
    isCollecting_ = update.haveNew;
    singleData_ = *update.list;
    singleData_.resize(std::min(singleData_.size(), TOTAL_POS));
    speedCount_ = update.count;
    emptyPos_.reset();

    const float width = std::max(slotWidth * float(singleData_.size()), strip_.size().w), height = strip_.size().h;
    const bool grows = slots_.size() < singleData_.size();
    strip_.setContentSize({width, height});
    while (slots_.size() < singleData_.size()) {
        auto& slot = strip_.content().add(slots_.emplace_back(engine::create<materialFactoryScrollSingle>()));
        slot.node().name = "slot_" + std::to_string(slots_.size());
        slot.setHandle([this] { singleUnLockCallBack(); });
    }
    for (size_t index = 0; index < singleData_.size(); ++index) {
        const WorkshopSlot& entry = singleData_[index];
        slots_[index]->node().setPosition(VeskDFPoint({width - slotWidth * (float(index) + 0.5f), height / 2}, width));
        slots_[index]->initData(entry, int(index) + 1, speedCount_);
        if (!emptyPos_ && entry.type == MATERIAL_FACTORY_SCROLL_TYPE_OPEN && !entry.mid) emptyPos_ = int(index) + 1;
    }
    speedUp_.setVisible(VeskDGetCtrl<queueCtrl>().queryQueue(gQueueTypeDef::stuff_workshop).has_value());
    if (grows) strip_.setOffset({VeskDFIsRA() ? strip_.size().w - width : 0, 0});
}

/// Slots are bought in order, whichever was tapped.
void materialFactoryView::singleUnLockCallBack() {
    const auto next = std::ranges::find_if(singleData_, [](const WorkshopSlot& slot) { return slot.gold.has_value(); });
    const bool isPriced = next != singleData_.end();
    const WorkshopSlot slot = isPriced ? *next : WorkshopSlot{.gold = 50};
    const int position = isPriced ? int(next - singleData_.begin()) + 1 : 2;
    const Vip vip = VeskDGetVipLv();
    if (slot.vip && !(vip.isActivated && vip.level >= *slot.vip)) return offerVipCentre("common_text_1148", *slot.vip);
    VeskDShowBuyBox(
        {.msg = i18n("common_text_2044", {{"gold", *slot.gold}}), .gold = slot.gold, .title = i18n("materials_workshop_unlock")},
        [position](int answer, bool) {
            if (answer == MSGBOX_CALLBACK_YES) VeskDGetCtrl<stuffWorkshopCtrl>().sendOpenPos(position);
        });
}
