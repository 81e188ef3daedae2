#pragma once
#include <map>

#include "base/records/chatRecord.h"
#include "ui/chat/chatBaseMgr.h"

/// Pictures and packs that the chat's looks still wait for, and the rows that hear when they have come.
class chatResMgr : public chatBaseMgr {
public:
    chatResMgr() : chatBaseMgr("chatResMgr") {}
    void reset() override;
    void registerMessageListener() override;

    bool hasRes(const std::string& file);
    bool hasKeyRes(const std::string& key);  // a whole pack
    /// `fileType`: gChatFileType.
    void addFileListener(const ChatRecordRef& record, const std::string& file, int fileType);
    void addKeyFileListener(const ChatRecordRef& record, const std::string& key, int fileType);

private:
    struct Waiting {
        ChatRecordRef record;
        int fileType = 0;
    };
    struct Resource {
        bool isHere = false;
        std::vector<Waiting> waiting;
    };
    using Resources = std::map<std::string, Resource>;
    void arrived(Resources& resources, const std::string& name, bool isPack);
    void delayUpdateScroll(const ChatPlace& place);

    Resources files_, packs_;
};
