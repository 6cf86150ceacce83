/*
 * Switches between views that share a page, matching buttons and views by index, and lets the
 * chosen button pop with a click.
 */
#include "game/map/pages/SubTabs.h"

#include "game/shell/audio/AudioManager.h"

namespace game {

void TabButton::Select(bool isSelected, bool animated)
{
    SelectedContainer->SetActive(isSelected);
    NotSelectedContainer->SetActive(!isSelected);
    if (!Label) return;
    Label->GetObject().SetLocalScale(1);
    if (!isSelected || !animated) return;
    // A pop that is still running would set the same scale as the new one.
    pop.Kill();
    GetObject().SetLocalScale(0.9f);
    pop = Tween::Scale(GetObject(), 1, 0.2f).SetEase(Ease::OutBack, 3);
    AudioManager::Play(AudioTag::UiClick);
}

void SubTabs::InitTabs(int index)
{
    selected = index;
    for (int i = 0; i < int(TabPages.size()); ++i) {
        TabButtons[std::size_t(i)]->Select(i == index, false);
        TabPage& page = *TabPages[std::size_t(i)];
        i == index ? page.Activate() : page.Deactivate();
    }
}

void SubTabs::SelectTab(int index)
{
    // Throws for an index out of range before anything has changed. Choosing the shown tab again
    // only makes its button pop.
    TabButton& button = *TabButtons.at(std::size_t(index));
    if (index != selected) {
        TabButtons[std::size_t(selected)]->Select(false, true);
        TabPages[std::size_t(selected)]->Deactivate();
        // Set before Activate, so that Selected already names the new view there.
        selected = index;
        TabPages[std::size_t(index)]->Activate();
    }
    button.Select(true, true);
}

void SubTabs::Tidy()
{
    if (IsRunning()) TabPages[std::size_t(selected)]->Tidy();
}

}  // namespace game
