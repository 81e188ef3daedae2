#include "ui/nodes/shakeOffsetModule.h"

#include "engine/input/touch.h"
#include "engine/time/clock.h"
#include "ui/mainScene.h"

namespace {
constexpr const char* layerName = "Panel_Global_physicsShackNode";
constexpr float everyStep = 1.f / 60;

struct Handler {
    std::string name;
    engine::Fn<engine::Vec3> fn;
};
std::vector<Handler> callBackList;
float interval = everyStep;

engine::Node& host() {
    engine::Node* layer = MainScene::panelLayer();
    return layer ? *layer : engine::scene();
}

void stop() {
    if (const engine::Node* layer = shakeOffsetModule::getShackPanel()) engine::onTilt(layer->id(), nullptr);
}

void run() {
    engine::Node* layer = shakeOffsetModule::getShackPanel();
    if (!layer) {
        layer = &host().add(engine::create<engine::Node>());
        layer->name = layerName;
    }
    interval = everyStep;
    engine::onTilt(layer->id(), [waited = 0.f](engine::Vec3 pull) mutable {
        waited += everyStep;
        if (waited < interval - everyStep / 2) return;
        waited = 0;
        if (callBackList.empty()) return stop();
        for (const Handler& each : std::vector(callBackList))
            if (std::ranges::count(callBackList, each.name, &Handler::name)) each.fn(pull * 1000.f);  // unless an earlier one removed it
    });
}
}  // namespace

engine::Node* shakeOffsetModule::getShackPanel() { return host().find(layerName, true); }

void shakeOffsetModule::addHandl(engine::Fn<engine::Vec3> fn, std::string_view name) {
    std::erase_if(callBackList, [&](const Handler& each) { return each.name == name; });
    callBackList.push_back({std::string(name), std::move(fn)});
    run();
}
void shakeOffsetModule::delHandl(std::string_view name) {
    std::erase_if(callBackList, [&](const Handler& each) { return each.name == name; });
    if (callBackList.empty()) stop();
}
void shakeOffsetModule::clean() { callBackList.clear(); }
void shakeOffsetModule::setAccelerometerInterval(float seconds) { interval = seconds; }
