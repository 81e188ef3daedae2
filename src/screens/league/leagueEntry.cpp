#include "screens/league/leagueEntry.h"

#include "base/constants/pyramidWarDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/constants/SDKDef.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "base/text/richText.h"
#include "base/text/textRules.h"
#include "engine/input/touch.h"
#include "engine/phone/phone.h"
#include "state/army/armyCtrl.h"
#include "state/descriptions/msgNotice.h"
#include "state/league/leagueErrors.h"
#include "state/league/pyramidWarCtrl.h"
#include "state/league/pyramidwarShopCtrl.h"
#include "state/queues/queueCtrl.h"
#include "ui/activities/pyramidClientModule.h"
#include "ui/baseView.h"
#include "ui/nodes/linkedWords.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/panels.h"
#include "ui/phone/userSDKManager.h"
#include "ui/sound.h"
#include "ui/warRoutes.h"
#include "ui/widgets/controls/entryButton.h"

bool leagueEntry::hasWounded() { return VeskDGetCtrl<armyCtrl>().getTotalWoundedArmyCount() > 0; }

engine::Markup leagueEntry::woundedWarning() { return i18n_html("pyramid_text_wounded", {}, {.underline = true}); }

void leagueEntry::healByTap(engine::Text& line) {
    engine::onTap(line, [&line](engine::Touch&) {
        if (line.text().find(woundedWarning().plain()) == std::string::npos) return;
        VeskDPlaySound();
        heal();
    });
    engine::setTouch(line, engine::Touch::Pass);
}

void leagueEntry::heal() {
    if (VeskDGetCtrl<queueCtrl>().queryQueue(gQueueTypeDef::hostpital_queue)) VeskDShowMsgTip(i18n("common_text_768"));
    else VeskDOpenPanel("hospitalView");
}

std::string leagueEntry::monthlyPoints(int seasonType, std::string_view words) {
    const auto [got, most] = VeskDGetCtrl<pyramidwarShopCtrl>().getEarnedThisMonth(seasonType);
    return i18n(words, {{"got", got}, {"most", most}});
}

static void openRules(int season, const char* title = "", const char* goal = "") {
    if (engine::platform() == engine::Platform::Desktop) {
        VeskDOpenPanel("pyramidBattleScorePopView",
                       {{"seasonType", season ? season : gSeasonType::REGULAR_SEASON}, {"title", title}, {"goal", goal}});
        return;
    }
    userSDKManager::showFAQSection(gSDKDef::FAQSectionType::PYRAMID_BATTLE.forChannel(userSDKManager::getChannel()));
}
void leagueEntry::showRules() {
    const auto& league = VeskDGetCtrl<pyramidWarCtrl>();
    openRules(league.isFightingInPlayoffs() ? int(gSeasonType::PINNACLE_SEASON) : league.curSeasonType());
}
/// Their matches earn what those of the pinnacle season do.
void leagueEntry::showPlayoffRules() { openRules(gSeasonType::PINNACLE_SEASON, "common_text_3301", "pyramid_text_playoffs"); }

std::string leagueEntry::nameOfLegion(const std::string& abbr, const std::string& name, std::optional<int64_t> kid) {
    const auto known = [](const std::string& word) { return word.empty() ? i18n("common_text_480") : word; };
    return formatPlayerName(known(abbr), kid ? serviceFunctions::getKingdomFormatName(known(name), *kid) : known(name));
}

void leagueEntry::enter(baseView& screen) {
    pyramidClientModule::popSelectMenu([waiting = engine::WeakRef(&screen)] {
        const auto& league = VeskDGetCtrl<pyramidWarCtrl>();
        if (tellReturn(league.getReturnTime())) return;
        const ErrCode err = league.whyNotEnter();
        const std::string why = i18n(msgNotice::getTipCode(err));
        if (err == leagueErrors::hasWounded) {
            VeskDShowMsgBox(why, i18n("common_text_402"), {}, [](int answer, commonPromptBox&) {
                if (answer == MSGBOX_CALLBACK_YES) heal();
            });
            return;
        }
        if (err) return VeskDShowMsgTip(why);
        askBeforeCityLeaves([waiting] {
            if (baseView* view = waiting.get()) VeskDShowLoading(&view->node());
            VeskDGetCtrl<pyramidWarCtrl>().pyramidwarEnterReq();
        });
    });
}

bool leagueEntry::canChooseTime() {
    const auto& league = VeskDGetCtrl<pyramidWarCtrl>();
    return std::ranges::any_of(league.getLegionInfoList(), [&](const Legion& legion) { return league.isCanApplyByAid(legion.legionId); });
}

bool leagueEntry::hasLegionLeft(bool isRegular) {
    using namespace gPinnacleSeasonAllianceState;
    const auto& league = VeskDGetCtrl<pyramidWarCtrl>();
    const auto isSignedUp = [=](const Legion& legion) {
        const int state = legion.pinnacleSeasonAllianceState;
        return isRegular ? legion.number > 0 : state == PINNACLE_SIGN_UP || state == APPLY_ED;
    };
    const auto own = league.getOwnLegion();
    return std::ranges::any_of(league.getLegionInfoList(), [&](const Legion& legion) {
        const bool isHis = league.getGroupManagerRank(legion.legionIndex) > 0 && (!isRegular || league.isCanApplyByAid(legion.legionId));
        return !isSignedUp(legion) && (isHis || !own || !isSignedUp(*own));
    });
}

std::string leagueEntry::whyNoTime(const std::vector<Legion>& legions) {
    const bool lackMembers = std::ranges::any_of(legions, [](const Legion& legion) { return legion.memberList.empty(); });
    return i18n(lackMembers ? "pyramid_text_29" : "common_text_3254");
}

void leagueEntry::chooseTime() {
    const auto& league = VeskDGetCtrl<pyramidWarCtrl>();
    if (league.getGroupManagerRank() == gLegionRights::NONE) VeskDShowMsgTip(i18n("pyramid_tips_11"));
    else if (canChooseTime()) VeskDOpenPanel("allianceGroupSelectTimeView");
    else VeskDShowMsgTip(whyNoTime(league.getLegionInfoList()));
}

void leagueEntry::showLink(engine::Text& label, std::string_view key, engine::Fn<> tapped) {
    label.setText(i18n(key));
    makeLink(label, std::move(tapped));
}
