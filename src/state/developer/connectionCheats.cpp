// What a bad connection or a busy server would do to the next request: to any, or to the next one of a name.
#include "state/developer/cheats.h"

namespace {
using Name = std::optional<std::string>;

// Words are read by position, so an error can only follow a name. "any" fills that place and
// becomes the empty name, which stands for the next request whatever it is called: "refuse any 5"
// refuses it with error 5.
const Cheat refuse("refuse", "[REQUEST] [ERROR]", "the next request, or the next of that name (any: any), is refused",
                   [](Realm& realm, Name request, std::optional<ErrCode> err) {
                       // 0 would mean success and not a refusal.
                       if (err && *err <= 0) return Cheat::misused;
                       realm.befallNextRequest({.request = request == "any" ? "" : request.value_or(""),
                                                .refusal = err.value_or(gErrDef::Err_SERVICE_EXCEPTION)});
                       return Cheat::done;
                   });

// The seconds come first because the name may be left out: "late 5" holds back the next request,
// "late 5 reqDig" the next reqDig.
const Cheat late("late", "SECONDS [REQUEST]",
                 "the next request, or the next of that name, is answered so much later; after 14 seconds it is refused",
                 [](Realm& realm, int seconds, Name request) {
                     if (seconds <= 0) return Cheat::misused;
                     realm.befallNextRequest({.request = request.value_or(""), .delay = seconds});
                     return Cheat::done;
                 });

// Both arguments of befallNextRequest are plain here: a name left out is sent as the empty one,
// and there is no number to check.
const Cheat lose("lose", "[REQUEST]", "the next request, or the next of that name, never arrives; after 14 seconds it counts as refused",
                 [](Realm& realm, Name request) {
                     realm.befallNextRequest({.request = request.value_or(""), .isLost = true});
                     return Cheat::done;
                 });
}  // namespace
