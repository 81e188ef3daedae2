/*
 * Shows words that can be written once and takes them from whoever may write. The edit button's
 * tag holds the state: in View a press opens the field, in Edit it asks the question, and a yes
 * sends the text through the callback from initData. That callback is empty until initData has
 * run, so it has to come before a press.
 */
#include "screens/league/honours/honourDeclaration.h"

#include "base/text/i18n.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

REGISTER_VIEW(honourDeclaration)

honourDeclaration::honourDeclaration(engine::Body body) : baseView(furnished(std::move(body), "honourDeclaration")) {
    VeskDChangeToEditBox(box_, {.func = [this](engine::EditBox::Event event) {
                             if (event == engine::EditBox::Event::Began) VeskDPlaySound();
                             enableByText();
                         }});
    onPress(edit_, [this] { edit_.tag == View ? edit() : ask(); });
    setState(View);
}

void honourDeclaration::initData(const Wording& wording, engine::Fn<const std::string&> send) {
    child<engine::Text>("Text_title").setText(wording.title);
    none_ = wording.none;
    question_ = wording.question;
    send_ = std::move(send);
}

void honourDeclaration::show(const std::optional<std::string>& words, bool mayWrite) {
    const bool isOpen = !words && mayWrite;
    if (isOpen && edit_.tag == Edit) return;
    setState(View);
    edit_.setVisible(isOpen);
    words_.setText(words.value_or(none_));
}

void honourDeclaration::setState(State state) {
    edit_.tag = state;
    edit_.setTitle(i18n(state == View ? "common_text_244" : "common_text_3628"));
    // Editing starts with the button disabled. enableByText decides from there, so it has to
    // follow setState(Edit), as it does in edit.
    setUsable(edit_, state == View);
    words_.setVisible(state == View);
    field_.setVisible(state == Edit);
}

void honourDeclaration::enableByText() {
    if (edit_.tag == Edit) setUsable(edit_, !box_.text().empty());
}

void honourDeclaration::edit() {
    setState(Edit);
    enableByText();
    box_.close();
    box_.open();
}

void honourDeclaration::ask() {
    VeskDShowMsgBox(question_, i18n("common_text_204"), i18n("common_text_185"),
                    [self = engine::WeakRef<honourDeclaration>(this)](int answer, commonPromptBox&) {
                        // The view may be gone by the time the question is answered; the weak
                        // reference is then empty and nothing is sent.
                        if (answer == MSGBOX_CALLBACK_YES && self.get()) self.get()->send();
                    });
}

void honourDeclaration::send() {
    setState(View);
    // Has to follow setState, which makes the button usable in View.
    setUsable(edit_, false);
    sending_.ask([this] { send_(box_.text()); },
                 [this, words = box_.text()](bool accepted) {
                     // The words were copied when they were sent, so these are shown whatever the
                     // box holds by now. If they are refused, the button is usable again for
                     // another try.
                     if (accepted) show(words, false);
                     else setUsable(edit_, true);
                 });
}
