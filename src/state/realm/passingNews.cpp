#include "state/realm/passingNews.h"

#include <map>
#include <string>

#include "app/records/news.h"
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
    constexpr int64_t justNow = 600;  // s; what is older comes with other news of his absence
    realm.afterSaving([key = std::string(key), isOld = realm.now() + justNow < realm.present()] {
        auto line = lines.extract(key);
        if (!line) return;
        const std::string text = line.mapped().text;
        if (isOld) VeskDSendMessage(MESSAGE_MAINSCEN_NEWS{[text] { return text; }});
        else VeskDSendMessage(MESSAGE_MAINSCEN_MESSAGEINFO{text});
    });
    return true;
}
