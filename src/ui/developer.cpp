#include "ui/developer.h"

#include <fmt/format.h>

#include "base/fileNames.h"
#include "base/loginLog.h"
#include "base/settings.h"
#include "base/text/i18n.h"
#include "base/text/util_plus.h"
#include "engine/action/action.h"
#include "engine/dev/log.h"
#include "engine/layout/layout.h"
#include "engine/loop/loop.h"
#include "engine/phone/phone.h"
#include "engine/render/render.h"
#include "engine/store/files.h"
#include "engine/store/table.h"
#include "engine/widget/widgets.h"
#include "state/city/buildLogic.h"
#include "ui/basePanel.h"
#include "ui/mainScene.h"
#include "ui/nodes/nodes.h"
#include "ui/nodes/util.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panelManager.h"
#include "ui/phone/device.h"
#include "ui/phone/native.h"
#include "ui/scenes.h"
#include "ui/timers.h"

using engine::Node, engine::Ref, engine::Value, engine::Vec2;

static constexpr Setting<engine::Value> loginView_codeUpdateCache{"Game:loginView:codeUpdateCache~table"};

bool VeskDSafeCall(const std::function<void()>& func, const std::function<void(const std::string&)>& trackback) {
    try {
        func();
        return true;
    } catch (const std::exception& fault) {
        if (trackback) trackback(fault.what());
        else serviceFunctions::exception(fault.what());
        return false;
    }
}

// --- Records

void VeskDPrint(const Value& param, std::string_view text) {
    const std::string stars(39, '*');
    const std::string shown = param.isNothing() ? "the param is nil" : fmt::format("{}", fmt::join(vardump(param), "\n"));
    engine::log(engine::LogLevel::Debug, "print", fmt::format("{}\n{}{}{}\n{}", stars, text, text.empty() ? "" : "\n", shown, stars));
}

void VeskDPrintAllBuffInfo(int64_t bid) {
    const Output output = buildLogic::getResOutputHourAddPercent(bid);
    const std::pair<const char*, double> sources[] = {{"skills", output.skill_count}, {"research", output.tech_count},
                                                      {"VIP", output.vip_count},      {"buildings", output.build_count},
                                                      {"gems", output.wargem_count},  {"events", output.activity_count}};
    std::string shares;
    for (const auto& [source, share] : sources) shares += fmt::format("{}: {:.1f} %\n", source, share * 100);
    engine::ask("alert", "show",
                {{"title", fmt::format("{}: {:.1f} %", bid, output.totaladd * 100)}, {"text", shares}, {"buttons", Value::list({"OK"})}});
}

// --- Panels

static std::vector<std::string> lastViews;  // newest first

/// Players have desktops too, so it only stands there when somebody develops.
static void showLastViews() {
    MainScene* scene = MainScene::running();
    if (!scene || !VeskDConfigGet(Config::GameDevelopMode).value_or(false)) return;
    auto* layout = scene->find<engine::Panel>("_displayStatusLayout", true);
    if (!layout) {
        layout = &scene->add(VeskDCreateColorLayer({10, 10}), 10000);
        layout->name = "_displayStatusLayout";
        layout->setBackground({128, 128, 128}, 120);
        layout->setAnchor({0, 0.5f});
        layout->setPosition({90, engine::screenSize().h - 60});
        auto& text = layout->add(engine::create<engine::Text>(), 10);
        text.name = "_displayStatus";
        text.setStyle({.size = 20, .colour = {0, 255, 255}, .align = engine::Align::Left});
        text.setAnchor({0, 0});
        text.setPosition({5, 5});
        engine::onTap(*layout, [layout](engine::Touch&) {
            layout->tag = !layout->tag;
            showLastViews();
        });
        engine::setTouch(*layout, engine::Touch::Pass);
    }
    std::string shown = lastViews.front();
    for (size_t i = 1; layout->tag && i < lastViews.size(); ++i) shown += "\n" + lastViews[i];
    auto* text = layout->find<engine::Text>("_displayStatus");
    text->setText(shown);
    layout->setSize({text->drawnSize().w + 10, text->drawnSize().h + 10});
}

void VeskDShowCurrentViewName(std::string_view viewName, bool isOpen, std::string_view name) {
    constexpr size_t most = 5;
    const std::string what = isOpen ? " open" : " close";
    const bool isNamed = viewName == "basePanel" && !name.empty();
    lastViews.insert(lastViews.begin(), "[" + std::string(viewName) + (isNamed ? "-" + std::string(name) : "") + "]" + what);
    lastViews.resize(std::min(lastViews.size(), most));
    VeskDFabricLog("[" + std::string(viewName) + "]" + what);
    showLastViews();
}

std::string VeskDGetPanelStackStr() {
    std::string views;
    if (const baseView* view = VeskDCurrentSceneShowView()) views = view->className();
    for (const auto& panel : VeskDPanelManager()) views += (views.empty() ? "" : "/") + std::string(panel->className());
    return views.empty() ? "empty" : views;
}

// --- Meshes, boxes, curves

std::string VeskDGetMeshBounds() {
    std::string all;
    for (const std::string& path : engine::resourceFiles("shaders", "eshData.json")) {
        const auto mesh = Value::parse(engine::readFile(path).value_or(""));
        const auto& numbers = mesh ? (*mesh)["vertices"].items() : Value::List();
        Vec2 low(1e9f), high(-1e9f);
        for (size_t i = 0; i + 1 < numbers.size(); i += 2) {
            const Vec2 at(numbers[i].number().value_or(0), numbers[i + 1].number().value_or(0));
            low = glm::min(low, at), high = glm::max(high, at);
        }
        if (numbers.empty()) continue;
        const auto line = [](const char* name, Vec2 at) { return fmt::format("{}={{{:f},{:f}}},\n", name, at.x, at.y); };
        const std::string bounds = "bounds={\n" + line("maxPos", high) + line("minPos", low) + line("center", (low + high) / 2.f) +
                                   line("size", high - low) + "},\n";
        const std::string name(VeskDGetFileName(path).value_or(path));
        engine::writeFile("meshData/" + std::string(VeskDStripExtension(name)), bounds);
        all += name + "\n" + bounds;
    }
    return all;
}

static void outline(engine::Shapes& shapes, const std::vector<Vec2>& points, engine::Colour colour) {
    for (size_t i = 1; i < points.size(); ++i) shapes.line(points[i - 1], points[i], 1, colour);
}

void VeskDrawBoundingBox(Node& target, engine::Colour color) {
    const engine::Rect box = util::calMaxBox(target);
    outline(target.add(engine::create<engine::Shapes>(), 1000), {{0, 0}, {box.w, 0}, {box.w, box.h}, {0, box.h}, {0, 0}}, color);
}

namespace {
class BezierTest : public Node {
public:
    BezierTest(std::string_view picture, Vec2 from, std::optional<Vec2> to, float seconds)
        : seconds_(seconds), curve_(add(engine::create<engine::Shapes>())), runner_(add(engine::create<engine::Sprite>(picture), 1)) {
        for (int i = 0; i < 4; ++i) {
            points_[i] = &add(
                VeskDCreateButton("btn_blue", {.name = std::to_string(i + 1), .movable = true, .listener = [this](Node&) { tell(); }}), 2);
            points_[i]->setPosition(i == 0 ? from : i == 3 && to ? *to : Vec2(5.f * float(i + 1)));
        }
        wake();
    }

private:
    bool tick(float) override {
        const std::array<Vec2, 4> now{points_[0]->position(), points_[1]->position(), points_[2]->position(), points_[3]->position()};
        if (now != drawn_) drawCurve(now);
        return true;
    }
    void drawCurve(const std::array<Vec2, 4>& p) {
        drawn_ = p;
        std::vector<Vec2> way;
        for (int i = 0; i <= 100; ++i) {
            const float t = float(i) / 100, r = 1 - t;
            way.push_back(r * r * r * p[0] + 3 * r * r * t * p[1] + 3 * r * t * t * p[2] + t * t * t * p[3]);
        }
        curve_.clear();
        outline(curve_, way, {255, 255, 255});
        runner_.stopActions();
        runner_.run(
            engine::forever(engine::sequence({engine::place(p[0]), engine::bezierTo(seconds_, p[1], p[2], p[3]), engine::delay(1)})));
    }
    void tell() const {
        for (const Node* point : points_)
            engine::log(engine::LogLevel::Info, "curve", fmt::format("{}, {}", point->position().x, point->position().y));
    }
    float seconds_;
    engine::Shapes& curve_;
    Node& runner_;
    std::array<Node*, 4> points_{};
    std::array<Vec2, 4> drawn_{};
};
}  // namespace

Ref<Node> VeskDBezierTest(std::string_view picture, Vec2 starPos, std::optional<Vec2> endPos, float delay) {
    return engine::create<BezierTest>(picture, starPos, endPos, delay);
}

// --- The map's projection

Vec2 uvToWp(Vec2 uv, Vec2 wpCenter, Vec2 scale) {
    constexpr float side = 1024;
    const engine::Size screen = engine::screenSize();
    const float width = screen.w + screen.h / 2, aside = (screen.w - width) / 2 / width;
    return wpCenter + Vec2(uv.x + aside, 1 - uv.y) * side * scale;
}

Vec2 testTile(Vec2 wp) {
    constexpr float tiles = 1201, tileWidth = 256, tileHeight = 128;
    const float across = wp.x / tileWidth - tiles / 2, down = tiles - wp.y / tileHeight;
    return {down + across, down - across};
}

std::string testUVSample(Vec2 cp, Vec2 scale) {
    std::string all;
    for (const Vec2 uv : {Vec2(0), Vec2(1), Vec2(0.5f)}) {
        const Vec2 at = uvToWp(uv, cp, scale), tile = testTile(at);
        all += fmt::format("{}, {}: world {:.1f}, {:.1f}, tile {:.1f}, {:.1f}\n", uv.x, uv.y, at.x, at.y, tile.x, tile.y);
    }
    return all;
}

// --- What was fetched beside the installed client

void VeskDFixUpdateData() {
    for (const char* folder : {"updatePackage", "updatePre"}) engine::removeFiles(folder);
    callNative({"abort", Gives::Nothing, "updateModule"});
    VeskDDelayCallOnce(
        engine::ownerKey("updates"), "VeskDFixUpdateData",
        [] {
            engine::forgetLayouts();
            engine::reloadTables();
            reloadTexts();
        },
        1);
}

void VeskDClearUpdatePacker() {
    for (const char* folder : {"updatePackage", "updatePre", "updatePersion", "updateTest", "updatePackage_updating", "updatePre_updating"})
        engine::removeFiles(folder);
    VeskDConfigSet(loginView_codeUpdateCache, Value{});
    VeskDShowMsgTip("清空旧版内更成功，3秒后退出游戏！");  // the old updates are gone, the game ends in 3 seconds
    VeskDDelayCallOnce(
        engine::ownerKey("updates"), "VeskDClearUpdatePacker", [] { engine::quit(); }, 3);
}
