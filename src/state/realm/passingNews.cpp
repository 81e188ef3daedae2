#include "state/realm/passingNews.h"

#include <ranges>

#include "base/constants/errDef.h"
#include "base/lists.h"
#include "base/records/news.h"

namespace {
struct Line {
    std::string key;
    std::map<std::string, std::string> values;
    std::map<std::string, int64_t> names;  // and how often each came
    int64_t until = 0;
    KEPT(key, values, names, until)

    std::string text() const {
        std::map<std::string, int64_t> counts;
        for (const auto& [name, count] : names) counts[readKeptText(name)] += count;
        std::vector<TextParameter> parameters{{"names", listOfNames(counts)}};
        for (const auto& [name, value] : values) parameters.emplace_back(name, readKeptText(value));
        return i18n(key, parameters);
    }
};
struct UnreadNews {
    static constexpr std::string_view name = "unreadNews";
    std::vector<Line> lines;
    KEPT(lines)
};

/// The first line with that key; none when a message before this one has told of both, or it is too late for it.
std::string takeLine(const std::string& key) {
    Realm& realm = Realm::running();
    if (!findIn(std::as_const(realm).player<UnreadNews>().lines, key, &Line::key)) return {};
    std::string text;
    realm.perform("newsRead", [&](Realm& realm) {
        std::vector<Line>& lines = realm.player<UnreadNews>().lines;
        const auto line = std::ranges::find(lines, key, &Line::key);
        if (!line->until || realm.now() < line->until) text = line->text();
        lines.erase(line);
        return gErrDef::Err_None;
    });
    return text;
}

const AtLogin tellWhatWaits("unreadNews", [](Realm& realm) {
    for (const Line& line : realm.read<UnreadNews>(realm.uid()).lines)
        realm.post(MESSAGE_MAINSCEN_NEWS{[key = line.key] { return takeLine(key); }});
});
}  // namespace

void tellInPassing(Realm& realm, Uid lord, std::string_view key, const std::vector<TextParameter>& parameters, int64_t count,
                   int64_t until) {
    constexpr int64_t justNow = 600;  // s; what is older is news of an absence
    if (!realm.hasAccount(lord) || (until && until <= realm.present())) return;
    Line line{.key = std::string(key), .until = until};
    for (const auto& [name, value] : parameters)
        if (name == "names") line.names[value] = count;
        else line.values.emplace(name, value);
    std::vector<Line>& lines = realm.of<UnreadNews>(lord).lines;
    auto* same = findIf(lines, [&](const Line& other) { return other.key == line.key && other.values == line.values; });
    if (!same) lines.push_back(line);
    else
        for (const auto& [name, more] : line.names) same->names[name] += more;
    realm.postTo(lord, MESSAGE_MAINSCEN_NEWS{.take = [key = line.key] { return takeLine(key); },
                                             .isOfNow = realm.now() + justNow >= realm.present()});
}

bool takeBackNews(Realm& realm, Uid lord, std::string_view key, const std::string& name) {
    std::vector<Line>& lines = realm.of<UnreadNews>(lord).lines;
    const std::string read = readKeptText(name);  // earlier releases have saved the words
    const auto isIt = [&](const auto& told) { return readKeptText(told.first) == read; };
    auto* line = findIf(lines, [&](const Line& each) { return each.key == key && std::ranges::any_of(each.names, isIt); });
    if (!line) return false;
    const auto told = std::ranges::find_if(line->names, isIt);
    if (!--told->second) line->names.erase(told);
    std::erase_if(lines, [&](const Line& each) { return each.key == key && each.names.empty(); });
    return true;
}

std::string listOfNames(const std::map<std::string, int64_t>& counts) {
    const size_t told = counts.size() > 3 ? 2 : counts.size();  // he reads them in passing
    std::string names;
    for (const auto& [name, count] : counts | std::views::take(told))
        names += (names.empty() ? "" : i18n("realm_text_comma") + " ") + isolated(name) + (count > 1 ? " " + timesText(count) : "");
    return told == counts.size() ? names : names + " " + i18n("realm_text_more", {{"count", counts.size() - told}});
}
