#include "state/wars/betrayers.h"

#include "state/developer/cheats.h"

namespace {
const Cheat markBetrayer("betrayer", "me|LORD", "gives a lord the betrayer's mark, or takes it away again",
                         [](Realm& realm, std::string who) -> ErrCode {
                             const Uid lord = who == "me" ? realm.uid() : lordNamed(realm, who).value_or(0);
                             if (!lord) return Cheat::misused;
                             auto& marked = realm.kingdom<Betrayers>().uids;
                             if (!std::erase(marked, lord)) marked.push_back(lord);
                             return Cheat::done;
                         });
}  // namespace
