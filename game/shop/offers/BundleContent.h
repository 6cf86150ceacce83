#pragma once
#include <optional>
#include <vector>

#include "game/shell/lists/VerticalScrollController.h"
#include "game/shop/offers/rows/OfferEntry.h"

namespace game {

/// The scrolling list of what the shop sells: bundles, free coins for a video, and coins. The short list shows the two
/// bundles that fit the player, with coins to match, and a button for the others.
class BundleContent : public Component {
public:
    static BundleContent& Add(Screen& place);
    /// Until the player has bought any bundle.
    static bool ShouldDisplayBeginnersBundle();

    void Init(OfferEntry::Click bundleClicked, OfferEntry::Click coinsClicked);
    /// Leaves out what gives fewer coins. Comes before `Prepare`.
    void DontDisplayUnder(int coins) { needed = coins; }
    /// Makes the rows.
    void Prepare();

    void ShowInitialEntries();
    void ShowAllOffers(bool animated);
    void OnMoreOffersClick();
    void ClickFreeCoin();

    /// World units, around the list's place.
    void SetScrollArea(Vec2 size);
    void DisableColliders();
    void EnableColliders();

    void Update() override;

    Ref<SpriteButton> MoreOffersButton;
    Ref<VerticalScrollController> ScrollController;

private:
    using Rows = std::vector<Ref<OfferEntry>>;

    void CreateEntries();
    /// After a purchase: the beginner's bundle is sold once.
    void MakePayerAndUpdateOffers();
    /// The lower of the two orders that the short list shows.
    int FirstInitialOrder() const;
    /// In the order in which they stand: who has bought a bundle sees the largest one first.
    void LayOut(Rows rows, bool animated);
    static void AddRow(Rows& rows, OfferEntry& row);

    /// The scrolled part.
    std::optional<Screen> content;
    Rows bundles, coins;
    Ref<OfferEntry> freeCoins;
    OfferEntry::Click onBundle, onCoins;
    int needed = 0;
    float contentHeight = 0;
    bool showsAll = false, isBlocked = false, hasStorePrices = false, isFreeLit = true;
};

}  // namespace game
