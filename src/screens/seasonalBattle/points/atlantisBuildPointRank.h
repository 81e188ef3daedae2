/*
 * Declares the panel that ranks kingdoms at one building, which is told the building first and
 * takes its rows from messages.
 */
#pragma once
#include "base/records/seasonalWar.h"
#include "engine/widget/widgets.h"
#include "ui/touchBaseView.h"

class commonAutoScrollList;

/// The kingdoms by their points at one of the battlefield's command posts.
class atlantisBuildPointRank : public touchBaseView {
public:
    atlantisBuildPointRank();
    // Only stores the id and requests nothing, so it belongs before the panel is entered.
    void initData(int64_t buildId) { buildID_ = buildId; }
    void open(const engine::Value& record) override;  // {"buildID": 902}
    void onEnterPanel() override;
    void onMessageListener() override;

private:
    void show(std::vector<CommandPost::CampScore> kingdoms);

    int64_t buildID_ = 0;
    engine::Node& single_ = child("Node_single");
    commonAutoScrollList& list_ = widget<commonAutoScrollList>("ScrollView_rank");
};
