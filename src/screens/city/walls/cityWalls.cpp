#include "base/constants/cityBuildConstDef.h"
#include "base/constants/factionDef.h"
#include "base/fileNames.h"
#include "base/records/mainCity.h"
#include "engine/texture/texture.h"
#include "screens/city/cityParts.h"
#include "screens/city/mainCityView.h"
#include "screens/city/walls/cityBuildWallDef.h"
#include "state/city/wallsCtrl.h"
#include "ui/nodes/buildingFire.h"
#include "ui/playerFacts.h"
#include "ui/timers.h"

/// Gives the wall around the city the look of its level, and flames while it burns. The scenery says where its pieces stand.
class cityWalls : public baseView {
public:
    explicit cityWalls(mainCityView& city) : baseView(engine::Ref<engine::Node>(engine::create<engine::Node>())), city_(city) {
        for (const auto& child : city.buildings->children())
            if (auto* piece = dynamic_cast<engine::Sprite*>(child.get()); piece && piece->frame().starts_with("wall_"))
                pieces_.push_back({piece, std::string(VeskDStripExtension(piece->frame()))});
    }
    void onMessageListener() override {
        VeskDAddMessage<MESSAGE_MAINCITYVIEW_UPDATE_WALL_VIEW>(this, [this](auto&) { show(); });
    }
    void onEnterOther() override {
        show();
        burn();
        VeskdCreateTimer(id(), [this](float) { burn(); });
    }

private:
    void show() {
        const std::string look = VeskDGetFactionType() == FACTION_TYPE::FACTION_BYZANTINE ? "_bzt_lv" : "_lv";
        const std::string model = std::to_string(cityBuildWallDef::getOwnWallModel());
        for (const auto& [sprite, kind] : pieces_) {
            const std::string frame = kind + look + model + ".png";
            sprite->setFrame(frame);
            sprite->setAnchor(engine::frameFoot(frame));
        }
    }

    /// On the gate and beside it, where the enemy came.
    void burn() {
        constexpr FirePlace onWall{{0, 52}, 1.2f}, onGate{{40, 96}, 0.5f};
        const bool burns = VeskDGetCtrl<wallsCtrl>().getBurningTime() > 0;
        for (const auto& [sprite, kind] : pieces_)
            if (kind == "wall_y") setBurning(*sprite, burns, onWall);
        const auto* gate = city_.getBuildByIndex(cityBuildConstDef::buildIndexDef::index_wall);
        if (auto* picture = gate ? gate->getNode<engine::Sprite>("buildImg") : nullptr) setBurning(*picture, burns, onGate);
    }

    struct Piece {
        engine::Ref<engine::Sprite> sprite;
        std::string kind;
    };
    std::vector<Piece> pieces_;
    mainCityView& city_;
};
REGISTER_CITY_PART(cityWalls)
