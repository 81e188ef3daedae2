#include "screens/mainUI/damageNotice.h"

#include "base/text/i18n.h"
#include "engine/loop/loop.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/lords.h"
#include "state/realm/passingNews.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/secondTap.h"

/// In his words, so that nobody takes another lord's heroes for his own; the log has the names under which they are saved.
static std::string namesOf(const MESSAGE_REALM_TROUBLE::Rows& rows) {
    const Realm& realm = Realm::seen();
    std::map<std::string, int64_t> names;
    for (const auto& [part, owner] : rows) {
        const bool isOwn = owner == realm.uid() || owner == allianceIdOf(realm, realm.uid());
        const bool isOfAnother = !isOwn && (isLord(realm, owner) || findAlliance(realm, owner));
        const std::string key = "realm_part_" + part;
        names[i18n(hasText(key) && !isOfAnother ? key : "realm_part_other")] = 1;
    }
    return listOfNames(names);
}

static void endWith(std::string_view why) {
    constexpr int failure = 2;
    VeskDShowMsgBox(i18n(why), {}, {}, [](int, commonPromptBox&) { engine::quit(failure); }, {.canNotBtnClose = true});
}

void tellOfDamage(const MESSAGE_REALM_TROUBLE& trouble) {
    using enum MESSAGE_REALM_TROUBLE::Kind;
    const auto tell = [](const std::string& text) { VeskDShowMsgBox(text), passOverHastyTaps(); };
    const std::string file = "\n\u2066" + trouble.file + "\u2069";  // on a line of its own, from left to right in every language
    switch (trouble.kind) {
        case SaveMended:
            return tell(i18n("realm_text_saveMended") + file);
        case SaveLost:
            return tell(i18n("realm_text_saveLost") + file);
        case LogSetAside:
            return tell(i18n("realm_text_logSetAside") + file);
        case RowsSetAside:
            return tell(i18n("realm_text_rowsSetAside", {{"what", namesOf(trouble.rows)}}));
        case SaveBroke:
            return endWith("realm_text_saveBroke");
        case SaveReplaced:
            return endWith("realm_text_saveReplaced");
        case DiskFailed:
            return endWith("realm_text_readFailed");
    }
}
