#include "state/chat/rules/smallTalk.h"

#include "state/kingdom/names.h"
#include "state/kingdom/population.h"

static const engine::Table<SmallTalk> talk("smallTalk");

std::vector<const SmallTalk*> smallTalk(std::string_view where) {
    std::vector<const SmallTalk*> fitting;
    for (const SmallTalk& each : talk.rows())
        if (each.where == where) fitting.push_back(&each);
    return fitting;
}
const SmallTalk& pickTalk(Realm& realm, std::string_view where) { return *realm.dice().pick(smallTalk(where)); }

std::string_view languageOf(const Realm& realm, Uid lord) {
    const SeededLord* seeded = populationOf(realm).lord(lord);
    return seeded && seeded->language == languageOfCode("ar") ? "ar" : "en";
}

const SmallTalk* talkOfWords(std::string_view words) {
    const auto found = std::ranges::find_if(talk.rows(), [&](const SmallTalk& each) { return each.ar == words || each.en == words; });
    return words.empty() || found == talk.rows().end() ? nullptr : &*found;
}
