#include "app/game/mainCity/cityGround.h"

#include "app/game/mainCity/mainCityDefine.h"
#include "engine/widget/widgets.h"

cityGround::cityGround() {
    auto& land = add(engine::create<engine::Panel>());
    land.setSize({mainCityDefine::groundWidth, mainCityDefine::groundHeight});
    land.setGradient(engine::Colour::hex(0xf0b47c), engine::Colour::hex(0xc9806a), 255);
}
