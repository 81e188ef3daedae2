#pragma once
#include "ui/touchBaseView.h"

namespace engine {
class VirtualList;
}

/// A list from which the player takes one of his heroes, or nobody. Each tells what he adds to a hunt.
class heroSelectOneView : public touchBaseView {
public:
    using Ids = std::vector<int64_t>;
    /// Closes the list, unless the player has to choose again. It gets the hero, if one is ticked, and a count of times only if the screen
    /// changed it, which it never does.
    using Chosen = engine::Fn<std::optional<int64_t>, std::optional<int>>;
    enum class Kind { Heroes, Lieutenants, Artifacts };

    heroSelectOneView();
    void open(const engine::Value& record) override;
    /// By gHeroState, whether such heroes may be chosen; those in a state that isn't named may.
    void setFilteHeroState(std::map<int, bool> states) { states_ = std::move(states); }
    void setBannerTitle(std::string_view text);
    void setBottomTip(std::string_view text);
    void setWhyLeftOut(std::string why) { whyLeftOut_ = std::move(why); }  // for those of the `filterList`
    /// Heroes of `filterList` are shown, but can't be chosen.
    void initData(Chosen chosen, Ids filterList = {}, std::optional<int> times = {});
    /// Before initData: for a place in a line-up of that gHeroSelectBannerStyle it lists these, with that one ticked, and tells what each
    /// gives to the soldiers with whom he goes.
    void setPlace(int bannerStyle, Kind kind, std::optional<int64_t> ticked) { style_ = bannerStyle, kind_ = kind, ticked_ = ticked; }
    Ids getCanReallySelectHeros() const;
    /// Only those at home can march. All other line-ups are for later, wherever their heroes are now.
    static bool canJoin(int64_t id, int bannerStyle);

private:
    bool mayChoose(int64_t id) const;
    void fill(engine::Node& row, int64_t id);
    void tick(int64_t id);

    std::string noteOf(int64_t id) const;

    int style_ = 0;  // 0: for a hunt
    Kind kind_ = Kind::Heroes;
    Ids listed_, filtered_;
    std::string whyLeftOut_;
    std::map<int, bool> states_;
    std::optional<int64_t> ticked_;
    Chosen chosen_;
    engine::VirtualList& list_;
};
