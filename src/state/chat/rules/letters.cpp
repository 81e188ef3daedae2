// What simulated lords write to a player of their own accord.
#include <ranges>

#include "state/battle/fights.h"
#include "state/chat/rules/conversations.h"
#include "state/chat/rules/lordsTalk.h"
#include "state/chat/rules/rooms.h"
#include "state/chat/rules/smallTalk.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/habits.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/marches/marches.h"
#include "state/worldMap/worldMapDefine.h"

namespace {
/// Not twice within half a day.
void writeAbout(Realm& realm, Uid lord, std::string_view where) {
    constexpr int64_t pause = 12 * span::hour;
    const Uid player = realm.uid();
    const auto isNew = [&](const ChatLine& line) { return line.speaker.uid == lord && realm.now() - line.date < pause; };
    if (std::ranges::any_of(newestIn(realm, talkBetween(lord, player)), isNew)) return;
    const auto letter = beginTalk(realm, {.where = where, .lord = lord, .name = cardOf(realm, player).nickName});
    if (letter) writeTo(realm, lord, player, {.text = letter->text});
}

/// His letters of these two weeks that the player hasn't answered.
int64_t unansweredBy(const Realm& realm, Uid lord) {
    int64_t letters = 0;
    for (const ChatLine& line : newestIn(realm, talkBetween(lord, realm.uid()))) {
        if (line.speaker.uid == realm.uid() || realm.now() - line.date > span::fortnight) break;
        letters += line.content["isSendToAll"].isNothing();
    }
    return letters;
}

/// Allies, or who has none, neighbours, who speak his language and haven't given up on him.
std::vector<Uid> friendsOf(const Realm& realm) {
    constexpr int64_t patience = 2;
    std::vector<Uid> lords = Circle::Allies(realm);
    if (lords.empty()) lords = Circle::Neighbours(realm);
    lords = whoSpeak(realm, whoTalkAt(realm, lords, realm.now()), languageOfPlayer());
    std::erase_if(lords, [&](Uid lord) { return unansweredBy(realm, lord) >= patience; });
    return lords;
}
/// Mostly somebody to whom he has written. Strangers seldom do, and who got no answer hardly ever asks again.
const Habit writeToPlayer("writeToPlayer", {.who = friendsOf, .every = 8h}, [](Realm& realm, Uid lord) {
    constexpr double mostly = 0.6, byStrangers = 0.2, onceMore = 0.1;
    std::vector<Uid> known = friendsOf(realm);
    const std::vector<Uid> partners = partnersOf(realm, realm.uid());
    std::erase_if(known, [&](Uid each) { return !std::ranges::count(partners, each) || unansweredBy(realm, each); });
    const bool isKnown = !known.empty() && realm.dice().chance(mostly);
    if (isKnown) lord = realm.dice().pick(known);
    const bool waits = unansweredBy(realm, lord) > 0, isAlly = areAllies(realm, lord, realm.uid());
    if (isKnown || realm.dice().chance(waits ? onceMore : byStrangers))
        writeAbout(realm, lord, waits ? "unanswered" : isAlly ? "allyLetter" : "neighbourLetter");
});

/// What he writes soon after something that the player did to him, if it still holds then. In scripts and tests their habit rests, and so
/// does he.
class LetterAfter {
public:
    using Holds = bool (*)(const Realm& realm, Uid lord);
    LetterAfter(std::string_view where, Holds holds)
        : where_(where), letter_("letter " + where_, [this, holds](Realm& realm, Uid, int64_t lord) {
              if (holds(realm, lord)) writeAbout(realm, lord, where_);
          }) {}
    void follows(Realm& realm, Uid lord, double likely = 1) const {
        constexpr int64_t soon = span::minute, later = 15 * span::minute;
        if (isSimulated(lord) && writeToPlayer.isAwake(realm) && realm.dice().chance(likely))
            letter_.at(realm, realm.now() + realm.roll(soon, later), realm.uid(), lord);
    }

private:
    std::string where_;
    LordEvent letter_;
};
bool hasHisTroops(const Realm& realm, Uid lord) {
    const auto isHis = [&](const MarchRecord* march) { return march->lord == realm.uid(); };
    return std::ranges::any_of(marchesAt(realm, cityObjectOf(realm, lord).id), isHis);
}
bool isNoAlly(const Realm& realm, Uid lord) { return !areAllies(realm, lord, realm.uid()); }
const LetterAfter thanksForGoods("thanksForGoods", [](const Realm&, Uid) { return true; }),
    thanksForTroops("thanksForTroops", hasHisTroops);
const LetterAfter robber("foeRobber", isNoAlly), defender("foeDefender", isNoAlly), victim("foeVictim", isNoAlly),
    loser("foeLoser", isNoAlly);

const MarchListener thankHim([](Realm& realm, const MarchRecord& march, MarchListener::Change) {
    if (march.lord != realm.uid() || !march.goal.isCity()) return;
    const bool bringsGoods = march.purpose == worldMapDefine::worldMapTipButtonType_ziyuanYuanzhu;
    if (bringsGoods && march.ending == MarchEnding::Delivered) thanksForGoods.follows(realm, march.goal.holder);
    if (march.stage == MarchRecord::Stage::AtWork) thanksForTroops.follows(realm, march.goal.holder);
});

/// Not every enemy has something to say.
const FightListener threatenHim([](Realm& realm, const Fought& fought) {
    constexpr double talkative = 0.4;
    if (!isRaid(realm, fought) || fought.result.attackers.empty()) return;
    const Uid attacker = fought.result.attackers.front().owner, holder = fought.occasion.subject;
    const bool fell = fought.result.attackersWon;
    if (holder == realm.uid()) (fell ? robber : loser).follows(realm, attacker, talkative);
    else if (attacker == realm.uid()) (fell ? victim : defender).follows(realm, holder, talkative);
});
}  // namespace
