#include "state/chat/translateCtrl.h"

#include "base/constants/errDef.h"
#include "engine/text/language.h"
#include "engine/text/unicode.h"
#include "state/chat/rules/smallTalk.h"
#include "state/chat/rules/talks.h"
#include "state/player/settingCtrl.h"

/// Nobody asks for it again each time he looks at it.
static ChatTranslation asItStands(int64_t id, const ChatLine& line, const std::string& language) {
    return {.chatId = id, .sl = language, .tText = {{language, {line.text()}}}};
}

/// This realm knows the words of its own lords, and no others. What reads the same in both languages needs no translation.
static std::optional<ChatTranslation> translated(const Realm& realm, int64_t id, const ChatLine& line, const std::string& language) {
    auto known = knownWords(line.words());
    if (!known) return {};
    known->values.merge(formsBetween(realm, line.speaker.uid, 0));
    const std::string words = known->in(language);
    if (words == line.words()) return asItStands(id, line, language);
    return ChatTranslation{.chatId = id, .sl = known->language, .tText = {{language, {engine::beginningIn(language, words)}}}};
}

std::string settingCtrl::getTranslateLanguage() const { return engine::language(); }
std::set<std::string> settingCtrl::getTLList() const {
    std::set<std::string> others{"ar", "de", "en", "fr", "ko", "tr"};
    others.erase(getTranslateLanguage());
    return others;
}

translateCtrl::Held translateCtrl::needTranslate(const ChatTranslation& translation) const {
    const auto held = translation.tText.find(VeskDGetCtrl<settingCtrl>().getTranslateLanguage());
    return held == translation.tText.end() ? Held() : Held{false, &held->second.text};
}

void translateCtrl::translate(const std::vector<int64_t>& chatIds, const TranslateOptions& options) {
    const std::string language = VeskDGetCtrl<settingCtrl>().getTranslateLanguage();
    request("translate", chatIds, [=](Realm& realm) -> ErrCode {
        MESSAGE_CHAT_SERVER_TRANSLATE_BACK answer{.target = options};
        for (const int64_t id : chatIds)
            if (const ChatLine* line = realm.find<ChatLine>(id)) {
                auto known = translated(realm, id, *line, language);
                if (!known && options.isAutoTranslate) known = asItStands(id, *line, language);
                if (known) answer.translation.push_back(std::move(*known));
            }
        realm.post(std::move(answer));
        return gErrDef::Err_None;
    });
}
