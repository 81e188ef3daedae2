#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include "app/common/helpers/timers.h"
#include "app/common/nodes/soldierPictures.h"
#include "app/game/mainCity/cityParts.h"
#include "app/game/mainCity/mainCityView.h"
#include "engine/store/table.h"
#include "engine/texture/texture.h"

using engine::Vec2;

namespace {
/// One of them, and the corners of his round.
struct FolkRow {
    std::string name, frames;
    float speed = 20, scale = 0.8f, ahead = 0;  // points a second; points that he is ahead of the first corner
    std::vector<int64_t> x, y;
    COLUMNS(name, frames, speed, scale, ahead, x, y)
};
const engine::Table<FolkRow> folkRows("cityFolk");
}  // namespace

/// Water carriers, women, children and camels go their rounds, so that there is always somebody around the castle and the market.
class cityFolk : public baseView {
public:
    explicit cityFolk(mainCityView& city) : baseView(engine::Ref<engine::Node>(engine::create<engine::Node>())), city_(city) {
        for (const FolkRow& row : folkRows.rows()) {
            if (row.x.size() < 2 || row.x.size() != row.y.size()) continue;
            auto& picture = city.buildings->add(engine::create<engine::Sprite>());
            picture.name = "folk_" + row.name;
            picture.setScale(row.scale);
            picture.setVisible(false);
            walkers_.push_back({&row, &picture, row.ahead});
        }
    }
    void onEnterOther() override {
        VeskDCreateTimerEx(
            id(),
            [this](float dt) {
                for (Walker& walker : walkers_) walk(walker, dt);
            },
            pace);
    }

private:
    static constexpr float pace = 0.1f;     // all at once, so that every second frame leaves them alone
    static constexpr float stride = 0.17f;  // s for each of the four pictures: at this size half of them do
    struct Walker {
        const FolkRow* row;
        engine::Sprite* picture;
        float walked, strode = 0;
    };

    void walk(Walker& walker, float dt) {
        const FolkRow& row = *walker.row;
        const auto corner = [&row](size_t i) { return Vec2(row.x[i % row.x.size()], row.y[i % row.y.size()]); };
        walker.walked += dt * row.speed, walker.strode += dt;
        float left = walker.walked;
        size_t last = 0;
        for (float way = 0; left >= (way = glm::distance(corner(last), corner(last + 1))); ++last) left -= way;
        const Vec2 from = corner(last), to = corner(last + 1);
        walker.picture->setPosition(from + glm::normalize(to - from) * left);
        if (isInSight(walker.picture->position())) show(walker, worldMapFunction::getSoliderImgAngel(from, to));
    }
    bool isInSight(Vec2 at) const {
        constexpr float around = 60;
        const engine::Size view = city_.node().size();
        const Vec2 away = glm::abs(at - city_.viewScrollView->centre()) * city_.viewScrollView->zoom();
        return away.x < view.w / 2 + around && away.y < view.h / 2 + around;
    }
    /// The next picture, once it is painted.
    void show(Walker& walker, worldMapFunction::Facing facing) {
        engine::Sprite& picture = *walker.picture;
        const int number = int(walker.strode / stride) % 4 * 2 + 1;
        const std::string frame = walker.row->frames + "_yd_" + std::string(facing.name) + "_0" + std::to_string(number) + ".png";
        cityParts::keepDepth(picture);
        if (frame == picture.frame() || !engine::prepareFrame(frame)) return;
        picture.setFrame(frame);
        picture.setAnchor(engine::frameFoot(frame));
        picture.setFlip(facing.mirrored, false);
        picture.setVisible(true);
    }

    mainCityView& city_;
    std::vector<Walker> walkers_;
};
REGISTER_CITY_PART(cityFolk)
