/*
 * Shows how a hunt ended: banner and sound, both players, their scores and the total. init fills
 * everything from one record, which the battle hands over, while open makes up a record from a few
 * values. The confirm button closes the pop-up and then sends the message on which the battle
 * screen closes as well.
 */
#include "screens/alliance/hunt/allianceHuntPopView.h"

#include <cmath>

#include "base/records/allianceEvents.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "base/text/richText.h"
#include "engine/object/value.h"
#include "engine/widget/widgets.h"
#include "state/alliance/hunt/allianceHuntDesRead.h"
#include "ui/nodes/animations.h"
#include "ui/nodes/effects.h"
#include "ui/nodes/heads.h"
#include "ui/panels/press.h"
#include "ui/panels/secondTap.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(allianceHuntPopView)

using engine::Text;

allianceHuntPopView::allianceHuntPopView() : touchBaseView("allianceHuntPopView") {
    // The return key would close the pop-up without the message that the confirm button sends, and
    // the battle screen would stay open.
    isCantCloseByReturn = true;
    widget<commonPopBox>("CCS_commonPopBox_bg").hideTitle();
    auto& confirm = child<engine::Button>("btn_confirm");
    confirm.setTitle(i18n("common_text_204"));
    passOverHastyTaps();
    onPress(confirm, [this] {
        closePanel();
        VeskDSendMessage(MESSAGE_ALLIANCE_HUNT_CLOSE_BATTLE{});
    });
}

void allianceHuntPopView::open(const engine::Value& record) {
    // With nothing given this is 1200 against 1000, a win, and the total comes to 2400.
    const int64_t score = record.value("score", int64_t{1200}), target = record.value("target", int64_t{1000});
    init({.popStyle = score > target ? win : lost,
          .score = double(score),
          .multipleTimes = 2,
          .challengePoint = target,
          .uinfoSelf = {.nickName = "Sami", .iconID = 3},
          .isTargetRobot = true});
}

void allianceHuntPopView::init(const Result& record) {
    const bool hasWon = record.popStyle == win;
    const auto banner = VeskDCreatAnimationEx(hasWon ? "animationAllianceHuntWin" : "animationAllianceHuntLose", {.loop = false});
    banner->setPosition({0, 180});
    child("Node_banner").add(banner);
    VeskDPlaySound("huntSound", hasWon ? "hunt_win" : "hunt_lost");
    child("node_explose").setVisible(hasWon);

    // The text compares the scores itself, while banner, sound and explosion follow popStyle. A
    // caller has to set popStyle by the same rule: above the target is a win, equal is a loss.
    child<Text>("Text_Result")
        .setText(i18n(record.score > double(record.challengePoint) ? "alliance_hunt_text_28" : "alliance_hunt_text_29"));
    const auto showNumber = [this](const char* name, const char* key, double number) {
        // Rounded down for display, so 1200.9 is shown as 1200. The total is multiplied first and
        // rounded afterwards.
        child<Text>(name).setMarkup(i18n_html(key, {{"num", int64_t(std::floor(number)), {.colour = colours::cardHeading}}}));
    };
    showNumber("txt_target_score", "alliance_hunt_text_35", double(record.challengePoint));
    showNumber("txt_self_score", "alliance_hunt_text_35", record.score);
    showNumber("Text_Total", "alliance_text_39", record.score * record.multipleTimes);

    const auto showPlayer = [this](const char* name, const char* head, const PlayerCard& player) {
        child<Text>(name).setText(player.nickName);
        VeskDGetHeadFromManager(child<engine::Sprite>(head), player.iconID, player.avatar);
    };
    showPlayer("txt_self_name", "icon_self_head", record.uinfoSelf);
    // A robot has no player card, so uinfoTarget isn't read for it. Its name is a text key to be
    // translated, and its head is a frame set directly on the sprite; both come from the first
    // entry of robotConfig.
    if (record.isTargetRobot) {
        const auto& robot = allianceHuntDesRead::robotConfig[0];
        child<Text>("txt_target_name").setText(i18n(robot.Name));
        child<engine::Sprite>("icon_target_head").setFrame(robot.Head);
    } else {
        showPlayer("txt_target_name", "icon_target_head", record.uinfoTarget);
    }
    const auto swords = VeskDGetFightingEffect();
    swords->name = "effect_fight";
    swords->setPosition({0, -75});
    child("Node_fight_effect").add(swords);
}
