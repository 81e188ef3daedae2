#include "base/records/scenes.h"
#include "screens/city/buildings/cityBuildFunction.h"
#include "screens/city/cityParts.h"
#include "screens/city/mainCityDefine.h"
#include "screens/city/mainCityView.h"
#include "screens/guide/openingBattle/cityBuildFirstFight.h"
#include "state/guide/guideCtrl.h"
#include "ui/panels/panelManager.h"
#include "ui/playerFacts.h"
#include "ui/timers.h"

using engine::Node;

/// Where the opening battle is fought, and who shows it to a new player.
class cityOpening : public baseView {
public:
    explicit cityOpening(mainCityView& city) : baseView(engine::Ref<Node>(engine::create<Node>())), city_(city) {
        field_ = &city.containerView->add(engine::create<Node>(), mainCityDefine::layer::signs);
        field_->setPosition(cityBuildFirstFight::groundOrigin);
        field_->setScale(cityBuildFirstFight::groundScale);
        for (Node** layer : {&city.batchNodeFightBuilds, &city.batchNodeFightBuildWalls, &city.batchNodeFightSoldiers,
                             &city.batchNodeFightBullet, &city.effectFightNode})
            *layer = &field_->add(engine::create<Node>());
    }
    void onMessageListener() override {
        VeskDAddMessage<MESSAGE_MAINCITYVIEW_CLEAN_FIRST_FIGHT>(this, [this](auto&) {
            for (const auto& layer : field_->children()) layer->removeChildren();
        });
        VeskDAddMessage<MESSAGE_MAINCITYVIEW_FIRST_FIGHT_END>(this, [this](auto&) { takeOver(); });
        VeskDAddMessage<MESSAGE_CITY_STANDS>(this, [this](auto&) {
            if (isDue()) begin();
        });
    }

private:
    static bool isDue() {
        return cityBuildFunction::isNeedFirstFight && VeskDGetCastleLv() < 2 && !VeskDGetCtrl<guideCtrl>().isFirstFightOver();
    }
    void begin() {
        const auto battle = engine::create<cityBuildFirstFight>();
        if (battle->show()) battle->initWithData(city_);
    }
    /// Behind the curtain, which opens on the castle.
    void takeOver() {
        constexpr float way = 1.5f;
        if (const auto* battle = dynamic_cast<const cityBuildFirstFight*>(VeskDCurrentTopPanelFromManager())) battle->moveCameraToCastle();
        VeskDDelayCallOnce(
            id(), "close", [] { VeskDSendMessage(MESSAGE_MAINCITYVIEW_CLOSE_FIRST_FIGHT{}); }, way);
    }

    mainCityView& city_;
    Node* field_;
};
REGISTER_CITY_PART(cityOpening)
