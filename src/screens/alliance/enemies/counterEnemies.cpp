/*
 * Holds what several enemy screens share: how an enemy is named and shown at the top of a view,
 * how the player is led to his city, and how a record of him is made from a call for help or as an
 * example. Only leadTo works in two steps, a request and a message that answers it, with the
 * loading sign listening in between.
 */
#include "screens/alliance/enemies/counterEnemies.h"

#include "base/constants/gameDefines.h"
#include "base/constants/gameIDDef.h"
#include "base/records/scenes.h"
#include "base/records/serverTime.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "state/alliance/enemies/allianceCounterSysCtrl.h"
#include "state/city/buildLogic.h"
#include "ui/chat/chatLinks.h"
#include "ui/panels/asking.h"
#include "ui/panels/commonLoading.h"
#include "ui/panels/loading.h"
#include "ui/widgets/commonHead.h"

std::string counterEnemies::nameOf(const CounterEnemy& enemy) { return formatPlayerName(enemy.abbr, enemy.nickName); }

// The view must have parts with the names used here; losses and attacks are left to the view
// itself.
void counterEnemies::showHead(engine::Node& view, const CounterEnemy& enemy) {
    auto& head = engine::part(view, "CCS_commonHead_own").attach<commonHead>();
    head.setHeadSprite(enemy.iconID, enemy.avatar);
    head.setPlayerID(enemy.uid);
    engine::part<engine::Text>(view, "Text_name").setText(nameOf(enemy));
    engine::part<engine::Text>(view, "Text_castle").setText(i18n("common_text_3514", {{"lv", buildLogic::getBuildLvStr(enemy.castleLv)}}));
    engine::part<engine::Text>(view, "Text_point").setText(i18n("CounterSystem_text_14", {{"num", enemy.hostile}}));
}

/// The sign is no screen's, so it hears the answer itself.
void counterEnemies::leadTo(Uid enemy) {
    commonLoading& waiting = VeskDShowLoading();
    // Listening starts before the request goes out, so the answer finds a listener. PlaceOfAsking
    // is made now, at the time of asking: if the player has left that place by the time of the
    // answer, the sign still goes but the map isn't opened.
    VeskDAddMessage<MESSAGE_ALLIANCE_COUNTER_ENEMY_POS>(&waiting, [&waiting, from = PlaceOfAsking()](auto& answer) {
        waiting.node().remove();
        if (!from.isLeft()) VeskDSendMessage(MESSAGE_MAINSCEN_ONSHOW{VIEW_TYPE_MAP, answer.city});
    });
    VeskDGetCtrl<allianceCounterSysCtrl>().getEnemyPos(enemy);
}

std::optional<CounterEnemy> counterEnemies::readCall(const engine::Value& values) {
    const auto tile = chatLinks::placeOf(values["coordinate"]["x"], values["coordinate"]["y"]);
    CounterEnemy enemy{.uid = values.value("uid", Uid{0}),
                       .nickName = values.value("nickName", ""),
                       .abbr = values.value("abbr", ""),
                       .iconID = values.value("iconID", int64_t{1}),
                       .avatar = values.value("avatar", ""),
                       .hostile = values.value("hostile", int64_t{0}),
                       .castleLv = values.value("castleLv", 1),
                       .attackTimes = values.value("attackTimes", 0),
                       .losePower = values.value("losePower", int64_t{0})};
    if (!tile || !enemy.uid || enemy.nickName.empty()) return {};
    enemy.coordinate = *tile;
    // The keys are ids written as text, so "7" with 300 becomes resInfo[7] = 300. A count that is
    // no whole number is kept as 0, and its resource still appears among the losses.
    for (const auto& [id, count] : values["resInfo"].fields()) enemy.resInfo[std::atoll(id.c_str())] = count.whole().value_or(0);
    return enemy;
}

CounterEnemy counterEnemies::example() {
    auto listed = VeskDGetCtrl<allianceCounterSysCtrl>().getAllianceList();
    // Puts the enemy with the greatest completedPower in front, where he is picked below; the
    // made-up one serves only if the list is empty.
    std::ranges::stable_sort(listed, std::greater(), &CounterEnemy::completedPower);
    CounterEnemy enemy = listed.empty()
                             ? CounterEnemy{.uid = 200003, .nickName = "Dune Fox", .abbr = "SUN", .castleLv = 18, .time = serverTime()}
                             : listed.front();
    // Set for a listed enemy as well. Three of the five resources are given, so the view of losses
    // shows both filled and hidden places.
    enemy.attackTimes = 3;
    enemy.losePower = 48'200;
    enemy.resInfo = {{gIDDef::FOOD, 120'000}, {gIDDef::WOOD, 84'000}, {gIDDef::MITHRIL, 900}};
    return enemy;
}
