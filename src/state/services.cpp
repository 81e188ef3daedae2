#include "engine/phone/phone.h"
#include "state/city/npcTipClient.h"
#include "state/items/backpackltCtrl.h"
#include "state/player/commonCheck.h"
#include "state/player/gametop.h"
#include "state/player/lordInfoCtrl.h"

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
    engine::provide("gametop", [](std::string_view, const Value&) { return gametop::getMapID(); });
    engine::provide("lordInfoCtrl", [](std::string_view, const Value&) { return Value{{"leve", VeskDGetCtrl<lordInfoCtrl>().getBaseInfo().level}}; });
    engine::provide("npcTipClient", [](std::string_view, const Value& about) {
        VeskDGetCtrl<npcTipClient>().reqTipReward(about.value("bid", int64_t{0}), about.value("level", 0));
        return true;
    });
    return true;
}();
