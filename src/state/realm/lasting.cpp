#include "state/realm/lasting.h"

#include "base/constants/errDef.h"
#include "base/records/news.h"
#include "base/text/format.h"
#include "state/realm/passingNews.h"

namespace {
std::vector<const Lasting*>& kinds() {
    static std::vector<const Lasting*> all;
    return all;
}

/// What ends soon he has read until then.
struct Forewarned {
    static constexpr std::string_view name = "forewarned";
    int64_t until = 0;
    KEPT(until)
};

/// When he reads that it will end; 0: never. What came together is told together.
int64_t warnsAt(const Temporary& each) {
    constexpr int64_t together = 600;
    return !each.lasts ? 0 : (each.ends - std::min(each.warns, each.lasts / 3)) / together * together;
}

/// Whatever has its turn by now, in one text.
std::string takeWarning() {
    Realm& realm = Realm::running();
    std::map<std::string, int64_t> names;
    for (const Temporary& each : Lasting::allOf(realm, realm.uid())) {
        const int64_t warns = warnsAt(each), left = each.ends - realm.now();
        if (warns > std::as_const(realm).player<Forewarned>().until && warns <= realm.now() && left > 0)
            ++names[i18n("bag_text_endsIn", {{"name", each.nameOf(each.id)}, {"time", VeskDConverSecondToDate(left)}})];
    }
    if (names.empty()) return {};
    realm.perform("forewarned", [](Realm& realm) {
        realm.player<Forewarned>().until = realm.now();
        return gErrDef::Err_None;
    });
    return i18n("bag_text_endsSoon", {{"names", listOfNames(names)}});
}

void planWarning(Realm& realm, Uid lord);
const LordEvent endsSoon("endsSoon", [](Realm& realm, Uid lord, int64_t) {
    realm.postTo(lord, MESSAGE_MAINSCEN_NEWS{takeWarning});
    planWarning(realm, lord);
});
void planWarning(Realm& realm, Uid lord) {
    std::optional<int64_t> first;
    for (const Temporary& each : Lasting::allOf(realm, lord))
        if (const int64_t warns = warnsAt(each); warns > realm.now() && (!first || warns < first)) first = warns;
    endsSoon.follow(realm, first, lord);
}
}  // namespace

Lasting::Lasting(std::string_view event, End end, Of of, std::source_location where)
    : ends_(
          event,
          [end](Realm& realm, Uid lord, int64_t) {
              for (const Temporary& over : end(realm, lord))
                  tellInPassing(realm, lord, "realm_text_over", {{"names", keptText(over.nameOf, over.id)}});
          },
          where),
      of_(std::move(of)) {
    kinds().push_back(this);
}

std::vector<Temporary> Lasting::allOf(const Realm& realm, Uid lord) {
    std::vector<Temporary> all;
    for (const Lasting* kind : kinds()) std::ranges::copy(kind->of_(realm, lord), std::back_inserter(all));
    return all;
}

void Lasting::plan(Realm& realm, Uid lord) {
    for (const Lasting* kind : kinds()) {
        const std::vector<Temporary> all = kind->of_(realm, lord);
        const auto first = std::ranges::min_element(all, {}, &Temporary::ends);
        kind->ends_.follow(realm, first == all.end() ? std::nullopt : std::optional(first->ends), lord);
    }
    planWarning(realm, lord);
}
