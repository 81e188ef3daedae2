/*
 * Keeps the player's masteries of buildings and his one run of construction drawings, and turns
 * masteries into effects and power. A request checks its conditions, pays, writes the Masteries
 * record and posts a refresh. Work that takes time goes through a queue, whose end or cancelling
 * comes back to raised or raiseCancelled, drawn or drawingCancelled; a finished run then waits for
 * receiveDrawings. In the record a mastery's level equals its free stars plus its assigned ones,
 * which resetMastery counts on.
 */
#include "state/masteries/masteries.h"

#include "base/constants/buffDef.h"
#include "base/constants/buildDef.h"
#include "base/constants/errDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/constants/wholeDefine.h"
#include "base/records/mainCity.h"
#include "state/city/buffs.h"
#include "state/city/buildLogic.h"
#include "state/city/city.h"
#include "state/city/construction.h"
#include "state/developer/cheats.h"
#include "state/items/possessions.h"
#include "state/masteries/drawingRead.h"
#include "state/masteries/specializationRead.h"
#include "state/player/lord.h"
#include "state/queues/queues.h"

namespace {
constexpr int64_t ownDrawingEffect = 5110;  // as the table of masteries has it
constexpr int64_t firstRunSeconds = 2;

bool isHallOpen(const Realm& realm) { return realm.player<City>().levelOf(BUILDID::CASTLE) >= CASTLE_LV15_LIMITED; }

void refresh(Realm& realm, MasteryChange change, int64_t mid) {
    realm.post(MESSAGE_MASTERY_VIEW_REFRESH{change, specializationRead::getBuildID(mid), mid});
    realm.post(MESSAGE_MAINCITYVIEW_UPDATE_MASTERY_VIEW{});
}

// Level and free stars rise together, so their difference, the stars already assigned, stays as it
// was: 4 and 1 become 5 and 2, with 3 still assigned.
void raise(Realm& realm, int64_t mid) {
    const PowerChange power(realm);
    Mastery& mastery = realm.player<Masteries>().known[mid];
    ++mastery.lev;
    ++mastery.star;
    refresh(realm, MasteryChange::Level, mid);
}

void raised(Realm& realm, const Queue& queue, int64_t) { raise(realm, specializationRead::getMasteryID(queue.data.bid)); }

void raiseCancelled(Realm& realm, const Queue& queue, int64_t) {
    const int64_t mid = specializationRead::getMasteryID(queue.data.bid);
    // The level doesn't rise until the work ends, so the one that was paid for is still lev + 1
    // here.
    refundHalf(realm, queue, specializationRead::getCosts(realm.player<Masteries>().known[mid].lev + 1));
    refresh(realm, MasteryChange::Level, mid);
}
const QueueOwner levelling({gQueueTypeDef::build_mastery}, {raised, raiseCancelled});

void drawn(Realm& realm, const Queue&, int64_t) {
    if (auto& run = realm.player<Masteries>().drawing) run->canReceive = true;
    realm.post(MESSAGE_UPDATE_MASTERY_DRAWING_VIEW{});
}

// Gives up the run with its reward, and returns no tools. hasDrawn stays set, so after a cancelled
// first run the next one takes its full time.
void drawingCancelled(Realm& realm, const Queue&, int64_t) {
    realm.player<Masteries>().drawing.reset();
    realm.post(MESSAGE_UPDATE_MASTERY_DRAWING_VIEW{});
}
const QueueOwner drawing({gQueueTypeDef::construction_drawing}, {drawn, drawingCancelled});
const AtLogin finishLostDrawing("drawingWithoutQueue", [](Realm& realm) {  // which a damaged save may have lost
    const auto& run = realm.read<Masteries>(realm.uid()).drawing;
    // Without its queue nothing would mark the run as finished, and startDrawing would go on
    // answering that it is busy. drawn ignores the queue that it gets, so an empty one will do.
    if (run && !run->canReceive && !realm.player<Queues>().find(gQueueTypeDef::construction_drawing)) drawn(realm, {}, 0);
});

const EffectSource assignedStars([](const Realm& realm, Uid lord, EffectSum& sum) {
    for (const auto& [mid, mastery] : realm.read<Masteries>(lord).known) {
        // A mastery whose building has fallen too low adds nothing but keeps its stars, which
        // count again once the building is back.
        if (mastery.assignedStars.empty() || !isMasteryInForce(realm, lord, mid, mastery.lev)) continue;
        // The value is that of one star: 3 stars of 15 add 45. The drawing effect must go in under
        // the number that drawingOutput asks for, or its bonus would be lost.
        for (const auto& [buffId, stars] : mastery.assignedStars)
            if (const auto buff = specializationRead::getBuff(buffId))
                sum.add(gBuffSource::BUILD_MASTERY, buff->effect == ownDrawingEffect ? drawingOutputEffect() : buff->effect,
                        buff->value * stars);
    }
});

const Cheat masteryCheat("mastery", "BID LEVEL", "sets a building's mastery, with all its stars free; 0 locks it",
                         [](Realm& realm, int64_t bid, int level) {
                             const int64_t mid = specializationRead::getMasteryID(bid);
                             if (!mid || level < 0 || level > specializationRead::getMasteryMaxLv(bid)) return Cheat::misused;
                             const Queue* rising = realm.read<Queues>(realm.uid()).find(gQueueTypeDef::build_mastery);
                             // This comes before the level is set: the refund is worked out from
                             // the old level, and a queue left running would add one more to the
                             // new level at its end.
                             if (rising && rising->data.bid == bid) cancelQueue(realm, gQueueTypeDef::build_mastery);
                             const PowerChange power(realm);
                             if (level) realm.player<Masteries>().known[mid] = {.lev = level, .star = level};
                             else realm.player<Masteries>().known.erase(mid);
                             refresh(realm, MasteryChange::Level, mid);
                             return Cheat::done;
                         });
const Cheat drawnCheat("drawn", "", "puts the first run of drawings, with its lesson, behind him", [](Realm& realm) {
    realm.player<Masteries>().hasDrawn = true;
    return Cheat::done;
});
}  // namespace

// Compared anew on each call and stored nowhere, so a mastery goes out of force and comes back
// with the level of its building.
bool isMasteryInForce(const Realm& realm, Uid lord, int64_t mid, int level) {
    const int64_t bid = specializationRead::getBuildID(mid);
    return realm.read<City>(lord).levelOf(specializationRead::getRatedBuilding(bid)) >= specializationRead::getCondBuildingLv(bid, level);
}

int64_t masteryPower(const Realm& realm, Uid lord) {
    int64_t power = 0;
    for (const auto& [mid, mastery] : realm.read<Masteries>(lord).known)
        if (isMasteryInForce(realm, lord, mid, mastery.lev))
            power += specializationRead::getMasteryFighting(specializationRead::getBuildID(mid), mastery.lev);
    return power;
}

int64_t drawingOutputEffect() {
    return gBuffEffect::DRAWING_OUTPUT_ADD.exists() ? gBuffEffect::DRAWING_OUTPUT_ADD.get() : ownDrawingEffect;
}

/// It begins at level 1, with that level's star.
ErrCode unlockMastery(Realm& realm, int64_t mid) {
    const int64_t bid = specializationRead::getBuildID(mid);
    if (!bid) return gErrDef::Err_ILLEGAL_PARAMS;
    if (!isHallOpen(realm)) return gErrDef::Err_CASTLE_LEVEL_IS_NOT_REACHED;
    if (realm.player<Masteries>().known.contains(mid)) return gErrDef::Err_BUILD_MASTERY_IS_UNLOCK;
    if (!isMasteryInForce(realm, realm.uid(), mid, 1)) return gErrDef::Err_PRECOND_NOT_REACH;
    if (buildLogic::checkDemolishQueue(bid)) return gErrDef::Err_BUILDSTATE_NOT_NORMAL;
    const PowerChange power(realm);
    realm.player<Masteries>().known[mid] = {.lev = 1, .star = 1};
    refresh(realm, MasteryChange::Unlock, mid);
    return gErrDef::Err_None;
}

ErrCode raiseMastery(Realm& realm, int64_t mid, int mode) {
    const auto& known = realm.player<Masteries>().known;
    const auto found = known.find(mid);
    if (found == known.end()) return gErrDef::Err_PRECOND_NOT_REACH;
    const int64_t bid = specializationRead::getBuildID(mid);
    const auto requirement = buildLogic::isCanMasteryUpgrade(bid, found->second.lev + 1).requirement;
    if (!requirement) return gErrDef::Err_BUILD_LEVEL_MAC;
    if (std::ranges::count(requirement->_masteryQueueList, bid, [](const Queue& queue) { return queue.data.bid; }))
        return gErrDef::Err_BUILD_MASTERY_IS_UPGRADING;  // that level is paid for already
    if (const ErrCode err = buildLogic::checkMasteryCond(mode, *requirement)) return err;
    // Paid after the last check and before either way of raising, so a refusal costs nothing.
    payForWork(realm, mode, *requirement);
    if (mode == OPERATE_MODE::IMMEDIATELY || mode == OPERATE_MODE::FREE) {
        raise(realm, mid);
    } else {
        const QueueWork work{.bid = bid, .currentLevel = found->second.lev};
        realm.player<Queues>().start(gQueueTypeDef::build_mastery, requirement->_costtime, work).due = costsOf(*requirement);
        refresh(realm, MasteryChange::Level, mid);
    }
    return gErrDef::Err_None;
}

ErrCode assignMasteryStar(Realm& realm, int64_t mid, int64_t buffId) {
    auto& known = realm.player<Masteries>().known;
    const auto found = known.find(mid);
    // A buff's id is ten times its mastery plus its slot: 123 is slot 3 of mastery 12, and is
    // refused for another mastery.
    if (found == known.end() || buffId / 10 != mid || !specializationRead::getBuff(buffId)) return gErrDef::Err_ILLEGAL_PARAMS;
    if (found->second.star < 1) return gErrDef::Err_BUILD_MASTERY_STAR_NOT_ENOUGH;
    if (!isMasteryInForce(realm, realm.uid(), mid, found->second.lev)) return gErrDef::Err_PRECOND_NOT_REACH;
    // A buff without stars gets an entry of 0 by this lookup, and its first star below. At 9 one
    // more fits, at 10 none.
    if (found->second.assignedStars[buffId] >= specializationRead::highestSkillLevel) return gErrDef::Err_BUILD_STAR_LEVEL_MAC;
    --found->second.star;
    ++found->second.assignedStars[buffId];
    refresh(realm, MasteryChange::SetStar, mid);
    return gErrDef::Err_None;
}

ErrCode resetMastery(Realm& realm, int64_t mid) {
    auto& known = realm.player<Masteries>().known;
    const auto found = known.find(mid);
    // What isn't free is assigned: level 7 with 2 free stars has 5 to take back, for 250 gold. An
    // unknown mastery counts as 0 and is refused like one with nothing assigned.
    const int assigned = found == known.end() ? 0 : found->second.lev - found->second.star;
    if (!assigned) return gErrDef::Err_BUILD_MASTERY_STAR_NOT_ENOUGH;
    const int64_t price = specializationRead::getResetCost(assigned);
    if (countOf(realm, realm.uid(), gIDDef::GOLD) < price) return gErrDef::Err_GOLD_NOT_REACH;
    spend(realm, realm.uid(), {{gIDDef::GOLD, price}});
    found->second.star = found->second.lev;
    found->second.assignedStars.clear();
    refresh(realm, MasteryChange::Reset, mid);
    return gErrDef::Err_None;
}

int64_t drawingOutput(const Realm& realm, int index, const std::map<ItemId, int64_t>& tools) {
    return drawingRead::getOutput(drawingRead::getDuration(index).base, effectOf(realm, realm.uid(), drawingOutputEffect()),
                                  drawingRead::getToolBonus(tools));
}

/// Only whole drawings count: tools that would add none stay in the bag, the weakest first.
std::vector<ItemStack> toolsThatHelp(const Realm& realm, int index, std::map<ItemId, int64_t> tools) {
    const int64_t most = drawingOutput(realm, index, tools);
    std::vector<ItemStack> helping;
    for (auto& [id, count] : tools) {
        while (count > 0) {
            --count;
            // `count` refers into the map, this function's own copy, so the output is asked for
            // with one tool fewer. With a base of 10 and no mastery bonus, one tool of 50 makes
            // 10.5, cut to 10, and is dropped; two make 11, and neither can go.
            if (drawingOutput(realm, index, tools) == most) continue;
            ++count;
            break;
        }
        if (count > 0) helping.push_back({id, count});
    }
    return helping;
}

ErrCode startDrawing(Realm& realm, int64_t seconds, const std::map<ItemId, int64_t>& tools) {
    const auto index = drawingRead::findDuration(seconds);
    if (!index) return gErrDef::Err_ILLEGAL_PARAMS;
    if (!isHallOpen(realm)) return gErrDef::Err_CASTLE_LEVEL_IS_NOT_REACHED;
    // A run that is finished but not yet received blocks the next one too.
    if (realm.player<Masteries>().drawing) return gErrDef::Err_QUEUE_BUSY;
    int64_t freeSlots = drawingRead::toolSlots;
    for (const auto& [id, count] : tools) {
        // The slots are shared by all kinds: one each of two kinds fills both, while two of the
        // first leave none for a second.
        if (!drawingRead::getToolBonus({{id, 1}}) || count < 1 || count > freeSlots) return gErrDef::Err_ITEM_CANNOT_USE_DRAWING;
        if (countOf(realm, realm.uid(), id) < count) return gErrDef::Err_ITEM_IS_NOT_ENOUGH;
        freeSlots -= count;
    }
    const std::vector<ItemStack> costs = toolsThatHelp(realm, *index, tools);
    if (!costs.empty()) spend(realm, realm.uid(), costs);
    // Counted with all the tools offered, yet equal to the output of those spent, since
    // toolsThatHelp leaves out just the ones that don't change it. The run keeps this number, so a
    // bonus that changes later doesn't touch it.
    const int64_t count = drawingOutput(realm, *index, tools);
    Masteries& masteries = realm.player<Masteries>();
    masteries.drawing = DrawingRun{.isCostItem = !costs.empty(), .reward = {{DRAWING_ITEM_ID, count}}, .index = *index};
    // Sets the mark and reads what it was before. The first run takes 2 seconds, but its reward is
    // that of the length asked for.
    const bool isFirst = !std::exchange(masteries.hasDrawn, true);
    realm.player<Queues>().start(gQueueTypeDef::construction_drawing, isFirst ? firstRunSeconds : seconds, {});
    realm.post(MESSAGE_UPDATE_MASTERY_DRAWING_VIEW{});
    return gErrDef::Err_None;
}

ErrCode receiveDrawings(Realm& realm) {
    auto& run = realm.player<Masteries>().drawing;
    if (!run || !run->canReceive) return gErrDef::Err_CANNOT_RECEIVE_DRAWING_REWARD;
    // The run is emptied before the gain, so a second request finds none. The reward needs a value
    // of its own, because the old run lives no longer than this statement.
    const auto reward = std::exchange(run, std::nullopt)->reward;
    gain(realm, realm.uid(), reward);
    realm.post(MESSAGE_MAINCITYVIEW_SHOW_COLLECTITEMS{reward});
    realm.post(MESSAGE_UPDATE_MASTERY_DRAWING_VIEW{});
    return gErrDef::Err_None;
}
