#include "base/constants/factionDef.h"
#include "base/fileNames.h"
#include "base/records/mainCity.h"
#include "engine/texture/texture.h"
#include "screens/city/cityParts.h"
#include "screens/city/mainCityView.h"
#include "screens/city/walls/cityBuildWallDef.h"
#include "ui/playerFacts.h"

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
        const std::string look = VeskDGetFactionType() == FACTION_TYPE::FACTION_BYZANTINE ? "_bzt_lv" : "_lv";
        const std::string model = std::to_string(cityBuildWallDef::getOwnWallModel());
        for (const auto& [sprite, kind] : pieces_) {
            const std::string frame = kind + look + model + ".png";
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
