// Simulated lords give red packets and drop boxes, and take from them.
#include <ranges>

#include "base/constants/errDef.h"
#include "base/constants/wholeDefineItem.h"
#include "state/activities/timetable.h"
#include "state/chat/rules/lordsTalk.h"
#include "state/chat/rules/packets.h"
#include "state/chat/rules/smallTalk.h"
#include "state/chat/rules/talks.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/habits.h"
#include "state/kingdom/lords.h"

using namespace gChatChannel;

namespace {
/// At most one in four hours.
void givePacket(Realm& realm, Uid lord, int chatChannel) {
    constexpr int64_t pause = 4 * span::hour;
    const std::vector<int64_t>& given = realm.read<Talk>(talkOfPlayer(realm, chatChannel)).redPackets;
    if (!given.empty() && realm.now() - realm.read<ChatLine>(given.back()).date < pause) return;
    const bool isBox = timetable::isOpen(realm, gActivityTimeActivityID::DROP_BOX_ACTIVITY, lord) && chatChannel == KINGDOM;
    const int portions = int(realm.roll(5, 15));
    const bool isRich = realm.roll(1, 10) == 1;
    sendPacket(realm, lord,
               {.chatChannel = chatChannel,
                .redEnvelopesType = isBox    ? gRedEnvelopesType::DROP_BOX_ACTIVITY
                                    : isRich ? gRedEnvelopesType::RECHARGE_GOLD_GIFT
                                             : gRedEnvelopesType::GOLD_GIFT,
                .sum = portions * (isRich ? 100 : realm.roll(5, 20)),
                .portions = portions,
                .words = isBox ? "" : pickTalk(realm, "packet").in(languageOf(realm, lord))});
}
/// Not in their sleep.
std::vector<Uid> awakeInKingdom(const Realm& realm) { return whoTalkAt(realm, Circle::Kingdom(realm), realm.now()); }
std::vector<Uid> awakeAllies(const Realm& realm) { return whoTalkAt(realm, Circle::Allies(realm), realm.now()); }
const Habit giveToKingdom("giveToKingdom", {.who = awakeInKingdom, .every = 2h},
                          [](Realm& realm, Uid lord) { givePacket(realm, lord, KINGDOM); });
const Habit giveToAllies("giveToAllies", {.who = awakeAllies, .every = 2h},
                         [](Realm& realm, Uid lord) { givePacket(realm, lord, ALLIANCE); });

/// From the newest that he may open.
void takePortion(Realm& realm, Uid lord, int64_t talk) {
    for (const int64_t line : realm.read<Talk>(talk).redPackets | std::views::reverse | std::views::take(2))
        if (claimPacket(realm, lord, packetIn(realm.read<ChatLine>(line))) == gErrDef::Err_None) return;
}
const Habit takePortions("takePortions", {.who = Circle::Kingdom, .every = 4min},
                         [](Realm& realm, Uid lord) { takePortion(realm, lord, talkIn(KINGDOM, homeKingdom)); });
const Habit takeAmongAllies("takeAmongAllies", {.who = Circle::Allies, .every = 4min},
                            [](Realm& realm, Uid lord) { takePortion(realm, lord, talkIn(ALLIANCE, allianceIdOf(realm, lord))); });
}  // namespace
