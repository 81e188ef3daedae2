#pragma once
#include <functional>
#include <optional>
#include <string_view>
#include <unordered_map>

#include "engine/list/scrollView.h"
#include "screens/worldMap/marchLists/marchListData.h"
#include "screens/worldMap/marchLists/refreshThrottle.h"

/// Shows the rows of a MarchListData in a scroll view: only those near the view have nodes, which are used again. However often the rows
/// change, the list is laid out at most once in two seconds. Its screen calls openTimeUp every second.
class MarchListWindow {
public:
    static constexpr float relayoutDistance = 230;  // that the list may move before its rows are looked over
    struct Look {
        float margin = relayoutDistance;  // beyond the view where rows have nodes; never less, so that no strip of the view stays blank
        double freeSeconds = 0;           // so soon after the last layout another may follow at once
        engine::Node* emptyNotice = nullptr;
        engine::Node* filterHeader = nullptr;
    };
    struct Rows {
        std::function<std::string_view(int64_t indexID)> kind;  // each has nodes of its own
        std::function<engine::Ref<engine::Node>(std::string_view kind)> make;
        engine::Fn<engine::Node&, int64_t> fill;
        engine::Fn<engine::Node&> release;  // it goes to the spare nodes
    };
    MarchListWindow(engine::ScrollView& scroll, Look look, Rows rows);
    MarchListWindow(const MarchListWindow&) = delete;

    /// The list shows these rows from now on; refresh() follows.
    void setData(const MarchListData& data);
    /// The view's height has changed.
    void refresh(bool toTop = false);
    /// Puts the row's upper edge so far above the middle of the view.
    void jumpTo(int64_t indexID, float aboveMiddle);
    /// All rows are filled anew at the next refresh.
    void clearScrollData();

    /// Rows came, went or moved. The cell of `stale` is no longer right.
    void rowsChanged(std::optional<int64_t> stale);
    engine::Node* getRow(int64_t indexID) const;  // null while it has none
    void openTimeUp(float dt);

private:
    void updateScrollSize();
    void initWarOnScroll();
    void scrollEventCallBack();
    void recycle(int64_t indexID);
    engine::Node& take(int64_t indexID);

    struct Shown {
        engine::Ref<engine::Node> node;
        std::string_view kind;
    };
    engine::ScrollView& scroll_;
    Look look_;
    Rows rows_;
    const MarchListData* data_ = nullptr;
    std::unordered_map<int64_t, Shown> shown_;
    std::unordered_map<std::string_view, std::vector<engine::Ref<engine::Node>>> spare_;
    std::optional<float> lastOffset_;  // of the last pass
    RefreshThrottle throttle_;
};
