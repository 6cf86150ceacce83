#pragma once
#include <vector>

#include "engine/drawing/TextRenderer.h"
#include "engine/tween/Tween.h"
#include "game/Prelude.h"

namespace game {

/// One of several views that share a page of the map.
class TabPage : public Component {
public:
    virtual void Activate() { GetObject().SetActive(true); }
    virtual void Deactivate() { GetObject().SetActive(false); }
    virtual void Prepare() {}
    /// The page was left: the next time it looks as if it were new. Only the shown one is told.
    virtual void Tidy() {}
};

/// Leads to one of them.
class TabButton : public Component {
public:
    Ref<Object> SelectedContainer, NotSelectedContainer;
    /// One that has none doesn't move.
    Ref<TextRenderer> Label;

    void Select(bool isSelected, bool animated);

private:
    Tween pop;
};

/// Shows one view at a time. Button and view of the same place belong together.
class SubTabs : public Component {
public:
    std::vector<Ref<TabButton>> TabButtons;
    std::vector<Ref<TabPage>> TabPages;

    /// Without any motion.
    void InitTabs(int index);
    void SelectTab(int index);
    int Selected() const { return selected; }
    /// Nothing while there is nothing to see.
    void Tidy();

    void Enabled() override { InitTabs(selected); }

private:
    int selected = 0;
};

}  // namespace game
