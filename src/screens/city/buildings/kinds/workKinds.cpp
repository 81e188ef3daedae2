#include "base/constants/buildDef.h"
#include "base/constants/cityBuildConstDef.h"
#include "base/constants/factionDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/records/mainCity.h"
#include "engine/action/action.h"
#include "engine/texture/texture.h"
#include "screens/city/buildings/cityBuildCreator.h"
#include "screens/city/mainCityDefine.h"
#include "state/city/cityCtrl.h"
#include "state/descriptions/itemDesRead.h"
#include "state/queues/queueCtrl.h"
#include "ui/playerFacts.h"

// Mastery hall, material workshop and notice board.

using engine::Vec2;
using namespace cityBuildConstDef;

namespace {
class cityBuildMastery : public cityBuildBaseEntity {
public:
    cityBuildMastery() { buildIndex = bid = fixedBuildDef::Mastery; }
    std::optional<Queue> getQueue() override { return VeskDGetCtrl<queueCtrl>().queryQueue(gQueueTypeDef::build_mastery); }
    bool getIsUpgrading() { return getQueue().has_value(); }
    bool getIsLocked() const override { return VeskDGetCastleLv() < CASTLE_LV15_LIMITED; }

private:
    void loadView() override { loadBaseView(), showNamePlate("specialization_text_01"); }
    void onMessageListener() override {
        VeskDAddMessage<MESSAGE_MAINCITYVIEW_UPDATE_MASTERY_VIEW, MESSAGE_UPDATE_MASTERY_DRAWING_VIEW>(this,
                                                                                                       [this](auto&) { updateView(); });
        updateView();
    }
    void updateTopTip() override {
        const auto drawings = VeskDGetCtrl<cityCtrl>().getDrawingData();
        if (drawings && drawings->canReceive) showBubble(topType::TOP_TYPE_MASTERY_RECEIVE);
        else hideBubble(topType::TOP_TYPE_MASTERY_RECEIVE);
    }
    void updateView() {
        updateIsLock();
        updateTopTip();
        loadNodeByName("buildNormalPicture");
        if (auto* resting = getNode("buildNormalPicture")) resting->setVisible(!getIsUpgrading());
        if (getIsUpgrading()) showAnimWorking();
        else hideAnimWorking(), showZAnimation();
        VeskDSendMessage(MESSAGE_MAINCITYVIEW_UPDATE_MASTERY_COOLING_PANEL{buildIndex, this});
    }
};

/// Two wheels turn for ever; what is refined floats above.
class cityBuildMaterialWorkShop : public cityBuildBaseEntity {
public:
    cityBuildMaterialWorkShop() { buildIndex = buildIndexDef::index_Material_WorkShop, bid = BUILDID::MATERIAL_WORKSHOP; }
    void finishCreation() override {
        cityBuildBaseEntity::finishCreation();
        addWheel("gongfangfengche_%02d.png", 8, {39, 30}, 5);
        addWheel("gongfangshuiche_%02d.png", 7, {-97, 14}, -1);
    }

private:
    void addWheel(const char* frames, int count, Vec2 at, float z) {
        char first[40];
        std::snprintf(first, sizeof first, frames, 1);
        auto& wheel = node().add(engine::create<engine::Sprite>(first), z);
        wheel.setAnchor(engine::frameFoot(first));
        wheel.setPosition(at);
        wheel.run(engine::forever(engine::animate(frames, 1, count, 1.f / float(count))));
    }

    void onMessageListener() override {
        VeskDAddMessage<MESSAGE_MAINCITYVIEW_UPDATE_MATERIAL_WORKSHOP_VIEW>(this, [this](auto&) { updateIsLock(); });
        updateIsLock();
    }

    void showAnimWorkingSpecific() override {
        const auto job = getTrainingAidAndCount();
        const std::string icon = job ? itemDesRead::getIcon(job->id) : "";
        if (icon.empty()) return;
        if (!material_) {
            material_ = engine::create<engine::Sprite>();
            material_->setScale(0.8f);
            node().add(material_, 5);
        }
        material_->setFrame(icon);
        material_->setVisible(true);
        material_->setPosition({0, 75});  // clear of its name above the bar
        material_->stopActions();
        material_->run(engine::forever(engine::sequence({engine::moveBy(1.125f, {0, 45}), engine::moveBy(1.375f, {0, -45})})));
    }
    void hideAnimWorkingSpecific() override {
        if (material_) material_->setVisible(false);
    }
    engine::Ref<engine::Sprite> material_;
};

class cityBuildServiceCenter : public cityBuildBaseEntity {
public:
    cityBuildServiceCenter() { buildIndex = bid = fixedBuildDef::ServiceCenter; }

private:
    static bool isGrand() { return VeskDGetCtrl<cityCtrl>().getCastleLevel() >= CASTLE_LV25_LIMITED; }
    void loadView() override { loadBaseView(), showNamePlate("common_text_3421"); }
    void onMessageListener() override {
        VeskDAddMessage<MESSAGE_MAINCITYVIEW_UPDATE_SERVICECENTER>(this, [this](auto&) { updateView(); });
        updateView();
    }
    void updateView() {
        auto* picture = getNode<engine::Sprite>("buildImg");
        if (!picture) return;
        if (isGrand()) {
            picture->setFrame("BG_notice.png");
            picture->setPosition({-32.5f, 0});
            picture->setZ(mainCityDefine::CITY_TARGET_ZORDER::drill);
        } else if (VeskDGetFactionType() == FACTION_TYPE::FACTION_NORMAL) {
            picture->setFrame("gonggaolan.png");
        } else {
            picture->setFrame("gonggaolan_bzt.png");
            picture->setPosition({25, 20});
        }
    }
};
}  // namespace

REGISTER_BUILD(cityBuildMastery)
REGISTER_BUILD(cityBuildMaterialWorkShop)
REGISTER_BUILD(cityBuildServiceCenter)
