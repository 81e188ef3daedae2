#include "engine/phone/phone.h"
#include "state/city/buildLogic.h"
#include "state/city/factionCtrl.h"
#include "state/city/npcTipClient.h"
#include "state/items/backpackltCtrl.h"
#include "state/player/commonCheck.h"
#include "state/player/gametop.h"
#include "state/player/lordInfoCtrl.h"
#include "state/purchases/privilegeGiftRead.h"
#include "state/research/technologyCtrl.h"
#include "state/texts/collegeDesRead.h"
#include "state/texts/resDesRead.h"

// What the helpers below the state ask it by name.

using engine::Value;

static const bool provided = [] {
    engine::provide("commonCheck", [](std::string_view feature, const Value&) -> std::optional<Value> {
        const auto on = commonCheck::setting(feature);
        return on ? std::optional<Value>(*on) : std::nullopt;
    });
    engine::provide("backpackltCtrl", [](std::string_view question, const Value& about) -> std::optional<Value> {
        const ItemId item = about.value("itemID", ItemId{0});
        if (question == "isSkinShow") return backpackltCtrl::isSkinShow(item);
        return !backpackltCtrl::getRandomGiftShowItems(item).empty();
    });
    engine::provide("factionCtrl", [](std::string_view, const Value&) { return VeskDGetCtrl<factionCtrl>().getFactionId(); });
    engine::provide("privilegeGiftRead", [](std::string_view, const Value& about) -> std::optional<Value> {
        const int64_t rid = about.value("rid", int64_t{0});
        return privilegeGiftRead::getRechargeGiftByID(rid) ? std::optional<Value>(rid) : std::nullopt;
    });
    engine::provide("gametop", [](std::string_view, const Value&) { return gametop::getMapID(); });
    engine::provide("lordInfoCtrl", [](std::string_view question, const Value&) -> std::optional<Value> {
        const auto& lord = VeskDGetCtrl<lordInfoCtrl>();
        if (question == "getAnchorStatus") return lord.getAnchorStatus();
        return Value{{"leve", lord.getBaseInfo().level}};
    });
    engine::provide("buildLogic", [](std::string_view, const Value&) {
        const auto marches = buildLogic::getExpQueueCount();
        return Value{{"total", marches.total}, {"tech_add", marches.tech_add}, {"vip_add", marches.vip_add}};
    });
    engine::provide("resDesRead", [](std::string_view question, const Value& about) -> std::optional<Value> {
        const ItemId resource = about.value("rid", ItemId{0});
        if (question == "getUnLockLevel") return resDesRead::getUnLockLevel(resource);
        return resDesRead::isStarBuildUnLock(resource);
    });
    engine::provide("collegeDesRead",
                    [](std::string_view, const Value& about) { return collegeDesRead::getName(about.value("tid", int64_t{0})); });
    engine::provide("npcTipClient", [](std::string_view, const Value& about) {
        VeskDGetCtrl<npcTipClient>().reqTipReward(about.value("bid", int64_t{0}), about.value("level", 0));
        return true;
    });
    engine::provide("technologyCtrl", [](std::string_view, const Value& about) {
        return VeskDGetCtrl<technologyCtrl>().isActiveTech(about.value("tid", int64_t{0}));
    });
    return true;
}();
