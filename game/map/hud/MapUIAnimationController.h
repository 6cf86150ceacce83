#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/scene/Template.h"
#include "game/core/SceneSingleton.h"
#include "game/core/player/InventoryItemType.h"
#include "game/map/hud/displays/CoinsOnTheWay.h"

namespace game {

/// Shows what the player was given on the map: "+20" rises, and coins or hearts fly to where they are counted. Whoever
/// gives the reward stores it first.
///
///     CoinsOnTheWay coins(20);  // from before they are stored
///     inventory.AddItemAmount(InventoryItemType::Coins, 20, Sync::Soon);
///     co_await MapUIAnimationController::Instance().StartCoinCollectAnimation(coins, 10, place);
class MapUIAnimationController : public SceneSingleton<MapUIAnimationController> {
public:
    /// Where they land.
    Ref<Object> CoinCollectPosition, LifeCollectPosition;

    /// `count` of them fly; `start` is a world place. The run ends when the last one has landed.
    Run StartCoinCollectAnimation(CoinsOnTheWay coins, int count, Vec3 start);
    Run StartLifeCollectAnimation(int amount, int count, Vec3 start);
    /// Boosters go into the button of the next level, side by side from `start`.
    void StartBoosterCollectAnimation(const std::vector<InventoryItemType>& boosters, Vec3 start);

    /// Things that answers from others refer to later, such as the button that helped a team mate.
    struct Place {
        Ref<Object> At;
        /// The others have refused.
        std::function<void()> Refused;
    };
    std::map<std::string, Place> PositionDictionary;
    /// From a registered place, once; a coin for each.
    void StartCoinCollectAnimationWithKey(int amount, const std::string& key);
    /// Who has just left a team can't ask or help yet.
    void InformTeamLeaveAndRequestLimit(double secondsLeft, int userId);

    void Created() override;

private:
    void StartCollectAmountAnimation(int amount, Vec3 start);
    Routine UntilLanded(int count);
};

}  // namespace game
