#pragma once
#include "screens/chat/rows/chatContentNode.h"

class chatHeadNode;
class chatNameNode;
class chatStatusNode;

/// A message as a row: portrait at the outer edge, name, content in its bubble, and a sign of its state at the inner side.
class chatGroupBaseNode : public chatBaseNode, public ChatRow {
public:
    void init(const ChatRecordRef& data) override;
    void onOutOfView() override { bind(nullptr); }
    void setCaches(chatNodeCacheMgr* caches) override;

    void reInit(bool ignoreUpdateScroll = false) override;
    void updateNetStatus() override;
    void updateReadStatus() override;
    void onThemeUpdate() override;
    void onNotifyFileDownloaded(const std::string& file, int fileType) override;

protected:
    /// `content`: the kind of what stands in the bubble (gChatNodeType).
    explicit chatGroupBaseNode(int content);
    /// The row around a content of that size.
    static engine::Size measureSizeWithContent(const ChatRecordRef& data, engine::Size content);

    /// The bubble was tapped, or pressed for long where a row tells these apart.
    virtual void onClickHandler();
    virtual void onLongClickHandler() { onClickHandler(); }
    /// What one may do with the message.
    void showMenu();
    chatContentNode& contentNode() const { return contentNode_; }

private:
    void alignContent();
    void showIds();

    chatHeadNode& headNode_;
    chatNameNode& nameNode_;
    chatStatusNode& statusNode_;
    chatContentNode& contentNode_;
    engine::Ref<engine::Text> ids_;
};
