#pragma once
#include <functional>

#include "game/core/player/InventoryItemType.h"
#include "game/shell/dialogs/SimpleDialog.h"

namespace game {

/// Thanks for a purchase from the store, and hands on what was bought.
class PurchaseSuccessDialog : public SimpleDialog {
public:
    static const Template Prefab;

    void Init(InventoryItemType bought, std::function<void(InventoryItemType)> completed);
    void OnDialogClosed() override;

private:
    InventoryItemType item = InventoryItemType::None;
    std::function<void(InventoryItemType)> onComplete;
};

}  // namespace game
