#pragma once
#include "engine/scene/Template.h"
#include "game/map/pages/SubTabs.h"
#include "game/social/boards/BoardDao.h"
#include "game/social/boards/BoardList.h"

namespace game {

/// The best players or teams, of the world and of the player's country.
class WorldBoardTab : public TabPage {
public:
    static const Template Players, Teams;

    Ref<BoardList> List;
    Ref<Object> Notice;
    Ref<TextRenderer> NoticeText;
    std::array<Ref<TabButton>, 2> TypeButtons;
    Ref<TextRenderer> CountryText;

    void Activate() override;
    void Redraw(bool keepsPosition);
    void Choose(BoardType type);

private:
    using Read = std::vector<BoardEntry> (*)(BoardType);
    static Template Make(const char* name, Read read);

    Read read = nullptr;
};

/// The player among his friends of the social network; who isn't signed in there sees himself, and how to.
class FacebookLeaderboardTabPage : public TabPage {
public:
    static const Template Prefab;

    Ref<BoardList> List;
    Ref<Object> Connected, NotConnected;
    Ref<BoardRow> Own;

    void Activate() override;
    void Redraw();
    void OnConnectFBClick();
    /// Asks the network who the friends are, and the server how far they have come.
    Routine UpdateLeaderboardData();

private:
    bool isUpToDate = false;
};

}  // namespace game
