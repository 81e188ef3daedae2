#pragma once
#include <functional>
#include <map>
#include <optional>
#include <string>

#include "base/records/itemStack.h"
#include "engine/object/value.h"
#include "state/ctrl.h"

/// Sends cheats (cheats.h) to the realm, which refuses them all in any build but the developer's. Why it refuses one is logged.
class cheatCtrl : public Ctrl {
public:
    struct Command {
        std::string command, param;  // as they were typed; "help" lists the cheats
    };
    struct Outcome {
        bool isDone = false;
        std::string text;  // why not; of "help" its lines
    };
    static bool mayCheat();  // in this build
    /// `note` is called from within the realm's step: it keeps the outcome and does nothing else.
    void reqCheat(Command command, std::function<void(Outcome)> note = {});
    /// By a name of gCheatTypeDef, with its arguments by name.
    void reqCheat(std::string_view name, const std::map<std::string, int64_t>& fields = {});
    /// A request by its numbers in the server's protocol. The realm speaks none, so it refuses.
    void Request(const std::string& module, const std::string& request, const std::optional<engine::Value>& data);
    /// Items, currencies and troops; a negative count takes some, down to 0. MESSAGE_CHEAT_ADDITEM_SUCCESS.
    void reqAddGameItem(std::vector<ItemStack> list);
};
