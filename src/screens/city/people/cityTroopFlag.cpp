#include "base/constants/cityBuildConstDef.h"
#include "engine/input/touch.h"
#include "engine/texture/texture.h"
#include "screens/city/cityParts.h"
#include "screens/city/mainCityDefine.h"
#include "screens/city/mainCityView.h"
#include "ui/nodes/util.h"
#include "ui/panels/panels.h"
#include "ui/sound.h"

/// The army's flag before the gate. It is no building: a tap shows the troops.
class cityTroopFlag : public baseView {
public:
    explicit cityTroopFlag(mainCityView& city) : baseView(engine::Ref<engine::Node>(engine::create<engine::Node>())) {
        const std::string frame = "city_troopFlag.png";
        const engine::Vec2 foot = city.footOf(cityBuildConstDef::buildIndexDef::index_TroopFlag);
        auto& flag = city.buildings->add(engine::create<engine::Sprite>(frame), mainCityDefine::depthAt(foot.y));
        flag.name = "troopFlag";
        flag.setAnchor(engine::frameFoot(frame));
        flag.setPosition(foot);
        engine::onTouch(flag, [&flag](engine::Touch& touch, engine::Phase phase) {  // beside it one touches the tower behind
            return phase != engine::Phase::Began || util::hitAlphaTest(flag, touch.point);
        });
        engine::onTap(flag, [&city](engine::Touch&) {
            VeskDPlaySound();
            city.hideTip();
            VeskDOpenPanel("troopFlagView");
        });
    }
};
REGISTER_CITY_PART(cityTroopFlag)
