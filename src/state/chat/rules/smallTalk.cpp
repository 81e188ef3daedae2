#include "state/chat/rules/smallTalk.h"

static const engine::Table<SmallTalk> talk("smallTalk");

const std::vector<SmallTalk>& smallTalk() { return talk.rows(); }

const SmallTalk& pickTalk(Realm& realm, std::string_view where) {
    std::vector<const SmallTalk*> fitting;
    for (const SmallTalk& each : talk.rows())
        if (each.where == where) fitting.push_back(&each);
    static const SmallTalk silence{};
    return fitting.empty() ? silence : *realm.dice().pick(fitting);
}

const SmallTalk* talkOfWords(std::string_view words) {
    const auto found = std::ranges::find_if(talk.rows(), [&](const SmallTalk& each) { return each.ar == words || each.en == words; });
    return words.empty() || found == talk.rows().end() ? nullptr : &*found;
}
