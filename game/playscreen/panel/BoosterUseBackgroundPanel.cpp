#include "game/playscreen/panel/BoosterUseBackgroundPanel.h"

#include "engine/files/Texts.h"
#include "engine/tween/Tween.h"
#include "game/shell/images/SharedImageLibrary.h"
#include "game/shell/screens/Screen.h"

namespace game {

const Template BoosterUseBackgroundPanel::Prefab("BoosterUse", [](Object& object) {
    auto& panel = object.Add<BoosterUseBackgroundPanel>();
    Object& content = Object::Create("Content", &object);
    panel.Content = content;
    Screen screen(content, Layer::UI, 250);
    screen.At(0, 0).Picture("ui/toast", {9.3f, 2.5f});
    panel.Icon = screen.At(-3.5f, 0).Picture("boosters/hammer_icon", {1.7f, 1.7f});
    panel.Title = screen.At(0.9f, 0.42f).Text("Hammer", "title", {6.2f, 0.7f});
    panel.Explanation = screen.At(0.9f, -0.38f).Text("HammerExp", "hint", {6.2f, 0.6f});
    content.SetActive(false);
});

void BoosterUseBackgroundPanel::Show(InventoryItemType booster)
{
    std::string term = TermOf(booster);
    Icon->sprite = SharedImageLibrary::GetSpriteByInventoryType(booster);
    Title->text = Texts::Get(term);
    Explanation->text = Texts::Get(term + "Exp");
    Tween::KillAll(*Content);
    Content->SetActive(true);
    Content->SetLocalScale(0.6f);
    Tween::Scale(*Content, 1, 0.25f).SetEase(Ease::OutBack);
}

void BoosterUseBackgroundPanel::Hide()
{
    Tween::KillAll(*Content);
    Content->SetActive(false);
}

}  // namespace game
