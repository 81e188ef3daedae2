#pragma once
#include <string_view>

#include "engine/object/fn.h"
#include "engine/object/types.h"

namespace engine {
class Node;
}

/// The one owner of the phone's sensor for how it is held: on as long as somebody listens. Samples come through a layer of the running
/// scene, and stop with it.
namespace shakeOffsetModule {
/// Gets thousandths of the earth's pull. One for each name.
void addHandl(engine::Fn<engine::Vec3> fn, std::string_view name);
void delHandl(std::string_view name);
void clean();
/// Between two samples; a sixtieth again as soon as somebody else listens.
void setAccelerometerInterval(float seconds);
/// Null before the first one listens in this scene.
engine::Node* getShackPanel();
}  // namespace shakeOffsetModule
