#pragma once
#include "engine/scene/Component.h"
#include "game/Prelude.h"

namespace game {

/// A row of a list, filled from a record of `Data`.
template <class Data>
class VerticalScrollEntry : public Component {
public:
    /// Called again whenever the row is reused for another record.
    virtual void SetContent(const Data& data) = 0;
};

}  // namespace game
