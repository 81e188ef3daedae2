#include "state/city/masteries.h"

#include "app/constdef/buffDef.h"
#include "app/constdef/buildDef.h"
#include "app/constdef/errDef.h"
#include "app/constdef/gameIDDef.h"
#include "app/constdef/queueTypeDef.h"
#include "app/constdef/wholeDefine.h"
#include "app/records/mainCity.h"
#include "engine/store/table.h"
#include "state/city/buffs.h"
#include "state/city/buildLogic.h"
#include "state/city/city.h"
#include "state/city/construction.h"
#include "state/city/specializationRead.h"
#include "state/items/possessions.h"
#include "state/player/lord.h"
#include "state/queues/queues.h"

namespace {
constexpr ItemId drawingItem = 852501;
constexpr int64_t drawingOutput = 5110;  // our own effect: more drawings, per mille
constexpr int64_t toolsInRun = 2;

struct DrawingRow {
    int index = 0;
    int64_t time = 0, count = 0;
    void read(const engine::Cells& cells) {
        cells("index", index);
        cells("time", time);
        cells("count", count);
    }
};
const engine::Table<DrawingRow> drawings("drawings");

struct ToolRow {
    int64_t more = 0;  // drawings, per mille
    void read(const engine::Cells& cells) { cells("more", more); }
};
const engine::Table<ToolRow> drawingTools("drawingTools");

void refresh(Realm& realm, MasteryChange change, int64_t mid) {
    realm.post(MESSAGE_MASTERY_VIEW_REFRESH{change, specializationRead::getBuildID(mid), mid});
    realm.post(MESSAGE_MAINCITYVIEW_UPDATE_MASTERY_VIEW{});
}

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
    auto back = specializationRead::getCosts(realm.player<Masteries>().known[mid].lev + 1);
    for (ItemStack& stack : back) stack.count /= 2;
    gain(realm, realm.uid(), back);
    refresh(realm, MasteryChange::Level, mid);
}
const QueueOwner levelling({gQueueTypeDef::build_mastery}, {raised, raiseCancelled});

void drawn(Realm& realm, const Queue&, int64_t) {
    if (auto& run = realm.player<Masteries>().drawing) run->canReceive = true;
    realm.post(MESSAGE_UPDATE_MASTERY_DRAWING_VIEW{});
}

void drawingCancelled(Realm& realm, const Queue&, int64_t) {
    realm.player<Masteries>().drawing.reset();
    realm.post(MESSAGE_UPDATE_MASTERY_DRAWING_VIEW{});
}
const QueueOwner drawing({gQueueTypeDef::construction_drawing}, {drawn, drawingCancelled});
}  // namespace

static const EffectSource assignedStars([](const Realm& realm, Uid lord, EffectSum& sum) {
    for (const auto& [mid, mastery] : realm.read<Masteries>(lord).known)
        for (const auto& [buffId, stars] : mastery.assignedStars)
            if (const auto buff = specializationRead::getBuff(buffId))
                sum.add(gBuffSource::BUILD_MASTERY, buff->effect, buff->value * stars);
});

ErrCode unlockMastery(Realm& realm, int64_t mid) {
    const int64_t bid = specializationRead::getBuildID(mid);
    if (!bid) return gErrDef::Err_ILLEGAL_PARAMS;
    if (realm.player<Masteries>().known.contains(mid)) return gErrDef::Err_BUILD_MASTERY_IS_UNLOCK;
    if (realm.player<City>().levelOf(bid) < specializationRead::getCondBuildingLv(bid)) return gErrDef::Err_PRECOND_NOT_REACH;
    realm.player<Masteries>().known[mid] = {};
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
    if (const ErrCode err = buildLogic::checkMasteryCond(mode, *requirement)) return err;
    payForWork(realm, mode, *requirement);
    if (mode == OPERATE_MODE::IMMEDIATELY || mode == OPERATE_MODE::FREE) {
        raise(realm, mid);
    } else {
        realm.player<Queues>().start(gQueueTypeDef::build_mastery, requirement->_costtime, {.bid = bid});
        refresh(realm, MasteryChange::Level, mid);
    }
    return gErrDef::Err_None;
}

ErrCode assignMasteryStar(Realm& realm, int64_t mid, int64_t buffId) {
    auto& known = realm.player<Masteries>().known;
    const auto found = known.find(mid);
    if (found == known.end() || buffId / 10 != mid || !specializationRead::getBuff(buffId)) return gErrDef::Err_ILLEGAL_PARAMS;
    if (found->second.star < 1) return gErrDef::Err_BUILD_MASTERY_STAR_NOT_ENOUGH;
    --found->second.star;
    ++found->second.assignedStars[buffId];
    refresh(realm, MasteryChange::SetStar, mid);
    return gErrDef::Err_None;
}

ErrCode resetMastery(Realm& realm, int64_t mid) {
    auto& known = realm.player<Masteries>().known;
    const auto found = known.find(mid);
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

ErrCode startDrawing(Realm& realm, int64_t seconds, const std::map<ItemId, int64_t>& tools) {
    const auto row = std::ranges::find(drawings.rows(), seconds, &DrawingRow::time);
    if (row == drawings.rows().end()) return gErrDef::Err_ILLEGAL_PARAMS;
    if (realm.player<Masteries>().drawing) return gErrDef::Err_QUEUE_BUSY;
    int64_t used = 0, bonus = effectOf(realm, realm.uid(), drawingOutput);
    std::vector<ItemStack> costs;
    for (const auto& [id, count] : tools) {
        const ToolRow* tool = drawingTools.find(id);
        if (!tool || count < 1) return gErrDef::Err_ITEM_CANNOT_USE_DRAWING;
        if (countOf(realm, realm.uid(), id) < count) return gErrDef::Err_ITEM_IS_NOT_ENOUGH;
        used += count;
        bonus += tool->more * count;
        costs.push_back({id, count});
    }
    if (used > toolsInRun) return gErrDef::Err_ITEM_CANNOT_USE_DRAWING;
    if (used) spend(realm, realm.uid(), costs);
    realm.player<Masteries>().drawing = DrawingRun{false, used > 0, {{drawingItem, row->count * (1000 + bonus) / 1000}}, row->index};
    realm.player<Queues>().start(gQueueTypeDef::construction_drawing, seconds, {});
    realm.post(MESSAGE_UPDATE_MASTERY_DRAWING_VIEW{});
    return gErrDef::Err_None;
}

ErrCode receiveDrawings(Realm& realm) {
    auto& run = realm.player<Masteries>().drawing;
    if (!run || !run->canReceive) return gErrDef::Err_CANNOT_RECEIVE_DRAWING_REWARD;
    const auto reward = std::exchange(run, std::nullopt)->reward;
    gain(realm, realm.uid(), reward);
    realm.post(MESSAGE_MAINCITYVIEW_SHOW_COLLECTITEMS{reward});
    realm.post(MESSAGE_UPDATE_MASTERY_DRAWING_VIEW{});
    return gErrDef::Err_None;
}
