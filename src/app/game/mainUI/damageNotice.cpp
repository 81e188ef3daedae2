#include "app/game/mainUI/damageNotice.h"

#include <fmt/format.h>

#include "app/common/helpers/dialogs.h"
#include "app/common/text/i18n.h"
#include "engine/loop/loop.h"

/// In his words; the log has the names under which they are saved.
static std::string namesOfParts(const std::vector<std::string>& parts) {
    std::set<std::string> names;
    for (const std::string& part : parts) names.insert(i18n(hasText("realm_part_" + part) ? "realm_part_" + part : "realm_part_other"));
    return fmt::format("{}", fmt::join(names, i18n("realm_text_comma") + " "));
}

static void endOnBrokenSave(const std::string& keptAs) {
    constexpr int failure = 2;
    VeskDShowMsgBox(keptAs.empty() ? i18n("realm_text_readFailed") : i18n("realm_text_saveBroke", {{"what", keptAs}}), {}, {},
                    [](int, commonPromptBox&) { engine::quit(failure); }, {.canNotBtnClose = true});
}

void tellOfDamage(const MESSAGE_REALM_TROUBLE& trouble) {
    using Kind = MESSAGE_REALM_TROUBLE::Kind;
    if (trouble.kind == Kind::SaveBroke) endOnBrokenSave(trouble.file);
    else if (trouble.kind == Kind::SaveSetAside) VeskDShowMsgBox(i18n("realm_text_saveSetAside", {{"what", trouble.file}}));
    else VeskDShowMsgBox(i18n("realm_text_rowsSetAside", {{"what", namesOfParts(trouble.parts)}}));
}
