/*
 * Asks for translations of chat rows and switches each row between its original and its translated
 * text. reqTranslate notes every row it asks for in `inFlight_`, together with a timer; an answer,
 * a refusal or the timer ends that wait through endWaiting. Answers are merged into all rows with
 * the same chatId, and refreshTranslation then decides which text is shown. Switching by hand uses
 * the same two methods, showTranslate and showOrigin.
 */
#include "ui/chat/chatTranslateMgr.h"

#include <set>

#include "base/records/scenes.h"
#include "state/chat/translateCtrl.h"
#include "state/player/settingCtrl.h"
#include "state/realm/mishaps.h"
#include "ui/chat/chatDataMgr.h"
#include "ui/chat/chatMgrs.h"
#include "ui/chat/parser/chatDataParser.h"

void chatTranslateMgr::reset() {
    inFlight_.clear();
    engine::scheduler().cancelAll(owner());
}

void chatTranslateMgr::registerMessageListener() {
    chatBaseMgr::registerMessageListener();
    hear<MESSAGE_CHAT_SERVER_TRANSLATE_BACK>([this](auto& answer) { rspTranslate(answer.translation, answer.target); });
    hear<MESSAGE_REQUEST_REFUSED>([this](auto& refusal) {
        if (refusal.request != "translate") return;
        // The rows are collected first, because endWaiting removes entries from the map that this
        // loop walks through.
        std::vector<ChatRecordRef> refused;
        for (const auto& [record, waiting] : inFlight_)
            if (std::ranges::count(refusal.args, record->chatId)) refused.push_back(waiting.row);
        for (const ChatRecordRef& row : refused) endWaiting(*row);
    });
}

// --- What is translated

bool chatTranslateMgr::needTranslate(const ChatRecord& record) const {
    const bool isText = record.dataType == gChatDataType::dataType_text && record.textType == gChatTextType::text_plain;
    if (record.isSelf || record.isSysMsg || !isText) return false;
    // A translation that is already there may still not be enough, so translateCtrl decides
    // whether to ask again.
    return !record.translation || VeskDGetCtrl<translateCtrl>().needTranslate(*record.translation).needsTranslation;
}
bool chatTranslateMgr::needAutoTranslate(const ChatRecord& record) const {
    return VeskDGetCtrl<translateCtrl>().isAutoTranslateOpen() && gChatAutoTranslate(record.chatChannel) && needTranslate(record);
}

bool chatTranslateMgr::canShowTranslation(const std::optional<ChatTranslation>& translation, bool isAutoTranslate) const {
    const auto& settings = VeskDGetCtrl<settingCtrl>();
    if (!translation || !translation->tText.contains(settings.getTranslateLanguage())) return false;
    // What was translated unasked is shown only if its source language is in the player's list.
    // After a request by hand the list doesn't matter.
    return !isAutoTranslate || settings.getTLList().contains(translation->sl);
}

// --- Asking

/// Lines that are asked for already are left to their answer; the rest is sent.
void chatTranslateMgr::reqTranslate(const std::vector<ChatRecordRef>& rows, bool isAutoTranslate) {
    constexpr float patience = 5;
    std::vector<int64_t> ids;
    for (const ChatRecordRef& row : rows) {
        if (isReqTranslating(*row)) continue;
        ids.push_back(row->chatId);
        // The key is a bare pointer; the reference stored beside it keeps the record alive and so
        // the key valid.
        inFlight_[row.get()] = {row, engine::scheduler().once(owner(), patience, [this, row] { endWaiting(*row); })};
        row->netStatus = gChatNetStatus::translating;
        if (row->itemNode) row->itemNode->updateNetStatus();
    }
    // All rows were waiting already, so there is nothing to ask.
    if (ids.empty()) return;
    // One place is sent for the whole request and the answer is sorted in by it, so all rows must
    // come from the same place.
    requestPatiently([&] { VeskDGetCtrl<translateCtrl>().translate(ids, {rows.front()->place(), isAutoTranslate}); });
}

void chatTranslateMgr::translateForReader(std::vector<ChatRecordRef> rows) {
    std::erase_if(rows, [this](const ChatRecordRef& row) { return !needAutoTranslate(*row); });
    if (!rows.empty()) reqTranslate(rows, true);
}

void chatTranslateMgr::endWaiting(const ChatRecord& record) {
    // Taking the entry out makes a second call harmless, whether it comes from the timer, an
    // answer or a refusal. The extracted entry still holds the row, so `record` stays valid to the
    // end of the method.
    const auto waiting = inFlight_.extract(&record);
    if (!waiting) return;
    const auto& [row, end] = waiting.mapped();
    engine::scheduler().cancel(end);
    // Another step may have changed the state meanwhile, and that must not be overwritten.
    if (row->netStatus != gChatNetStatus::translating) return;
    row->netStatus = gChatNetStatus::normal;
    if (record.itemNode) record.itemNode->updateNetStatus();
}

void chatTranslateMgr::rspTranslate(const std::vector<ChatTranslation>& translations, const TranslateOptions& options) {
    const ChatPlace& place = options.place;
    const chatDataMgr::List& list = gChatMgrs().getMgr<chatDataMgr>().getData(place);
    // A set, because a waiting row usually stands in the list too and should be handled once.
    std::set<ChatRecordRef> rows(list.begin(), list.end());
    for (const auto& [record, waiting] : inFlight_)
        if (record->place() == place) rows.insert(waiting.row);  // also a conversation's cover
    for (const ChatTranslation& translation : translations)
        for (const ChatRecordRef& row : rows) {
            const bool holdsWords = row->dataType == gChatDataType::dataType_text || row->dataType == gChatDataType::dataType_dj;
            if (row->chatId != translation.chatId || !holdsWords) continue;
            endWaiting(*row);
            if (!row->translation) row->translation = translation;
            // Languages are added one by one: a row that has English and receives German keeps
            // both, and a new English text replaces the old.
            for (const auto& [language, text] : translation.tText) row->translation->tText[language] = text;
            // The rows are told to leave the scroll view alone; one message after the loop updates
            // it for all.
            refreshTranslation(row, options.isAutoTranslate, true);
        }
    // An empty answer ends no wait; the rows return to normal when their timers run out.
    if (translations.empty()) return;
    VeskDSendMessage(MESSAGE_CHAT_UPDATE_SCROLLVIEW{{place}});
    VeskDSendMessage(MESSAGE_CHAT_TRANSLATION_CHANGED{{place}, translations, options.isAutoTranslate});
}

// --- Showing one text or the other

void chatTranslateMgr::refreshTranslation(const ChatRecordRef& record, bool isAutoTranslate, bool ignoreUpdateScroll) {
    if (canShowTranslation(record->translation, isAutoTranslate)) showTranslate(record, ignoreUpdateScroll);
    else showOrigin(record, ignoreUpdateScroll);
}
void chatTranslateMgr::toggleTranslate(const ChatRecordRef& record) {
    if (record->isShowTranslate) showOrigin(record);
    else showTranslate(record);
}

void chatTranslateMgr::showTranslate(const ChatRecordRef& record, bool ignoreUpdateScroll) {
    if (!record->translation) return;
    record->isShowTranslate = true;
    record->resetMetaInfo();
    // The finished text is kept, so that switching to and fro doesn't parse it again.
    if (!record->tHtmlText) {
        record->tHtmlText =
            chatDataParser::wrapHtmlRichText(*record, record->translation->tText[VeskDGetCtrl<settingCtrl>().getTranslateLanguage()].text);
        record->translation->translateInfo = chatDataParser::getTranlsateInfo(*record->translation);
    }
    record->text = *record->tHtmlText;
    if (record->itemNode) record->itemNode->reInit(ignoreUpdateScroll);
}

void chatTranslateMgr::showOrigin(const ChatRecordRef& record, bool ignoreUpdateScroll) {
    if (record->isShowTranslate) {
        record->isShowTranslate = false;
        // `htmlText` is never touched by a translation, so the original can be taken from it at
        // any time.
        record->text = record->htmlText;
        record->resetMetaInfo();
        if (record->itemNode) record->itemNode->reInit(ignoreUpdateScroll);
    } else if (record->itemNode) {
        // The original is shown already, so only the sign beside the row has to follow its state.
        record->itemNode->updateNetStatus();
    }
}
