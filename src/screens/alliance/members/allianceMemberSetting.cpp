#include "screens/alliance/members/allianceMemberSetting.h"

#include "base/records/worldmap.h"
#include "base/text/colours.h"
#include "engine/action/action.h"
#include "engine/animation/animation.h"
#include "engine/input/touch.h"
#include "engine/object/value.h"
#include "screens/alliance/members/allianceSettingIcon.h"
#include "screens/player/lordView.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/memberMgr.h"
#include "state/alliance/permissionCtrl.h"
#include "state/alliance/ranks.h"
#include "state/player/gametop.h"
#include "state/wars/KWKingdomCtrl.h"
#include "ui/nodes/effects.h"
#include "ui/nodes/lordFigure.h"
#include "ui/panels/panelManager.h"
#include "ui/viewClass.h"

REGISTER_VIEW(allianceMemberSetting)

allianceMemberSetting::allianceMemberSetting()
    : allianceMemberSetting([](engine::Node& slot) -> allianceSettingIcon& { return slot.attach<allianceSettingIcon>(); }) {}

allianceMemberSetting::allianceMemberSetting(MakeSlot makeSlot) : basePanel("allianceMemberSetting") {
    constexpr int slots = 4;
    isHidePrePanel = false;
    setBackGround(204, colours::ink);
    bindBtnClose();
    for (int slot = 1; slot <= slots; ++slot) {
        tableBtnLeftSingle.push_back(&makeSlot(child("CCS_allianceSettingIcon_left_" + std::to_string(slot))));
        tableBtnRightSingle.push_back(&makeSlot(child("CCS_allianceSettingIcon_right_" + std::to_string(slot))));
    }
    refreshMenuBtn({});
    kingButton_.node().setVisible(false);
    engine::onTap(child("Panel_touch"), [this](engine::Touch&) { lordView::ask(tableSingleData.card.uid, gametop::getKingdomID()); });
    engine::onTap(node(), [this](engine::Touch&) { close(); });
}

void allianceMemberSetting::initData(const AllianceMember& member, bool isOwnAlliance) {
    tableSingleData = member;
    isOwnAlliance_ = isOwnAlliance;
    initView();
}

void allianceMemberSetting::open(const engine::Value& record) {
    const auto& members = VeskDGetCtrl<memberMgr>();
    const auto uid = record["uid"].whole();
    if (const auto member = uid ? members.getMember(*uid) : members.getOwnMember()) initData(*member, true);
    else refuseRecord("no such member");
}

void allianceMemberSetting::onMessageListener() {
    const auto changed = [this](auto&) { updateData(); };
    VeskDAddMessage<MESSAGE_ALLIACNE_MEMBER_UPDATE, MESSAGE_ALLIANCE_OFFICIAL_FIRE_BACK, MESSAGE_ALLIANCE_OFFICIAL_APPOINT_BACK>(this,
                                                                                                                                 changed);
    VeskDAddMessage<MESSAGE_ALLIACNE_MEMBER_SETTING_CLOSE>(this, [this](auto& message) {
        if (message.uid == tableSingleData.card.uid) VeskDRemoveAllAfterPanelFromManager(this);
    });
    VeskDAddMessage<MESSAGE_SERVER_KINGDOMWAR_KINGDOMUSR_CHANGED>(this, [this](auto&) { VeskDRemoveAllAfterPanelFromManager(this); });
}

void allianceMemberSetting::initView() {
    const int post = tableSingleData.official;
    const bool holdsPost = post >= gAllianceOfficial::COMMANDER && post <= gAllianceOfficial::RECRUITER;
    Node_officialName.setVisible(holdsPost);
    spriteTitle.setVisible(!holdsPost);
    if (holdsPost) officialName_.setText(allianceDesRead::getOfficialName(post));
    else spriteTitle.setFrame(allianceDesRead::getCrown(tableSingleData.rank));
    refreshLordSpine(tableSingleData.card.iconID);
    lableName.setText(tableSingleData.card.nickName);
    initMenu();
}

void allianceMemberSetting::refreshLordSpine(int64_t iconID) {
    const auto info = lordSpineDef::getLordSpineInfo(iconID);
    if (spine_ && info && spine_->name == info->json) return;  // he goes on moving
    if (const auto old = std::exchange(spine_, nullptr)) old->remove();
    portrait_.setVisible(!info);
    if (!info) return portrait_.setFrame(lordLocalData::getBust(iconID));
    spine_ = &ground_.add(lordFigure(iconID));
}

void allianceMemberSetting::updateData() {
    if (!isOwnAlliance_) return;
    const auto member = VeskDGetCtrl<memberMgr>().getMember(tableSingleData.card.uid);
    if (!member) return VeskDRemoveAllAfterPanelFromManager(this);
    if (outranks(member->rank, tableSingleData.rank)) addUpRankEffect();
    if (outranks(tableSingleData.rank, member->rank)) addDownRankEffect();
    tableSingleData = *member;
    initView();
}

void allianceMemberSetting::initMenu() {
    const AllianceMember& member = tableSingleData;
    const AllianceMember own = VeskDGetCtrl<memberMgr>().getOwnMember().value_or(AllianceMember());
    if (!isOwnAlliance_ || (own.mapId && !member.mapId)) return refreshMenuBtn({.right = {{1, gAPermission::MAIL_ALL}}});

    const auto& permissions = VeskDGetCtrl<permissionCtrl>();
    if (member.card.uid == own.card.uid) refreshMenuBtn({});
    else refreshMenuBtn(member.rank == gAllianceRank::R0 ? permissions.getNewMemberMenu() : permissions.getMemberMenu(member.rank));

    const bool namesKing = own.rank == gAllianceRank::R5 && VeskDGetCtrl<KWKingdomCtrl>().isProxyKing();
    kingButton_.node().setVisible(namesKing);
    if (namesKing) kingButton_.initData(gAPermission::APPOINT_KING, member);
}

/// The menu's `right` fills the buttons that are called left, and the other way round.
void allianceMemberSetting::refreshMenuBtn(const MemberMenu& menuList) {
    const auto fill = [this](const std::vector<allianceSettingIcon*>& buttons, const std::map<int, int>& operations) {
        for (int slot = 1; allianceSettingIcon * button : buttons) {
            const auto operation = operations.find(slot++);
            button->node().setVisible(operation != operations.end());
            if (operation != operations.end()) button->initData(operation->second, tableSingleData);
        }
    };
    fill(tableBtnLeftSingle, menuList.right);
    fill(tableBtnRightSingle, menuList.left);
}

namespace {
/// It shines for a moment and leaves.
void playRankEffect(engine::Node& stage, const std::vector<EffectPiece>& pieces) {
    constexpr float shines = 1.5f, fades = 2;
    engine::Node& effect = stage.add(VeskDCreateEffectNode(pieces), 2);
    effect.run(engine::sequence({engine::delay(shines), engine::call([&effect] { VeskDStopEffectNode(effect); }), engine::delay(fades),
                                 engine::call([&effect] { effect.remove(); })}));
}
}  // namespace

void allianceMemberSetting::addUpRankEffect() {
    constexpr std::string_view beam = "et_alliance_step_promote_01.plist", sparks = "et_alliance_step_promote_02.plist";
    playRankEffect(stage_, {{.plist = beam, .pos = {331.94f, 443.14f}},
                            {.plist = sparks, .pos = {288.11f, 868.87f}},
                            {.plist = sparks, .pos = {134.79f, 615.34f}},
                            {.plist = sparks, .pos = {448.29f, 713.55f}}});
}

void allianceMemberSetting::addDownRankEffect() {
    playRankEffect(stage_, {{.plist = "et_alliance_step_reduce_01.plist", .pos = {329.18f, 565.27f}, .scale = engine::Vec2(1.5f)},
                            {.plist = "et_alliance_step_reduce_02.plist", .pos = {330.41f, 596.19f}}});
}
