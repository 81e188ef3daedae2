#include "app/play.h"

#include <cstdio>
#include <glm/geometric.hpp>
#include <sstream>

#include "app/common/helpers/login.h"
#include "app/common/helpers/panelManager.h"
#include "app/common/helpers/panels.h"
#include "app/game/basePanel.h"
#include "app/MyApp.h"
#include "app/records/mainCity.h"
#include "engine/input/keyboard.h"
#include "engine/input/touch.h"
#include "engine/render/render.h"
#include "engine/text/language.h"
#include "engine/text/text.h"
#include "state/army/troopIds.h"
#include "state/items/possessions.h"

using engine::Node;
using engine::Vec2;

namespace play {
namespace {
constexpr float patience = 2;

Vec2 middleOf(const Node& node) { return node.toWorld({node.size().w / 2, node.size().h / 2}); }

bool isOnScreen(Vec2 at) { return engine::Rect{0, 0, engine::screenSize().w, engine::screenSize().h}.contains(at); }

bool isCalled(const Node& node, std::string_view name) {
    if (node.name == name) return true;
    for (const engine::Behaviour* behaviour : node.behaviours())
        if (const auto* view = dynamic_cast<const baseView*>(behaviour); view && view->className() == name) return true;
    return false;
}

/// In the order in which they are drawn, visible ones only if there are any.
void collect(Node& node, std::string_view name, std::vector<Node*>& found) {
    for (const engine::Ref<Node>& each : node.children()) {
        if (isCalled(*each, name)) found.push_back(each.get());
        collect(*each, name, found);
    }
}

Node* findIn(Node& root, std::string_view name) {
    size_t wanted = 1;
    if (const size_t mark = name.rfind('#'); mark != std::string_view::npos && mark + 1 < name.size()) {
        wanted = size_t(std::max(1, std::atoi(std::string(name.substr(mark + 1)).c_str())));
        name = name.substr(0, mark);
    }
    std::vector<Node*> found;
    collect(root, name, found);
    std::stable_partition(found.begin(), found.end(), [](const Node* node) { return node->visibleInScene(); });
    return found.size() < wanted ? nullptr : found[wanted - 1];
}

/// The topmost panel first: two of one class may stand above each other.
Node* panelCalled(std::string_view name) {
    const auto panels = VeskDPanelManager();
    for (auto panel = panels.rbegin(); panel != panels.rend(); ++panel)
        if ((*panel)->className() == name || (*panel)->node().name == name) return &(*panel)->node();
    return nullptr;
}

Answer error(std::string text) { return {false, std::move(text)}; }

using Found = std::variant<Node*, Answer>;

/// The node, once it rests and can be touched.
Found touchable(std::string_view path) {
    std::optional<Vec2> before;
    for (float waited = 0; waited < patience; waited += engine::stepSeconds) {
        Node* node = find(path);
        const std::optional<Vec2> at = node ? std::optional(middleOf(*node)) : std::nullopt;
        if (at && before && glm::distance(*at, *before) < 0.01f && canBeTouched(*node)) return node;
        before = at;
        engine::step();
    }
    const Node* node = find(path);
    if (!node) return error("nothing is called " + std::string(path));
    if (!node->visibleInScene()) return error(std::string(path) + " is hidden");
    const Vec2 at = middleOf(*node);
    if (!isOnScreen(at)) return error(std::string(path) + " is off the screen");
    const auto hit = engine::input::nodesAt(at);
    if (engine::touchMode(*node) == engine::Touch::Off) return error(std::string(path) + " takes no touch");
    const Node* above = hit.empty() ? nullptr : hit.front();
    std::string where;
    for (; above; above = above->parent())
        if (!above->name.empty()) where += (where.empty() ? " by " : " in ") + above->name;
    return error(std::string(path) + " is covered" + where);
}

std::string place(const Node& node) {
    const Vec2 at = middleOf(node);
    return std::to_string(std::lround(at.x)) + " " + std::to_string(std::lround(at.y));
}

/// Those that can be read: on the screen, and in their lists' windows.
void collectTexts(const Node& node, std::string& lines) {
    if (!node.visible()) return;
    const auto seen = [](const Node& text) {
        const Vec2 at = middleOf(text);
        for (const Node* around = text.parent(); around; around = around->parent())
            if (!around->admits(at)) return false;
        return isOnScreen(at);
    };
    if (const auto* text = dynamic_cast<const engine::Text*>(&node); text && !text->text().empty() && seen(node)) {
        const Node* named = text;
        while (named->name.empty() && named->parent()) named = named->parent();
        lines += (lines.empty() ? "" : " | ") + named->name + " " + place(node) + ": " + text->text();
    }
    for (const engine::Ref<Node>& each : node.children()) collectTexts(*each, lines);
}

std::string textOf(const Node& node) {
    std::string lines;
    if (const auto* text = dynamic_cast<const engine::Text*>(&node)) return text->text();
    for (const engine::Ref<Node>& each : node.children())
        if (const std::string inner = textOf(*each); !inner.empty()) lines += (lines.empty() ? "" : " ") + inner;
    return lines;
}

/// What follows the command's name.
class Words {
public:
    explicit Words(std::string_view line) : in_(std::string(line)) {}
    std::string word() {
        std::string word;
        in_ >> word;
        return word;
    }
    std::optional<double> number() {
        double value = 0;
        const auto before = in_.tellg();
        if (in_ >> value) return value;
        in_.clear();
        in_.seekg(before);
        return {};
    }
    std::string rest() {
        std::string rest;
        std::getline(in_ >> std::ws, rest);
        return rest;
    }
    bool isEmpty() { return (in_ >> std::ws).eof(); }

private:
    std::istringstream in_;
};

Answer tapAt(Vec2 at) {
    if (!isOnScreen(at)) return error("that is off the screen");
    engine::input::press(at);
    engine::step();
    engine::step();
    engine::input::lift(at);
    engine::step();
    return {};
}

Answer noSuchItem(double id) { return error("no item or resource has the number " + std::to_string(int64_t(id))); }

const Answer misused{false, ""};  // command() then says how it is used

struct Command {
    const char* takes;
    Answer (*run)(Words& words);
};
std::string usageOf(std::string_view name, const Command& command) {
    return std::string(name) + (*command.takes ? " " : "") + command.takes;
}

const std::map<std::string_view, Command>& commands() {
    static const std::map<std::string_view, Command> all = {
        {"tap",
         {"NAME or X Y",
          [](Words& words) {
              const std::string target = words.rest();
              Words place(target);
              const auto x = place.number(), y = place.number();
              return x && y ? tapAt({*x, *y}) : tap(target);
          }}},
        {"drag",
         {"X1 Y1 X2 Y2 [SECONDS]",
          [](Words& words) {
              const auto x1 = words.number(), y1 = words.number(), x2 = words.number(), y2 = words.number();
              if (!x1 || !y1 || !x2 || !y2) return misused;
              if (!isOnScreen({*x1, *y1})) return error("that begins off the screen");
              return drag({*x1, *y1}, {*x2, *y2}, float(words.number().value_or(0.3)));
          }}},
        {"hold",
         {"NAME SECONDS",
          [](Words& words) {
              const std::string path = words.word();
              const auto seconds = words.number();
              return seconds ? hold(path, float(*seconds)) : misused;
          }}},
        {"type",
         {"TEXT",
          [](Words& words) {
              if (!engine::input::takesTyping()) return error("no text entry is open");
              engine::input::type(words.rest());
              engine::step();
              return Answer();
          }}},
        {"back",
         {"",
          [](Words&) {
              engine::input::back();
              engine::step();
              return Answer();
          }}},
        {"wait",
         {"SECONDS",
          [](Words& words) {
              const auto seconds = words.number();
              if (!seconds) return misused;
              wait(float(*seconds));
              return Answer();
          }}},
        {"clock",
         {"SECONDS",
          [](Words& words) {
              const auto seconds = words.number();
              if (!seconds) return misused;
              Realm::running().moveClock(int64_t(*seconds));
              engine::step();
              return Answer();
          }}},
        {"open",
         {"PANEL [JSON]",
          [](Words& words) {
              const std::string name = words.word(), record = words.rest();
              const auto value = engine::Value::parse(record.empty() ? "null" : record);
              if (!value) return error("no JSON at " + engine::Value::faultOf(record));
              const auto view = VeskDOpenPanel(name, *value);
              engine::step();
              return view ? Answer() : error("no screen is called " + name);
          }}},
        {"panels",
         {"",
          [](Words&) {
              std::string names;
              for (const auto& panel : VeskDPanelManager()) names += (names.empty() ? "" : " ") + std::string(panel->className());
              return Answer{true, names};
          }}},
        {"texts",
         {"",
          [](Words&) {
              std::string lines;
              collectTexts(engine::scene(), lines);
              return Answer{true, lines};
          }}},
        {"text",
         {"NAME",
          [](Words& words) {
              const std::string path = words.rest();
              const Node* node = find(path);
              return node ? Answer{true, textOf(*node)} : error("nothing is called " + path);
          }}},
        {"find",
         {"NAME",
          [](Words& words) {
              const std::string path = words.rest();
              const Node* node = find(path);
              if (!node) return error("nothing is called " + path);
              return Answer{true, "at " + place(*node) + " size " + std::to_string(std::lround(node->size().w)) + " " +
                                      std::to_string(std::lround(node->size().h)) + (node->visibleInScene() ? " visible" : " hidden") +
                                      (canBeTouched(*node) ? " touchable" : " untouchable")};
          }}},
        {"give",
         {"ITEM COUNT",
          [](Words& words) {
              const auto id = words.number(), count = words.number();
              if (!id || !count) return misused;
              if (!serviceFunctions::getIDType(int64_t(*id))) return noSuchItem(*id);
              Realm::running().request("give", {}, [=](Realm& realm) -> ErrCode {
                  gain(realm, realm.uid(), {{int64_t(*id), int64_t(*count)}});
                  return 0;
              });
              engine::step();
              return Answer();
          }}},
        {"have",
         {"ID",
          [](Words& words) {
              const auto id = words.number();
              if (!id) return misused;
              if (!serviceFunctions::getIDType(int64_t(*id))) return noSuchItem(*id);
              return Answer{true, std::to_string(ownCount(int64_t(*id)))};
          }}},
        {"login",
         {"[ACCOUNT]",
          [](Words& words) {  // none: the same player again
              const std::string account = words.rest();
              MyApp::login(account.empty() ? std::string(MyApp::account()) : account);
              return Answer();
          }}},
        {"post",
         {"MESSAGE",
          [](Words& words) {
              const std::string message = words.word();
              messageBus::post(message);
              engine::step();
              return messageBus::getMessageByDefine(message) ? Answer() : error("no message is called " + message);
          }}},
        {"look",
         {"X Y [ZOOM]",
          [](Words& words) {  // at a point of the city
              const auto x = words.number(), y = words.number();
              if (!x || !y) return misused;
              const auto zoom = words.number();
              VeskDSendMessage(MESSAGE_MAINCITYVIEW_MOVE_CAMERA_TO{.targetPos = {float(*x), float(*y)},
                                                                   .zoomScale = zoom ? std::optional(float(*zoom)) : std::nullopt});
              engine::step();
              return Answer();
          }}},
        {"logout",
         {"",
          [](Words&) {
              VeskDShowLoginView();
              return Answer();
          }}},
        {"draw",
         {"",
          [](Words&) {
              engine::drawFrame();
              return Answer();
          }}},
        {"screenshot",
         {"FILE",
          [](Words& words) {
              const std::string file = words.rest();
              return takePicture(file) ? Answer() : error("not written: " + file);
          }}},
        {"quit",
         {"",
          [](Words&) {
              engine::quit();
              return Answer();
          }}},
        {"help",
         {"",
          [](Words&) {
              std::string names;
              for (const auto& [name, command] : commands()) names += (names.empty() ? "" : " | ") + usageOf(name, command);
              return Answer{true, names};
          }}},
    };
    return all;
}
}  // namespace

Node* find(std::string_view path) {
    Node* node = &engine::scene();
    while (node) {
        const size_t end = std::min(path.find('/'), path.size());
        Node* panel = node == &engine::scene() && end < path.size() ? panelCalled(path.substr(0, end)) : nullptr;
        node = panel ? panel : findIn(*node, path.substr(0, end));
        if (end == path.size()) break;
        path.remove_prefix(end + 1);
    }
    return node;
}

bool canBeTouched(const Node& node) {
    if (!node.visibleInScene()) return false;
    for (const Node* hit : engine::input::nodesAt(middleOf(node)))
        for (const Node* each = hit; each; each = each->parent())
            if (each == &node) return true;
    return false;
}

Answer tap(std::string_view path) {
    const auto found = touchable(path);
    if (const Answer* fault = std::get_if<Answer>(&found)) return *fault;
    return tapAt(middleOf(*std::get<Node*>(found)));
}

Answer hold(std::string_view path, float seconds) {
    const auto found = touchable(path);
    if (const Answer* fault = std::get_if<Answer>(&found)) return *fault;
    const Vec2 at = middleOf(*std::get<Node*>(found));
    engine::input::press(at);
    wait(seconds);
    engine::input::lift(at);
    engine::step();
    return {};
}

Answer dragAlong(std::string_view path, float share) {
    const auto found = touchable(path);
    if (const Answer* fault = std::get_if<Answer>(&found)) return *fault;
    const Node& node = *std::get<Node*>(found);
    const engine::Size size = node.size();
    const auto at = [&](float part) {
        if (size.h > size.w) return node.toWorld({size.w / 2, size.h * (1 - part)});
        return node.toWorld({size.w * (engine::readsRightToLeft() ? 1 - part : part), size.h / 2});
    };
    return drag(at(0.5f), at(share));
}

Answer drag(Vec2 from, Vec2 to, float seconds) {
    const int moves = std::max(2, int(std::lround(seconds / engine::stepSeconds)));
    engine::input::press(from);
    engine::step();
    for (int i = 1; i <= moves; ++i) {
        engine::input::move(from + (to - from) * (float(i) / float(moves)));
        engine::step();
    }
    engine::input::lift(to);
    engine::step();
    return {};
}

void wait(float seconds) {
    for (int left = int(std::lround(seconds / engine::stepSeconds)); left > 0; --left) engine::step();
}

bool takePicture(const std::string& file) {
    engine::drawFrame();  // asks for what is painted in the background
    engine::finishBackground();
    engine::step();
    engine::drawFrame();
    return engine::saveScreenshot(file);
}

Answer command(std::string_view line) {
    Words words(line);
    const std::string name = words.word();
    const auto found = commands().find(name);
    if (found == commands().end()) return error("no command is called " + name + "; see help");
    const bool bare = *found->second.takes && *found->second.takes != '[' && words.isEmpty();
    Answer answer = bare ? misused : found->second.run(words);
    if (!answer.ok && answer.text.empty()) answer.text = usageOf(name, found->second);
    return answer;
}

bool script(std::string_view text) {
    while (!text.empty()) {
        const size_t end = std::min(text.find('\n'), text.size());
        std::string_view line = text.substr(0, end);
        text.remove_prefix(std::min(end + 1, text.size()));
        if (line.ends_with('\r')) line.remove_suffix(1);
        if (line.find_first_not_of(" \t\r") == std::string_view::npos || line.starts_with('#')) continue;
        Answer answer = command(line);
        std::ranges::replace(answer.text, '\n', ' ');  // one line each
        std::printf("%s%s%s\n", answer.ok ? "ok" : "error", answer.text.empty() ? "" : " ", answer.text.c_str());
        std::fflush(stdout);
        if (!answer.ok) return false;
        if (line.starts_with("quit")) break;
    }
    return true;
}
}  // namespace play
