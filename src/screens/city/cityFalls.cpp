#include "engine/texture/texture.h"
#include "screens/city/buildings/cityBuildBaseDef.h"
#include "screens/city/cityParts.h"
#include "screens/city/mainCityView.h"

using engine::Node;
using engine::Vec2;

namespace {
/// Where a fall stands on this ground: at the lake and on the coast, each before a cliff.
struct Home {
    Vec2 drawn;  // the foot of the water in its own drawing
    Vec2 foot;
    float scale;
};
constexpr Home lake{{1610, 1625}, {2598, 1322}, 0.26f}, coast{{620, 755}, {128, 552}, 0.3f};
const Home& homeOf(const Node& piece) { return piece.position().x > 1000 ? lake : coast; }
}  // namespace

class cityFalls : public baseView {
public:
    explicit cityFalls(mainCityView& city) : baseView(engine::Ref<Node>(engine::create<Node>())) {
        for (const Home& home : {lake, coast}) {
            auto& cliff = city.buildings->add(engine::create<engine::Sprite>("city_cliff.png"), mainCityDefine::depthAt(home.foot.y + 30));
            cliff.setAnchor(engine::frameFoot("city_cliff"));
            cliff.setPosition(home.foot + Vec2(10, 26));
        }
        const auto falls = cityBuildBaseDef::showWaterFall(), shade = cityBuildBaseDef::showWaterShade();
        for (const auto& all : {falls, shade}) {
            for (const auto& group : all->children())
                for (const auto& piece : group->children()) settle(*piece);  // spray
            for (const auto& piece : all->children())
                if (piece->position() != Vec2(0)) settle(*piece);
            city.buildings->add(all, mainCityDefine::depthAt(coast.foot.y));
        }
    }

private:
    static void settle(Node& piece) {
        const Home& home = homeOf(piece);
        piece.setPosition(home.foot + (piece.position() - home.drawn) * home.scale);
        piece.setScale(piece.scale() * home.scale);
    }
};
REGISTER_CITY_PART(cityFalls)
