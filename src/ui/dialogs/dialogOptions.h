#pragma once
#include "base/records/itemStack.h"
#include "engine/object/fn.h"
#include "engine/text/text.h"

// What callers of ui/panels/dialogs.h say about a dialog. It stands apart from the dialogs, so that a change in one of them
// rebuilds none of the callers.

// clang-format off
/// What a message box, buy box or speed-up box answers.
inline constexpr int
    MSGBOX_CALLBACK_YES = 0,            // the first button; in a buy box: confirmed, and the price can be paid
    MSGBOX_CALLBACK_NO = 1,             // the second button
    MSGBOX_CALLBACK_CANCEL = 2,         // closed; in a buy box also: not enough gold
    MSGBOX_CALLBACK_SPEEDUP = 3,
    MSGBOX_CALLBACK_OTHER = 4,          // an extra button, such as the closed account's feedback
    MSGBOX_CALLBACK_TIME_END = 5;
// clang-format on

/// How a button of a box looks.
struct ButtonStyle {
    std::string normal;  // its frame
};

/// How a question is asked.
struct PromptOptions {
    engine::Node* parent = nullptr;  // else the scene's panel layer
    float zOrder = 1;
    bool canNotClose = false;     // stays after a button: whoever opened it closes it
    bool canNotBtnClose = false;  // no close button; touches outside and the back key do nothing
    std::optional<int> basePanelPowerValue;
    std::optional<std::string> otherBtn, title;
    ButtonStyle yesStyle, noStyle;
    std::optional<engine::Align> align;
    std::optional<engine::VAlign> valign;
};

/// A price that falls with the time left.
struct PriceTimer {
    double gold = 0, curTime = 0, totalTime = 1;
};

/// How a text floats past.
struct TipOptions {
    std::optional<float> scale;  // of the icon; default: 100 points wide
};

/// How something is explained.
struct HelpOptions {
    std::optional<engine::Align> align;
    bool addLine = false, closeBtn = false;
    std::string title;
    std::optional<int64_t> activityID;  // the box ends with that activity
};

/// How rules and notices are shown.
struct FixWindowOptions {
    bool noEmpty = false;  // no gaps between the paragraphs
    bool hideBtn = false;
    bool showArrow = false;   // says where there is more
    bool autoHeight = false;  // as high as the texts
    std::optional<float> height;
};

/// What a buy box asks. Without gold it has no price and asks for no more than a yes.
struct BuyBoxData {
    struct Parameter {
        std::optional<bool> isNeedJudge;  // false: nobody looks whether there is enough gold; true also colours the price
        ItemId itemID = 0;                // can stand for the price
        std::string icon;                 // of the price
        float width = 0;
        bool isEnough = false;
    };
    /// So many of one thing are given for so many of another.
    struct Exchange {
        int64_t curItemNum = 0;
        std::string curItemName;
        int64_t exchangeNum = 0;
        std::string toItemName;
    };

    engine::Markup msg;
    std::optional<int64_t> gold;
    std::string title;  // of the price; default: confirm
    std::optional<Parameter> parameter;
    std::optional<double> costTime;  // seconds that it takes without gold
    std::string checkTip;            // what can be ticked, mostly not to ask again
    bool isCheck = false;
    bool isInmediaGold = false;  // the tick goes for finishing at once
    std::string panelName;       // who asks: says what else the tick goes for
    std::optional<Exchange> htmlParam;
};
/// Its answer, MSGBOX_CALLBACK_YES or _CANCEL, and whether the box was ticked.
using BuyBoxHandler = engine::Fn<int, bool>;

struct InputBoxData {
    std::string title, text, detail;
    int maxLength = 0;                       // letters, 0 = any number
    engine::Fn<const std::string&> handler;  // gets what was typed, only when the player confirms it
    bool noUseDefault = false;               // the text is only a hint
};

/// A reward for points.
struct ScoreBoxData {
    int receiveState = 0;  // gCommonScoreType
    engine::Fn<> eventHanler;
    std::vector<ItemStack> rewards;
};
