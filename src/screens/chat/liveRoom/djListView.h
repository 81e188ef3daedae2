#pragma once
#include "base/records/liveRoom.h"
#include "engine/list/scrollView.h"
#include "ui/touchBaseView.h"

/// Who broadcasts when. A head leads to the anchor's card.
class djListView : public touchBaseView {
public:
    djListView();
    void onMessageListener() override;

private:
    void updateView();
    void createSingle(size_t index);
    void updateAttention();

    std::vector<DJInfo> djList_;
    std::vector<engine::Ref<engine::Node>> tableSingle_;  // made once
    engine::ScrollView& scroll_ = child<engine::ScrollView>("ScrollView_scroll");
    engine::Node& pattern_ = child("Node_clone");
};

/// "20:00-21:00", from seconds of the day.
std::string createTimeStr(int64_t begins, int64_t ends);
