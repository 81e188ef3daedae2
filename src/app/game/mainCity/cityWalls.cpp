#include "app/constdef/buildDef.h"
#include "app/constdef/factionDef.h"
#include "app/common/playerFacts.h"
#include "app/game/cityBuild/cityBuildWallDef.h"
#include "app/game/mainCity/cityParts.h"
#include "app/game/mainCity/mainCityDefine.h"
#include "app/game/mainCity/mainCityView.h"
#include "app/records/mainCity.h"
#include "state/city/cityCtrl.h"

using engine::Vec2;

/// The wall around the inner city, in the look of its level. Its pieces stand among the buildings, which hide them and are hidden.
class cityWalls : public baseView {
public:
    explicit cityWalls(mainCityView& city) : baseView(engine::Ref<engine::Node>(engine::create<engine::Node>())), city_(city) {}
    void onMessageListener() override {
        VeskDAddMessage<MESSAGE_MAINCITYVIEW_UPDATE_WALL_VIEW>(this, [this](auto&) { show(); });
    }
    void onEnterOther() override { show(); }

private:
    void show();
    void piece(std::string_view kind, Vec2 at);

    mainCityView& city_;
    int model_ = 0;
    std::vector<engine::Ref<engine::Node>> pieces_;
};
REGISTER_CITY_PART(cityWalls)

/// The gate's own picture reaches from turret to turret; from there the wall runs around the city, with a tower at each joint.
void cityWalls::show() {
    const int lv = VeskDGetCtrl<cityCtrl>().getBuildMaxLv(BUILDID::WALLS).lv;
    const bool byzantine = VeskDGetFactionType() == FACTION_TYPE::FACTION_BYZANTINE;
    const int model = cityBuildViewDef::getViewModelByLv(lv, byzantine ? cityBuildViewDef::tblViewBZTModelWall : cityBuildViewDef::tblViewModelWall);
    if (std::exchange(model_, model) == model) return;
    for (const auto& old : std::exchange(pieces_, {})) old->remove();

    struct Stretch { std::string_view kind; int count; Vec2 step; };
    static constexpr Stretch stretches[] = {{"long", 2, {270, 135}}, {"", 3, {-300, 150}}, {"turned", 3, {-305, -152.5f}}, {"", 3, {300, -150}}, {"short", 1, {90, 45}}};
    const auto turret = [model](std::string_view side) { return cityBuildWallDef::onGround(cityBuildWallDef::getJiantaBasePos(std::min(model, 5), side)); };
    Vec2 at = turret("right");
    for (const auto& [kind, count, step] : stretches)
        for (int i = 0; i < count; ++i) {
            piece(kind, at + step / 2.f);
            at += step;
            if (kind != "short") piece("tower", at);
        }
}

void cityWalls::piece(std::string_view kind, Vec2 at) {
    const std::string frame = "chengqiang_" + std::string(kind) + (kind.empty() ? "lv" : "_lv") + std::to_string(model_) + ".png";
    auto sprite = engine::create<engine::Sprite>(frame);
    sprite->setAnchor({0.5f, kind == "tower" ? 0.2f : 0.4f});  // where it touches the ground
    sprite->setPosition(at);
    city_.buildings->add(sprite, mainCityDefine::depthAt(at.y) + (kind == "tower" ? 1 : 0));
    pieces_.push_back(sprite);
}
