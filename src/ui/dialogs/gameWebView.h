#pragma once
#include "ui/dialogs/commonFixPopWindow.h"

/// What a page of the web says, without its pictures. The page itself opens in the player's browser.
class gameWebView : public commonFixPopWindow {
public:
    void initData(const std::string& title, std::string_view html);
    void open(const engine::Value& record) override;
};
