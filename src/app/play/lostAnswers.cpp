#include "app/play/lostAnswers.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <unistd.h>

#include "app/play/command.h"
#include "app/play/copies.h"
#include "app/play/sight.h"
#include "app/play/steps.h"
#include "app/play/targets.h"
#include "app/play/waitingWatch.h"
#include "engine/input/touch.h"
#include "engine/widget/widgets.h"
#include "state/realm/mishaps.h"
#include "ui/basePanel.h"
#include "ui/panels/panelManager.h"
#include "ui/scenes.h"

namespace play {
namespace {
/// Requests that are never lost, as the player needs no word of it.
const std::set<std::string_view> needNoWord = {
    // Scripts send them.
    "give", "reqCheat",
    // A line that didn't get through bears a mark, and a tap on that sends it again.
    "sendKingDomMessage", "sendAllianceMessage", "sendCampMessage", "sendTeamMessage", "sendChatMail", "sendMessage", "reqChatRoomSendMsg",
    // The mark beside the line ends.
    "translate",
    // A building's menu works without it.
    "sendOpenPage",
    // The terms come again with the next login.
    "sendCheckUserAgreement",
    // A bolt that is lost hits nothing: the hunt's result says what was counted.
    "reqHit"};

/// He could do the same again, which he can't where he has closed something.
bool isRepeatable(std::string_view command) {
    static const std::set<std::string_view> touches = {"tap", "hold", "drag", "wheel", "pinch", "type", "press"};
    return touches.contains(Words(command).word()) && !command.ends_with("Button_close");
}

/// Whether one of the words stands on the screen that say that nobody answers.
bool isTold() {
    constexpr std::array words = {"err_text_1", "purchase_text_timeout", "Anchor_text_notSent", "alliance_hunt_text_failed"};
    bool found = false;
    forEachVisible(engine::scene(), [&](const engine::Node& node) {
        const auto* text = dynamic_cast<const engine::Text*>(&node);
        found |= text && std::ranges::any_of(words, [&](const char* key) { return readsAs(text->text(), key); });
    });
    return found;
}

/// What he has tapped stands there, and takes no touch any more.
bool isOff(std::string_view command) {
    Words words(command);
    words.word();
    const engine::Node* touched = find(words.rest());
    return touched && touched->visibleInScene() && engine::touchMode(*touched) == engine::Touch::Off;
}

bool isOpen(std::string_view screen) {
    return std::ranges::any_of(VeskDPanelManager(), [&](const auto& panel) { return panel->className() == screen; });
}
}  // namespace

LostAnswers::LostAnswers(const std::string& reportFile, std::string trialsFolder)
    : report_(reportFile), trialsFolder_(std::move(trialsFolder)) {
    onlooker().beforeCommand = [this](std::string_view line) {
        isRepeatable_ = !isJudging_ && isRepeatable(line);
        if (isRepeatable_) deeds_.push_back({topScreenName(), std::string(line)});
    };
    onlooker().beforeAction = [this] {
        settle();
        if (isRepeatable_) deeds_.back().screen = topScreenName();
        isActing_ = isRepeatable_;
    };
    onlooker().afterAction = [this] {
        expectChange();
        isActing_ = false;
    };
    onRequests([this](std::string_view request) { return losesAnswer(request); });
}

LostAnswers::~LostAnswers() {
    onRequests([](std::string_view) { return false; });
}

/// True in the copy. Where that came from, false once it has ended.
bool LostAnswers::losesAnswer(std::string_view request) {
    constexpr int longestTrial = 60;  // s
    isSentAgain_ |= request == request_;
    if (!request_.empty() || deeds_.empty() || needNoWord.contains(request)) return false;
    // Who is led isn't shown the same twice; elsewhere he sends it by himself.
    if (const std::string& last = deeds_.back().command; last == "tap hand" || last == "tap way") return false;
    const int trial = open(fmt::format("{}/{}@{}", trialsFolder_, request, topScreenName()).c_str(), O_WRONLY | O_CREAT | O_EXCL, 0644);
    if (trial < 0) return false;
    close(trial);
    if (const auto status = awaitCopy(longestTrial)) {
        if (*status) report(fmt::format("broken {} {}", request, *status));
        return false;
    }
    request_ = request;
    screen_ = topScreenName();
    return true;
}

void LostAnswers::watch() {
    Pace::watch();
    if (request_.empty() || std::exchange(isJudging_, true)) return;
    judge();
    _exit(0);
}

void LostAnswers::judge() {
    constexpr float longestWords = 5, longestSilence = 32, afterwards = 2;  // s; who buys waits for 30
    const bool wasActing = isActing_;
    engine::input::letGo();
    waitUntil([] { return !isTold(); }, longestWords);  // of an earlier request
    isSentAgain_ = false;
    if (!waitUntil([this] { return isTold() || isSentAgain_; }, longestSilence)) report("silent " + request_);
    if (isSentAgain_) return;  // by the screen itself
    wait(afterwards);
    WaitingWatch waiting;
    waiting.notice();
    if (waiting.isWaiting()) report("waiting " + request_);
    else if (wasActing && !canTryAgain()) report("dead " + request_);
}

/// He goes back to where he did it and does it again: if that was in a pop-up that has closed, from before that opened.
bool LostAnswers::canTryAgain() {
    if (find("awaitedPage/Button_again")) return true;
    auto from = deeds_.end() - 1;
    while (from != deeds_.begin() && from->screen != topScreenName() && !isOpen(from->screen)) --from;
    while (isOpen(topScreenName()) && topScreenName() != from->screen) {
        const std::string left = topScreenName();
        command("back");
        wait(1);
        if (topScreenName() == left) return VeskDIsGameGuide().has_value();  // who is led goes on there
    }
    if (topScreenName() != from->screen) return true;       // it has led him elsewhere
    if (sendsAgain(from) || sendsAgain(from)) return true;  // the first touch may close what it had opened
    // It takes several touches: a skill and its target, a row that is slid aside and its button, a field and what is typed there.
    constexpr int mostTouches = 3;
    for (int more = 1; more < mostTouches && from != deeds_.begin() && (from - 1)->screen == from->screen; ++more)
        if (sendsAgain(--from)) return true;
    return false;
}

/// Also true where he can't do the same, as what he would touch has gone.
bool LostAnswers::sendsAgain(std::vector<Deed>::const_iterator from) {
    for (; from != deeds_.end() && !isSentAgain_; ++from)
        if (!command(from->command).ok && !isOff(from->command)) return true;
    wait(1);
    return isSentAgain_;
}

void LostAnswers::report(std::string_view flaw) {
    report_ << fmt::format("flaw\t{}\t{} after {}", screen_.empty() ? topScreenName() : screen_, flaw,
                           deeds_.empty() ? "" : deeds_.back().command)
            << std::endl;
}
}  // namespace play
