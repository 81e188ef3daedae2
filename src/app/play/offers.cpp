// Takes up all that the screens offer, each offer in a copy of the process, and names those of which the game knew that they are vain.
#include <fmt/format.h>
#include <sys/mman.h>
#include <unistd.h>

#include <cstdio>
#include <ranges>

#include "app/play/areas.h"
#include "app/play/belongings.h"
#include "app/play/command.h"
#include "app/play/copies.h"
#include "app/play/offers.h"
#include "app/play/sight.h"
#include "app/play/steps.h"
#include "base/constants/gameIDDef.h"
#include "base/text/i18n.h"
#include "engine/input/heard.h"
#include "engine/input/inList.h"
#include "engine/input/touch.h"
#include "engine/list/scrollView.h"
#include "engine/loop/crew.h"
#include "engine/phone/phone.h"
#include "engine/sound/sound.h"
#include "engine/widget/widgets.h"
#include "state/realm/answers.h"
#include "state/realm/realm.h"
#include "ui/basePanel.h"
#include "ui/dialogs/commonPromptTip.h"
#include "ui/panels/panelManager.h"

using engine::Node;

namespace play {
namespace {
/// What he may be told though the game knew it before.
constexpr std::string_view meant[] = {
    // Nothing is refused: he reads what he did, or what a thing is for.
    "set_text_07", "alliance_society_invited", "Gather_text_18", "Glory_text_11", "Glory_text_12", "gemEnchant_text_43",
    "god_beast_text_16",
    // Prices in money stand there without a store too, and voice rooms without a service.
    "purchase_text_noStore", "chat_text_56", "common_text_phonesOnly",
    // A chest, a card or a page that is closed says what opens it.
    "common_text_2721", "common_text_2244", "common_text_2243", "notice_0066", "common_text_3557", "overview_text_01",
    "atlantiswar_text_0020", "atlantiswar_text_0253", "remains_text_20", "notice_0081",
    // The earlier auction keeps its tab while it is closed.
    "common_text_699",
    // Whoever lacks points, tokens or goods reads of which, and who lacks soldiers is led to a camp or the hospital.
    "common_text_1806", "tips_exchange_point_noEnough", "common_text_565", "newplayer_text_trainFirst", "newplayer_text_healFirst",
    // He has done it already, or too often, or to somebody who isn't there.
    "common_text_509", "common_text_2247", "could not find the user",
    // What a line of the chat leads to has gone since.
    "assembled_text_01",
    // Members see what only others may do, or what has to wait.
    "common_text_2371", "common_text_3635", "common_text_653", "common_text_4265", "common_text_noWork", "common_text_661",
    "alliance_landSet_002", "err_text_57013"};

bool isMeant(std::string_view told) {
    return std::ranges::any_of(meant, [&](std::string_view text) { return told == text || readsAs(told, text); });
}

/// All that stands in its row of a list.
std::string rowAround(const Node& node) {
    const size_t own = textOf(node).size();
    const auto isList = [](const Node* each) { return dynamic_cast<const engine::ScrollView*>(each) != nullptr; };
    for (const Node* each = node.parent(); each && !isList(each) && !isList(each->parent()); each = each->parent())
        if (const std::string row = textOf(*each); row.size() > own + 10) return row;
    return {};
}

/// The same button answers many questions, and a list is none.
std::string questionOf(Node& screen) {
    constexpr size_t longest = 400;
    bool hasList = false;
    forEachVisible(screen, [&](Node& node) { hasList |= dynamic_cast<engine::ScrollView*>(&node) != nullptr; });
    const std::string all = hasList ? "" : textOf(screen);
    return all.size() < longest ? all : "";
}

/// What answers him, and not what came by itself.
std::vector<engine::Ref<Node>> tips() {
    std::vector<engine::Ref<Node>> found;
    std::ranges::copy_if(engine::scene().children(), std::back_inserter(found), [](const auto& each) {
        const auto* tip = each->template attached<commonPromptTip>();
        return tip && !tip->isNews();
    });
    return found;
}

/// It looks as if a touch did something there. The testers' buttons are none.
bool isOffer(const Node& node) {
    const auto* button = dynamic_cast<const engine::Button*>(&node);
    const auto mode = engine::touchMode(node);
    const bool hears = mode != engine::Touch::Off && mode != engine::Touch::Around && engine::answersTouches(node) && !isLarge(boxOf(node));
    constexpr std::string_view leadElsewhere[] = {"Button_close", "Button_cheat", "Button_test"};
    return hears && (!button || button->bright()) && !std::ranges::count(leadElsewhere, node.name) && isInView(node, middleOf(node)) &&
           canBeTouched(node);
}

/// He lacks gold or resources for what he touched.
bool isLedToShop() {
    const basePanel* top = VeskDCurrentTopPanelFromManager();
    constexpr std::string_view shops[] = {"resourceBuyView", "buildCreateResBuy", "rechargeView"},
                               questions[] = {"common_text_423", "common_text_430", "common_text_565"};
    const std::string words = top ? textOf(top->node()) : "";
    return top && (std::ranges::count(shops, topScreenName()) ||
                   std::ranges::any_of(questions, [&](auto key) { return words.find(i18n(key)) != std::string::npos; }));
}

void giveMeans() {
    for (const ItemId good : {gIDDef::GOLD, gIDDef::FOOD, gIDDef::WOOD, gIDDef::IRON, gIDDef::MITHRIL})
        command(fmt::format("give {} 100000000", good));
    wait(0.3f);
}

class Taker {
public:
    /// Goes on from there to so many touches.
    void lookAround(int depth, const std::string& way) {
        if (depth == 0) return;
        takeUpAll(depth, way);
        const basePanel* top = VeskDCurrentTopPanelFromManager();
        if (!top) return;
        std::vector<engine::Ref<engine::ScrollView>> lists;
        forEachVisible(top->node(), [&](Node& node) {
            if (auto* list = dynamic_cast<engine::ScrollView*>(&node)) lists.emplace_back(list);
        });
        for (const auto& list : lists) {
            const auto [whole, seen] = std::pair(list->contentSize(), list->size());
            const int pages = std::min(mostPages, int(std::ceil(1.25f * std::max(whole.h / seen.h, whole.w / seen.w))));
            if (pages > 1 && !isOneOfFew(*list, depth)) continue;
            for (int page = 1; page < pages; ++page) {
                list->scrollToPercent(100 * float(page) / float(pages - 1));
                wait(0.2f);
                takeUpAll(depth, way);
            }
            if (pages > 1) list->scrollToPercent(0);
        }
    }

    /// From now on a few of the same are taken up again, but the same words are told once.
    void beginRound(int64_t number) { round_ = number, mostOffers_ = 8; }
    void takeUpWhatIsSeen(const std::string& way) { takeUpAll(1, way); }
    void tell(std::string_view flaw, const std::string& way, std::string_view told) { report(flaw, way, told); }

    int taken() const { return memory_->taken; }
    std::string found() const {
        std::string all;
        std::rewind(report_.get());
        for (int letter; (letter = std::fgetc(report_.get())) != EOF;) all += char(letter);
        return all;
    }

private:
    struct Offer {
        engine::Vec2 at;
        std::string words;
    };
    /// Shared with all copies.
    struct Memory {
        int taken;
        bool lacksMeans;                    // who took up the last offer
        std::array<int8_t, 1 << 22> known;  // by hash: so many touches were still to come
    };
    static constexpr int mostPages = 10, mostAlike = 12, longestOffer = 30;  // s

    /// Or was only seen where fewer touches were left.
    bool isNew(const std::string& what, int depth = 1) {
        int8_t& known = memory_->known[std::hash<std::string>()(what) % memory_->known.size()];
        return known < depth && (known = int8_t(depth));
    }

    /// Of rows that are alike a few will do, and so does a few times down the same list.
    bool isOneOfFew(const Node& node, int depth) {
        for (int alike = 1; alike <= mostAlike; ++alike)
            if (isNew(fmt::format("{} {} {} {}", topScreenName(), node.name, alike, round_), depth)) return true;
        return false;
    }

    /// What differs in numbers only is the same.
    std::vector<Offer> offersInView(int depth, bool isUnderWay) {
        const basePanel* top = VeskDCurrentTopPanelFromManager();
        Node* ring = top ? nullptr : engine::scene().find("buildTipPanel");
        if (!top && !ring && isUnderWay) return {};  // back where he came from
        Node& screen = top ? top->node() : ring ? *ring : engine::scene();
        const std::string question = questionOf(screen);
        std::vector<Offer> offers;
        forEachVisible(screen, [&](Node& node) {
            if (!isOffer(node)) return;
            const std::string words = textOf(node), row = engine::standsInList(node) ? rowAround(node) : "";
            std::string what = fmt::format("{} {} {}", words, row, question);
            std::erase_if(what, [](char c) { return std::strchr("0123456789:,.", c); });
            if (!isNew(fmt::format("{} {} {} {}", topScreenName(), node.name, what, round_), depth)) return;
            if (!isOneOfFew(node, depth)) return;
            offers.push_back({middleOf(node), words.empty() ? node.name : words.substr(0, 40)});
        });
        return offers;
    }

    void takeUpAll(int depth, const std::string& way) {
        const std::vector<Offer> offers = offersInView(depth, !way.empty());
        if (offers.empty()) return;
        const Belongings before = belongings();
        for (const Offer& offer : offers | std::views::take(mostOffers_)) {
            const std::string further = way + " > " + offer.words;
            const auto status = awaitCopy(longestOffer);
            if (!status) takeUp(offer, depth, further, before);
            if (*status) report("broken", further, std::to_string(*status));
            if (!std::exchange(memory_->lacksMeans, false) || awaitCopy(longestOffer)) continue;
            giveMeans();
            takeUp(offer, depth, further + " (once he can pay)", belongings());
        }
    }

    [[noreturn]] void takeUp(const Offer& offer, int depth, const std::string& way, const Belongings& before) {
        onlooker() = {};
        ++memory_->taken;
        for (const auto& tip : tips()) tip->remove();  // it belongs to what he did before
        const std::string screen = topScreenName();
        const auto written = Realm::running().statistics().rowsWritten;
        command(fmt::format("tap {} {}", offer.at.x, offer.at.y));
        wait(0.2f);
        waitUntil([] { return !isAnswerAwaited(); });
        wait(0.4f);
        const auto told = tips();
        const Belongings after = Realm::running().statistics().rowsWritten == written ? before : belongings();
        const std::string words = told.empty() || !before.areSameAs(after) ? "" : textOf(*told.back());
        if (!words.empty() && !isMeant(words)) report("refused", screen + way, words);
        const bool isPass = screen == "dailyAwardPassView";  // it finishes tasks, which stand in a book
        if (!isPass && before.hasLostTo(after)) report("nothing", screen + way, "");
        const bool lacksMeans = isLedToShop();
        lookAround(depth - 1, way);
        memory_->lacksMeans = lacksMeans;
        _exit(0);
    }

    void report(std::string_view flaw, std::string way, std::string_view told) {
        std::ranges::replace(way, '\n', ' ');
        if (!isNew(fmt::format("{} {} {}", flaw, topScreenName(), told))) return;
        fmt::print(report_.get(), "{} {}: {}\n", flaw, way, told);
        std::fflush(report_.get());
    }

    int64_t round_ = 0, mostOffers_ = std::numeric_limits<int64_t>::max();
    std::unique_ptr<Memory, void (*)(Memory*)> memory_{
        static_cast<Memory*>(mmap(nullptr, sizeof(Memory), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0)),
        [](Memory* all) { munmap(all, sizeof(Memory)); }};
    std::unique_ptr<std::FILE, int (*)(std::FILE*)> report_{std::tmpfile(), std::fclose};
};

const Command takingUpOffers("offers", "DEPTH", [](Words& words) {
    const auto depth = words.number();
    if (!depth || *depth < 1) return misused();
    if (!engine::worksAlone()) return error("the script with which the client starts has to say it");
    engine::setVolume(engine::SoundGroup::Effects, 0);
    engine::provide("browser", [](std::string_view, const engine::Value&) { return true; });  // links open nothing
    onlooker().beforeAction();
    Taker taker;
    taker.lookAround(int(*depth), "");
    const std::string found = taker.found(), count = fmt::format("{} taken up", taker.taken());
    return found.empty() ? Answer{true, count} : error(count + "\n" + found);
});

std::vector<std::string> openPanels() {
    std::vector<std::string> names;
    for (const auto& panel : VeskDPanelManager())
        if (!panel->isLeaving()) names.emplace_back(panel->className());
    return names;
}

/// What stands over another screen has come from there.
std::string orphanAmong(const std::vector<std::string>& before) {
    const std::vector<std::string> now = openPanels();
    for (size_t i = 1; i < before.size(); ++i)
        if (std::ranges::count(now, before[i]) && !std::ranges::count(now, before[i - 1])) return before[i] + " without " + before[i - 1];
    return {};
}
}  // namespace

std::string whatOutlivesItsTime() {
    constexpr int longest = 60;  // s
    constexpr int64_t hour = 3600, later[] = {26 * hour, 8 * 24 * hour};
    onlooker() = {};
    engine::setVolume(engine::SoundGroup::Effects, 0);
    engine::provide("browser", [](std::string_view, const engine::Value&) { return true; });
    Taker then, now;
    const std::vector<std::string> before = openPanels();
    for (const int64_t seconds : later) {
        if (awaitCopy(longest)) continue;
        then.beginRound(seconds);
        Realm::running().moveClock(seconds);
        wait(2.5f);
        const std::string way = fmt::format(" after {} h", seconds / hour);
        if (const std::string orphan = orphanAmong(before); !orphan.empty()) then.tell("orphan", way, orphan);
        if (!before.empty() && topScreenName() == before.back()) then.takeUpWhatIsSeen(way);
        _exit(0);
    }
    if (then.found().empty()) return {};
    // What is refused already, and what ends by itself, as a film.
    now.takeUpWhatIsSeen(" now");
    wait(2.5f);
    if (const std::string orphan = orphanAmong(before); !orphan.empty()) now.tell("orphan", " now", orphan);
    std::string lines = then.found(), known = now.found(), found;
    for (size_t at = 0; at < lines.size();) {
        const size_t end = std::min(lines.find('\n', at), lines.size());
        const std::string line = lines.substr(at, end - at);
        if (known.find(line.substr(line.rfind(": "))) == known.npos) found += line + "\n";
        at = end + 1;
    }
    return found;
}
}  // namespace play
