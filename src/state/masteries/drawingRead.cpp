/*
 * Looks up the lengths of runs of drawings, numbered from 1, and what tools add to them. A length
 * the player asks for is turned into its index, by which its base is then read.
 */
#include "state/masteries/drawingRead.h"

#include "engine/store/table.h"

namespace {
struct DrawingRow {
    drawingRead::Duration duration;
    void read(const engine::Cells& cells) {
        cells("time", duration.time);
        cells("count", duration.base);
    }
};
struct DrawingToolRow {
    int64_t more = 0;
    COLUMNS(more)
};
const engine::Table<DrawingRow> drawingRows("drawing_config");
const engine::Table<DrawingToolRow> drawingTools("drawingTools");
}  // namespace

drawingRead::Duration drawingRead::getDuration(int index) {
    const DrawingRow* row = drawingRows.find(index);
    return row ? row->duration : Duration{};
}

std::optional<int> drawingRead::findDuration(int64_t seconds) {
    for (int index = 1; index <= durations; ++index)
        if (getDuration(index).time == seconds) return index;
    return {};
}

// Items missing from the table add nothing, so startDrawing takes a bonus of 0 as the sign of no
// tool. Two tools of 50 give 100.
int64_t drawingRead::getToolBonus(const std::map<ItemId, int64_t>& tools) {
    int64_t bonus = 0;
    for (const auto& [id, count] : tools)
        if (const DrawingToolRow* tool = drawingTools.find(id)) bonus += tool->more * count;
    return bonus;
}
