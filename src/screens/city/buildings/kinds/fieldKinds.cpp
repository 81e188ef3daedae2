#include "base/constants/buildDef.h"
#include "base/constants/cityBuildConstDef.h"
#include "engine/action/action.h"
#include "screens/city/buildings/cityBuildCreator.h"

// Buildings outside of the walls. What farms and sawmills are made of changes with their level and with what waits to be collected.

namespace {
/// A field of which one piece takes the place of another.
class growingField : public cityBuildBaseEntity {
protected:
    int getViewModel() const { return cityBuildViewDef::getViewModelByLv(getBuildLv(), cityBuildViewDef::tblViewModelFarm); }
    /// True when the level has another look than before.
    bool takeModel() {
        const int model = getViewModel();
        return std::exchange(viewModel, model) != model;
    }

    void doTurnView(std::string_view hide, std::string_view show, bool animated) {
        if (!animated) {
            removeNodeByName(hide);
            loadNodeByName(show);
            return;
        }
        using namespace engine;
        constexpr float fade = 0.8f;
        if (auto* old = getNode(hide)) old->run(fadeTo(fade, 0));
        node().run(sequence({delay(fade / 2), call([this, hide = std::string(hide), show = std::string(show)] {
                                 removeNodeByName(hide);
                                 if (auto* piece = loadNodeByName(show)) piece->setOpacity(0), piece->run(fadeTo(fade, 255));
                             })}));
    }

    /// It may have been emptied meanwhile.
    void onAfterReconnected() override {
        if (getHarvestState() != CITYBUILD_HARVESTSTATE::CITYBUILD_HARVESTSTATE_MUCH) turnToNormalView(false);
    }

    int viewModel = 1;
};

class cityBuildFarm : public growingField {
    void updateViewModel() override {
        if (!takeModel() || getBuildBid() != BUILDID::FARM || viewModel == 1) return;
        for (const std::string& piece :
             {std::string("nt_shuiqu"), std::string("buildAnimationNormalType1_1"), "nt_decorate_0" + std::to_string(viewModel)})
            loadNodeByName(piece);
        if (getNode("nt_maizi_02") && ripe() != "nt_maizi_02")
            removeNodeByName("nt_maizi_02"), loadNodeByName(ripe());  // it grew when ripe
    }
    std::string_view ripe() const { return getViewModel() <= 2 ? "nt_maizi_02" : "nt_maizi_01"; }
    void turnToHarvestView(bool animated) override { doTurnView("nt_lvmiao", ripe(), animated); }
    void turnToNormalView(bool animated) override { doTurnView(ripe(), "nt_lvmiao", animated); }
};

class cityBuildSawMill : public growingField {
    void updateViewModel() override {
        const int before = viewModel;
        if (!takeModel() || getBuildBid() != BUILDID::SAWMILL || viewModel == 1) return;
        const auto house = [](int model) { return "fmc_house_0" + std::to_string(model - 1); };
        if (viewModel > 2) removeNodeByName("fmc_tree_01"), removeNodeByName(house(std::max(before, 2)));
        if (viewModel > 2) loadNodeByName("fmc_tree_02");
        loadNodeByName(house(viewModel));
    }
    std::string_view trees() const { return getViewModel() <= 2 ? "fmc_tree_01" : "fmc_tree_02"; }
    void turnToHarvestView(bool animated) override { doTurnView(trees(), "fmc_wood", animated); }
    void turnToNormalView(bool animated) override { doTurnView("fmc_wood", trees(), animated); }
};

class cityBuildSteel : public cityBuildBaseEntity {
    void updateViewModel() override {}  // it looks the same at every level
};
class cityBuildMilitaryTent : public cityBuildBaseEntity {};
}  // namespace

REGISTER_BUILD(cityBuildFarm)
REGISTER_BUILD(cityBuildSawMill)
REGISTER_BUILD(cityBuildSteel)
REGISTER_BUILD(cityBuildMilitaryTent)
