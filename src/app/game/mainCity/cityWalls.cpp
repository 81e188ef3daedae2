#include "app/common/core/fileNames.h"
#include "app/common/helpers/playerFacts.h"
#include "app/constdef/buildDef.h"
#include "app/constdef/factionDef.h"
#include "app/game/mainCity/cityParts.h"
#include "app/game/mainCity/mainCityView.h"
#include "app/records/mainCity.h"
#include "engine/texture/texture.h"
#include "state/city/cityCtrl.h"

/// Gives the wall around the city the look of its level. The scenery says where its pieces stand.
class cityWalls : public baseView {
public:
    explicit cityWalls(mainCityView& city) : baseView(engine::Ref<engine::Node>(engine::create<engine::Node>())) {
        for (const auto& child : city.buildings->children())
            if (auto* piece = dynamic_cast<engine::Sprite*>(child.get()); piece && piece->frame().starts_with("wall_"))
                pieces_.push_back({piece, std::string(VeskDStripExtension(piece->frame()))});
    }
    void onMessageListener() override {
        VeskDAddMessage<MESSAGE_MAINCITYVIEW_UPDATE_WALL_VIEW>(this, [this](auto&) { show(); });
    }
    void onEnterOther() override { show(); }

private:
    void show() {
        const bool byzantine = VeskDGetFactionType() == FACTION_TYPE::FACTION_BYZANTINE;
        const auto& models = byzantine ? cityBuildViewDef::tblViewBZTModelWall : cityBuildViewDef::tblViewModelWall;
        const int model = cityBuildViewDef::getViewModelByLv(VeskDGetCtrl<cityCtrl>().getBuildMaxLv(BUILDID::WALLS).lv, models);
        for (const auto& [sprite, kind] : pieces_) {
            const std::string frame = kind + (byzantine ? "_bzt_lv" : "_lv") + std::to_string(model) + ".png";
            sprite->setFrame(frame);
            sprite->setAnchor(engine::frameFoot(frame));
        }
    }

    struct Piece {
        engine::Ref<engine::Sprite> sprite;
        std::string kind;
    };
    std::vector<Piece> pieces_;
};
REGISTER_CITY_PART(cityWalls)
