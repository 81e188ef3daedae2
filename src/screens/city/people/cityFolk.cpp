#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include "engine/store/table.h"
#include "engine/texture/texture.h"
#include "screens/city/cityParts.h"
#include "screens/city/mainCityView.h"
#include "ui/nodes/soldierPictures.h"
#include "ui/timers.h"

using engine::Vec2;

namespace {
/// Some who go round the same block, one behind the other. No block shares a house with another, so nobody meets anybody.
struct FolkRow {
    std::string name;                // of their nodes, with a number behind it
    std::vector<std::string> looks;  // one for each
    float x = 0, y = 0;              // the block's middle
    float along = 1, across = 1;     // how many houses it is long, towards the lower and the upper right
    float within = 0.05f;            // of a house: how far they walk from the middle of the street
    float speed = 20, scale = 1;
    float apart = 0;  // points from one to the next; 0: they spread over the whole round
    COLUMNS(name, looks, x, y, along, across, within, speed, scale, apart)
};
const engine::Table<FolkRow> folkRows("cityFolk");

/// Clockwise.
class Round {
public:
    explicit Round(const FolkRow& row) {
        const Vec2 along = Vec2(130, -65) * (row.along / 2 - row.within), across = Vec2(130, 65) * (row.across / 2 - row.within);
        const Vec2 middle{row.x, row.y};
        corners_ = {middle - along - across, middle - along + across, middle + along + across, middle + along - across};
    }
    float length() const { return 2 * (glm::distance(corners_[0], corners_[1]) + glm::distance(corners_[1], corners_[2])); }
    struct Place {
        Vec2 at, ahead;
    };
    Place after(float way) const {
        way = std::fmod(way, length());
        size_t from = 0;
        for (float side = 0; way >= (side = glm::distance(corners_[from], corners_[(from + 1) % 4])) && from < 3; ++from) way -= side;
        const Vec2 ahead = glm::normalize(corners_[(from + 1) % 4] - corners_[from]);
        return {corners_[from] + ahead * way, ahead};
    }

private:
    std::array<Vec2, 4> corners_;
};
}  // namespace

/// Women, children, water carriers, camels and the watch go their rounds, so that there is always somebody in sight.
class cityFolk : public baseView {
public:
    explicit cityFolk(mainCityView& city) : baseView(engine::Ref<engine::Node>(engine::create<engine::Node>())), city_(city) {
        for (const FolkRow& row : folkRows.rows()) {
            const Round round(row);
            const float apart = row.apart > 0 ? row.apart : round.length() / float(row.looks.size());
            for (size_t i = 0; i < row.looks.size(); ++i) {
                auto& picture = city.buildings->add(engine::create<engine::Sprite>());
                picture.name = row.name + std::to_string(i + 1);
                picture.setScale(row.scale);
                picture.setVisible(false);
                walkers_.push_back({row.looks[i], round, row.speed, &picture, apart * float(i)});
            }
        }
    }
    void onEnterOther() override {
        constexpr float pace = 0.1f;  // all at once: every second frame leaves them alone
        VeskDCreateTimerEx(
            id(),
            [this](float dt) {
                for (Walker& walker : walkers_) walk(walker, dt);
            },
            pace);
    }

private:
    struct Walker {
        std::string look;
        Round round;
        float speed;
        engine::Sprite* picture;
        float walked;
    };

    void walk(Walker& walker, float dt) {
        walker.walked += dt * walker.speed;
        const auto [at, ahead] = walker.round.after(walker.walked);
        walker.picture->setPosition(at);
        if (city_.isFoughtFor) return walker.picture->setVisible(false);
        if (isInSight(at)) show(walker, worldMapFunction::getSoliderImgAngel({}, ahead));
    }
    bool isInSight(Vec2 at) const {
        constexpr float around = 60;
        const engine::Size view = city_.node().size();
        const Vec2 away = glm::abs(at - city_.viewScrollView->centre()) * city_.viewScrollView->zoom();
        return away.x < view.w / 2 + around && away.y < view.h / 2 + around;
    }
    /// The next picture, once it is painted.
    void show(Walker& walker, worldMapFunction::Facing facing) {
        constexpr float stride = 3.4f;  // points for each of the four pictures: at this size half of them do
        engine::Sprite& picture = *walker.picture;
        cityParts::keepDepth(picture);
        const int number = int(walker.walked / stride) % 4 * 2 + 1;
        const std::string frame = walker.look + "_yd_" + std::string(facing.name) + "_0" + std::to_string(number) + ".png";
        if (frame != picture.frame() && engine::prepareFrame(frame)) {
            picture.setFrame(frame);
            picture.setAnchor(engine::frameFoot(frame));
            picture.setVisible(true);
        }
        picture.setFlip(facing.mirrored, false);
    }

    mainCityView& city_;
    std::vector<Walker> walkers_;
};
REGISTER_CITY_PART(cityFolk)
