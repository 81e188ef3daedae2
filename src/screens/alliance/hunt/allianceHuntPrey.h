#pragma once
#include "base/records/hunt.h"
#include "engine/time/clock.h"
#include "engine/widget/widgets.h"
#include "screens/alliance/hunt/huntBattleArea.h"
#include "state/alliance/hunt/allianceHuntDesRead.h"

class allianceHuntBattleView;
namespace engine {
class Particles;
class Shapes;
}  // namespace engine

/// One animal of the hunt. It crosses the field, takes hits, and goes back to the battle's pool when it is gone.
class allianceHuntPrey : public engine::Node {
public:
    enum class AnimalState { walk = 1, attacked, dead, recycle };

    allianceHuntPrey();
    void initSchedulerAndManager(const engine::Ref<engine::Clock>& clock);
    void setHeroScoreRate(double rate) { heroScoreRate_ = rate; }
    void setBattleView(allianceHuntBattleView* screen) { battleView_ = screen; }
    /// A kind that will soon come: its pictures are painted ahead, on another thread.
    static void announce(int64_t preyID);
    /// Sends it on its way, from the left edge.
    void init(const HuntSpawn& entry, const HuntBattleArea& battleArea);

    int hitTest(engine::Vec2 worldPoint) const;  // an ATTACK_TYPE
    int64_t hit(int attackType);                 // the points of a kill, else 0
    bool isAlive() const { return data_.preyInfo.hp > 0; }
    int getArrowNum() const { return data_.preyInfo.arrowNum; }
    const HuntSpawn& data() const { return data_; }
    AnimalState state() const { return state_; }

    void setSpeedMode(int mode);  // a gAllianceHuntSpeedMode
    void updateAnimation();       // its pictures are others now
    void walk();
    void stopWalk();
    void resumeWalk() { walk(); }
    void recycleSelf();
    bool getIsInRecycle() const { return isInRecycle_; }

private:
    float sizeAt(float height) const;
    void playFrames(const allianceHuntDesRead::FrameRun& run, bool loop, engine::Fn<> then = {});
    void die();
    void showHitSign();
    void showKillTexts();
    void addHurtText(std::string_view text, float size, engine::Vec2 offset, float delay = 0);
    void VeskDCreateWaveBMP(std::string_view text);
    void drawOutline();

    HuntSpawn data_;
    HuntBattleArea battleArea_;
    allianceHuntDesRead::PreyCfg preyCfg_;
    float preyTotalTime_ = 1;  // seconds for the whole way
    int speedMode_, attackType_;
    AnimalState state_ = AnimalState::recycle;
    bool isInRecycle_ = false, isDebug_;
    double heroScoreRate_ = 1;
    allianceHuntBattleView* battleView_ = nullptr;
    engine::Ref<engine::Clock> clock_;
    engine::Sprite& sprite_;
    engine::Particles& dust_;
    engine::Shapes* outline_ = nullptr;  // for developers
    engine::Text* order_ = nullptr;
};
