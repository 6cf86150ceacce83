#pragma once
#include "game/map/MapListener.h"
#include "game/shell/dialogs/SimpleDialog.h"

namespace game {

/// Says that the game needs a network, and quits it when that is closed.
class NeedsNetworkDialog : public SimpleDialog {
public:
    static const Template Prefab;
    void OnDialogClosed() override;
};

/// Looks for a network a second after the map has first appeared. It may go away later.
class CheckInternet : public IMapListener {
public:
    void MapEntered() override;

private:
    bool checked = false;
};

}  // namespace game
