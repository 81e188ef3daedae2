#pragma once
#include <cstdint>
#include <string>
#include <string_view>

// Large pictures that come after the start, in packs. Screens show something simpler until a message says that theirs has arrived.

struct HDResources {
    bool isInit = false;
    std::string curFile;  // that arrives now
    bool isWiFi = false;  // when the downloads were begun
    int64_t preTime = 0;  // when the last ones were complete, without a mobile network's help
};
inline HDResources VeskDHDResManager;

void VeskDInitHDResManager();   // begins the downloads
void VeskDCleanHDResManager();  // ends them
/// Whether it is on the device; false before the downloads were begun.
bool VeskDIsFileExistByKey(std::string_view key);
bool VeskDIsFileExistByFileName(std::string_view fileName);  // the same by a file's name
bool VeskDHasBg(std::string_view imgName);                   // the same for a background
bool VeskDHasActivieyBg(std::string_view imgName);           // without its ending
