#include "ui/warRoutes.h"

#include <deque>

#include "base/constants/atlantisWarDef.h"
#include "base/constants/cityBuildConstDef.h"
#include "base/constants/gameDefines.h"
#include "base/constants/mapDef.h"
#include "base/records/city.h"
#include "base/records/news.h"
#include "base/records/prizes.h"
#include "base/records/scenes.h"
#include "base/records/seasonalWar.h"
#include "base/text/i18n.h"
#include "state/descriptions/goodsInWords.h"
#include "state/items/prizesCtrl.h"
#include "state/seasonalBattle/atlantisWarCtrl.h"
#include "state/worldMap/cityMoves.h"
#include "ui/navigation.h"
#include "ui/panels/autoPopups.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/panelManager.h"
#include "ui/scenes.h"
#include "ui/timers.h"

namespace {
std::deque<MESSAGE_WORLD_MAP_WAR_NEWS> unseenNews;  // of the battle in which he is

void hear(const MESSAGE_WORLD_MAP_WAR_NEWS& news) {
    using enum MESSAGE_WORLD_MAP_WAR_NEWS::Kind;
    std::erase_if(unseenNews, [](const auto& older) { return older.kind == BossComing || older.kind == BossHere; });  // it is past
    // Whoever left open that it comes reads there that it has come.
    if (news.kind != BossHere || !VeskDSearchPanelFromManagerByName("atlantisBossAppear")) unseenNews.push_back(news);
}

/// What it called to is over: he was away meanwhile, or had something else open.
bool isPast(const MESSAGE_WORLD_MAP_WAR_NEWS& news) {
    using enum MESSAGE_WORLD_MAP_WAR_NEWS::Kind;
    using namespace gAtlantisWarStageType;
    if (news.kind == BossBeaten) return false;
    const int ofBoss = news.bossClassID == gBossType::atlantisWarWlyn ? wlynIng : sdIng;
    return VeskDGetCtrl<atlantisWarCtrl>().getWarStage().stage > (news.kind == AreaOpen ? warAreaIng : ofBoss);
}

bool hasResult() { return VeskDGetCtrl<atlantisWarCtrl>().getBattleResult().has_value(); }

/// More of them may come while these wait: then all are shown together.
bool areAll(const MESSAGE_PRIZES_EARNED& prizes) { return VeskDGetCtrl<prizesCtrl>().getUntoldPrizes(prizes.source) == prizes.rewards; }

/// As news, in their turn.
void showInPassing(const MESSAGE_PRIZES_EARNED& prizes) {
    VeskDSendMessage(MESSAGE_MAINSCEN_NEWS{[prizes] {
        if (!areAll(prizes)) return std::string();
        VeskDSendMessage(MESSAGE_MAINCITYVIEW_SHOW_COLLECTITEMS{prizes.rewards, cityBuildConstDef::itemActType::actBag});
        VeskDGetCtrl<prizesCtrl>().prizesShown(prizes.source);
        return i18n("realm_text_received", {{"why", i18n(prizes.source)}, {"goods", goodsInWords(prizes.rewards)}});
    }});
}
}  // namespace

void askBeforeCityLeaves(engine::Fn<> go) {
    if (!wouldLoseByLeaving(Realm::seen(), Realm::seen().uid())) return go();
    VeskDShowMsgBox(i18n("march_text_cityLeaves"), i18n("common_text_204"), i18n("common_text_185"),
                    [go = std::move(go)](int answer, commonPromptBox&) {
                        if (answer == MSGBOX_CALLBACK_YES) go();
                    });
}

std::optional<MESSAGE_WORLD_MAP_WAR_NEWS> takeWarNews() {
    std::erase_if(unseenNews, isPast);
    if (unseenNews.empty()) return {};
    const auto oldest = unseenNews.front();
    unseenNews.pop_front();
    return oldest;
}

void followWars(const engine::Object* listener) {
    unseenNews.clear();  // of who played before
    VeskDAddMessage<MESSAGE_WORLD_MAP_WAR_NEWS>(listener, hear);
    VeskDAddMessage<MESSAGE_ATLANTISWAR_ENTERED>(listener, [](auto&) {
        unseenNews.clear();
        VeskDRemoveAllPanelFromManager();
        VeskDGotoWorldMapPoint({}, {.inPyramid = true});
    });
    // The first of the three opens the next ones. They wait until he is in his city, where the battle's end has brought him.
    VeskDAddMessage<MESSAGE_ATLANTISWAR_RESULT>(listener, [](auto&) {
        VeskDQueuePanel({}, "atlantisKingdomResultView", {}, hasResult, [] { VeskDGetCtrl<atlantisWarCtrl>().battleResultShown(); });
        if (VeskDCurrentSceneShowView("worldMapView")) VeskDSendMessage(MESSAGE_MAINSCEN_ONSHOW{VIEW_TYPE_CITY});
    });
    VeskDAddMessage<MESSAGE_PRIZES_EARNED>(listener, [](auto& prizes) {
        if (prizes.kind == PrizeKind::Regular && VeskDCurrentMainUI()) {
            constexpr float afterFight = 1.3f;  // which he has seen by then, and whose report comes first
            VeskDCreateDelayTimer(
                engine::ownerKey("prizes"), [prizes] { showInPassing(prizes); }, afterFight);
            return;
        }
        std::vector<engine::Value> gifts;
        for (const ItemStack& prize : prizes.rewards) gifts.push_back({{"id", prize.id}, {"count", prize.count}});
        constexpr float nextStep = 0.001f;  // behind the results of the battle, which come with them
        VeskDCreateDelayTimer(
            engine::ownerKey("prizes"),
            [prizes, gifts = engine::Value::list(gifts)] {
                VeskDQueuePanel(
                    {}, "commonOpenGiftView", {{"gifts", gifts}, {"notice", prizes.source}}, [prizes] { return areAll(prizes); },
                    [prizes] { VeskDGetCtrl<prizesCtrl>().prizesShown(prizes.source); });
            },
            nextStep);
    });
    VeskDAddMessage<MESSAGE_SERVER_REMAINS_WATCHED>(listener, [](auto& watched) {
        VeskDCloseLoading();
        if (watched.err) return;
        VeskDRemoveAllPanelFromManager();
        constexpr Tile middle{33, 33};
        VeskDGotoWorldMapPoint({.kingdomID = watched.mapId, .tilePoint = middle});
    });
}
