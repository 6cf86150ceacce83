#pragma once
#include <functional>

#include "game/shell/screens/Cover.h"
#include "game/shop/store/BillingProxy.h"

namespace game {

/// Asks the player whether to buy a product, as a phone's store does. It says that it takes no money.
class StoreSheet : public Cover {
public:
    enum class Answer { Bought, Cancelled, Failed };
    /// `answered` is called once, when the game has its screen back.
    static void Ask(const BillingProduct& product, std::function<void(Answer)> answered);

protected:
    void Fit(float side, float height) override;
    void GoBack() override { Give(Answer::Cancelled); }

private:
    void Fill(const BillingProduct& product);
    /// Once it can be seen.
    Routine SlideIn();
    void Give(Answer answer);

    std::function<void(Answer)> answered;
    Ref<Object> sheet;
};

}  // namespace game
