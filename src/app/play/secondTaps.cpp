#include "app/play/secondTaps.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <unistd.h>

#include "app/play/belongings.h"
#include "app/play/command.h"
#include "app/play/copies.h"
#include "app/play/sight.h"
#include "app/play/steps.h"
#include "app/play/waitingWatch.h"
#include "engine/input/touch.h"
#include "state/army/army.h"
#include "state/realm/answers.h"
#include "state/realm/mishaps.h"
#include "state/realm/realm.h"

namespace play {
namespace {
constexpr int64_t late = 13;  // s; what takes longer than 14 is given up

enum class Doing { Touch, Look, Prepare, Other };

Doing doingOf(std::string_view line) {
    static const std::set<std::string_view> looks = {"expect", "wait",    "settle", "picture", "screenshot",
                                                     "texts",  "buttons", "check",  "have"},
                                            prepares = {"cheat",     "habits", "give",   "clock", "service",
                                                        "fromPhone", "all",    "repeat", "until"};
    Words words(line);
    const std::string name = words.word(), target = words.rest();
    if (name == "tap" || name == "drag")  // who is led isn't shown the same twice
        return target == "hand" || target == "way" || target.ends_with("Button_close") ? Doing::Other : Doing::Touch;
    return looks.contains(name) ? Doing::Look : prepares.contains(name) ? Doing::Prepare : Doing::Other;
}

/// Goods and soldiers.
using Goods = std::map<int64_t, int64_t>;
Goods whatHeHas() {
    Goods all = belongings().goods;
    for (const auto& [id, count] : wholeArmyOf(Realm::seen(), Realm::seen().uid())) all[id] += count;
    return all;
}
std::string lossSince(const Goods& before) {
    const Goods has = whatHeHas();
    std::string lost;
    for (const auto& [id, count] : before)
        if (const int64_t left = has.contains(id) ? has.at(id) : 0; left < count) lost += fmt::format(" {} of {}", count - left, id);
    return lost;
}
}  // namespace

SecondTaps::SecondTaps(const std::string& reportFile, std::string trialsFolder)
    : report_(reportFile), trialsFolder_(std::move(trialsFolder)) {
    onlooker().beforeCommand = [this](std::string_view line) {
        const Doing doing = doingOf(line);
        if (isJudging_ || doing == Doing::Look) return;
        isRepeatable_ = doing == Doing::Touch;
        if (doing != Doing::Prepare) deeds_.push_back({topScreenName(), isRepeatable_ ? std::string(line) : ""});
    };
    onlooker().beforeAction = [this] {
        settle();
        if (isRepeatable_) deeds_.back().screen = topScreenName();
    };
    onRequests([this](std::string_view request) {
        hear(request);
        return false;
    });
}

SecondTaps::~SecondTaps() {
    onRequests([](std::string_view) { return false; });
}

/// All others are answered at once, as he needs some on the way.
void SecondTaps::hear(std::string_view request) {
    // What he says in a chat, or gives there, stands in it at once: a second one is meant. Translations are asked for by themselves.
    static const std::set<std::string_view> needNoTrial = {"reqCheat", "give", "sendMessage", "translate"};
    if (request_.empty() && isRepeatable_ && !needNoTrial.contains(request)) tryOut(request);
    else if (request == request_) isSentAgain_ = true;
    if (request == request_) Realm::running().befallNextRequest({.request = request_, .delay = late});
}

void SecondTaps::tryOut(std::string_view request) {
    constexpr int longestTrial = 60;  // s
    // Many things are bought in the same dialog.
    std::string what = deeds_.back().command;
    std::erase_if(what, [](char c) { return std::strchr("0123456789 /", c); });
    const std::string from = deeds_.size() > 1 ? (deeds_.end() - 2)->screen : "";
    const std::string trial = fmt::format("{}/{}@{}@{}@{}", trialsFolder_, request, from, topScreenName(), what.substr(0, 60));
    const int claim = open(trial.c_str(), O_WRONLY | O_CREAT | O_EXCL, 0644);
    if (claim < 0) return;
    close(claim);
    if (const auto status = awaitCopy(longestTrial)) {
        if (*status) report_ << fmt::format("flaw\t{}\tbroken {} {}", topScreenName(), request, *status) << std::endl;
        return;
    }
    request_ = request, screen_ = topScreenName(), since_ = Realm::seen().now();
}

void SecondTaps::watch() {
    Pace::watch();
    if (request_.empty() || std::exchange(isJudging_, true)) return;
    judge();
    _exit(0);
}

void SecondTaps::judge() {
    constexpr int longestWait = 30;  // s
    engine::input::letGo();
    const std::unique_ptr<std::FILE, int (*)(std::FILE*)> told(std::tmpfile(), std::fclose);
    if (!awaitCopy(longestWait)) {  // where he waits
        const Goods before = whatHeHas();
        const bool isSilent = showsNothing();
        awaitAnswers();
        if (const std::string paid = lossSince(before); isSilent && !paid.empty())
            report_ << fmt::format("flaw\t{}\tunsaid: {} takes{}, and nothing shows that he waits", screen_, request_, paid) << std::endl;
        for (const auto& [id, count] : whatHeHas()) fmt::print(told.get(), "{} {}\n", id, count);
        std::fflush(told.get());
        _exit(0);
    }
    doAgain();
    if (!isSentAgain_) return;
    awaitAnswers();
    std::rewind(told.get());
    Goods whereHeWaits;
    for (long long id, count; std::fscanf(told.get(), "%lld %lld", &id, &count) == 2;) whereHeWaits[id] = count;
    if (const std::string lost = lossSince(whereHeWaits); !lost.empty())
        report_ << fmt::format("flaw\t{}\ttwice {} costs{} more, after {}", screen_, request_, lost, deeds_.back().command) << std::endl;
}

/// While he waits.
bool SecondTaps::showsNothing() const {
    constexpr float untilTold = 1.5f;  // s
    wait(untilTold);
    WaitingWatch signs;
    signs.notice();
    return isAnswerAwaited() && !signs.isWaiting();
}

/// As a thumb would: where that still stands, else from where the dialog came that has closed.
void SecondTaps::doAgain() {
    constexpr float hesitates = 0.6f;              // s; price buttons ignore a second tap that comes sooner
    constexpr int mostTouches = 5, mostTries = 3;  // the first touch may close what it had opened
    onlooker().beforeAction = {};
    wait(hesitates);
    auto from = deeds_.end() - 1;
    while (from->screen != topScreenName() && from != deeds_.begin() && deeds_.end() - from < mostTouches && !(from - 1)->command.empty())
        --from;
    if (from->screen != topScreenName()) return;
    for (int tries = 0; tries < mostTries; ++tries)
        for (auto each = from; each != deeds_.end(); ++each) {
            if (isSentAgain_ || !isAnswerAwaited()) return;
            const Goods before = whatHeHas();
            if (!command(each->command).ok) {
                if (each != from || from == deeds_.begin() || (from - 1)->screen != from->screen) return;
                --from;  // a menu that has closed hangs from what he touched before
                break;
            }
            wait(hesitates);
            if (!isSentAgain_ && !lossSince(before).empty()) return;  // on the way there he has bought something else, as he did before
        }
}

/// So that the clock shows the same in both.
void SecondTaps::awaitAnswers() const {
    constexpr int64_t longest = 3 * late;
    Realm::running().moveClock(std::max<int64_t>(0, since_ + longest - Realm::seen().now()));
    wait(0.5f);
    waitUntil([] { return !isAnswerAwaited(); });
    wait(0.3f);
}
}  // namespace play
