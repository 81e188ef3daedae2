#pragma once
#include "engine/widget/widgets.h"
#include "screens/guide/openingBattle/fightDesRead.h"
#include "ui/basePanel.h"

class mainCityView;

/// The battle that a new player sees first: his army takes the city back. It acts among the city's own buildings; the panel itself has
/// only the buttons, the fire at the lower edge and the curtain.
class cityBuildFirstFight : public basePanel {
public:
    cityBuildFirstFight();
    void open(const engine::Value& record) override;  // in the city that is shown
    void onMessageListener() override;
    void initWithData(mainCityView& city);
    /// For who takes over from it.
    void moveCameraToCastle() const;

    /// The battle was drawn for a larger ground: its layers are shrunk to this one.
    static constexpr float groundScale = 0.396f;
    static constexpr engine::Vec2 groundOrigin{224, 262};
    static constexpr engine::Vec2 onGround(engine::Vec2 drawn) { return groundOrigin + drawn * groundScale; }

protected:
    void onExitPanel() override;
    /// The back key skips the battle, so that the guide goes on after it.
    void close(engine::Node* sender = nullptr, engine::Phase phase = engine::Phase::Ended) override;

private:
    struct Unit {
        FightUnit data;
        engine::Ref<engine::Node> node;
        engine::Sprite& sprite() const { return static_cast<engine::Sprite&>(*node); }
    };
    using Units = std::vector<std::shared_ptr<Unit>>;

    // The course of the battle.
    void after(float seconds, engine::Fn<> fn);
    void btnPass();
    void btnReplay();
    void btnEnd();
    void moveCameraToEnemyChief();
    void moveCameraToOuterCity();
    void showArmy(float seconds) const;
    void showGate(float seconds) const;
    void follow(engine::Node& rider, float seconds) const;
    void showScountAnimation() { startAll(6); }
    void report();
    void showLordAnimation();
    void lordStands();
    void playAnimation();
    void showMaskPanel();
    void doEnd(bool isPass);
    void cleanAll();
    void closeSelf();
    void loadLockArea();
    void cleanLockArea();

    // What each unit does: firstFightUnits.cpp.
    void loadFromFightData();
    engine::Ref<engine::Node> makeNode(const FightUnit& data) const;
    engine::Node* layerOf(const FightUnit& data) const;
    void startAll(int soldierType);
    void restart(Unit& unit) const;
    void runActionForSoldier(const std::shared_ptr<Unit>& unit);
    void runAttackAnimation(const std::shared_ptr<Unit>& unit);
    void runDeadAnimation(const std::shared_ptr<Unit>& unit);
    void runMoveAnimation(const std::shared_ptr<Unit>& unit);
    void scout(Unit& unit);
    void march(const std::shared_ptr<Unit>& unit, std::vector<engine::Vec2> route, size_t leg);
    void shoot(const Unit& unit) const;
    void runEffectDelayAnimation(Unit& effect) const;
    void runEffectMoveAnimation(const std::shared_ptr<Unit>& effect) const;

    mainCityView* city_ = nullptr;
    Units tblBuilds, tblStaticSoldiers, tblDynamicSoldiers, tblEffects;
    engine::Ref<engine::Node> effectWarFire;
    std::optional<int> soundGuideBegin;
    bool ended_ = false;
    engine::Panel* panelMask;
    engine::Text* text_tip;
    engine::Button& btn_pass = child<engine::Button>("btn_pass");
    engine::Node& top_op = child("Top_Op");
};

/// Fire, smoke and burning stones of the battle.
namespace firstFightEffects {
engine::Ref<engine::Node> createEffectFireAndFrog();  // and smoke
engine::Ref<engine::Node> createEffectExplosion();
engine::Ref<engine::Node> createEffectFireStone();
engine::Ref<engine::Node> createEffectWarFire();
}  // namespace firstFightEffects
