#pragma once
#include "state/realm/realm.h"

/// What features whose own state is still to come answer the city and the login pop-ups, by module and operation: res/realm/features.json.
struct Features {
    static constexpr std::string_view name = "features";
    const engine::Value& of(std::string_view module) const { return answers[module]; }
    void set(std::string_view module, std::string_view operation, engine::Value answer);

    engine::Value answers;
    KEPT(answers)
};
