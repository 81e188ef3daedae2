#pragma once
#include <map>
#include <set>

#include "base/records/worldmap.h"
#include "engine/widget/widgets.h"
#include "state/alliance/territory/allianceBuild.h"
#include "ui/basePanel.h"
#include "ui/widgets/lists/LoadMoreLine.h"

/// One of the alliance's resource buildings: how far it is, and the marches that build it or gather there. They come in pages.
class allianceBuildInfoView : public basePanel {
public:
    allianceBuildInfoView();
    void initData(int64_t bid, int64_t iid);
    void open(const engine::Value& record) override;
    void onMessageListener() override;

private:
    /// A march that is known, or a place for one.
    struct Row {
        int type = 0;  // gAWarRallyMemberType
        int64_t march = 0;
        int place = 0;
    };

    // --- The building
    void openTimeUp();
    void showConstruction();
    void showGathering();
    void showRights();
    void setRow(int row, std::string_view title, std::string_view value, bool isShown = true);
    void demolish();

    // --- The marches at it
    void load(std::vector<int64_t> ids);
    void updateList(const MESSAGE_ALLIANCE_BUILD_INFOLIST_UPDATE& page);
    void add(const March& march);
    void remove(int64_t id);
    std::vector<int64_t> waitingIds() const;
    void showRows();
    void fillRow(engine::Node& cell, int index);
    const March* unfoldedIn(const Row& row) const;
    void toggle(int64_t march);

    std::optional<ResourceBuilding> buildSingle_;
    int buildState_;
    std::vector<int64_t> queueIds_;     // of all marches there, in their order
    std::map<int64_t, March> marches_;  // those that have come
    std::set<int64_t> launched_;        // unfolded
    std::vector<Row> rows_;

    engine::VirtualList& list_;
    LoadMoreLine more_;
};
