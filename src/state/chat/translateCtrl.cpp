#include "state/chat/translateCtrl.h"

#include "engine/text/language.h"
#include "state/chat/rules/smallTalk.h"
#include "state/chat/rules/talks.h"
#include "state/kingdom/cheats.h"
#include "state/player/settingCtrl.h"

namespace {
struct Translating {
    static constexpr std::string_view name = "translating";
    bool isAutomatic = false;
    KEPT(isAutomatic)
};
const Cheat autoTranslate("autoTranslate", "", "messages in other languages are translated without being asked to, or no longer",
                          [](Realm& realm) -> ErrCode {
                              bool& is = realm.player<Translating>().isAutomatic;
                              is = !is;
                              return Cheat::done;
                          });

/// This realm knows the words of its own lords, and no others.
std::optional<ChatTranslation> translated(int64_t id, const ChatLine& line, const std::string& language) {
    const auto known = knownWords(line.text());
    if (!known) return {};
    return ChatTranslation{.chatId = id, .sl = known->language, .tText = {{language, {known->in(language)}}}};
}
}  // namespace

std::string settingCtrl::getTranslateLanguage() const { return engine::language(); }
std::set<std::string> settingCtrl::getTLList() const {
    std::set<std::string> others{"ar", "en"};
    others.erase(getTranslateLanguage());
    return others;
}

bool translateCtrl::isAutoTranslateOpen() const { return player<Translating>().isAutomatic; }

translateCtrl::Held translateCtrl::needTranslate(const ChatTranslation& translation) const {
    const auto held = translation.tText.find(VeskDGetCtrl<settingCtrl>().getTranslateLanguage());
    return held == translation.tText.end() ? Held() : Held{false, &held->second.text};
}

void translateCtrl::translate(const std::vector<int64_t>& chatIds, const TranslateOptions& options) {
    const std::string language = VeskDGetCtrl<settingCtrl>().getTranslateLanguage();
    request("translate", chatIds, [=](Realm& realm) -> ErrCode {
        MESSAGE_CHAT_SERVER_TRANSLATE_BACK answer{.target = options};
        for (const int64_t id : chatIds)
            if (const ChatLine* line = realm.find<ChatLine>(id))
                if (auto known = translated(id, *line, language)) answer.translation.push_back(std::move(*known));
        realm.post(std::move(answer));
        return gErrDef::Err_None;
    });
}
