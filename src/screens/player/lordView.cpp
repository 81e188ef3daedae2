#include "screens/player/lordView.h"

#include "base/records/army.h"
#include "base/records/chat.h"
#include "base/records/city.h"
#include "base/records/scenes.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "engine/phone/phone.h"
#include "engine/scene/part.h"
#include "screens/worldMap/objects/worldMapBuildingPreview.h"
#include "screens/worldMap/objects/worldMapObject.h"
#include "state/chat/chatCtrl.h"
#include "state/city/buildFacts.h"
#include "state/city/buildLogic.h"
#include "state/descriptions/vipLocalData.h"
#include "state/player/combinationCtrl.h"
#include "state/player/contactCtrl.h"
#include "state/player/lord.h"
#include "state/player/lordInfoCtrl.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "ui/nodes/copies.h"
#include "ui/panels/asking.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/openers.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/phone/userSDKManager.h"
#include "ui/playerFacts.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonCastleLvStarLv.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/commonHead.h"
#include "ui/widgets/lists/commonAutoScrollList.h"

REGISTER_VIEW(lordView)

namespace {
constexpr engine::Size factSize{298, 112};

struct Fact {
    std::string_view icon, label;
    std::string value;
};

/// The phone offers its own pictures. After one the next has to wait.
void choosePicture() {
    const int64_t pause = userSDKManager::getAvatarLastTime().remaining;
    if (pause > 0) VeskDShowMsgTip(i18n("lord_text_picturePause", {{"time", VeskDConvertSecondToString(double(pause))}}));
    else userSDKManager::popSelectAvatarMenu();
}
}  // namespace

lordView::lordView() : basePanel("lordView") {
    widget<commonFramTitle>("Top_CCS_commonFramTitle_title").setTitle(i18n("screen_lordView"));
    engine::Node& single = child("Node_single");
    single.setVisible(false);
    outfit_.onClick([this] { openOutfit(); });
    onPress(settings_, [] { VeskDOpenPanel("gameSettingView"); });
    facts_.setSingleCreate([&single] { return shownCopy(single); });
}

void lordView::ask(Uid uid, std::optional<int64_t> kid) {
    static const engine::OwnerId asker = engine::ownerKey("lordView");
    VeskDShowLoading();
    VeskDRemoveMessageByTarget(asker);  // he may have asked for another lord, whose answer is late
    VeskDAddMessage<MESSAGE_LORDINFO_BY_UID>(asker, [place = PlaceOfAsking()](auto& answer) {
        if (answer.clientData.targetName != "lordView") return;
        VeskDRemoveMessageByTarget(asker);
        VeskDCloseLoading();
        if (place.isLeft()) return;
        if (!answer.lord) return VeskDShowMsgTip(i18n("lord_text_gone"));
        auto profile = engine::create<lordView>();
        profile->initData(*answer.lord);
        profile->show();
    });
    VeskDGetCtrl<lordInfoCtrl>().getLordInfoByUid(uid, kid, {.targetName = "lordView"});
}

void lordView::open(const engine::Value& record) {
    const Realm& realm = Realm::seen();
    initData(cardOf(realm, record.value("uid", realm.uid())));
}

void lordView::onMessageListener() {
    const auto changed = [this](auto&) { VeskDDelayCallOnce(id(), "refresh", [this] { refresh(); }); };  // of many at once only once
    VeskDAddMessage<MESSAGE_SERVER_FRIEND_UPDATE_TIP, MESSAGE_LORDINFO_UPDATE_BASE, MESSAGE_LORDVALUE_VIP, MESSAGE_MAINUI_POWER_UPDATE,
                    MESSAGE_ARMY_INFO_UPDATE, MESSAGE_CHAT_SHIELD_USER, MESSAGE_CHAT_UNSHIELD_USER>(this, changed);
}

void lordView::initData(const PlayerCard& lord) {
    lord_ = lord;
    if (isOwn()) userSDKManager::updateColdDownTime();  // he may have sent a picture from another phone
    refresh();
}

bool lordView::isOwn() const { return lord_.uid == VeskDGetCtrl<lordInfoCtrl>().getLordInfo().uid; }

void lordView::refresh() {
    if (isOwn()) lord_ = cardOf(Realm::seen(), lord_.uid);
    head_.setHeadSprite(lord_.iconID, lord_.avatar);
    head_.setTouchEnabled(isOwn() && engine::platform() != engine::Platform::Desktop);
    head_.setHandle(choosePicture);
    castle_.initData(lord_.cityLevel, lord_.starLv);
    name_.setText(lord_.nickName);
    outfit_.setVisible(isOwn());
    settings_.setVisible(isOwn());
    alliance_.setText(lord_.allianceAbbr.empty() ? i18n("lord_text_noAlliance") : "[" + lord_.allianceAbbr + "]");
    showFacts();
    showCity();
    showActions();
}

void lordView::showFacts() {
    std::vector<Fact> facts = {{"icon_power", "lord_text_power", formatnumberthousands(lord_.totalFc)},
                               {"icon_flag", "lord_text_kingdom", VeskDGetKingdomName(lord_.kid)}};
    if (!isOwn()) {
        const ShownLevel castle = VeskDGetBuildWarLv(lord_.cityLevel);
        facts.push_back(
            {castle.isShowWarLv ? "icon_warlevel" : "icon_castle", "lord_text_castle", buildLogic::getBuildLvStr(lord_.cityLevel)});
        facts.push_back({"icon_alliance", "lord_text_alliance", lord_.allianceAbbr.empty() ? i18n("common_text_480") : lord_.allianceAbbr});
    } else {
        const auto& own = VeskDGetCtrl<lordInfoCtrl>();
        const OwnLord info = own.getLordInfo();
        const auto [level, share] = own.calcExpShow(0);
        facts.insert(facts.end(),
                     {{"icon_exp", "lord_text_level", i18n("lord_text_levelShare", {{"level", level}, {"percent", int(share * 100)}})},
                      {"icon_crown", "lord_text_vip", vipLocalData::getVipNum(own.getVip().level)},
                      {"icon_stamina", "lord_text_stamina", std::to_string(info.physical) + "/" + std::to_string(mostStamina(info.level))},
                      {"icon_gold", "lord_text_gold", formatnumberthousands(info.gold)},
                      {"icon_trophy", "lord_text_highest", formatnumberthousands(own.getHistMaxFc())},
                      {"icon_infantry", "lord_text_army", formatnumberthousands(own.getHistMaxArmyFc())}});
    }
    facts_.updateScrollView(factSize, facts,
                            [](engine::Node& cell, const Fact& fact) {
                                engine::part<engine::Image>(cell, "Image_icon").setFrame(fact.icon);
                                engine::part<engine::Text>(cell, "Text_label").setText(i18n(fact.label));
                                engine::part<engine::Text>(cell, "Text_value").setText(fact.value);
                            },
                            {.widthNum = 2});
}

/// The castle, as others see it on the map, fills what the facts leave free.
void lordView::showCity() {
    constexpr float gap = 14, least = 120, usual = 305, largest = 1.9f, foot = 0.36f;
    const auto rows = float((facts_.list().count() + 1) / 2);
    const float room = facts_.node().size().h - rows * factSize.h - gap;
    engine::Node& stage = child("Image_stage");
    stage.setVisible(room >= least);
    stage.setSize({stage.size().w, room});
    auto& castle = child<engine::Sprite>("Sprite_city");
    const int64_t dress = VeskDGetCtrl<kingdomMapCtrl>().getCityData(lord_.uid).castleSkin;
    standOnGround(castle, worldMapDefine::getCityImageName(lord_.cityLevel, dress));
    castle.setVisible(room >= least);
    castle.setScale(std::min(room / usual, largest));
    castle.setPosition({stage.position().x, stage.position().y + room * foot});
}

/// To put it on, or to choose it first.
void lordView::openOutfit() {
    constexpr int64_t first = 1;
    VeskDPlaySound();
    const bool isSaved = VeskDGetCtrl<combinationCtrl>().getCombinationData(first).has_value();
    VeskDOpenPanel(isSaved ? "combinationCostView" : "combinationView", {{"index", first}});
}

void lordView::showActions() {
    struct Action {
        std::string_view frame, title;
        engine::Fn<> run;
    };
    std::vector<Action> actions;
    const PlayerCard lord = lord_;
    if (isOwn()) {
        actions = {{"btn_blue", "ring_op_OpCityInfo", [] { VeskDOpenPanel("cityInfoView"); }},
                   {"btn_blue", "ring_op_OpCityBuff", [] { VeskDOpenPanel("citybuffView"); }},
                   {"btn_blue", "mainui_text_army", [] { VeskDOpenPanel("troopFlagView"); }}};
    } else {
        const bool isFriend = VeskDGetCtrl<contactCtrl>().isFriend(lord.uid);
        actions = {{"btn_green", "lord_text_mail", [lord] { VeskDCreateChatView(lord.uid, lord.nickName, lord.allianceAbbr); }},
                   {"btn_blue", isFriend ? "lord_text_unfriend" : "lord_text_befriend",
                    [lord, isFriend] {
                        isFriend ? VeskDGetCtrl<contactCtrl>().removeFriendReq(lord.uid)
                                 : VeskDGetCtrl<contactCtrl>().addFriendReq(lord.uid);
                    }},
                   {"btn_red", "lord_text_block", [lord] {
                        VeskDSendMessage(MESSAGE_CHAT_REQUEST_SHIELD_USER{lord.uid, lord.nickName});
                    }}};
        if (VeskDGetCtrl<chatCtrl>().isShielded(lord.uid))
            actions.back() = {"btn_blue", "common_text_077", [lord] {
                                  VeskDSendMessage(MESSAGE_CHAT_REQUEST_UNSHIELD_USER{lord.uid, lord.nickName});
                              }};
    }
    for (size_t i = 0; i < buttons_.size(); ++i) {
        buttons_[i]->setFrames(actions[i].frame);
        buttons_[i]->setTitle(i18n(actions[i].title));
        buttons_[i]->onClick([run = actions[i].run] {
            VeskDPlaySound();
            run();
        });
    }
}
