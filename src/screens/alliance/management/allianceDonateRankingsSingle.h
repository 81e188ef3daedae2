/*
 * Declares one donor row, which the ranking list makes empty and then fills through initData.
 */
#pragma once
#include "base/records/alliance.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

class commonHead;

/// A member's row in a ranking of donors.
class allianceDonateRankingsSingle : public baseView {
public:
    // The list measures its rows by this, and the jump to one's own row multiplies the height by
    // the rank, so the layout has to keep to it.
    static constexpr engine::Size size{640, 115};
    explicit allianceDonateRankingsSingle(engine::Body body = "allianceDonateRankingsSingle");
    void initData(const AllianceMember& member, int position, int kind);  // from 1; a gARankType

private:
    void btnClickCallBack() const;
    std::vector<int> actions() const;

    // A copy, since the panel replaces its records with each update and a tap may come later.
    AllianceMember curMember_;
    engine::Image& plate_ = child<engine::Image>("Image_curBg");
    engine::Image& medal_ = child<engine::Image>("Sprite_index");
    engine::Text& position_ = child<engine::Text>("Text_index");
    commonHead& head_ = widget<commonHead>("CCS_commonHead_head");
    engine::Image& rank_ = child<engine::Image>("Sprite_rank");
    engine::Text& name_ = child<engine::Text>("Text_name");
    engine::Text& donated_ = child<engine::Text>("Text_donate");
    engine::Text& honour_ = child<engine::Text>("Text_honor");
};
