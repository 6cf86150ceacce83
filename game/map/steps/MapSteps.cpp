#include "game/map/steps/MapSteps.h"

#include <map>

namespace game {

namespace {

constexpr unsigned LivesClock = unsigned(MapFlow::LivesClock), FocusIn = unsigned(MapFlow::FocusIn),
                   AfterLevel = unsigned(MapFlow::AfterLevel), FirstEntry = unsigned(MapFlow::FirstEntry);

constexpr struct {
    MapStep step;
    unsigned flows;
} Order[] = {
    {MapStep::ConsentPopup, AfterLevel | FirstEntry},
    {MapStep::LifeHack, LivesClock},
    {MapStep::StarCollect, AfterLevel},
    {MapStep::BoosterUnlock, LivesClock | AfterLevel | FirstEntry},
    {MapStep::RateUsDialog, AfterLevel},
    {MapStep::LevelUnlocked, AfterLevel},
    {MapStep::EpisodeUnlocked, AfterLevel},
    {MapStep::StarChestInitialOpen, LivesClock | FirstEntry},
    {MapStep::ZiboChest, LivesClock | AfterLevel | FirstEntry},
    {MapStep::DailyBonusTutorial, LivesClock | AfterLevel | FirstEntry},
    {MapStep::InitialDialogs, FirstEntry},
    {MapStep::MoreLevelsDialog, AfterLevel},
    {MapStep::PurchaseRetrySuccess, AfterLevel | FirstEntry},
    {MapStep::CrownRush, LivesClock},
    {MapStep::StarTournament, LivesClock},
    {MapStep::TeamChest, LivesClock | FocusIn | AfterLevel | FirstEntry},
    {MapStep::TeamTournament, LivesClock},
    {MapStep::ChampionsLeague, LivesClock | FocusIn | AfterLevel | FirstEntry},
};

std::map<MapStep, MapAnimation*> steps;

}  // namespace

void MapSteps::Set(MapStep place, MapAnimation& step)
{
    steps[place] = &step;
}

void MapSteps::Clear(MapStep place)
{
    steps.erase(place);
}

std::vector<MapAnimation*> MapSteps::Of(MapFlow flow)
{
    std::vector<MapAnimation*> found;
    for (auto [place, flows] : Order)
        if (auto step = steps.find(place); step != steps.end() && flows & unsigned(flow)) found.push_back(step->second);
    return found;
}

}  // namespace game
