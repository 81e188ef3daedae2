#include <map>

#include "base/constants/buildDef.h"
#include "base/constants/cityBuildConstDef.h"
#include "base/constants/wholeDefine.h"
#include "base/records/scenes.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "engine/text/text.h"
#include "screens/city/buildings/cityBuildCreator.h"
#include "screens/city/buildings/cityBuildData.h"
#include "screens/city/buildings/kinds/cityBuildBlackSmith.h"
#include "screens/city/cityParts.h"
#include "screens/city/mainCityView.h"
#include "screens/city/ring/buildTipHandlers.h"
#include "state/city/npcTipClient.h"
#include "ui/panels/givesWay.h"
#include "ui/panels/panels.h"
#include "ui/phone/userSDKManager.h"
#include "ui/timers.h"

using namespace BUILDID;
using namespace cityBuildConstDef;
using namespace cityBuildConstDef::topType;

/// The bubbles over the buildings, one for each site: what waits there, and the tap that takes it.
class cityBubbles : public baseView {
public:
    explicit cityBubbles(mainCityView& city) : baseView(engine::Ref<engine::Node>(engine::create<engine::Node>())), city_(city) {}
    void onMessageListener() override;
    void onEnterOther() override {
        VeskDCallOnNextFrame(node(), [this] { showUnread(); });
    }

private:
    void add(int64_t index, std::optional<int64_t> wanted);
    void place(cityBuildTop& bubble, int64_t index);
    bool remove(int64_t index, std::optional<int64_t> type = {});
    void end(int64_t index, std::optional<int64_t> type);
    void thank(int64_t bid, std::optional<int64_t> iid);
    void tapped(int64_t index);
    void refused(const MESSAGE_REQUEST_REFUSED& refusal);
    void collect(int64_t bid);
    void showUnread();

    mainCityView& city_;
    std::map<int64_t, engine::Ref<cityBuildTop>> bubbles_;
};
REGISTER_CITY_PART(cityBubbles)

namespace {
int goodsBubble(int64_t bid) {
    switch (bid) {
        case FARM:
            return TOP_TYPE_COLLECT_FOOD;
        case SAWMILL:
            return TOP_TYPE_COLLECT_WOOD;
        case IRON_MINE:
            return TOP_TYPE_COLLECT_IRON;
        case STEEL:
            return TOP_TYPE_COLLECT_STEEL;
        case CRYSTAL_MINE:
            return TOP_TYPE_CRYSTAL;
        case BLACK_SMITH:
            return TOP_TYPE_TRAIN_EQUIP;
        case MATERIAL_WORKSHOP:
            return TOP_TYPE_TRAIN_MATERIAL;
        case FORTRESS:
            return TOP_TYPE_TRAIN_TRAP;
        default:
            return TOP_TYPE_TRAIN_FINISH;
    }
}

/// The first that applies; 0 when nothing waits.
int bubbleFor(cityBuildBaseEntity& build) {
    if (build.getIsCanSpeedUpFree() || build.getIsCanSpeedUpStrongFree() || build.getIsCanResearchFree()) return TOP_TYPE_FREE;
    if (build.getIsNeedReqHelp()) return TOP_TYPE_REQ_HELP;
    if (build.getHasAnyAllianceHelpList()) return TOP_TYPE_HELP_ALL;
    if (build.getBuildBid() == HALL_OF_WAR && cityBuildData.getIsFighting()) return TOP_TYPE_ALLIANCE_WAR;
    const bool worksOn = build.getBuildBid() == MATERIAL_WORKSHOP && build.getIsCanHarvestTrain();  // while the first is ready
    return worksOn || build.getState() == "harvesting" ? goodsBubble(build.getBuildBid()) : 0;
}

/// What a bubble opens at once; the ring of a building that rises doesn't offer it.
std::string_view operationOf(cityBuildBaseEntity& build, int bubble) {
    switch (bubble) {
        case TOP_TYPE_PROMPT:
            return build.getBuildBid() == MARKET && !build.hasGuide() ? "OpAuction" : "";
        case TOP_TYPE_DEFEND_EMPTYSITE:
            return "OpDefend";
        case TOP_TYPE_ALLIANCE_WAR:
            return "OpAllianceBattle";
        case TOP_TYPE_ARENA:
            return "OpArena";
        default:
            return "";
    }
}
}  // namespace

void cityBubbles::onMessageListener() {
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_ADD_BUILD_TOP_TIP>(this, [this](auto& wish) { add(wish.buildIndex, wish.buildTopTipType); });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_REMOVE_BUILD_TOP_TIP>(this, [this](auto& wish) {
        const auto known = bubbles_.find(wish.buildIndex);
        const bool isThanks = known != bubbles_.end() && known->second->topType == TOP_TYPE_NPC_TIP;  // it has a message of its own
        if (!isThanks) end(wish.buildIndex, wish.buildTopTipType);
    });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_BUILD_QUEQUE_CALLBACK>(this, [this](auto& end) {
        if (end.optype != QUEUE_OPERATE_TYPE::CANCLE) thank(end.bid, end.iid);
    });
    // Over one building; without an index over all whose reward was taken: several may have reached the same level.
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_REMOVE_NPC_TOP_TIP>(this, [this](auto& reward) {
        for (cityBuildBaseEntity* build : city_.buildsOf(reward.bid)) {
            const int64_t index = build->getBuildIndex();
            const bool waits = VeskDGetCtrl<npcTipClient>().isWaiting(reward.bid, build->getBuildLv());
            if (reward.bIndex ? reward.bIndex != index : waits) continue;
            build->setHasNpcTip(false);
            end(index, TOP_TYPE_NPC_TIP);
        }
    });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_COLLECT_BATCH_RES>(this, [this](auto& wish) { collect(wish.bid); });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_AUTO_COLLECT_RES>(this, [this](auto&) {
        for (const int64_t bid : {FARM, SAWMILL, IRON_MINE, STEEL, CRYSTAL_MINE}) collect(bid);
    });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_ADD_HARVEST_FLOATING>(this, [this](auto& harvest) {
        if (auto* build = city_.getBuildByIndex(harvest.index); build && harvest.count) build->harvestCame();
    });
    VeskDAddMessage<MESSAGE_REQUEST_REFUSED>(this, [this](auto& refusal) { refused(refusal); });

    // Bubbles with messages of their own.
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_SHOW_COMMUNITYCENTER_MSG, MESSAGE_MAINCITYVIEW_SHOW_BULLETINBOARD_MSG>(
        this, [this](auto&) { showUnread(); });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_ADD_DRILL_ARENA_TOP_TIP>(this, [this](auto& wish) {
        const auto index = city_.getBuildIndexByBid(DRILL_GROUDS);
        if (!index) return;
        add(*index, TOP_TYPE_ARENA);
        bubbles_[*index]->setIcon("icon_arena_news_" + std::to_string(wish.iconType) + ".png");
    });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_REMOVE_DRILL_ARENA_TOP_TIP>(this, [this](auto&) {
        if (const auto index = city_.getBuildIndexByBid(DRILL_GROUDS)) end(*index, TOP_TYPE_ARENA);
    });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_ADD_ENDLESSTREASURE_TOP_TIP>(this, [this](auto&) {
        if (const auto index = city_.getBuildIndexByBid(WISHING_WELL)) add(*index, TOP_TYPE_ENDLESS_TREASURE);
    });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_REMOVE_ENDLESSTREASURE_TOP_TIP>(this, [this](auto&) {
        if (const auto index = city_.getBuildIndexByBid(WISHING_WELL)) end(*index, TOP_TYPE_ENDLESS_TREASURE);
    });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_REMOVE_BUILD>(this, [this](auto& gone) { remove(gone.index); });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_COUNTDOWNS_ARRANGED>(this, [this](auto& change) {
        if (const auto known = bubbles_.find(change.index); known != bubbles_.end()) place(*known->second, change.index);
    });
}

void cityBubbles::add(int64_t index, std::optional<int64_t> wanted) {
    auto* build = city_.getBuildByIndex(index);
    const int type = wanted ? int(*wanted) : build ? bubbleFor(*build) : 0;
    if (!build || !type) return;
    if (const auto known = bubbles_.find(index); known != bubbles_.end() && known->second->topType == type) return;
    remove(index);
    const auto bubble = cityBuildCreator::createBuildTop(type, city_.viewNodes, city_.headOf(index));
    bubble->setBuildInfo({build->getBuildBid(), index});
    bubble->node().name = "build_topTip_" + std::to_string(index);
    city_.marks->add(bubble, build->node().z());
    place(*bubble, index);
    bubble->node().setScale(0.75f);
    bubble->node().attach<GivesWay>();
    if (type == TOP_TYPE_FREE) bubble->setTipText(i18n("city_text_free"));
    if (auto* button = bubble->getNode("btn")) engine::onTap(*button, [this, index](engine::Touch&) { tapped(index); });
    bubbles_[index] = bubble;
}

/// Over the building, and over what counts down before it.
void cityBubbles::place(cityBuildTop& bubble, int64_t index) {
    constexpr float tail = 12;  // hangs below the bubble's own frame
    engine::Vec2 at = city_.headOf(index);
    const auto* build = city_.getBuildByIndex(index);
    if (build && build->getBuildBid() == HALL_OF_WAR) at.y -= 56;  // or it hides the fountain behind
    const std::string countdowns = "build_cooling_" + std::to_string(index) + "_";
    for (const auto& mark : city_.marks->children())
        if (mark->name.starts_with(countdowns)) at.y = std::max(at.y, mark->position().y + mark->size().h + tail);
    bubble.node().setPosition(at);
}

bool cityBubbles::remove(int64_t index, std::optional<int64_t> type) {
    const auto found = bubbles_.find(index);
    if (found == bubbles_.end() || (type && found->second->topType != *type)) return false;
    const auto bubble = found->second;
    bubbles_.erase(found);
    bubble->stopTimer();
    bubble->removeNodeRelyOn();
    bubble->node().remove();
    return true;
}

/// When only that news is over, what waited behind it shows again.
void cityBubbles::end(int64_t index, std::optional<int64_t> type) {
    if (remove(index, type) && type) add(index, {});
}

/// At the notice board: the help desk's answer first, then what the community and the board itself have new.
void cityBubbles::showUnread() {
    const auto& [community, helpDesk, notices] = userSDKManager::sdkMessageCount();
    const int type = helpDesk > 0    ? TOP_TYPE_COMMUNITY_SERVICE
                     : community > 0 ? TOP_TYPE_COMMUNITY_BBS
                     : notices > 0   ? TOP_TYPE_BULLETIN_BOARD
                                     : 0;
    if (type) add(buildIndexDef::index_ServiceCenter, type);
    else remove(buildIndexDef::index_ServiceCenter);
}

/// For a new level townsmen bring something, to where no produce waits.
void cityBubbles::thank(int64_t bid, std::optional<int64_t> iid) {
    constexpr float patience = 300;
    const auto index = city_.getBuildIndexByBid(bid, iid);
    auto* build = index ? city_.getBuildByIndex(*index) : nullptr;
    if (!build || build->canHarvestBatchRes() || bubbles_.contains(*index) ||
        !VeskDGetCtrl<npcTipClient>().isWaiting(bid, build->getBuildLv()))
        return;
    build->setHasNpcTip(true);
    add(*index, TOP_TYPE_NPC_TIP);
    bubbles_[*index]->setAutoNpcRemove(patience);
}

/// It goes at once, and comes back if the request is refused.
void cityBubbles::tapped(int64_t index) {
    auto* build = city_.getBuildByIndex(index);
    const auto found = bubbles_.find(index);
    if (!build || found == bubbles_.end()) return;
    if (city_.ringAt() != index) city_.hideTip();
    const int type = found->second->topType;
    if (type == TOP_TYPE_NPC_TIP) return build->claimNpcTipReward();
    if (type == TOP_TYPE_COLLECT_GANGKOU) return void(VeskDOpenPanel("timeRewardDetail"));      // stays until the cargo is claimed
    if (type == TOP_TYPE_ENDLESS_TREASURE) return void(VeskDOpenPanel("endlessTreasureView"));  // likewise
    if (type == TOP_TYPE_GOLD) return void(VeskDOpenPanel("tradeBoardMoneyView"));
    if (type == TOP_TYPE_MASTERY_RECEIVE) return void(VeskDOpenPanel("masteryDrawView"));
    if (const std::string_view operation = operationOf(*build, type); !operation.empty()) {
        city_.hideTip();  // its own ring too would stand behind the screen
        return void(runOperation(operation, {build->getBuildBid(), build->getIid(), index, build}));
    }
    if (type == TOP_TYPE_GOD_UNLOCK) return dynamic_cast<cityBuildBlackSmith&>(*build).jumpToArtifact();  // stays as long as it is free
    static constexpr int readBehindTheRing[] = {TOP_TYPE_HUOCHUANG, TOP_TYPE_COMMUNITY_SERVICE, TOP_TYPE_COMMUNITY_BBS,
                                                TOP_TYPE_BULLETIN_BOARD};
    if (std::ranges::count(readBehindTheRing, type)) return city_.tapped(index);  // stays until then
    remove(index);
    if (type == TOP_TYPE_FREE) {
        if (build->getIsCanSpeedUpFree()) build->doSpeedUpFree();
        else if (build->getIsCanSpeedUpStrongFree()) build->doSpeedUpStrongFree();
        else build->doSpeedUpResearchFree();
    } else if (type == TOP_TYPE_REQ_HELP) {
        build->doReqHelp();
    } else if (type == TOP_TYPE_HELP_ALL) {
        build->doAllianceHelpAll();
    } else if (type == goodsBubble(build->getBuildBid())) {
        city_.collectFrom(*build);
    } else {
        build->updateTopTip();  // it comes back first: the ring has its name above it
        city_.tapped(index);    // what it speaks of is behind that
    }
}

void cityBubbles::collect(int64_t bid) {
    for (cityBuildBaseEntity* build : city_.buildsOf(bid))
        if (build->getState() == "harvesting") build->harvestRes();
}

/// Whatever was asked of a building waits there again.
void cityBubbles::refused(const MESSAGE_REQUEST_REFUSED& refusal) {
    static constexpr std::string_view ofBuildings[] = {"collectResReq", "speedUpQueueReq", "reqAllianceHelp", "reqHelpAll",  "reqTipReward",
                                                       "trainArmyReq",  "getTrainArmyReq", "getEquipment",    "sendGetStuff"};
    if (!std::ranges::count(ofBuildings, refusal.request)) return;
    for (cityBuildBaseEntity* build : city_.buildsOf(0)) {
        build->requestRefused();
        if (!bubbles_.contains(build->getBuildIndex())) add(build->getBuildIndex(), {});
    }
}
