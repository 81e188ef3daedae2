/*
 * Shows one building of the war: its picture, whether fighting is open, the time until then, and
 * its holder. The open method resolves the building from a record, initData stores it in place_
 * and siteClassID and draws what is known locally, and reqInfo asks for the holder, whose data
 * arrives by message in showOcuppyInfo. Messages about other buildings are ignored by comparing
 * siteClassID. Derived views can replace the widgets, effects, example and layout through the
 * virtual methods.
 */
#include "screens/seasonalBattle/atlantisWarBatteryStateView.h"

#include "base/constants/atlantisWarDef.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "base/text/textRules.h"
#include "screens/seasonalBattle/warPlaces.h"
#include "state/alliance/allianceDesRead.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/activities/atlantisWarUtil.h"
#include "ui/nodes/animations.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/commonHead.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(atlantisWarBatteryStateView)

using engine::Text;

atlantisWarBatteryStateView::atlantisWarBatteryStateView(engine::Body body)
    : basePanel(std::move(body)), countdown_(VeskDCreateTimerLabel(time_)) {
    isHideCurrentSceneView = true;
}

// The virtual steps run here and not in the constructor, where a derived class's versions would
// not yet be called.
void atlantisWarBatteryStateView::onCreate() {
    basePanel::onCreate();
    initWidget();
    showEffect();
}

void atlantisWarBatteryStateView::initWidget() {
    widget<commonFramTitle>("Top_CCS_commonFramTitle_title").setBtnHelpClickCallBack([this] { btnHelpClick(); });
    // Stays hidden until refreshWarStatues finds time left to count.
    time_.setVisible(false);
    countdown_.setTimeLast([](const std::string& time, double) { return i18n("atlantiswar_text_0068", {{"var", time}}); });
    countdown_.setTimeEndListener([this] { time_.setVisible(false); });
    child<Text>("Text_noOccupy").setText(i18n("atlantiswar_text_0069"));
    // With both hidden, no answer about the holder has come yet; reqInfo reads that state to
    // recognise the first request.
    for (const char* known : {"Text_noOccupy", "Node_occupy"}) child(known).setVisible(false);
}

void atlantisWarBatteryStateView::addEffect(std::string_view animation, std::string_view node) {
    child(node).add(VeskDCreatAnimation(animation));
}
void atlantisWarBatteryStateView::showEffect() {
    addEffect("atlantis_zcjr", "Node_effect");
    addEffect("atlantis_zcjr_top", "Node_effectTop");
}

void atlantisWarBatteryStateView::open(const engine::Value& record) {
    // A record without a siteClassID falls back on example(), which is 911 unless a derived view
    // says otherwise.
    const int64_t wanted = record.value("siteClassID", example());
    const AtlantisPlace* known = atlantisMap::findPlace(wanted);
    if (!known) return refuseRecord("there is no such building on the battlefield");
    // The object on the map is preferred because it carries its own id and state. If the map
    // doesn't have it, one is made up from the table with just its subtype and class.
    const auto standing = mapCtrl().getObject(record.value("id", int64_t{0}));
    initData(standing ? *standing : MapObject{.subType = known->subType, .classId = wanted});
}

void atlantisWarBatteryStateView::initData(const MapObject& place) {
    place_ = place;
    // Has to come before the calls below: the war state, the name, the layout and the request all
    // look the building up by this id.
    siteClassID = place.classId;
    refreshWarStatues();
    widget<commonFramTitle>("Top_CCS_commonFramTitle_title").setTitle(name());
    // Other kinds of building keep the description that their layout or derived view gave them.
    if (place.subType == gWorldTypeServerDef::subMapTypeAtlantisWarBattery) {
        const bool isAtDragon = atlantisWarUtil::getTargetSubType(siteClassID) == gBossType::atlantisWarWlyn;
        child<Text>("Text_des").setText(i18n(isAtDragon ? "atlantiswar_text_0071" : "atlantiswar_text_0084"));
    }
    if (const AtlantisPlace* row = atlantisMap::findPlace(siteClassID); row && !row->picture.empty()) picture_.setFrame(row->picture);
    // Repeated here because fitView shifts the picture according to the building, which is known
    // from now on.
    fitToScreen();
    VeskDCreatAnimation(className(), *layoutRoot(), false);
    reqInfo();
}

std::string atlantisWarBatteryStateView::name() const {
    const AtlantisPlace* place = atlantisMap::findPlace(siteClassID);
    return place ? i18n(place->name) : std::string();
}

/// The sea floor begins behind the building's walls.
void atlantisWarBatteryStateView::fitToScreen() {
    constexpr float behindWalls = 20;
    // Goes first, since the floor is placed by the picture's new position.
    fitView();
    child("Image_floor").setPosition({320, picture_.position().y + behindWalls});
}

/// On a low screen the picture makes room for what is said below it.
void atlantisWarBatteryStateView::fitView() {
    constexpr float low = 900, medium = 1000, pictureAt = 628, lowered = 20, usualScale = 1.6f;
    const float height = engine::screenSize().h;
    const bool isAtDragon = atlantisWarUtil::getTargetSubType(siteClassID) == gBossType::atlantisWarWlyn;
    // A height of 1280 gives a scale of about 2.13 and 800 gives 1.12; from 900 to 960 it stays at
    // 1.6.
    picture_.setScale(usualScale * (height < low ? 0.7f : std::max(1.0f, height / 960)));
    // The middle moves by half of what the screen differs from 960: 788 at a height of 1280, 548
    // at 800. Low screens also shift it 8 sideways, to the right or left depending on the
    // building's target.
    picture_.setPosition({320 + (height < low ? (isAtDragon ? 8.f : -8.f) : 0), pictureAt + (height - 960) * 0.5f});
    engine::Node &card = child("Node_card"), &description = child("Text_des");
    card.setPosition({card.position().x, height < medium ? lowered : lowered * 3});
    // Measured from the card's top edge, so the card must have been moved already.
    description.setPosition({description.position().x, card.position().y + card.size().h + (height < medium ? 36.f : 60.f)});
}

// --- The war

void atlantisWarBatteryStateView::refreshWarStatues() {
    using namespace gAtlantisWarStageType;
    // Called on filling and again with each update of this building, so both branches must cope
    // with a countdown that is already running.
    const bool isInWar = seasonalWar().checkInWarStatus(siteClassID);
    state_.setText(i18n(isInWar ? "common_text_1446" : "common_text_4210"));
    state_.setColour(isInWar ? colours::missing : colours::quiet);
    child("Sprite_war").setVisible(isInWar);
    child("Sprite_close").setVisible(!isInWar);
    if (isInWar) {
        // The countdown leads up to the fighting, so it is stopped as soon as that is open.
        countdown_.endTime();
        time_.setVisible(false);
    } else if (const int boss = atlantisWarUtil::getTargetSubType(siteClassID)) {
        // The time left in the stage before the fight, chosen by which boss the building aims at.
        // A building with no target skips this branch and gets no countdown.
        const int64_t left = seasonalWar().getWarStageRemainTime(boss == gBossType::atlantisWarWlyn ? wlynReady : sdReady);
        if (left <= 0) return;
        time_.setVisible(true);
        countdown_.beginTime(double(left));
    }
}

// --- Who holds it

void atlantisWarBatteryStateView::reqInfo() {
    const bool isFirst = !child("Text_noOccupy").visible() && !child("Node_occupy").visible();
    // The id is copied into the request, which therefore keeps asking for the same building
    // whatever happens to the member.
    VeskDAskForPage(
        child("Node_card"), [place = siteClassID] { mapCtrl().reqPlaceOwnerInfo(worldMapDefine::currentMapKindomID, place); }, isFirst);
}

void atlantisWarBatteryStateView::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_KINGDOMWAR_KINGDOMWAR_PLACEINFOBACK>(this, [this](const auto& answer) {
        if (answer.siteClassID != siteClassID) return;
        showOcuppyInfo(answer.retdata);
    });
    // An update may change both the state and the holder, so the first is drawn again at once and
    // the second is requested anew.
    VeskDAddMessage<MESSAGE_ATLANTISWAR_BUILD_UPDATE>(this, [this](const auto& changed) {
        if (changed.siteClassID != siteClassID) return;
        refreshWarStatues();
        reqInfo();
    });
}

void atlantisWarBatteryStateView::showOcuppyInfo(const Occupant& occupant) {
    const bool isHeld = occupant.uid > 0;
    child("Text_noOccupy").setVisible(!isHeld);
    child("Node_occupy").setVisible(isHeld);
    // An empty place has no holder to describe, so the remaining fields are left alone; they are
    // hidden with Node_occupy.
    if (!isHeld) return;
    auto& head = widget<commonHead>("CCS_commonHead_1");
    head.setHeadSprite(occupant.iconID, occupant.avatar);
    head.setPlayerID(occupant.uid);
    child<Text>("Text_name").setText(serviceFunctions::getKingdomFormatName(occupant.name, occupant.fromKid));
    child<engine::Sprite>("Sprite_flag").setFrame(allianceDesRead::getFlagIcon(occupant.flag));
    child<Text>("Text_kingdom").setText(occupant.kingdomName.empty() ? "Kingdom" : occupant.kingdomName);

    // A holder with camp 0 is never counted as the player's own, and neither is any holder while
    // the player has no camp.
    const bool isOwnCamp = occupant.camp && occupant.camp == seasonalWar().getSelfCamp();
    // The garrison is looked up just for the player's own camp, as other players don't see that
    // line. If the map has no such building, the count reads 0 of the holder's maximum.
    const auto garrison = isOwnCamp ? mapCtrl().getMapBuilding(place_.id) : std::nullopt;
    child("Node_army").setVisible(isOwnCamp);
    if (isOwnCamp)
        child<Text>("Text_army")
            .setText(formatnumberthousands(garrison ? garrison->guardArmyTotalNum : 0) + "/" + formatnumberthousands(occupant.maxNum));
}

void atlantisWarBatteryStateView::btnHelpClick() {
    VeskDPlaySound();
    const AtlantisPlace* place = atlantisMap::findPlace(siteClassID);
    if (!place) return;
    std::vector<TextParameter> parameters;
    // The text for forts has a place for one more word, which is filled in here; other buildings
    // need no parameters.
    if (atlantisMap::isFort(siteClassID)) parameters = {{"key", i18n("atlantiswar_text_0428")}};
    VeskDShowFixWindow(name(), {i18n(place->describe, parameters)});
}
