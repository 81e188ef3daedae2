#pragma once
#include <string>
#include <vector>

#include "base/records/itemStack.h"
#include "engine/store/columns.h"

/// The chapters of a new player's tasks.
namespace newPlayerTaskRead {
struct Chapter {
    int64_t id = 0;
    int castle = 1;                 // its level from which the chapter opens
    std::vector<ItemStack> reward;  // when all its tasks are done
    COLUMNS(id, castle, reward)
};
struct Task {
    int64_t id = 0;
    int64_t chapter = 0;
    std::string ask;    // a TaskKind; in the table also "three" buildings at a level
    int64_t about = 0;  // the building or resource; 0: any
    int64_t count = 1;
    int64_t level = 0;                           // that its buildings need
    int day = 0;                                 // of his reign, on which it stands beside the tasks of his chapter; 0: it belongs to one
    std::vector<std::pair<int64_t, int>> build;  // that day's waits until his buildings are that high
    std::vector<ItemStack> reward;
    void read(const engine::Cells& cells);
};
inline constexpr int64_t firstChapter = 4103000, secondChapter = 4103100;
const std::vector<Chapter>& chapters();
const std::vector<Task>& tasks();
const Chapter* chapter(int64_t id);  // null for what is none
const Task* task(int64_t id);

std::string getTaskText(const Task& task);
int getCastleLevelByChapterID(int64_t chapterID);
std::vector<ItemStack> getRewardByChapterID(int64_t chapterID);
std::string getPngByCID(int64_t chapterID);
std::string getChapterTitlePng(int64_t chapterID);  // the key of its title
std::string getNPCNoticeByCID(int64_t chapterID);   // what is said when it opens
}  // namespace newPlayerTaskRead
