#pragma once
#include <optional>

#include "engine/widget/widgets.h"
#include "ui/baseView.h"
#include "ui/panels/asking.h"

/// What a legion or a star has to say, written once: everybody reads it, and who may write it finds the field here. They stand
/// there once they are accepted; till then the field keeps them.
class honourDeclaration : public baseView {
public:
    explicit honourDeclaration(engine::Body body = "honourDeclaration");
    struct Wording {
        std::string title, none, question;  // none: while nothing is written; question: before it is sent
    };
    void initData(const Wording& wording, engine::Fn<const std::string&> send);
    /// What is being typed stays, unless something has been written meanwhile.
    void show(const std::optional<std::string>& words, bool mayWrite);
    /// The field keeps its size in a block that is scaled.
    void setFieldScale(float scale) { field_.setScale(scale); }

private:
    enum State { View = 1, Edit = 2 };  // the edit button's tag
    void setState(State state);
    void enableByText();
    void edit();
    void ask();
    void send();

    std::string none_, question_;
    engine::Fn<const std::string&> send_;
    Asking sending_;
    engine::Text& words_ = child<engine::Text>("Text_words");
    engine::Node& field_ = child("Node_edit");
    engine::EditBox& box_ = child<engine::EditBox>("TextField_edit");
    engine::Button& edit_ = child<engine::Button>("Button_edit");
};
