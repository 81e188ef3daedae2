#include "state/realm/passingNews.h"

#include <map>
#include <string>

#include "app/records/scenes.h"

void tellInPassing(Realm& realm, Uid lord, std::string_view key, const std::vector<TextParameter>& parameters) {
    constexpr int64_t isNews = 24 * 3600;  // s
    static std::map<std::string, std::string, std::less<>> lines;
    static uint64_t generation;
    if (lord != realm.uid() || realm.now() + isNews < realm.present()) return;
    if (std::exchange(generation, realm.generation()) != realm.generation()) lines.clear();
    const bool isFirst = !lines.contains(key);
    lines[std::string(key)] = i18n(key, parameters);
    if (!isFirst) return;
    realm.afterSaving([key = std::string(key)] {
        if (auto line = lines.extract(key)) VeskDSendMessage(MESSAGE_MAINSCEN_MESSAGEINFO{std::move(line.mapped())});
    });
}
