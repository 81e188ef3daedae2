/*
 * Leads from the ranking to a battle in two steps. A challenge on a row opens the choice of a
 * hero, and the answer closes both panels and opens the battle with the rival, the hero and the
 * number of challenges. The request to the realm isn't sent here but by the battle's init.
 */
#include "screens/alliance/hunt/allianceHuntChallenge.h"

#include "base/constants/heroDef.h"
#include "base/constants/wholeDefineHunt.h"
#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "screens/alliance/hunt/allianceHuntBattleView.h"
#include "state/alliance/hunt/allianceHuntCtrl.h"
#include "ui/panels/dialogs.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/heroes/heroSelectOneView.h"

REGISTER_VIEW(allianceHuntChallenge)

allianceHuntChallenge::allianceHuntChallenge() : huntRanking("allianceHuntChallenge", HUNTING_RANK_NODE_TYPE::CHALLENGE) {
    widget<commonFramTitle>("Top_CCS_commonFramTitle_node").setTitle(i18n("alliance_hunt_text_01"));
    child<engine::Text>("Top_text_des").setText(i18n("alliance_hunt_text_09"));
    child<engine::Text>("text_score").setText(i18n("alliance_hunt_text_24"));
    child<engine::Text>("text_rank").setText(i18n("common_text_2193"));
    child<engine::Text>("text_name").setText(i18n("common_text_2037"));
}

void allianceHuntChallenge::open(const engine::Value& record) { initChallengeTimes(record.value("times", 1)); }

void allianceHuntChallenge::prepareRow(nodeRankItem& row) {
    row.setChallengeHandle([this](const HuntRival& rival) { challenge(rival); });
}

void allianceHuntChallenge::challenge(const HuntRival& rival) {
    using namespace gHeroState;
    const auto heroes = engine::create<heroSelectOneView>();
    // Dead and captured heroes are left out. One who is in battle or defending may still lead a
    // hunt.
    heroes->setFilteHeroState({{HERO_STATE_NORMAL, true},
                               {HERO_STATE_DEAD, false},
                               {HERO_STATE_CAPTURED, false},
                               {HERO_STATE_BATTLE, true},
                               {HERO_STATE_DEFEND, true},
                               {HERO_STATE_ESCAPE, true}});
    heroes->setBannerTitle(i18n("hero_title_07"));
    heroes->setBottomTip(i18n("alliance_hunt_text_25"));
    heroes->setWhyLeftOut(i18n("alliance_hunt_text_ledToday"));
    // The list is held weakly because it keeps this callback itself and would otherwise keep
    // itself alive. Rival and times are copied, so they outlast this screen.
    heroes->initData(
        [list = engine::WeakRef<heroSelectOneView>(heroes), screen = engine::WeakRef<allianceHuntChallenge>(this), rival,
         chosenTimes = times_](std::optional<int64_t> hero, std::optional<int> times) {
            // Going without a hero is allowed only when none could have been chosen. Otherwise the
            // tip is shown and the list stays open.
            if (!hero && !list.get()->getCanReallySelectHeros().empty()) return VeskDShowMsgTip(i18n("alliance_hunt_text_22"));
            list.get()->closePanel();
            if (screen.get()) screen.get()->closePanel();
            const auto battle = engine::create<allianceHuntBattleView>();
            // No hero becomes 0, which the battle takes as nobody leading. Without a number from
            // the list, the one this screen was opened with counts.
            battle->init({rival, hero.value_or(0), times.value_or(chosenTimes)});
            battle->show();
        },
        VeskDGetCtrl<allianceHuntCtrl>().getGuideHistory(), times_);
    heroes->show();
}
