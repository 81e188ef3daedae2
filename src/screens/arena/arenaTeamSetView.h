#pragma once
#include "base/records/arena.h"
#include "engine/widget/widgets.h"
#include "screens/worldMap/dispatch/troopChoice.h"
#include "ui/basePanel.h"

class commonSlider;
class heroSelectBanner;
struct MESSAGE_ARMY_TEAMORGANIZE_BACKDATA;
namespace engine {
class VirtualList;
}

/// Puts together who fights in the arena: the defending army, the team of one challenge, or one against the bandits of a party.
class arenaTeamSetView : public basePanel {
public:
    arenaTeamSetView();
    /// The defence. `guideHandle` is called when the screen closes.
    void req4result(int battleType, engine::Fn<> guideHandle = {});
    /// Against that opponent. `fPanel` waits for the answer.
    void req4fight(int battleType, const ArenaPlayer& fightData, int blockID, basePanel* fPanel = nullptr);
    void req4partyFight(int64_t partyID);
    /// No more soldiers than that.
    void updateMaxCount(int64_t maxCount);
    void open(const engine::Value& record) override;  // {battleType} or {partyID}
    void onMessageListener() override;
    void onExitPanel() override;

private:
    enum class Use { Save, Fight, PartyFight };
    struct Team {
        std::vector<TroopCount> army;
        HeroList heroes;
        ArmsInfo arms;
    };
    void initData(Use use, int battleType, const char* title, const Team& ready);
    void countTroops();
    void readyChoose(const Team& ready);
    void adaptTeam(const MESSAGE_ARMY_TEAMORGANIZE_BACKDATA& preset);
    void updateHero();
    void updateCapacity();
    void refresh();
    void updateLabelAndWeight();
    void chooseShare(int64_t percent);
    void chooseQuickly(bool fills);
    void go();
    void fight(const Team& team);

    Use btnType_ = Use::Save;
    int battleType_ = 0, blockID_ = 0;
    int64_t partyID_ = 0;
    ArenaPlayer battleFightData_;
    ArenaInfo myInfo_;
    engine::WeakRef<basePanel> fPanel_;
    engine::Fn<> guideHandle_;
    std::optional<int64_t> allowMaxCount_;
    bool isSelectFull_ = false;
    TroopChoice choice_;
    heroSelectBanner& heroes_ = widget<heroSelectBanner>("CCS_heroSelectBanner_hero");
    commonSlider& share_ = widget<commonSlider>("CCS_commonSlider_slider");
    engine::VirtualList& list_;
    engine::Button& go_ = child<engine::Button>("Button_go");
    engine::Button& quick_ = child<engine::Button>("Button_quick");
};
