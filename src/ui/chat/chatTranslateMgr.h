#pragma once
#include <map>

#include "base/records/chatRecord.h"
#include "engine/time/clock.h"
#include "ui/chat/chatBaseMgr.h"

/// Asks for translations, and turns rows from one text to the other.
class chatTranslateMgr : public chatBaseMgr {
public:
    chatTranslateMgr() : chatBaseMgr("chatTranslateMgr") {}
    void reset() override;
    void registerMessageListener() override;

    /// All of one list. The rows say so until they are answered or refused, five seconds at most.
    void reqTranslate(const std::vector<ChatRecordRef>& rows, bool isAutoTranslate);
    /// Whoever shows lines names them here: those in another language are asked for.
    void translateForReader(std::vector<ChatRecordRef> rows);
    bool isReqTranslating(const ChatRecord& record) const { return inFlight_.contains(&record); }
    bool needTranslate(const ChatRecord& record) const;  // it can be, and isn't yet
    /// Asked for by hand any may; by itself only one from a language that the player wants translated.
    bool canShowTranslation(const std::optional<ChatTranslation>& translation, bool isAutoTranslate) const;

    /// `ignoreUpdateScroll`: the caller has the lists laid out.
    void refreshTranslation(const ChatRecordRef& record, bool isAutoTranslate, bool ignoreUpdateScroll = false);
    void toggleTranslate(const ChatRecordRef& record);
    void showTranslate(const ChatRecordRef& record, bool ignoreUpdateScroll = false);
    void showOrigin(const ChatRecordRef& record, bool ignoreUpdateScroll = false);

private:
    bool needAutoTranslate(const ChatRecord& record) const;
    void rspTranslate(const std::vector<ChatTranslation>& translations, const TranslateOptions& options);
    void endWaiting(const ChatRecord& record);

    struct Waiting {
        ChatRecordRef row;
        engine::TimerId end;
    };
    std::map<const ChatRecord*, Waiting> inFlight_;
};
