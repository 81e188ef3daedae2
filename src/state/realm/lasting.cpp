#include "state/realm/lasting.h"

#include "app/records/news.h"
#include "app/text/i18n.h"

namespace {
/// That he hasn't read yet.
struct Over {
    static constexpr std::string_view name = "over";
    std::map<std::string, int64_t> counts;  // by what it is called
    KEPT(counts)
};

std::string takeNames() {
    Realm& realm = Realm::running();
    std::string names;
    for (const auto& [name, count] : std::as_const(realm).player<Over>().counts)
        names += (names.empty() ? "" : i18n("realm_text_comma") + " ") + name + (count > 1 ? " " + timesText(count) : "");
    if (names.empty()) return names;
    realm.perform("overRead", [](Realm& realm) {
        realm.player<Over>().counts.clear();
        return 0;
    });
    return i18n("realm_text_over", {{"names", names}});
}

const AtLogin tellAtLogin("over", [](Realm& realm) {
    if (!realm.read<Over>(realm.uid()).counts.empty()) realm.post(MESSAGE_MAINSCEN_NEWS{takeNames});
});
}  // namespace

void tellOver(Realm& realm, Uid lord, const std::vector<std::string>& names) {
    if (names.empty() || !realm.hasAccount(lord)) return;
    for (const std::string& name : names) ++realm.of<Over>(lord).counts[name];
    realm.postTo(lord, MESSAGE_MAINSCEN_NEWS{takeNames});
}
