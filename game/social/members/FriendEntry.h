#pragma once
#include <string>

#include "engine/drawing/TextRenderer.h"
#include "engine/scene/Template.h"
#include "game/shell/lists/PlaceMark.h"
#include "game/shell/lists/VerticalScrollEntry.h"
#include "game/social/members/KickButton.h"

namespace game {

/// A member of a team.
struct FriendEntryData {
    std::string Nick;
    std::int64_t UserId = 0;
    /// From 1.
    int OrderNo = 0;
    /// Lives given to team mates this week.
    std::int64_t HelpCount = 0;
    std::int64_t MaxLevelReached = 0;
    /// In the champions league.
    int CLScore = 0;
    bool IsManagerOfTeam = false, IsCurrentUser = false;
    /// By the player, who leads the team.
    bool CanBeKicked = false;
};

class FriendEntry : public VerticalScrollEntry<FriendEntryData> {
public:
    /// For pages and for dialogs.
    static const Template Prefab, DialogPrefab;
    static constexpr float Height = 1.5f;
    static constexpr float WidthOn(Layer layer) { return layer == Layer::Dialogs ? 7.8f : 9; }

    PlaceMark Place;
    Ref<SpriteRenderer> Background;
    Ref<TextRenderer> NameText, HelpsCountText, MaxLevelText, CLScore;
    Ref<Object> LeaderTitle, CLContainer;
    Ref<class KickButton> KickButton;

    void SetContent(const FriendEntryData& data) override;
    void ShowKick();
    void Kick();

private:
    static void Build(Object& object, Layer layer);

    FriendEntryData shown;
};

}  // namespace game
