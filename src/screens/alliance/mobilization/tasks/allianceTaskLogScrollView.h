#pragma once
#include <unordered_map>

#include "base/records/mobilization.h"
#include "ui/basePanel.h"
#include "ui/widgets/lists/PageNotice.h"

class allianceTaskLogItem;

/// The whole log of the mobilization, fetched page by page. Its host takes it away on MESSAGE_ALLIANCE_HIDE_LOGS; opened by its name it
/// is its own host.
class allianceTaskLogScrollView : public basePanel {
public:
    explicit allianceTaskLogScrollView(engine::Body body = "allianceTaskLogScrollView");
    void init();
    void open(const engine::Value& record) override;
    void onMessageListener() override;

private:
    void updateScrollView();
    float heightOf(const MobilizationLogEntry& entry);

    struct Line {
        uint64_t id;  // by which it is known again
        MobilizationLogEntry logData;
        float height;
    };
    std::vector<Line> itemsData_;
    std::unordered_map<std::string, float> heights_;  // of lines that were measured already, by their words
    engine::Ref<allianceTaskLogItem> measure_;
    bool isOwnHost_ = false;
    engine::VirtualList& list_ = child<engine::VirtualList>("Size_ScrollView_Log");
    PageNotice notice_;
};
