#pragma once
#include <set>

#include "engine/scene/Object.h"
#include "game/publisher/adverts/AdvertNetwork.h"

namespace game {

/// Stands in for a network: adverts of the house, that cost and earn nothing.
class HouseAdverts : public IAdvertNetwork {
public:
    void Start(const Account& account, std::function<void()> started) override;
    void Load(AdvertFormat format, const std::string& unit) override;
    bool IsLoaded(AdvertFormat format) const override { return loaded.contains(format); }
    void Show(AdvertFormat format) override;
    void Hide(AdvertFormat format) override;

private:
    std::set<AdvertFormat> loaded;
    /// One that stays beside the game.
    Ref<Object> small;
};

}  // namespace game
