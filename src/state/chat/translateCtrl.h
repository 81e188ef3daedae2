#pragma once
#include "base/records/chat.h"
#include "state/ctrl.h"

/// Messages in the player's own language.
class translateCtrl : public Ctrl {
public:
    bool isAutoTranslateOpen() const { return true; }  // what others write in another language is translated without being asked for
    struct Held {
        bool needsTranslation = true;  // it has to be asked for
        const std::string* text = nullptr;
    };
    Held needTranslate(const ChatTranslation& translation) const;
    /// MESSAGE_CHAT_SERVER_TRANSLATE_BACK with those that could be translated; where nobody asked for it, with the others as they stand.
    void translate(const std::vector<int64_t>& chatIds, const TranslateOptions& options);
};
