#include "engine/render/fading.h"

#include "engine/action/action.h"
#include "engine/render/render.h"
#include "engine/render/target.h"
#include "engine/time/clock.h"

namespace engine {
static constexpr float fadeSeconds = 0.15f;

static bool isWatched() {
    constexpr uint64_t rarely = 12;  // steps between two frames of a scene that stands still
    return lastFrame().step > 0 && stepCount() - lastFrame().step <= rarely;
}

namespace {
/// The picture that fades, one for all: to touch so much memory for the first time takes longer than to fill it.
struct ReadyLook {
    std::shared_ptr<Layer> pixels = std::make_shared<Layer>();
    WeakRef<Capture> shown;
};
}  // namespace
static ReadyLook& ready() {
    static ReadyLook& only = *new ReadyLook;
    return only;
}

void readyFading() {
    const PixelRect screen = frameTarget().area;
    if (!ready().shown.get()) ready().pixels->resize(screen.w, screen.h);
}

static Ref<Capture> takeLook() {
    if (ready().shown.get()) return create<Capture>();
    const auto look = create<Capture>(ready().pixels);
    ready().shown = look;
    return look;
}

static void letFade(Capture& look, const Node& parent) {
    look.setAnchor({0, 0});
    look.setPosition(parent.toLocal({0, 0}));
    look.setScale(parent.toLocal({1, 0}).x - parent.toLocal({0, 0}).x);  // as where one has come nearer
    look.setOpacity(255);
    look.stopActions();
    look.run(sequence({fadeTo(fadeSeconds, 0), removeSelf()}));
}

void fadeOut(Node& leaving, bool coversScreen) {
    if (!isWatched() || !leaving.visibleInScene() || !leaving.parent()) return;
    if (coversScreen) return fadeOver(leaving);
    const auto look = takeLook();
    look->draw(leaving);
    letFade(*look, *leaving.parent());
    leaving.parent()->addAbove(leaving, look);  // and below a question that has closed it
}

void fadeIn(Node& shown) {
    if (!isWatched()) return;
    shown.setOpacity(0);
    shown.run(fadeTo(fadeSeconds, 255));
}

void fadeOver(Node& covering) {
    if (!isWatched() || !covering.parent()) return;
    const Ref<Capture> fading = ready().shown.get(), look = fading ? fading : takeLook();  // the last frame shows it too
    look->takeLastFrame();
    letFade(*look, *covering.parent());
    covering.parent()->add(look, covering.z());
}
}  // namespace engine
