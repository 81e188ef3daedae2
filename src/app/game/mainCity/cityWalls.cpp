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
    void wall(Vec2 from, Vec2 to, engine::Colour light);
    void tower(Vec2 at, float scale = 1);
    void piece(engine::Ref<engine::Sprite> sprite, Vec2 at);

    mainCityView& city_;
    int model_ = 0;
    std::vector<engine::Ref<engine::Node>> pieces_;
};
REGISTER_CITY_PART(cityWalls)

namespace {
constexpr float pieceWidth = 115;
constexpr Vec2 left{468, 1240}, back{1396, 1704}, right{2290, 1248};
// Light comes from the left: walls that look there are the brightest.
constexpr engine::Colour lit{255, 255, 255}, shaded{214, 188, 218}, far{232, 206, 214};
}  // namespace

void cityWalls::show() {
    const int lv = VeskDGetCtrl<cityCtrl>().getBuildMaxLv(BUILDID::WALLS).lv;
    const bool byzantine = VeskDGetFactionType() == FACTION_TYPE::FACTION_BYZANTINE;
    const int model = cityBuildViewDef::getViewModelByLv(lv, byzantine ? cityBuildViewDef::tblViewBZTModelWall : cityBuildViewDef::tblViewModelWall);
    if (std::exchange(model_, model) == model) return;
    for (const auto& old : std::exchange(pieces_, {})) old->remove();
    // The front wall runs through its segments as far as the corners.
    const auto along = [model](int index) { return cityBuildWallDef::onGround(*cityBuildWallDef::getChengqiangPos(std::min(model, 5), index)) - Vec2(0, 48); };
    const Vec2 first = along(4), last = along(1);
    const auto at = [&](float x) { return Vec2(x, first.y + (x - first.x) * (last.y - first.y) / (last.x - first.x)); };
    const Vec2 front = at(1372);
    wall(left, back, far);
    wall(back, right, far);
    wall(left, front, lit);
    wall(front, right, shaded);
    for (const Vec2 corner : {left, back, right, front}) tower(corner, 1.15f);
    for (const auto& [from, to] : {std::pair(left, back), std::pair(back, right), std::pair(left, front)})
        for (const float part : {1 / 3.f, 2 / 3.f}) tower(from + (to - from) * part);
}

void cityWalls::wall(Vec2 from, Vec2 to, engine::Colour light) {
    const Vec2 way = to - from;
    const int count = int(std::lround(std::abs(way.x) / pieceWidth));
    const Vec2 step = way / float(count);
    for (int i = 0; i < count; ++i) {
        auto sprite = engine::create<engine::Sprite>("chengqiang_lv" + std::to_string(model_) + ".png");
        sprite->setAnchor({0.5f, 0});
        sprite->setScale({(std::abs(step.x) + 1) / sprite->size().w, 1});
        sprite->setSkew({0, std::atan(way.y / way.x) * 57.2958f});
        sprite->setColour(light);
        piece(sprite, from + step * (float(i) + 0.5f));
    }
}

void cityWalls::tower(Vec2 at, float scale) {
    auto sprite = engine::create<engine::Sprite>("city_tower_lv" + std::to_string(model_) + ".png");
    sprite->setAnchor({0.5f, 0.08f});
    sprite->setScale(scale);
    piece(sprite, at - Vec2(0, 2));
}

void cityWalls::piece(engine::Ref<engine::Sprite> sprite, Vec2 at) {
    sprite->setPosition(at);
    city_.buildings->add(sprite, mainCityDefine::depthAt(at.y));
    pieces_.push_back(sprite);
}
