#pragma once
#include "engine/widget/widgets.h"

class baseView;

namespace allianceDesRead {
/// Draws the waving flag with its sparks into the middle of a node, in place of what is there: as large as the node, or 120 points
/// in one without a size. Gives the drawing.
engine::Node& getFlagWithParticle(int64_t flag, engine::Node& node);
/// Plants the flag in that node on its tower, as on the map: so high together, and standing there.
void standOnTower(engine::Node& flag, engine::Image& tower, engine::Vec2 foot, float height);
/// Pins a medal to the view's "Node_flag" if that alliance was among the first three of the league's playoffs.
void showPyramidPlayoffsTop3(int64_t aid, baseView& view);
}  // namespace allianceDesRead
