/*
 * Leads from an activity to its screen by the rows of a table, and back from a screen to its
 * activity.
 */
#include "ui/activities/activityScreens.h"

#include "engine/store/table.h"
#include "ui/activities/clientEventMgr.h"
#include "ui/basePanel.h"
#include "ui/panels/panels.h"
#include "ui/viewClass.h"

namespace clientEventMgr {
static const engine::Table<ClickRow> singleClickEventConfig("activityClicks");

const std::vector<ClickRow>& getSingleClickEventConfig() { return singleClickEventConfig.rows(); }
const ClickRow* getSingleClickEventConfig(int64_t eid) { return singleClickEventConfig.find(eid); }

// False both for an activity without a row and for one whose view is not registered.
bool hasOwnScreen(int64_t eid) {
    const ClickRow* row = getSingleClickEventConfig(eid);
    return row && findView(row->viewName);
}

void openScreenOf(int64_t eid, std::string_view screen, const engine::Value& record, bool needFileName) {
    if (!findView(screen)) {
        VeskDOpenPanel("activityPage", {{"id", eid}, {"screen", screen}});
    } else if (!needFileName) {
        VeskDOpenPanel(screen, record);
    } else if (const auto view = VeskDCreatePanelByFixName(screen); auto* panel = dynamic_cast<basePanel*>(view.get())) {
        // Reached only if the view made is a basePanel; otherwise nothing opens. The record goes
        // in before the panel is shown.
        panel->open(record);
        panel->show();
    }
}

int64_t activityOfScreen(std::string_view screen) {
    for (const ClickRow& row : getSingleClickEventConfig())
        if (row.isFgui && row.viewName == screen) return row.id;
    return 0;
}
}  // namespace clientEventMgr
