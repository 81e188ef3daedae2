#include "base/constants/buildDef.h"
#include "base/constants/cityBuildConstDef.h"
#include "base/constants/factionDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/records/heroes.h"
#include "base/records/mainCity.h"
#include "engine/texture/texture.h"
#include "screens/city/buildings/cityBuildCreator.h"
#include "screens/city/walls/cityBuildWallDef.h"
#include "state/city/cityCtrl.h"
#include "state/heroes/heroCtrl.h"
#include "ui/playerFacts.h"

// Wall, turrets and watch tower. The wall's level says how the wall and its turrets look.

using engine::Vec2;
using namespace cityBuildConstDef;

namespace {
bool isNormal() { return VeskDGetFactionType() == FACTION_TYPE::FACTION_NORMAL; }
/// Where the picture touches the ground is where it stands.
void stand(engine::Sprite& picture, const std::string& frame) {
    picture.setFrame(frame);
    picture.setAnchor(engine::frameFoot(frame));
}
constexpr Vec2 byzantineGate{-20, 40};

class cityBuildWall : public cityBuildBaseEntity {
public:
    cityBuildWall() {
        buildIndex = buildIndexDef::index_wall;
        posEtUpgradeOffset = {10, -72};
    }

private:
    void loadView() override { loadBaseView(), showNamePlate("buildDes_name_102"); }
    void onMessageListener() override {
        cityBuildBaseEntity::onMessageListener();
        VeskDAddMessage<MESSAGE_MAINCITYVIEW_UPDATE_DEFENDWALL_VIEW, MESSAGE_SERVER_HERO_SETLISTDENFEND, MESSAGE_SERVER_HERO_NOTICEDEFEND,
                        MESSAGE_SERVER_HERO_SETSINGLEDENFEND>(this, [this](auto&) { updateView(); });
    }
    void onAfterInitWithBuildCell() override { updateView(); }
    void updateTopTip() override { updateView(); }

    int getViewModel() const { return cityBuildWallDef::getWallModel(getBuildLv()); }
    void updateViewModel() override {
        const int model = getViewModel();
        if (std::exchange(viewModel_, model) == model) return;
        updateViewByModel(model);
        VeskDSendMessage(MESSAGE_MAINCITYVIEW_UPDATE_WALL_VIEW{});
        VeskDSendMessage(MESSAGE_MAINCITYVIEW_UPDATE_TURRET_OFFSET{model});
    }
    void updateViewByModel(int model) {
        auto* picture = getNode<engine::Sprite>("buildImg");
        const std::string frame = (isNormal() ? "chengmen_lv" : "chengmen_0") + std::to_string(model) + ".png";
        if (getBuildBid() != BUILDID::WALLS || !picture || !engine::hasFrame(frame)) return;
        stand(*picture, frame);
        picture->setPosition(isNormal() ? Vec2(0) : byzantineGate);
    }

    void updateView() {
        updateIsLock();
        checkHasHeroSite();
    }
    void checkHasHeroSite() {
        if (hasQueueBubble()) return;
        if (hasHeroSite()) showBubble(topType::TOP_TYPE_DEFEND_EMPTYSITE);
        else hideBubble(topType::TOP_TYPE_DEFEND_EMPTYSITE);
    }
    /// A hero in the castle could take a free post.
    static bool hasHeroSite() {
        const auto& heroes = VeskDGetCtrl<heroCtrl>();
        return VeskDGetCtrl<cityCtrl>().getCastleLevel() >= CASTLE_LV7_LIMITED && heroes.isDefendEmptySite() &&
               !heroes.getHeroInCastleNotDefend().empty();
    }
    bool isCustomIdle() override { return !hasHeroSite(); }

    int viewModel_ = 0;
};

class cityBuildTurret : public cityBuildBaseEntity {
public:
    cityBuildTurret() { posEtUpgradeOffset = {0, -10}; }

private:
    void loadView() override { loadBaseView(), showNamePlate("buildDes_name_103"); }
    void onMessageListener() override {
        listenToUpgradeMark();
        listenToStars();
        VeskDAddMessage<MESSAGE_MAINCITYVIEW_UPDATE_LOCK_TURRET>(this, [this](auto&) { hideLock(); });
        VeskDAddMessage<MESSAGE_MAINCITYVIEW_UPDATE_TURRET_OFFSET>(this, [this](auto& change) {
            if (change.viewModel) msgUpdateTurretOffset();
        });
    }

    void onAfterInitWithBuildCell() override { msgUpdateTurretOffset(); }
    void msgUpdateTurretOffset() {
        const int model = cityBuildWallDef::getOwnWallModel();
        const auto side = buildIndex == buildIndexDef::index_TurretR ? "right" : "left";
        updateNodeOffsetByName("buildImg", cityBuildWallDef::getJiantaOffset(model, side) * cityBuildWallDef::groundScale);
        updateViewModel();
    }
    int getViewModel() const {
        const auto wall = VeskDGetCtrl<cityCtrl>().getBuildCellByIndex(buildIndexDef::index_wall);
        return cityBuildWallDef::getWallModel(wall ? wall->lv : getBuildLv());
    }
    void updateViewModel() override {
        const int model = getViewModel();
        if (std::exchange(viewModel_, model) != model) updateViewByModel(model);
    }
    void updateViewByModel(int model) {
        auto* picture = getNode<engine::Sprite>("buildImg");
        const std::string number = std::to_string(model);
        const std::string frame = isNormal() ? "jianta_lv" + number + "_base.png" : "jianta_0" + number + ".png";
        if (getBuildBid() != BUILDID::TURRET || !picture || !engine::hasFrame(frame)) return;
        stand(*picture, frame);
        updateLvPos();
    }

    void showLock() override {
        VeskDSendMessage(MESSAEG_MANCITYYVIEW_SHOW_TURRET_LOCK{buildIndex});
        hideBuildLv();
    }
    void hideLock() override {
        VeskDSendMessage(MESSAGE_MAINCITYVIEW_HDIE_TURRET_LOCK{buildIndex});
        showBuildLv();
        updateLvPos();
    }

    int viewModel_ = 0;
};

class cityBuildWatchTower : public cityBuildBaseEntity {
public:
    cityBuildWatchTower() { posEtUpgradeOffset = {8, -82}; }

private:
    void loadView() override { loadBaseView(), showNamePlate("buildDes_name_104"); }
};
}  // namespace

REGISTER_BUILD(cityBuildWall)
REGISTER_BUILD(cityBuildTurret)
REGISTER_BUILD(cityBuildWatchTower)
