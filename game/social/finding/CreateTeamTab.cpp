/*
 * A form for a new team: badge, name, description, required level and type. A click on the create
 * button checks name, coins and words in turn, and only then does Create send the request, with
 * the whole tab unusable until the answer. Each time the tab is shown the form starts afresh,
 * unless it was hidden in a state between having a team and having none. The current badge is kept
 * by name, apart from its picture, because the name is what the server gets.
 */
#include "game/social/finding/CreateTeamTab.h"

#include "game/board/level/LevelLinks.h"
#include "game/core/TextParts.h"
#include "game/core/identity/UserSettings.h"
#include "game/core/logging/LogManager.h"
#include "game/core/player/InventoryHelper.h"
#include "game/map/pages/PageParts.h"
#include "game/playscreen/dialogs/payment/PriceButton.h"
#include "game/shop/catalogue/SalesData.h"
#include "game/social/SocialHelper.h"
#include "game/social/badges/Badges.h"
#include "game/social/dialogs/SocialSelectBadgeDialog.h"
#include "game/social/names/BadWordFilter.h"
#include "game/social/names/TextFields.h"

namespace game {

namespace {

constexpr Vec2 Card{8.7f, 10.4f};
constexpr float Width = 7.4f;

int Price()
{
    return SalesData::Instance().TeamCreate.CostInCoins;
}

/// Opens the coin shop when they don't suffice.
bool HasCoins()
{
    // With a price of 100 and 70 coins, 30 are missing: the shop opens for 30 and the answer is
    // false. What comes of the visit is ignored, so the player has to click "Create" again
    // afterwards.
    const int missing = Price() - InventoryHelper::Instance().GetItemAmount(InventoryItemType::Coins);
    if (missing > 0) LevelLinks::OpenCoinShop({"TeamCreate", missing}, [](CoinShopVisit) {});
    return missing <= 0;
}

}  // namespace

const Template CreateTeamTab::Prefab("CreateTeamTab", [](Object& view) {
    constexpr float BadgeSize = 2;
    auto& tab = view.Add<CreateTeamTab>();
    Screen card = AddPageCard(view, "NewTeam", Card, true);
    Screen top = card.Group({Width, BadgeSize});
    auto& badge = top.At((BadgeSize - Width) / 2, 0)
                      .PictureButton("badges/Star", Call(tab, &CreateTeamTab::BrowseBadge), {BadgeSize, BadgeSize});
    badge.GetObject().SetName("BrowseBadge");
    tab.BadgeIcon = badge.GetObject().Get<SpriteRenderer>();
    Screen sign = top.On(badge.GetObject());
    sign.At(0.75f, -0.65f).Picture("ui/round_blue", {0.8f, 0.85f});
    sign.At(0.75f, -0.61f).Picture("ui/icon_pen", {0.5f, 0.5f});
    // The badge covers -3.7 to -1.7 of the row; the input is 5.2 wide around 1.1, so it runs from
    // -1.5 to the right edge at 3.7.
    tab.TeamNameInput = top.At((BadgeSize + 0.2f) / 2, 0)
                            .Input("TeamName", Width - BadgeSize - 0.2f, NameField::MostCharacters, 1, "...");
    tab.DescriptionInput = card.Input("Description", Width, DescriptionField::MostCharacters, 1.9f, "...");
    tab.LevelSlider = CreateTeamLevelSlider::AddTo(card, Width);
    tab.TypeSlider = CreateTeamTypeSlider::AddTo(card, Width);
    PriceButton create = PriceButton::Add(card, "CreateTeam", "Create", 4.8f, Call(tab, &CreateTeamTab::CreateTeam));
    // Written once, when the tab is built. HasCoins reads the price anew at each click.
    create.Price.text = std::to_string(Price());
    tab.CreateButton = create.Button;
});

void CreateTeamTab::Created()
{
    TeamNameInput->onChanged = [self = Ref(this)](const std::string&) {
        NameField::Clean(*self->TeamNameInput, {0, 1.12f});
        // Only the name decides how the button looks, so the description's handler needs no such
        // call.
        self->UpdateCreateButton();
    };
    DescriptionInput->onChanged = [self = Ref(this)](const std::string&) {
        DescriptionField::Clean(*self->DescriptionInput);
    };
}

void CreateTeamTab::Enabled()
{
    // The tab may have been hidden while a request had it switched off.
    SetUsable(true);
    // The flag is taken and reset in one step, so what was typed survives one return only; the
    // next ordinary one clears the form.
    if (!std::exchange(isInterrupted, false)) ClearContent();
}

void CreateTeamTab::Disabled()
{
    // The helper may be gone already when the tab is hidden; that counts as no interruption.
    const SocialHelper* social = SocialHelper::InstanceOrNull();
    isInterrupted =
        social && social->State() != SocialState::NotJoinedToAnyTeam && social->State() != SocialState::JoinedToTeam;
}

void CreateTeamTab::ClearContent()
{
    for (auto& field : {TeamNameInput, DescriptionInput}) {
        field->Blur();
        field->text.clear();
    }
    LevelSlider->Force(0);
    TypeSlider->Force(false);
    ShowBadge(Badges::GetRandomBadge());
    // Comes after the name is cleared, so that the button shows the empty form.
    UpdateCreateButton();
}

void CreateTeamTab::ShowBadge(const std::string& name)
{
    badge = name;
    BadgeIcon->sprite = Badges::GetBadge(name);
}

/// Looks as if it can't be clicked, and tells why when it is.
void CreateTeamTab::UpdateCreateButton()
{
    if (NameField::HasName(*TeamNameInput))
        CreateButton->EnableButton();
    else
        CreateButton->DisableButton();
    // Has to come after both branches: the click must reach CreateTeam even without a name, since
    // that is where the player is told what is missing.
    CreateButton->CanBeClicked = true;
}

void CreateTeamTab::BrowseBadge()
{
    StartRoutine(ChooseBadge());
}

Routine CreateTeamTab::ChooseBadge()
{
    const std::string chosen = co_await SocialSelectBadgeDialog::Choose();
    // Empty when he closed the dialog without choosing; the former badge stays.
    if (!chosen.empty()) ShowBadge(chosen);
}

void CreateTeamTab::CreateTeam()
{
    // The first check that fails ends the attempt. Coins come before the words, so a player short
    // of them sees the shop before he hears of an unsuitable name.
    if (!NameField::HasName(*TeamNameInput)) return SocialHelper::Say("CreateTeamError");
    if (!HasCoins()) return;
    const std::string language = UserSettings::Instance().GetLanguage();
    const BadWordFilter& words = BadWordFilter::Instance();
    if (!words.IsWordValid(TeamNameInput->text, language)) return SocialHelper::Say("Error_InvalidName");
    if (!words.IsWordValid(DescriptionInput->text, language)) return SocialHelper::Say("Error_InvalidDescription");
    StartRoutine(Create());
}

Routine CreateTeamTab::Create()
{
    SetUsable(false);
    // The values are read from the form here, after it has been made unusable. Whatever the
    // answer, the tab can be used again afterwards.
    co_await SocialHelper::Instance().RequestCreateTeam({.Name = std::string(Trim(TeamNameInput->text)),
                                                         .Description = std::string(Trim(DescriptionInput->text)),
                                                         .Badge = badge,
                                                         .Level = LevelSlider->Level,
                                                         .IsClosed = TypeSlider->IsClosed});
    SetUsable(true);
}

void CreateTeamTab::SetUsable(bool isUsable)
{
    // Works on the colliders instead of the buttons, so the look of CreateButton and its
    // CanBeClicked stay untouched.
    for (Collider* collider : GetObject().GetAll<Collider>())
        collider->SetEnabled(isUsable);
}

}  // namespace game
