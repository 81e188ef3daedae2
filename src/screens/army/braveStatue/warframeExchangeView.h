/*
 * Declares the exchange panel, the cell for one of its lines, and the count of exchanges still
 * open. The cell takes its line and its status from initData and reads both again when the button
 * is pressed.
 */
#pragma once
#include "engine/widget/widgets.h"
#include "state/army/braveStatue/armorSystemRead.h"
#include "ui/basePanel.h"

class commonAutoScrollList;
class commonItemAward;

/// Trades items for what the forge needs, each line so often a week.
class warframeExchangeView : public basePanel {
public:
    warframeExchangeView();
    void onMessageListener() override;

private:
    void updateScrollView();
    commonAutoScrollList& list_;
};

int64_t exchangesLeft(const armorSystemRead::Exchange& line);  // this week

/// One line of it.
class warframeExchangeSingle : public baseView {
public:
    explicit warframeExchangeSingle(engine::Body body = "warframeExchangeSingle");
    void initData(const armorSystemRead::Exchange& line);

private:
    enum class Status { Possible, TooFew, UsedUp };
    void exchange() const;

    // Kept by value, so that a later press can pass it to the pop without holding on to the
    // reference that initData was given.
    armorSystemRead::Exchange line_;
    Status exChangeStatus = Status::Possible;
    commonItemAward& to_ = widget<commonItemAward>("CCS_commonItemAward_To");
    commonItemAward& from_ = widget<commonItemAward>("CCS_commonItemAward_From");
    engine::Text& total_ = child<engine::Text>("Text_total");
    engine::Text& left_ = child<engine::Text>("Text_leftCount");
    engine::Button& button_ = child<engine::Button>("Button_exchange");
};
