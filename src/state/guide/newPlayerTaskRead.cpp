#include "state/guide/newPlayerTaskRead.h"

#include <utility>

#include "base/text/i18n.h"
#include "engine/store/table.h"

namespace newPlayerTaskRead {
static const engine::Table<Chapter> chapterTable("chapters");
static const engine::Table<Task> taskTable("chapterTasks");

void Task::read(const engine::Cells& cells) {
    cells(NAMED(id, day, build, ask, about, count, reward));
    if (ask == "level") level = count;
    if (ask == "count") level = 1;
    if (ask == "three") ask = "count", level = std::exchange(count, 3);
    chapter = id / 100 * 100;
}

const std::vector<Chapter>& chapters() { return chapterTable.rows(); }
const std::vector<Task>& tasks() { return taskTable.rows(); }
const Chapter* chapter(int64_t id) { return chapterTable.find(id); }
const Task* task(int64_t id) { return taskTable.find(id); }

std::string getTaskText(const Task& task) {
    const std::string text = i18n("chapter_task_" + std::to_string(task.id));
    return task.day ? i18n("newplayer_text_new", {{"task", text}}) : text;
}
int getCastleLevelByChapterID(int64_t id) {
    const Chapter* found = chapter(id);
    return found ? found->castle : 0;
}
std::vector<ItemStack> getRewardByChapterID(int64_t id) {
    const Chapter* found = chapter(id);
    return found ? found->reward : std::vector<ItemStack>{};
}
std::string getPngByCID(int64_t id) { return "bg_chapter_" + std::to_string(id); }
std::string getChapterTitlePng(int64_t id) { return "chapter_title_" + std::to_string(id); }
std::string getNPCNoticeByCID(int64_t id) { return i18n("chapter_notice_" + std::to_string(id)); }
}  // namespace newPlayerTaskRead
