#pragma once
#include "ui/baseView.h"
#include "ui/panels/asking.h"

/// Stands over what only an answer can fill: the sign of waiting, and when the first page is refused the word that it can't be shown, with
/// a button that asks again.
class awaitedPage : public ccsView {
public:
    /// As a row it fits where only a few lines do.
    awaitedPage(engine::Fn<> request, bool isFirst, bool isRow);
    void ask();

protected:
    void fitToScreen() override;

private:
    const engine::Fn<> request_;
    const bool isFirst_, isRow_;
    Asking asking_;
    engine::Node& unknown_ = child("Node_unknown");
};
