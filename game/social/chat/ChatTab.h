#pragma once
#include <string>

#include "engine/scene/Template.h"
#include "game/map/pages/MapPages.h"
#include "game/map/pages/SubTabs.h"
#include "game/social/chat/ChatScrollController.h"

namespace game {

/// What the player's team talks about, who needs lives, and for the leader who wants to join.
class ChatTab : public TabPage {
public:
    static const Template Prefab;

    Ref<ChatScrollController> CurrentScrollController;

    void Activate() override;
    void Deactivate() override;
    void FirstFrame() override;
    void Update() override;

private:
    void AddHeader(Screen& front);
    void AddInput(Screen& screen);

    void RefreshChatMessages();
    void AddMessage(const ChatMessage& message, bool initial);
    void AddJoinRequest(const JoinRequest& request, bool initial);
    void Remove(ChatEntry* row);
    ChatEntry* RowOf(const std::string& messageId) const;
    ChatEntry* RowOf(std::int64_t requesterId) const;
    void ShowTeam();

    void OnPage(MapPage page);
    void ChatIsOff();
    void SendMessage();
    /// What nobody has heard.
    void GiveBack(const std::string& lost);
    /// `end`: the lower edge of what can be used, the keyboard's upper one while it is there.
    void LayOut(float end);

    Ref<SpriteRenderer> panel, well, teamBadge, inputField;
    Ref<TextRenderer> teamName, onlineCount, nothingYet;
    Ref<Object> header, bottomContent, writing, chatIsOff;
    Ref<TextInput> input;
    float lowerEdge = 0, inputHeight = 0;
    int inputLines = 0;
    bool isWriting = false;
    /// As the settings were when it was filled.
    bool showsChat = true;
};

}  // namespace game
