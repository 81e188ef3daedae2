#pragma once
#include "base/records/troops.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "ui/widgets/heroes/heroSelectOneView.h"

/// Chooses the heroes, lieutenants and artifact of a march or a team. It is as high whatever is chosen.
class heroSelectBanner : public baseView {
public:
    using Ids = std::vector<int64_t>;
    explicit heroSelectBanner(engine::Body body = "heroSelectBanner");

    /// A gHeroSelectBannerStyle. For a march only those at home can be chosen.
    void setMode(int style);
    // The player chose a hero or lieutenant; took one away; changed the artifact.
    void setInnerSelectCallBack(engine::Fn<> selected) { selected_ = std::move(selected); }
    void setRemoveCallBack(engine::Fn<> removed) { removed_ = std::move(removed); }
    void setArtifactUpdateCallBack(engine::Fn<> changed) { armsChanged_ = std::move(changed); }

    /// Lieutenants by position; 0 where a hero has none.
    void initHeros(const Ids& heroes, ArmsInfo arms = {}, const Ids& lieutenants = {});
    /// The same without those who can't go. Reports once.
    void filterHerosByMode(const Ids& heroes, ArmsInfo arms, const Ids& lieutenants);
    void autoFillHeros();
    void clearHeros();
    void clearHerosAndArms();

    Ids exportHeros() const;
    Ids exportLieutenant() const;
    const ArmsInfo& exportArms() const { return arms_; }
    const ArmsInfo& getArm() const { return arms_; }
    const HeroList& exportNewHeros() const { return heroes_; }
    /// How many soldiers they lead at most, and what those troops carry with them.
    kingdomMapCtrl::MarchFigures exportFigures(const std::map<ItemId, int64_t>& troops) const;

private:
    using Kind = heroSelectOneView::Kind;
    void onMessageListener() override;
    void redraw();
    void choose(Kind kind, size_t slot);
    int64_t idIn(Kind kind, size_t slot) const;
    void put(Kind kind, size_t slot, int64_t id);

    int mode_ = 0;
    HeroList heroes_;
    ArmsInfo arms_;
    engine::Fn<> selected_, removed_, armsChanged_;
    std::vector<engine::Node*> slots_;
};
