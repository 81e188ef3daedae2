#include "state/realm/passingNews.h"

#include <map>
#include <string>

#include "app/records/scenes.h"

bool tellInPassing(Realm& realm, Uid lord, std::string_view key, const std::vector<TextParameter>& parameters) {
    constexpr int64_t isNews = 24 * 3600;  // s
    struct Line {
        std::string text, names;
    };
    static std::map<std::string, Line, std::less<>> lines;
    static uint64_t generation;
    if (lord != realm.uid() || realm.now() + isNews < realm.present()) return false;
    if (std::exchange(generation, realm.generation()) != realm.generation()) lines.clear();
    const bool isFirst = !lines.contains(key);
    Line& line = lines[std::string(key)];
    std::vector<TextParameter> all = parameters;
    for (TextParameter& each : all)
        if (each.name == "names")
            line.names = each.value = line.names.empty() ? each.value : line.names + i18n("realm_text_comma") + " " + each.value;
    line.text = i18n(key, all);
    if (!isFirst) return true;
    realm.afterSaving([key = std::string(key)] {
        if (auto line = lines.extract(key))
            VeskDSendMessage(MESSAGE_MAINSCEN_NEWS{[text = std::move(line.mapped().text)] { return text; }});
    });
    return true;
}
