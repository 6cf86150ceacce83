/*
 * Builds a warning with a sad figure, a row of crowns and a speech bubble, and keeps it hidden.
 * Show has to come before Speak: it fills the row and shrinks the bubble to nothing, and Speak
 * returns the tween that lets it grow.
 */
#include "game/playscreen/dialogs/end/CrownWarning.h"

#include "game/playscreen/dialogs/Crowns.h"
#include "game/shell/audio/AudioManager.h"

namespace game {

CrownWarning& CrownWarning::Add(DialogPage& page)
{
    Screen place = page.Group({5.8f, 3.4f}, "CrownWarning");
    auto& warning = place.GetObject().Add<CrownWarning>();
    place.At(-1.7f, -1.7f).Picture("dialogs/tazlo_sad", {2.6f, 2.86f});
    warning.Crowns = AddCrowns(place.At(1.1f, -0.95f));
    Screen speech = place.At(1.1f, 0.75f).Group({}, "Speech");
    speech.At(0, 0).Picture("ui/tooltip", {3.5f, 1.7f});
    speech.At(0, 0.05f).Text("CrownRushGiveUp", "body", {3.1f, 1.3f}, 3);
    warning.Speech = speech.GetObject();
    warning.GetObject().SetActive(false);
    return warning;
}

void CrownWarning::Show(int crowns)
{
    ShowCrowns(*Crowns, crowns);
    // Without this the bubble would already stand at full size when Speak starts.
    Speech->SetLocalScale(0);
    GetObject().SetActive(true);
    AudioManager::Play(AudioTag::CrownEgoDialog, PlayMode::Frame);
}

Tween CrownWarning::Speak()
{
    return Tween::Scale(*Speech, 1, 0.3f).SetEase(Ease::OutBack);
}

}  // namespace game
