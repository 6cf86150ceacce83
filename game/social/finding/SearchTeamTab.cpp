/*
 * Searches for teams by name and shows them in a list, or a notice in its place. Both the button
 * and submitting the text field lead to Search, which checks the length and starts Find; Find asks
 * the server and passes the answer to ShowResults. The hint stands there until the first answer
 * and returns when the player has joined a team, while the warning appears only after a search
 * without results.
 */
#include "game/social/finding/SearchTeamTab.h"

#include "engine/core/Characters.h"
#include "game/map/pages/PageParts.h"
#include "game/social/SocialHelper.h"
#include "game/social/names/BadWordFilter.h"
#include "game/social/names/TextFields.h"

namespace game {

namespace {

constexpr float BarHeight = 1.25f;
constexpr int FewestCharacters = 3;
constexpr Vec2 MessagePlace{0, 1.12f};

Object& AddNotice(Screen& screen, const char* picture, const char* term)
{
    Screen notice = screen.At(0, -BarHeight - 3.2f).Column(6.5f);
    notice.Picture(picture, {2.7f, 2.97f});
    notice.Text(term, "title", {}, 2);
    return notice.GetObject();
}

void FadeIn(Object& notice)
{
    constexpr float Seconds = 0.8f;
    // Alpha is set to 0 first, because the notice is used again: after an earlier fade it would
    // already be at 1 and a second empty search would show no fade.
    for (Renderer* part : notice.GetAll<Renderer>()) {
        part->SetAlpha(0);
        Tween::Fade(*part, 1, Seconds);
    }
}

}  // namespace

const Template SearchTeamTab::Prefab("SearchTeamTab", [](Object& view) {
    auto& tab = view.Add<SearchTeamTab>();
    Screen screen(view, Layer::UI, 10);
    tab.Teams = TeamList::AddTo(screen, BarHeight);
    tab.SearchHint = AddNotice(screen, "characters/pemko", "SearchTeamHint");
    tab.NoResultsWarning = AddNotice(screen, "dialogs/tazlo_sad", "SearchTeamNone");
    const float middle = 0.05f - BarHeight / 2;
    tab.SearchTextInputField = screen.At(-0.65f, middle).Input("TeamName", 7.6f, NameField::MostCharacters, 1);
    auto& button =
        screen.At(3.85f, middle).PictureButton("ui/round_green", Call(tab, &SearchTeamTab::Search), {1.15f, 1.22f});
    button.GetObject().SetName("SearchTeamButton");
    screen.On(button.GetObject()).At(0, 0.06f).Picture("ui/icon_search", {0.7f, 0.7f});
    tab.SearchTeamButton = button;
});

void SearchTeamTab::Created()
{
    // Both notices are built in the same place, so one has to be hidden from the start.
    NoResultsWarning->SetActive(false);
    SearchTextInputField->onChanged = [self = Ref(this)](const std::string&) {
        NameField::Clean(*self->SearchTextInputField, MessagePlace);
    };
    SearchTextInputField->onSubmitted = [self = Ref(this)](const std::string&) { self->Search(); };
    SocialHelper::Instance().StateChanged.Listen(*this, [self = Ref(this)](SocialState state) {
        if (state == SocialState::JoinedToTeam) self->ClearText();
    });
}

void SearchTeamTab::ClearText()
{
    SearchTextInputField->text.clear();
    Teams->Show({}, JoinOrigin::REF_SEARCH);
    SearchHint->SetActive(true);
    NoResultsWarning->SetActive(false);
}

void SearchTeamTab::Search()
{
    // Submitting the text doesn't go through the button, so its state is checked here too. As Find
    // disables it during a request, a second search can't start before the first is answered.
    if (!SearchTeamButton->CanBeClicked) return;
    const std::string& text = SearchTextInputField->text;
    if (CountCharacters(text) < FewestCharacters) return SocialHelper::Say("Error_ThreeCharacters");
    SearchTextInputField->Blur();
    // Find takes its text by value: here it is a reference into the input field, which may change
    // while the server is being asked.
    StartRoutine(Find(text));
}

Routine SearchTeamTab::Find(std::string text)
{
    NoResultsWarning->SetActive(false);
    SearchTeamButton->DisableButton();
    const auto teams = co_await SocialHelper::Instance().RequestSearchTeams(text);
    SearchTeamButton->EnableButton();
    // No value means that the request failed, and the former list stays. An empty list is a real
    // answer and brings up the warning.
    if (teams) ShowResults(*teams);
}

void SearchTeamTab::ShowResults(const std::vector<SuggestedTeam>& teams)
{
    // Replaces the former results, so an empty answer also empties the list behind the warning.
    Teams->Show(teams, JoinOrigin::REF_SEARCH);
    SearchHint->SetActive(false);
    NoResultsWarning->SetActive(teams.empty());
    if (teams.empty()) FadeIn(*NoResultsWarning);
}

}  // namespace game
