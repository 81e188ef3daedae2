#include "screens/alliance/allianceFlag.h"

#include "engine/layout/layout.h"
#include "engine/widget/widgets.h"
#include "state/alliance/allianceMgr.h"
#include "ui/baseView.h"
#include "ui/nodes/ornaments.h"

namespace {
constexpr float drawnFlagSize = 80, usualFlagSize = 120;

float flagSizeIn(const engine::Node& holder) { return holder.size().h > 0 ? std::min(holder.size().w, holder.size().h) : usualFlagSize; }
}  // namespace

engine::Node& allianceDesRead::getFlagWithParticle(int64_t flag, engine::Node& node) {
    node.removeChildren();
    const engine::Ref<engine::Node> drawing = VeskDGetAllianceFlagByFid(flag);
    drawing->add(engine::loadLayout("allianceFlagSparks"));
    drawing->setScale(flagSizeIn(node) / drawnFlagSize);
    drawing->setPosition({node.size().w / 2, node.size().h / 2});
    node.add(drawing);
    return *drawing;
}

void allianceDesRead::standOnTower(engine::Node& flag, engine::Image& tower, engine::Vec2 foot, float height) {
    constexpr float roof = 62, flagSize = 69,
                    mast = 0.385f;  // the tower's in its picture; how far the mast stands beside the flag's middle
    constexpr engine::Size drawn{100, 80};
    const float scale = height / (roof + flagSize), size = flagSize * scale, aside = mast * size / 2;
    tower.setFrame("map_flagTower");
    tower.setSize({drawn.w * scale, drawn.h * scale});  // painted as large as it shows
    tower.setScale(1);
    tower.setPosition({foot.x - aside, foot.y + tower.anchor().y * tower.size().h});
    flag.setScale(size / flagSizeIn(flag));
    flag.setPosition({foot.x + aside, foot.y + roof * scale + size / 2});
}

void allianceDesRead::showPyramidPlayoffsTop3(int64_t aid, baseView& view) {
    engine::Node* holder = view.node().find("Node_flag");
    const int place = VeskDGetCtrl<allianceMgr>().getAlliance(aid).value_or(Alliance()).playoffPlace;
    if (!holder || place == 0) return;
    const auto medal = engine::create<engine::Image>();
    const float size = flagSizeIn(*holder);
    medal->name = "Image_playoffs";
    medal->setFrame("icon_ranking_" + std::to_string(place));
    medal->setSize({size * 0.4f, size * 0.4f});
    medal->setPosition({holder->size().w / 2 + size * 0.25f, holder->size().h / 2 - size * 0.35f});
    holder->add(medal);
}
