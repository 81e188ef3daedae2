#include "base/constants/buildDef.h"
#include "base/constants/cityBuildConstDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/records/mainCity.h"
#include "engine/action/action.h"
#include "screens/city/buildings/cityBuildCreator.h"
#include "state/city/cityltCtrl.h"
#include "state/queues/queueCtrl.h"
#include "ui/nodes/effects.h"
#include "ui/playerFacts.h"

/// The statue whose stars are shown as a quality, and a level within it. From the eleventh quality on it glows.
class cityBuildStarBraveStatue : public cityBuildBaseEntity {
public:
    cityBuildStarBraveStatue() { buildIndex = cityBuildConstDef::buildIndexDef::index_StarBraveStatue, bid = BUILDID::STAR_BRAVE_STATUE; }

private:
    void loadView() override { loadBaseView(), showNamePlate("Soldiers_armor_text_48"); }
    void onMessageListener() override {
        cityBuildBaseEntity::onMessageListener();
        VeskDAddMessage<MESSAGE_MAINCITYVIEW_STATUEBRAVE_QUEQUE_CALLBACK>(this, [this](auto& end) { msgUpdateView({.index = end.index}); });
    }
    void sMsgStarBegins(const MESSAGE_BUILD_STAR_UPGRADE& data) override { msgUpdateView(data); }
    void onAfterInitWithBuildCell() override {
        const auto queue = VeskDGetCtrl<queueCtrl>().queryQueue(gQueueTypeDef::glorious_upgrade);
        if (queue && queue->data.bid == getBuildBid()) updateStarLv({.queueType = gQueueTypeDef::glorious_upgrade});
        updateView();
    }
    void msgUpdateView(const MESSAGE_BUILD_STAR_UPGRADE& data) {
        if (data.index.value_or(buildIndex) != buildIndex || !getBuildCell()) return;
        updateStarLv(data);
        updateView();
    }

    // --- Its look

    cityltCtrl::Quality quality() const { return cityltCtrl::getQualityByStarLv(getBuildStarLv()); }
    void updateViewModel() override {}  // its stars say how it looks, not its level
    void updateView() {
        showBuildLv();
        if (getBuildStarState() == BUILD_STAR_STATE::UPGRADEING && getState() == "idle") showAnimWorking();
        else if (getState() != "working") hideAnimWorking();
        auto* picture = getNode<engine::Sprite>("buildImg");
        if (!picture || getBuildStarLv() <= 0) return;
        picture->setFrame(numbered("yongzhediaoxiang_%02d.png", quality().quality));
        updateEffect(*picture, quality().quality);
    }
    void updateEffect(engine::Sprite& picture, int quality) {
        struct Glow {
            const char* frames;
            engine::Blend blend;
        };
        static const std::map<int, Glow> glows = {{11, {"dh_dx_fb_%02d.png", engine::Blend::Additive}},
                                                  {12, {"dh_dx_sm_%02d.png", engine::Blend::Additive}},
                                                  {13, {"dh_dx_dd_%02d.png", engine::Blend::Straight}},
                                                  {14, {"dh_dx_ny_%02d.png", engine::Blend::Additive}},
                                                  {15, {"dh_dx_yh_%02d.png", engine::Blend::Additive}}};
        const auto glow = glows.find(quality);
        if (glow == glows.end()) return;
        if (!effectSp_) {
            effectSp_ = engine::create<engine::Sprite>(numbered(glow->second.frames, 1));
            effectSp_->setScale(1.5f);
            effectSp_->setPosition({picture.size().w / 2, 149});  // around the rider
            picture.add(effectSp_);
        }
        effectSp_->stopActions();
        effectSp_->setBlend(glow->second.blend);
        effectSp_->run(engine::forever(engine::animate(glow->second.frames, 1, 20, 0.05f)));
    }
    static std::string numbered(const char* frames, int number) {
        char name[40];
        std::snprintf(name, sizeof name, frames, number);
        return name;
    }

    // --- Its badge

    void updateTextLv() override {
        const bool begun = getBuildState() == BUILD_STATE::BUILDING && getBuildLv() == 1;
        setTextLv(begun ? "0" : std::to_string(quality().level));
    }
    void updateStarLvBgLight() override {
        if (auto* badge = getNode<engine::Sprite>("buildLvBg"))
            badge->setFrame(numbered("frame_armor_quality_%02d.png", VeskDGetBuildQuality().quality));
        updateTextLv();
    }
    void refreshBuildStarState(const MESSAGE_BUILD_STAR_UPGRADE& data) override {
        if (data.queueType == gQueueTypeDef::glorious_upgrade)
            VeskDSendMessage(MESSAGE_MAINCITYVIEW_UPDATE_STATUEBRAVE_COOLING_PANEL{buildIndex, this});
    }
    void updateStarLvPos() override {
        const auto* badge = getNode("buildLvBg");
        if (getBuildStarLv() <= 0 || !badge) return;
        if (auto* text = getNode("textLv")) text->setPosition(badge->position() + engine::Vec2(15, 0) * badge->scale());
        if (auto* mark = getNode("imgUpgrade")) mark->setPosition(badge->position() + engine::Vec2(50, 20) * badge->scale());
    }

    engine::Ref<engine::Sprite> effectSp_;
};
REGISTER_BUILD(cityBuildStarBraveStatue)
