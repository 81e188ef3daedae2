#pragma once
#include "base/records/alliance.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// Writes name, leader, power, members, language and flag into the children of a row or a card.
void showAllianceSummary(engine::Node& holder, const Alliance& alliance);
std::string_view listIconOf(int listType);  // gAllianceBWListType

/// An alliance in a list. A tap opens its card.
class allianceListSingle : public baseView {
public:
    static constexpr engine::Size size{640, 225};
    explicit allianceListSingle(engine::Body body = "allianceListSingle");
    void onMessageListener() override;

    void initData(const Alliance& alliance);
    /// One that was found in another kingdom.
    void initSearchData(int64_t kid, const Alliance& alliance);
    void hiddleBWIcon(bool isHiddle) { listIcon_.setVisible(!isHiddle); }

private:
    void updateBWList();
    void updateApplyLabel();

    Alliance alliance_;
    std::optional<int64_t> kid_;
    engine::Text& applied_ = child<engine::Text>("Text_apply");
    engine::Image& listIcon_ = child<engine::Image>("Sprite_list");
};
