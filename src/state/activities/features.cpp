#include "state/activities/features.h"

#include "engine/dev/log.h"
#include "engine/phone/phone.h"
#include "state/ctrl.h"
#include "state/kingdom/cheats.h"

using engine::Value;

void Features::set(std::string_view module, std::string_view operation, Value answer) {
    Value own = answers[module];
    own.set(operation, std::move(answer));
    answers.set(module, std::move(own));
}

static const Cheat featureAnswer("feature", "MODULE OPERATION JSON", "sets what a feature without a state of its own answers",
                                 [](Realm& realm, std::string module, std::string operation, CheatWords::Rest json) -> ErrCode {
                                     const auto answer = Value::parse(json.text);
                                     if (!answer) return Cheat::misused;
                                     realm.player<Features>().set(module, operation, *answer);
                                     return Cheat::done;
                                 });

static const bool provided = [] {
    static constexpr const char* modules[] = {"growupFundCtrl", "heroGiftCtrl",         "manualGiftCtrl",           "payBackCtrl",
                                              "princeGiftCtrl", "rechargeActivityCtrl", "rechargeGiftDataModuleAPI"};
    for (const char* module : modules)
        engine::provide(module, [module](std::string_view operation, const Value&) -> std::optional<Value> {
            const Value& answer = Realm::seen().player<Features>().answers[module][operation];
            if (!answer.isNothing()) return answer;
            engine::logOnce(engine::LogLevel::Warning, "questions", "nobody answers " + std::string(module) + "." + std::string(operation));
            return {};
        });
    return true;
}();
