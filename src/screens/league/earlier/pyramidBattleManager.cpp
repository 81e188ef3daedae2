#include "screens/league/earlier/pyramidBattleManager.h"

#include <algorithm>

#include "base/constants/gameConstantVarDef.h"
#include "base/constants/pyramidWarDef.h"
#include "base/records/alliance.h"
#include "base/records/player.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "screens/league/earlier/leagueFigures.h"
#include "screens/player/lordView.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/memberMgr.h"
#include "state/league/pyramidWarCtrl.h"
#include "state/player/gametop.h"
#include "state/player/lordInfoCtrl.h"
#include "ui/nodes/heads.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/commonItemTips.h"
#include "ui/widgets/lists/ctGridScroll.h"

REGISTER_VIEW(pyramidBattleManager)

using engine::Text;

static constexpr const char* profileTag = "PyramidBattleManagerSingle";

// --- A member

PyramidBattleManagerSingle::PyramidBattleManagerSingle(engine::Body body) : baseView(std::move(body)) {
    revoke_.setTitle(i18n("common_text_184"));
    appoint_.setTitle(i18n("common_text_3333"));
    onPress(revoke_, [this] { revoke(); });
    onPress(appoint_, [this] { appoint(); });
    engine::Node& head = child("Image_itemHead");
    engine::onTap(head, [this](engine::Touch&) { askForProfile(); });
    engine::setTouch(head, engine::Touch::Pass);
    engine::onTouch(node(), [this](engine::Touch& touch, engine::Phase phase) {
        // Its end counts too when he was called back meanwhile.
        if (member_.state == gMemberState::APPOINT_ED || phase != engine::Phase::Began) pressed_(touch, phase);
        return true;
    });
    engine::setTouch(node(), engine::Touch::Pass);
}

void PyramidBattleManagerSingle::initData(const Appointment& member) {
    constexpr float officialBadge = 1, rankBadge = 0.6f;
    constexpr engine::Colour own{255, 233, 200}, others;
    member_ = member;
    VeskDGetHeadFromManager(child<engine::Sprite>("Image_itemHead"), member.iconID, member.avatar);
    auto& badge = child<engine::Sprite>("Image_itemLevel");
    badge.setFrame(allianceDesRead::getIcon(member.rank));
    badge.setScale(member.rank == gAllianceRank::OFFICIAL ? officialBadge : rankBadge);
    child<Text>("Text_itemName").setText(member.nickName);
    child<Text>("Text_itemForce").setText(formatnumberthousands(member.power));
    child<Text>("Text_itemProbability").setText(leagueFigures::percent(member.joinRate));
    for (const char* name : {"Text_itemName", "Text_itemForce"}) child(name).setColour(isMe_ ? own : others);
    ground_.setFrame("frame_alliance_pank_04.png");
    showState();
    if (isMe_) ground_.setFrame("frame_alliance_pank_02.png");
}

void PyramidBattleManagerSingle::showState() {
    using namespace gMemberState;
    constexpr engine::Colour white, grey{155, 155, 155}, notChosen{161, 156, 152};
    const bool isAppointed = member_.state == APPOINT_ED;
    appoint_.setVisible(member_.state == NO_APPOINT);
    appoint_.setBright(screen_->getInWarPeople() < APPOINT_MAX);
    revoke_.setVisible(isAppointed);
    state_.setText("");
    if (isAppointed) ground_.setFrame("frame_alliance_pank_06.png");
    if (member_.state == ENTER_BATTLE) state_.setText(i18n("common_text_3334")), state_.setColour(white);
    if (member_.state == CANNOT_APPOINT) state_.setText(i18n("common_text_3335")), state_.setColour(grey);
    if (mayAct()) return;
    appoint_.setVisible(false);
    revoke_.setVisible(false);
    if (isMe_ && member_.state == NO_APPOINT) state_.setText(i18n("pyramid_columntext_01")), state_.setColour(notChosen);
}

bool PyramidBattleManagerSingle::mayAct() const { return VeskDGetCtrl<memberMgr>().getOwnRank() > RANK_TOP_SPECIAL; }

void PyramidBattleManagerSingle::appoint() {
    if (!mayAct()) return VeskDShowMsgTip(i18n("common_text_3407"));
    if (screen_->getInWarPeople() >= APPOINT_MAX) return VeskDShowMsgTip(i18n("common_text_3406"));
    VeskDShowLoading(&screen_->node());
    VeskDGetCtrl<pyramidWarCtrl>().pyramidwarAppointReq(member_.uid);
}

void PyramidBattleManagerSingle::revoke() {
    if (!mayAct()) return VeskDShowMsgTip(i18n("common_text_3407"));
    VeskDShowLoading(&screen_->node());
    VeskDGetCtrl<pyramidWarCtrl>().pyramidwarCancelAppointReq(member_.uid);
}

void PyramidBattleManagerSingle::askForProfile() {
    VeskDPlaySound();
    VeskDShowLoading(&screen_->node());
    VeskDGetCtrl<lordInfoCtrl>().getLordInfoByUid(member_.uid, gametop::getKingdomID(), {.targetName = profileTag});
}

// --- All of them

pyramidBattleManager::pyramidBattleManager()
    : basePanel("pyramidBattleManager"), list_(child("Top_Size_ScrollView_manager").attach<ctGridScroll>()) {
    widget<commonFramTitle>("Top_CCS_commonFramTitle_manager").setTitle(i18n("common_text_3317"));
    const std::pair<const char*, std::string_view> texts[] = {{"Text_name", "common_text_264"},
                                                              {"Text_state", "common_text_3336"},
                                                              {"Text_force", "common_text_090"},
                                                              {"Text_probability", "common_text_3332"},
                                                              {"Text_tip", "common_text_3337"}};
    for (const auto& [name, key] : texts) child<Text>(name).setText(i18n(key));
    model_.setVisible(false);
    VeskDAskForPage(node(), [] { VeskDGetCtrl<pyramidWarCtrl>().pyramidwarGetAppointInfoReq(); });
}

void pyramidBattleManager::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_APPOINTINFOBACK>(this, [this](auto& answer) {
        VeskDCloseLoading(&node());
        members_ = answer.info;
        showMembers();
    });
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_MANAGERCALLBACK>(this, [this](auto& answer) {
        VeskDCloseLoading(&node());
        for (Appointment& member : members_)
            if (member.uid == answer.uid) member.state = answer.state;
        showMembers();
    });
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_MANAGERCALLBACKERR>(this, [this](auto&) { VeskDCloseLoading(&node()); });
    // When the battle begins, whoever is in it can't be called back any more. Who loses his rank calls nobody.
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_MAINSTATECHANGE, MESSAGE_ALLIACNE_MEMBER_UPDATE>(
        this, [](auto&) { VeskDGetCtrl<pyramidWarCtrl>().pyramidwarGetAppointInfoReq(); });
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_ALLIANCEQUIT>(this, [this](auto&) { closePanel(); });
    VeskDAddMessage<MESSAGE_LORDINFO_BY_UID>(this, [this](auto& answer) {
        if (answer.clientData.targetName != profileTag) return;
        VeskDCloseLoading(&node());
        if (!answer.lord) return;
        const auto profile = engine::create<lordView>();
        profile->initData(*answer.lord);
        profile->show();
    });
}

int pyramidBattleManager::getInWarPeople() const {
    return int(std::ranges::count_if(members_, [](const Appointment& member) {
        return member.state == gMemberState::APPOINT_ED || member.state == gMemberState::ENTER_BATTLE;
    }));
}

void pyramidBattleManager::showMembers() {
    std::ranges::stable_sort(members_, std::greater{}, &Appointment::power);
    if (std::exchange(isListBuilt_, true)) {
        list_.setNewTable(members_);
    } else {
        list_.init<Appointment>(
            members_, model_, [this](engine::Node& row, const Appointment& member) { fillRow(row, member); }, model_.size());
        list_.begin2Run();
    }
    child<Text>("Text_people").setText(i18n("common_text_3408", {{"cur", getInWarPeople()}, {"max", APPOINT_MAX}}));
}

void pyramidBattleManager::fillRow(engine::Node& node, const Appointment& member) {
    auto& row = node.attach<PyramidBattleManagerSingle>();
    row.setIsMe(member.uid == gametop::getPlayerID());
    row.setPPanel(*this);
    row.setCallBack([this](engine::Touch& touch, engine::Phase phase) { showHint(touch, phase); });
    row.initData(member);
}

/// Stands beside the finger until that is lifted.
void pyramidBattleManager::showHint(engine::Touch& touch, engine::Phase phase) {
    if (phase == engine::Phase::Ended || phase == engine::Phase::Cancelled) {
        if (const auto hint = std::exchange(hint_, nullptr)) hint->node().remove();
    }
    if (phase != engine::Phase::Began || hint_) return;
    constexpr float width = 280, screen = 640;
    engine::Vec2 place = node().toLocal(touch.start);
    if (VeskDFIsRA() && place.x < width) place.x += width;
    if (!VeskDFIsRA() && place.x > screen - width) place.x -= width;
    hint_ = engine::create<commonItemTips>();
    hint_->setNoTitleStyle();
    hint_->customDes(i18n("common_text_4257"));
    hint_->node().setPosition(place);
    node().add(hint_, 100);
}
