#include "base/constants/buildDef.h"
#include "base/constants/wholeDefineTask.h"
#include "base/records/army.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "state/army/armyCtrl.h"
#include "state/army/armyLogic.h"
#include "state/city/buildLogic.h"
#include "state/city/cityCtrl.h"
#include "state/city/cityltCtrl.h"
#include "state/city/maincityDesRead.h"
#include "state/descriptions/buildDescribeRead.h"
#include "ui/guide/mildGuideManager.h"
#include "ui/panels/panelManager.h"
#include "ui/sound.h"
#include "ui/touchBaseView.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

/// Where soldiers are trained: the camps, how many of theirs are in the city, and a way to each.
class armyBuildingsView : public touchBaseView {
public:
    armyBuildingsView() : touchBaseView("armyBuildingsView") {
        widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("soldier_text_camps"));
        showAll();
    }
    void onMessageListener() override {
        VeskDAddMessage<MESSAGE_ARMY_INFO_UPDATE>(this, [this](auto&) { showAll(); });
    }

private:
    void showAll() {
        using namespace BUILDID;
        for (int place = 1; const int64_t bid : {CHARIOT_PLANT, STABLES, RANGE, BARRACKS, ELITE_PALACE})
            show(child("Node_camp" + std::to_string(place++)), bid);
    }
    static void show(engine::Node& row, int64_t bid) {
        using engine::part, engine::Text;
        const int level = VeskDGetCtrl<cityCtrl>().getBuildMaxLv(bid).lv;
        int64_t soldiers = 0;
        for (const auto& formations : {armyLogic::getArmyCateCount(), armyLogic::getEliteArmyCateCount()})
            for (const auto& formation : formations)
                if (formation.bid == bid) soldiers += formation.number;
        part<engine::Image>(row, "Image_icon").setFrame(buildDescribeRead::getIcon(bid));
        part<Text>(row, "Text_name").setText(buildDescribeRead::getName(bid));
        const auto state = [&] {
            if (!buildLogic::isBuildingUnlock(bid, 1)) return maincityDesRead::getOpensAt(cityltCtrl::building(bid)->opens);
            return level ? i18n("soldier_text_campState", {{"lv", buildLogic::getBuildLvStr(level)}, {"count", soldiers}})
                         : i18n("soldier_text_noCamp");
        };
        part<Text>(row, "Text_state").setText(state());
        auto& way = part<engine::Button>(row, "Button_go");
        way.setTitle(i18n("common_text_477"));
        way.onClick([bid] {
            VeskDPlaySound();
            VeskDRemoveAllPanelFromManager();
            mildGuideManager::starMildByNewPlayerQuestID(gNewPLayerTaskType::TRAIN_SOLDIERS, {{"bid", bid}});
        });
    }
};

REGISTER_VIEW(armyBuildingsView)
