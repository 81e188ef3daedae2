#pragma once
#include <set>

#include "base/constants/lordDef.h"
#include "base/records/playerCard.h"
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"
#include "ui/panels/asking.h"

class commonAutoScrollList;

/// Finds players and hands over who was chosen. What it is told may come in any order; applyData() draws the rows anew.
class lordSelectView : public basePanel {
public:
    using Picked = engine::Fn<std::vector<Uid>, int, lordSelectView&>;
    lordSelectView();
    void open(const engine::Value& record) override;
    void onMessageListener() override;

    void initData(int searchStyle, int max = 1, std::string_view confirmText = {});  // gSearchStyle
    void setSearchType(int type) { searchType_ = type; }                             // lordSearchType
    void setTitleText(std::string_view text);
    void setMaxCount(int max) { max_ = max; }
    void setOwnSelect(bool on) { offersOwn_ = on; }
    void showAbbr(bool on) { showsAbbr_ = on; }
    void setIsSortPower(bool on) { sortsPower_ = on; }
    void setCloseSelfType(bool on) { closesAfterPick_ = on; }  // once what was asked for them is accepted
    void setLimitCasteLV(int level) { leastCastle_ = level; }
    void setLimitTips(std::string_view key) { limitTip_ = key; }  // why a lower castle won't do
    void setShieldMap(std::set<Uid> notOffered) { shielded_ = std::move(notOffered); }
    void setHandle(Picked picked) { picked_ = std::move(picked); }
    void applyData();

    /// A fixed list, without a search.
    struct ZeroStyle {
        std::string title;
        std::vector<PlayerCard> players;
        std::set<Uid> shieldUidMap;
        Picked handle;
    };
    void setStyleAtlantisSettingZero(ZeroStyle style);

private:
    void search();
    void askPage(int64_t index);
    void fill(engine::Node& row, const PlayerCard& lord);
    void tapped(const PlayerCard& lord);
    void showCount();
    void confirm();

    int searchType_ = lordSearchType::PIGEON, max_ = 1, leastCastle_ = 0;
    bool offersOwn_ = false, showsAbbr_ = true, sortsPower_ = false, closesAfterPick_ = true;
    std::string limitTip_, key_;
    std::set<Uid> shielded_;
    Picked picked_;
    std::vector<PlayerCard> found_;
    std::optional<int64_t> nextPage_;
    bool goesOn_ = false;  // the awaited page belongs below those that were found
    std::vector<Uid> chosen_;
    Asking picking_;

    commonAutoScrollList& list_ = widget<commonAutoScrollList>("Size_VirtualList_lords");
    engine::Node& searchBar_ = child("Top_Node_search");
    engine::EditBox& name_ = child<engine::EditBox>("TextField_name");
    engine::Text& count_ = child<engine::Text>("Text_count");
    engine::Button& confirm_ = child<engine::Button>("Button_ok");
    engine::Node& single_ = child("Node_single");
};
