#pragma once
#include "ui/dialogs/textBoxView.h"

/// A titled text with a button that closes it.
class commonHelpShowView : public textBoxView {
public:
    commonHelpShowView();
    void open(const engine::Value& record) override;
    void setMsg(std::string_view title, const engine::Markup& message, engine::Align align = engine::Align::Centre);
};
