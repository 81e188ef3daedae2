#include "base/records/mainCity.h"
#include "screens/city/buildings/cityBuildLockArea.h"
#include "screens/city/cityParts.h"
#include "screens/city/citySites.h"
#include "screens/city/mainCityView.h"
#include "state/city/cityCtrl.h"
#include "state/city/cityltCtrl.h"

/// Covers the areas of the fields that the player hasn't opened yet.
class cityLockAreas : public baseView {
public:
    explicit cityLockAreas(mainCityView& city) : baseView(engine::Ref<engine::Node>(engine::create<engine::Node>())), city_(city) {}
    void onMessageListener() override {
        VeskDAddMessage<MESSAGE_MAINCITYVIEW_UPDATE_LOCK_AREA>(this, [this](auto&) {
            for (const auto& [id, area] : areas_) area->updateView();
        });
        VeskDAddMessage<MESSAGE_MAINCITYVIEW_UNLOCK_AREA>(this, [this](auto& opened) {
            if (const auto area = areas_.extract(opened.areaid)) area.mapped()->node().remove();
            if (const auto* area = cityltCtrl::getOpenGoundInfo(opened.areaid))
                for (const int64_t index : area->sites) VeskDSendMessage(MESSAGE_CITY_CELL_CHANGED{index});  // free sites appear
        });
    }
    void onEnterOther() override {
        for (const auto& area : cityltCtrl::areas())
            if (!VeskDGetCtrl<cityCtrl>().isAreaOpen(area.areaid) && !areas_.contains(area.areaid)) cover(area);
    }

private:
    void cover(const cityltCtrl::Area& area) {
        auto view = engine::create<cityBuildLockArea>(area.areaid);
        view->node().name = "lockArea_" + std::to_string(area.areaid);
        city_.buildings->add(view, citySites::depthOf(area));
        areas_.emplace(area.areaid, view);
    }

    mainCityView& city_;
    std::map<int64_t, engine::Ref<cityBuildLockArea>> areas_;
};
REGISTER_CITY_PART(cityLockAreas)
