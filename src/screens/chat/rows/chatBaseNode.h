#pragma once
#include "base/records/chatRecord.h"

class chatNodeCacheMgr;

/// Whether all that chats draw from now on shows its outlines.
inline bool gChatDebug = false;

/// What a screen that shows a single row, as the wardrobe does, asks for beside its record.
struct ChatPreview {
    std::optional<bool> isRA;     // reads from right to left; else as the language does
    std::optional<int> theme;     // gChatTheme; else the chat's
    std::optional<bool> isDebug;  // else gChatDebug
    std::optional<engine::Align> textAlign;
    std::optional<std::string> bottomTextTip;
    std::optional<float> imgwidth, imgheight;  // of an emoticon
    std::optional<engine::Size> contentSize;   // of a text that is not to be measured
    bool isRobot = false;                      // nobody's profile opens from the portrait
    bool noCheckShowBubbleId = false;          // shows the record's bubble as it is
};

/// Base of what chats draw: rows, and the parts of rows. All of them work by themselves too, outside any list.
class chatBaseNode : public engine::Node {
public:
    /// Clears what the last record left.
    virtual void reset() {}
    /// Draws that record. From then on the node is as large as what it drew.
    virtual void init(const ChatRecordRef& data) = 0;
    /// Its record has gone out of view.
    virtual void onOutOfView() {}
    /// Day or night has come.
    virtual void onThemeUpdate() {}
    /// Where a list keeps its spare parts.
    virtual void setCaches(chatNodeCacheMgr* caches) { caches_ = caches; }
    /// It goes from parent to parent, so a pool keeps it by itself.
    virtual bool isRetainOnCache() const { return false; }
    float getWidth() const { return size().w; }
    float getHeight() const { return size().h; }

protected:
    chatNodeCacheMgr* caches() const { return caches_; }
    /// For a row whose record has changed: measures and draws it again, and tells the list unless that knows.
    void drawAnew(ChatRecordRef record, bool ignoreUpdateScroll);
    static bool isRA(const ChatRecord& record);
    static int themeOf(const ChatRecord& record);
    static engine::Align alignOf(const ChatRecord& record);  // of its words
    static bool isDebug(const ChatRecord& record);
    struct Outline {
        engine::Rect area;
        engine::Colour colour;
    };
    /// Shows its edges and those of its parts, if outlines are wanted.
    void outline(const ChatRecord& record, std::vector<Outline> parts = {});

private:
    chatNodeCacheMgr* caches_ = nullptr;
    engine::Ref<engine::Node> outline_;
};
