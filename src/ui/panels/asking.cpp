/*
 * Ties each answer to its asker by a token: while question_ holds it the request is open, and once
 * it is gone the callback finds its weak pointer expired and does nothing.
 */
#include "ui/panels/asking.h"

#include "base/text/i18n.h"
#include "state/realm/answers.h"
#include "ui/basePanel.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/panelManager.h"

void Asking::ask(const engine::Fn<>& request, engine::Fn<bool> answered) {
    if (isOpen()) return;
    question_ = std::make_shared<int>();
    const auto hear = [this, question = std::weak_ptr(question_), answered](bool accepted) {
        if (question.expired()) return;
        // Closed first, so that `answered` may ask again at once.
        question_.reset();
        answered(accepted);
    };
    if (!requestAndHear(request, hear)) question_.reset();
}

void Asking::askAt(engine::Node& button, const engine::Fn<>& request) {
    ask(request, [&button](bool) { VeskDCloseLoading(&button); });
    // Checked after ask(), as the answer may already have come within it; a sign shown then would
    // stay.
    if (isOpen()) VeskDShowLoading(&button, {.isTransparent = true});
}

void VeskDTellWhenAccepted(const engine::Fn<>& request, std::string_view textKey) {
    requestAndHear(request, [text = i18n(textKey)](bool accepted) {
        if (accepted) VeskDShowMsgTip(text);
    });
}

/// The top panel may be a menu that closes with its choice: then the one below counts.
PlaceOfAsking::PlaceOfAsking() {
    const auto panels = VeskDPanelManager();
    wasInPanel_ = !panels.empty();
    // Of three panels 3 - 2 = 1 is the middle one; a single panel gives 1 - 1 = 0, itself.
    if (wasInPanel_) panel_ = panels[panels.size() - std::min<size_t>(2, panels.size())];
}

bool PlaceOfAsking::isLeft() const {
    return wasInPanel_ ? !VeskDSearchPanelFromManager(panel_.get()) : VeskDCurrentTopPanelFromManager() != nullptr;
}
