#include "state/ruleBook.h"

#include <fmt/format.h>
#include <fmt/ranges.h>
#include <sys/mman.h>
#include <unistd.h>

#include <cstring>
#include <sstream>

#include "app/play/copies.h"
#include "base/records/scenes.h"
#include "base/text/i18n.h"
#include "engine/loop/crew.h"
#include "state/descriptions/msgNotice.h"
#include "state/descriptions/publicRead.h"
#include "state/items/possessions.h"

namespace {
/// With "; " between them.
std::vector<std::string> partsOf(std::string_view all) {
    std::vector<std::string> parts;
    for (size_t end = 0; !all.empty(); all.remove_prefix(std::min(end + 2, all.size())))
        parts.emplace_back(all.substr(0, end = std::min(all.find("; "), all.size())));
    return parts;
}
}  // namespace

RuleBook::RuleBook() {
    engine::workAlone();
    client.emplace();
    client->wait(1);  // until its first music is made, which else each copy would make anew
    VeskDAddMessage<MESSAGE_REQUEST_REFUSED>(engine::ownerKey("test"), [this](auto& refusal) { refused_ = refusal.err; });
}
RuleBook::~RuleBook() { VeskDRemoveMessageByTarget(engine::ownerKey("test")); }

std::string RuleBook::inCopy(const std::function<std::string()>& answer) {
    constexpr size_t longest = 4096;
    constexpr int mostSeconds = 60;
    auto* told = static_cast<char*>(mmap(nullptr, longest, PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
    const auto status = play::awaitCopy(mostSeconds);
    if (!status) {
        std::strncpy(told, answer().c_str(), longest - 1);
        _exit(0);
    }
    const std::string read = *status ? fmt::format("ended with {}", *status) : told;
    munmap(told, longest);
    return read;
}

RuleBook::Goods RuleBook::goods() const {
    const Realm& realm = Realm::running();
    Goods found = realm.player<Holdings>().amounts();
    for (ItemId number = -std::ssize(also); const auto& [name, count] : also) found[number++] = count();
    for (const BagItem& cell : realm.player<Bag>().cells()) found[cell.id] += cell.count;
    return found;
}

RuleBook::Goods RuleBook::changeSince(const Goods& before) const {
    Goods change = goods();
    for (const auto& [id, count] : before) change[id] -= count;
    std::erase_if(change, [&](const auto& good) { return !good.second || (readsOnlyPrices && good.first > 0 && good.second > 0); });
    return change;
}

std::string RuleBook::textOf(const Goods& change) const {
    std::string all;
    for (const auto& [id, count] : change)
        all +=
            fmt::format("{}{:+} {}", all.empty() ? "" : ", ", count, id < 0 ? std::prev(also.end(), -id)->first : publicRead::getName(id));
    return all.empty() ? "free" : all;
}

void RuleBook::bringAbout(const std::string& cheat) {
    client->command((cheat.starts_with("clock ") || cheat.starts_with("give ") ? "" : "cheat ") + cheat);
}

void RuleBook::prepare(std::string_view cheats) {
    for (const std::string& cheat : partsOf(cheats)) bringAbout(cheat);
}
void RuleBook::change(const std::function<void(Realm& realm)>& rule) {
    Realm::running().perform("test", [&](Realm& realm) { return rule(realm), 0; });
}

/// Empty when it was granted.
std::string RuleBook::refusalOf(const Rule& rule) {
    refused_ = 0;
    rule.ask();
    client->frames(2);
    return refused_ ? i18n(msgNotice::getTipCode(refused_)) : "";
}

/// What it costs and brings, or why it is refused.
std::string RuleBook::answerTo(const Rule& rule) {
    const Goods before = goods();
    const std::string refusal = refusalOf(rule);
    return refusal.empty() ? textOf(changeSince(before)) : refusal;
}

/// What one costs and brings, and the last one where that differs; then why there is no further one.
std::string RuleBook::readSeveral(const Rule& rule) {
    constexpr int mostTimes = 25;
    std::string first, last, refusal;
    int times = 0;
    for (; times < mostTimes; ++times) {
        const Goods before = goods();
        refusal = refusalOf(rule);
        if (!refusal.empty()) break;
        last = textOf(changeSince(before));
        if (times == 0) first = last;
    }
    if (last != first) first += " ... " + last;
    return times == 0 ? refusal : refusal.empty() ? first : fmt::format("{}; after {}: {}", first, times, refusal);
}

std::string RuleBook::read(const Rule& rule) {
    prepare(rule.before);
    client->frames(2);
    std::string all = inCopy([&] { return readSeveral(rule); });
    std::istringstream price(inCopy([&] {
        const Goods before = goods();
        refusalOf(rule);
        std::string paid;
        for (const auto& [id, count] : changeSince(before))
            if (id > 0 && count < 0) paid += fmt::format("{} {} ", id, -count);
        return paid;
    }));
    std::vector<ItemStack> paid;
    for (ItemId id = 0, count = 0; price >> id >> count;) paid.push_back({id, count});
    const auto keep = [&](ItemId id, int64_t count) { client->realm().give(id, count - client->realm().count(id)); };
    for (const auto& [id, count] : paid)
        all += inCopy([&] {
            keep(id, count - 1);
            return fmt::format("\n{} {}: {}", count - 1, publicRead::getName(id), answerTo(rule));
        });
    if (!paid.empty())
        all += inCopy([&] {
            for (const auto& [id, count] : paid) keep(id, count);
            const std::string refusal = refusalOf(rule);
            return refusal.empty() ? "" : "\nno more than that: " + refusal;
        });
    for (const std::string& cheat : partsOf(rule.without))
        all += inCopy([&] {
            bringAbout(cheat);
            return fmt::format("\n{}: {}", cheat, answerTo(rule));
        });
    return all;
}

void RuleBook::check(const std::vector<Rule>& rules) {
    for (const Rule& rule : rules) {
        const std::string now = inCopy([&] { return read(rule); });
        if (now != fmt::format("{}", fmt::join(rule.reads, "\n"))) ADD_FAILURE() << rule.what << " now reads:\n" << now;
    }
}

void RuleBook::checkFigures(const std::vector<Figure>& figures) {
    for (const auto& [what, tell, values] : figures) {
        std::string now, expected;
        for (const auto& [cheats, value] : values) {
            now += fmt::format("{{\"{}\", {}}}, ", cheats, inCopy([&] {
                                   prepare(cheats);
                                   return std::to_string(tell());
                               }));
            expected += fmt::format("{{\"{}\", {}}}, ", cheats, value);
        }
        if (now != expected) ADD_FAILURE() << what << " now reads:\n" << now;
    }
}
