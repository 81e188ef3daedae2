/*
 * Remembers for each picture or pack whether it is on the device and which rows wait for it. The
 * disk is asked at most once per name; after that only a download message turns a missing entry
 * into a present one. Such a message informs the waiting rows and then has their lists laid out
 * again.
 */
#include "ui/chat/chatResMgr.h"

#include <set>

#include "base/records/platform.h"
#include "ui/phone/picturePacks.h"
#include "ui/timers.h"

void chatResMgr::reset() {
    files_.clear();
    packs_.clear();
}

void chatResMgr::registerMessageListener() {
    chatBaseMgr::registerMessageListener();
    hear<MESSAGE_FILE_DOWNLOAD_SUCCESS>([this](auto& news) { arrived(files_, news.file, false); });
    hear<MESSAGE_FILE_DOWNLOAD_SUCCESS_BY_KEY>([this](auto& news) { arrived(packs_, news.key, true); });
}

bool chatResMgr::hasRes(const std::string& file) {
    if (file.empty()) return false;
    const auto [known, isNew] = files_.try_emplace(file);
    // A negative answer is kept too, until arrived changes it or reset forgets it.
    if (isNew) known->second.isHere = VeskDIsFileExistByFileName(file);
    return known->second.isHere;
}
bool chatResMgr::hasKeyRes(const std::string& key) {
    const auto [known, isNew] = packs_.try_emplace(key);
    if (isNew) known->second.isHere = VeskDIsFileExistByKey(key);
    return known->second.isHere;
}

void chatResMgr::addFileListener(const ChatRecordRef& record, const std::string& file, int fileType) {
    // Ask hasRes first: this may create the entry as missing, and hasRes then no longer looks at
    // the disk.
    files_[file].waiting.push_back({record, fileType});
}
void chatResMgr::addKeyFileListener(const ChatRecordRef& record, const std::string& key, int fileType) {
    packs_[key].waiting.push_back({record, fileType});
}

/// Rows measure themselves anew; each of their lists is laid out once, when no more has come for a moment.
void chatResMgr::arrived(Resources& resources, const std::string& name, bool isPack) {
    const auto known = resources.find(name);
    // Files that the chat never asked about are ignored.
    if (known == resources.end()) return;
    known->second.isHere = true;
    std::set<ChatPlace> lists;
    // The list is emptied before the rows are called, so a row that registers again meanwhile is
    // kept for the next arrival.
    for (const auto& [record, fileType] : std::exchange(known->second.waiting, {})) {
        // A row without a width has no layout yet that its list would have to correct.
        if (record->itemWidth > 0) lists.insert(record->place());
        if (!record->itemNode) record->resetMetaInfo();
        else if (isPack) record->itemNode->onNotifyKeyFileDownloaded(name, fileType);
        else record->itemNode->onNotifyFileDownloaded(name, fileType);
    }
    for (const ChatPlace& place : lists) delayUpdateScroll(place);
}

void chatResMgr::delayUpdateScroll(const ChatPlace& place) {
    constexpr float pause = 0.3f;
    // Each list gets a key of its own, so that its delay is separate: channel 2, set 1 and key "a"
    // give "2_1a".
    const std::string key = std::to_string(place.chatChannel) + "_" + std::to_string(place.chatSet) + place.key;
    VeskDDelayCallOnce(
        owner(), key, [place] { VeskDSendMessage(MESSAGE_CHAT_UPDATE_SCROLLVIEW{{place}}); }, pause);
}
