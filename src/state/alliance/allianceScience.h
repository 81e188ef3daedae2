#pragma once
#include "state/activities/features.h"
#include "state/ctrl.h"

/// What the alliance's science and prosperity give.
class allianceScience : public Ctrl {
public:
    /// All sciences of a gAScienceType together.
    int64_t getScienceAddValue(int type) const { return answers()["getScienceAddValue"].value(std::to_string(type), int64_t{0}); }

    struct Property {
        int64_t eid = 0, value = 0;   // gBuffEffect
        bool allianceEffect = false;  // it is the alliance's, not each member's
    };
    /// Of its prosperity.
    std::vector<Property> getPropertyList() const {
        std::vector<Property> list;
        for (const engine::Value& each : answers()["getPropertyList"].items())
            list.push_back({each.value("eid", int64_t{0}), each.value("value", int64_t{0}), each.value("allianceEffect", false)});
        return list;
    }

private:
    static const engine::Value& answers() { return player<Features>().of("allianceScience"); }
};
