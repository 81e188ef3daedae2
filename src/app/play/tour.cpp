#include "app/play/tour.h"

#include <fmt/format.h>
#include <unistd.h>

#include <filesystem>

#include "app/play/command.h"
#include "app/play/copies.h"
#include "app/play/rest.h"
#include "app/play/sight.h"
#include "app/play/steps.h"
#include "engine/dev/log.h"
#include "engine/loop/crew.h"
#include "engine/loop/loop.h"
#include "engine/object/className.h"
#include "engine/render/render.h"
#include "engine/text/language.h"
#include "ui/basePanel.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/viewClass.h"

using engine::Node;

namespace play {
namespace {
Tour* current = nullptr;

/// What `open` has opened, with all that came along with it.
std::set<engine::OwnerId>& openedByConsole() {
    static std::set<engine::OwnerId> all;
    return all;
}

bool isByConsole(const Node& node) {
    for (const Node* each = &node; each; each = each->parent())
        if (openedByConsole().contains(each->id())) return true;
    return false;
}

const Command opening("open", "PANEL [JSON]", [](Words& words) {
    const std::string name = words.word(), record = words.rest();
    const auto value = engine::Value::parse(record.empty() ? "null" : record);
    if (!value) return error("no JSON at " + engine::Value::faultOf(record));
    onlooker().beforeAction();
    const auto before = VeskDPanelManager();
    const auto view = VeskDOpenPanel(name, *value);
    if (view) openedByConsole().insert(view->node().id());
    for (const auto& panel : VeskDPanelManager())
        if (!std::ranges::count(before, panel.get(), &engine::Ref<basePanel>::get)) openedByConsole().insert(panel->node().id());
    step();
    return view ? Answer() : error(findView(name) ? name + " can't show that" : "no screen is called " + name);
});

const Command checking("check", "", [](Words&) {
    std::vector<Flaw> flaws;
    WaitingWatch waiting;
    for (waiting.notice(); waiting.isWaiting(); step())
        if (flaws = waiting.overdue(); !flaws.empty()) break;
    for (RestWatch rest; !rest.hasComeToRest();) step();
    std::set<std::string> judgedLooks;
    std::ranges::copy(flawsOfScreen(judgedLooks), std::back_inserter(flaws));

    std::vector<std::string> lines;
    std::ranges::transform(flaws, std::back_inserter(lines), describe);
    return Answer{true, fmt::to_string(fmt::join(lines, " | "))};
});

const Command picturing("picture", "NAME", [](Words& words) {  // one more for the tour's folder: another tab or state of a screen
    const std::string name = words.word();
    if (name.find('/') != name.npos) return misused();
    if (Tour* tour = Tour::running()) tour->picture(name);
    else onlooker().afterAction(), onlooker().beforeAction();  // as much time passes without a tour
    return Answer();
});
}  // namespace

Tour::Tour(const std::string& reportFile, std::string picturesFolder) : report_(reportFile), picturesFolder_(std::move(picturesFolder)) {
    if (!report_) engine::log(engine::LogLevel::Error, "tour", "can't write " + reportFile);
    current = this;
    onlooker().tap = [this](engine::Vec2 at) { naming_.tapped(at); };
    for (const auto& panel : VeskDPanelManager()) note(*panel);
}

Tour::~Tour() { current = nullptr; }

Tour* Tour::running() { return current; }

void Tour::finish() {
    settle();
    while (waiting_.isWaiting() && !engine::isToldToEnd()) step();
    settle();
}

void Tour::picture(std::string name) {
    wantedPictures_.push_back(std::move(name));
    expectChange();
    settle();
}

void Tour::watch() {
    report(topScreenName(), waiting_.overdue());
    Pace::watch();
}

void Tour::cameOnTop(const basePanel& panel) {
    note(panel);
    naming_.cameOnTop(panel);
}

bool Tour::lookOver() {
    const std::string screen = topScreenName();
    noteOpenScreens();
    waiting_.notice();
    const std::vector<std::string> files = claimPictures();
    if (!files.empty()) engine::drawFrame(), engine::finishBackground();
    const std::vector<Flaw> flaws = flawsOfScreen(judgedLooks_);
    if (!files.empty()) engine::drawFrame();
    for (const std::string& file : files) engine::saveScreenshot(file);
    if (screen != topScreenName()) return false;
    if (!files.empty()) takeAgainAtRest(files);
    report(screen, flaws);
    report(screen, naming_.flaws());
    return true;
}

/// How much is seen of all pictures and words.
static float lightOnScreen() {
    float light = 0;
    for (const Node* node : seenIn(judgedParts(), [](const Node&) { return true; })) light += node->opacity();
    return light;
}

/// Words and buttons rest before landscapes have faded in and gifts have been laid out. A copy of the process waits for them, so that the
/// script plays as it does without pictures. What was asked for by name is taken again only where something has
/// faded in: it may be gone soon.
void Tour::takeAgainAtRest(const std::vector<std::string>& files) {
    constexpr int longest = 60, enoughStill = 8, mostFading = 36, untilLaidOut = 120;
    const std::string screen = topScreenName(), own = pictureOf(screen);
    engine::finishBackground();
    if (!engine::worksAlone() || awaitCopy(longest)) return;
    onlooker() = {};
    int steps = 0;
    const float lightAtOnce = lightOnScreen(), onePicture = 200;
    float light = lightAtOnce;
    for (int still = 0; still < enoughStill && steps < mostFading; ++steps) {
        step();
        const float before = std::exchange(light, lightOnScreen());
        still = light > before ? 0 : still + 1;
    }
    for (const std::string& file : files)
        if (file != own && light > lightAtOnce + onePicture) takePicture(file);
    for (; steps < untilLaidOut && screen == topScreenName(); ++steps) step();
    if (!std::ranges::count(files, own) || screen != topScreenName()) _exit(0);
    waiting_.notice();
    if (waiting_.isWaiting()) std::filesystem::remove(own);  // taken when it shows more
    else takePicture(own);
    _exit(0);
}

/// Some stand inside others, or beside the stack.
void Tour::noteOpenScreens() {
    forEachVisible(engine::scene(), [this](Node& node) {
        if (const auto* panel = node.attached<basePanel>()) note(*panel);
    });
}

/// One that stands in for others is noted by its own name too.
void Tour::note(const basePanel& panel) {
    for (const std::string& name : {std::string(panel.className()), std::string(engine::className(panel))})
        write(fmt::format("{}\t{}", isByConsole(panel.node()) ? "console" : "played", name));
}

void Tour::report(std::string_view screen, const std::vector<Flaw>& flaws) {
    for (const Flaw& flaw : flaws) write(fmt::format("flaw\t{}\t{}", screen, describe(flaw)));
}

void Tour::write(const std::string& line) {
    if (written_.insert(line).second) report_ << line << std::endl;
}

std::string Tour::pictureOf(std::string_view name) const { return fmt::format("{}/{}.{}.png", picturesFolder_, name, engine::language()); }

std::vector<std::string> Tour::claimPictures() {
    std::vector<std::string> names = std::exchange(wantedPictures_, {}), files;
    if (picturesFolder_.empty()) return files;
    names.push_back(topScreenName());
    for (const std::string& name : names) {
        const std::string file = pictureOf(name);
        if (std::FILE* claim = std::fopen(file.c_str(), "wx")) std::fclose(claim), files.push_back(file);
    }
    return files;
}
}  // namespace play
