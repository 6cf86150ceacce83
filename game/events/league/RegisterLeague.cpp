/*
 * Connects the champions league to the rest of the game: its dialogs, its map icon, its map step,
 * its parts of the backend batches and its reminders. The state itself is in
 * `ChampionsLeagueHelper`; the code here reads it and reacts to its `Changed` signal. When the
 * time runs out, the icon keeps asking the server for the result, and once the league is finished
 * the map step offers the rewards dialog. The same step invites a player who can join.
 */
#include "engine/files/Texts.h"
#include "game/backend/batches/BatchParts.h"
#include "game/backend/calls/BackendCaller.h"
#include "game/backend/calls/NetworkHelper.h"
#include "game/board/level/LevelLinks.h"
#include "game/core/PerStart.h"
#include "game/core/lifecycle/FocusListener.h"
#include "game/core/outward/Analytics.h"
#include "game/core/outward/PlayerLink.h"
#include "game/core/outward/Reminders.h"
#include "game/events/RegisterEvents.h"
#include "game/events/league/ChampionsLeagueHelper.h"
#include "game/events/league/LeagueCommands.h"
#include "game/events/live/EventDisplay.h"
#include "game/events/ranking/RankingDialog.h"
#include "game/map/MapLinks.h"
#include "game/map/MapManager.h"
#include "game/map/NewMapAnimationController.h"
#include "game/map/steps/MapSteps.h"
#include "game/playscreen/dialogs/LevelTitle.h"
#include "game/playscreen/dialogs/start/PrelevelDialog.h"
#include "game/publisher/analytics/EventSender.h"
#include "game/shell/dialogs/DialogLibrary.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/shell/scenes/MorvexSceneManager.h"
#include "game/shell/screens/Rays.h"
#include "game/social/names/NicknameDialog.h"

namespace game {

namespace {

constexpr float Width = 7.9f;

ChampionsLeagueHelper& League()
{
    return ChampionsLeagueHelper::Instance();
}

struct CLLeaderboardDialog : RankingDialog {
    static const Template Prefab;
    IRankedEvent* Event() const override { return &League(); }
    void DialogCreated() override
    {
        RankingDialog::DialogCreated();
        // `CLRewardsDialog` runs this method too; only a dialog with a time display reports that
        // it was opened.
        if (TimeLeft) Analytics::Send({.name = "CLLeaderboardOpen"});
    }
};
const Template CLLeaderboardDialog::Prefab = DialogTemplate<CLLeaderboardDialog>(
    "CLLeaderboardDialog",
    [](CLLeaderboardDialog& dialog, DialogPage& page) {
        RankingDialog::Build(dialog, page, {.Title = "ChampionsLeague"});
        dialog.TimeLeft->InWords = true;
    },
    "dialog", Width);

struct CLRewardsDialog : CLLeaderboardDialog {
    static const Template Prefab;
    /// The one that is there, open or behind another dialog.
    static inline PerStart<Ref<CLRewardsDialog>> current;
    void DialogCreated() override
    {
        CLLeaderboardDialog::DialogCreated();
        // Lets the map step see that a rewards dialog exists already, so it doesn't offer a second
        // one.
        current = Ref(this);
    }
};
const Template CLRewardsDialog::Prefab = DialogTemplate<CLRewardsDialog>(
    "CLRewardsDialog",
    [](CLRewardsDialog& dialog, DialogPage& page) {
        RankingDialog::Build(dialog, page, {.Title = "ChampionsLeague", .IsOver = true, .CanBeLeft = true});
    },
    "dialog", Width);

/// Invites the player. The server may want a name first.
struct CLEnterenceDialog : AskingDialog {
    static const Template Prefab;

    void OnEnterClicked()
    {
        // Further clicks are ignored while a join is under way, so only one request runs at a
        // time.
        if (!IsAsking()) StartRoutine(Enter());
    }
    Routine Enter()
    {
        const int result = co_await Await(League().Join(""));
        // The dialog stays open after a failure, so the player can press the button again.
        if (result == wire::FAILED) {
            MapManager::Instance().ShowErrorMessage(Texts::Get("Error_Connection"));
            co_return;
        }
        // Set before closing, so that the question for a name follows once this dialog is gone.
        // The other results simply close it.
        if (result == wire::NO_NICKNAME) OnDialogClosedAction = AskForName;
        co_await CloseInTurn();
    }
    static void AskForName()
    {
        NicknameDialog::Ask(EventSender::ChampionsLeague, JoinAs, [] {});
    }
    static Question<NicknameDialog::Verdict> JoinAs(const std::string& name)
    {
        Question<NicknameDialog::Verdict> verdict;
        Question<int> joined = League().Join(name);
        // Runs on the map manager, because the entrance dialog has been closed by the time a name
        // is entered.
        MapManager::Instance().StartRoutine(Pass(joined, verdict));
        return verdict;
    }
    static Routine Pass(Question<int> joined, Question<NicknameDialog::Verdict> verdict)
    {
        using enum NicknameDialog::Verdict;
        auto answer = verdict.Answerer();
        int result = co_await joined;
        // Only a missing connection or reply counts as `NoAnswer`; every other result but success
        // is a refusal, `NO_NICKNAME` included.
        answer(result == wire::SUCCESS ? Accepted : result == wire::FAILED ? NoAnswer : Refused);
    }
};
const Template CLEnterenceDialog::Prefab =
    DialogTemplate<CLEnterenceDialog>("CLEnterenceDialog", [](CLEnterenceDialog& dialog, DialogPage& page) {
        Screen picture = page.Group({5.8f, 3.4f});
        AddRays(picture.At(0, 0), 6);
        picture.At(0, 0).Picture("ui/icon_trophy", {3, 3});
        page.Text("ChampionsLeagueMessage", "body", {}, 3);
        CLEnterenceDialog::AddAskingButton(dialog, page, "JoinLeague",
                                           Call(dialog, &CLEnterenceDialog::OnEnterClicked));
        page.Title("ChampionsLeague", "orange");
        page.CloseButton();
    });

struct CLPrelevelDialog : PrelevelDialog {
    static const Template Prefab;
    void SetContent(int stage, std::function<void()> completed) override
    {
        // The dialog is filled for the level played at this stage, while the title shows the stage
        // number. The two differ, as the stages take their levels from the server's list.
        PrelevelDialog::SetContent(League().Level(), std::move(completed));
        TitleLabel->text = TitleOfStage(stage);
        StartRoutine(CloseWithLeague());
    }
    /// Unless the stage begins already.
    Routine CloseWithLeague()
    {
        // Ends when the time is up as well as when the player is no longer in the league.
        co_await Until{[] { return !LevelLinks::IsLeagueOn(); }};
        if (!MorvexSceneManager::IsInLoading()) co_await CloseInTurn();
    }
};

const Template CLPrelevelDialog::Prefab = DialogTemplate<CLPrelevelDialog>(
    "CLPrelevelDialog", [](CLPrelevelDialog& dialog, DialogPage& page) { PrelevelDialog::Build(dialog, page); });

/// The player's place, while a league runs and until the next one.
struct CLRankDisplay : EventDisplay {
    static const Template Prefab;
    Ref<TextRenderer> Rank;
    Run asking;

    // Runs again each time the league changes, so it has to cope with an icon that is already set
    // up and with a routine that is already asking.
    void Prepare() override
    {
        bool isIn = League().IsInChampionsLeague();
        GetObject().SetActive(League().ShouldShowRank());
        if (!GetObject().IsActiveSelf()) return;
        Rank->text = "#" + std::to_string(League().OwnRank());
        // After the league only the last rank is shown, without remaining time.
        TimeLeft->Start(isIn ? League().SecondsLeft() : 0);
        if (IsResultAwaited() && !asking.IsRunning()) asking = StartRoutine(AskForResult());
    }
    // The time is up on the device, but the server hasn't reported the end yet.
    static bool IsResultAwaited() { return League().Status() == wire::CONNECTED && League().SecondsLeft() == 0; }
    /// Once at the end, then less and less often.
    Routine AskForResult()
    {
        // The waits are 1, 4, 16 and 64 seconds and so on, each followed by 5 for the reply.
        // Requests thus go out after about 1, 10, 31 and 100 seconds, later if map animations hold
        // them up.
        for (double wait = 1; IsResultAwaited(); wait *= 4) {
            co_await Seconds{wait};
            // The reply to this request can start map animations, so it is not sent while others
            // are in progress.
            co_await Until{
                [] { return !MapManager::Instance().CurrentNewMapAnimationController->AnimationFlowInProgress(); }};
            // Checked again, since the result may have come by another request during the waits.
            if (!IsResultAwaited()) co_return;
            Batch batch;
            CLGetStatusCommand::AddTo(batch, true);
            BackendCaller::Instance().Send(std::move(batch));
            // Gives the reply time to change the status before the loop tests it again.
            co_await Seconds{5};
        }
    }
    /// On the left end of the label, beside the time.
    void AddClock() const
    {
        constexpr float Size = 0.7f, Left = -0.92f, Words = 1.3f, WordsX = 0.2f;
        TimeLeft->AddClock(Screen(TimeLeft->GetObject(), Layer::Map, 60).At(Left, 0.04f), Size);
        // The text is limited to a width of 1.3 and moved 0.2 to the right, which leaves the left
        // end to the clock.
        TimeLeft->TimeLeft->box.x = Words;
        TimeLeft->TimeLeft->GetObject().SetLocalPosition({WordsX, 0.01f});
    }
    void Open() override
    {
        bool isDue = League().CanClaimRewards();
        NetworkHelper::ShowIfConnected(isDue ? &CLRewardsDialog::Prefab : &CLLeaderboardDialog::Prefab, false);
    }
};
const Template CLRankDisplay::Prefab("CLRankIcon", [](Object& object) {
    auto& icon = object.Add<CLRankDisplay>();
    Screen face = icon.Build("ui/icon_trophy", {1.6f, 1.6f});
    icon.Rank = face.At(0, -0.42f).Value("", "number", {1.5f, 0.55f});
    icon.TimeLeft->InWords = true;
    icon.AddClock();
    // When the countdown ends, the map checks the league anew.
    icon.TimeLeft->Finished.Listen(icon, [] { MapManager::Instance().ShouldShowChampionsLeague(); });
    League().Changed.Listen(icon, &MapDisplay::Prepare);
});

struct ChampionsLeagueAnimation : MapAnimation {
    /// What the player has closed, and the `FocusCounter` then: it comes again with him, not with a late answer.
    static inline PerStart<std::pair<const Template*, int>> closed;
    static const Template* Next()
    {
        // Joining and claiming both need the server, so nothing is offered without a connection.
        if (!NetworkHelper::IsThereConnection()) return nullptr;
        const Template* next = nullptr;
        // The two cases exclude each other: joining needs the status `OPEN`, claiming `FINISHED`.
        if (League().CanJoinChampionsLeague())
            next = &CLEnterenceDialog::Prefab;
        else if (League().CanClaimRewards() && !CLRewardsDialog::current)
            next = &CLRewardsDialog::Prefab;
        // Holds back only the same dialog at the same focus count. A different dialog, or the same
        // one after the count has changed, is offered again.
        return closed == std::pair(next, int(FocusListener::FocusCounter)) ? nullptr : next;
    }
    bool WillProcess() override { return Next() != nullptr; }
    RoutineFor<bool> Process(bool, bool) override
    {
        // Determined anew, because the league or the connection may have changed since
        // `WillProcess`.
        const Template* next = Next();
        if (!next) co_return false;
        const bool wasShown =
            co_await UntilClosed(DialogManager::Instance().ShowDialog(next, {.showAfterActiveIsClosed = true}));
        // The count is read after closing, so a change of focus while the dialog was open doesn't
        // bring it straight back.
        closed = std::pair(next, int(FocusListener::FocusCounter));
        co_return wasShown;
    }
};

void AddStage(Batch& batch, Occasion)
{
    // Progress the server already has is left out of the batch.
    if (League().IsInChampionsLeague() && !League().IsLevelsSynced()) batch.Add(CLSyncLevelCommand());
}

void WriteStage(wire::SyncFullMessage& message)
{
    if (!League().IsInChampionsLeague()) return;
    message.set_clid(League().LeagueId());
    message.set_cllevel(League().LevelNo());
}

void AddStatus(Batch& batch, Occasion occasion)
{
    // A connected player is asked about whatever his highest level, or he could miss the end of
    // his league.
    bool isNear = League().ShouldCheckChampionsLeague() || League().Status() == wire::CONNECTED;
    // While the map loads, the status is requested only for players who are near or connected; on
    // other occasions it is requested for everybody. Only `MapShown` marks the reply as on time,
    // which allows it to start map animations.
    if (occasion != Occasion::MapLoading || isNear) CLGetStatusCommand::AddTo(batch, occasion == Occasion::MapShown);
}

}  // namespace

void RegisterLeague()
{
    // Static because the map steps go on using it after this function has returned.
    static ChampionsLeagueAnimation step;
    BatchParts::Set(BatchPlace::LeagueStage, AddStage, WriteStage);
    BatchParts::Set(BatchPlace::LeagueStatus, AddStatus);
    LevelListeners.Add(League());
    PlayerListeners.Add(League());
    LevelLinks::IsInChampionsLeague = [] { return League().IsInChampionsLeague(); };
    // Stricter than being in the league: a finished one with its prize still due counts as in, but
    // has no time left to play.
    LevelLinks::IsLeagueOn = [] { return League().IsInChampionsLeague() && League().SecondsLeft() > 0; };
    LevelLinks::ChampionsLeagueMoves = [] { return League().MoveCount(); };
    PlayerLink::championsLeague = [] {
        // An empty place stands for a player who is in no league.
        if (!League().IsInChampionsLeague()) return LeaguePlace();
        return LeaguePlace{League().LevelNo(), League().Level(), League().LeagueId()};
    };
    MapLinks::IsLeagueClosed = [] { return League().Status() == wire::CLOSED; };
    MapLinks::NextStage = [] { return League().LevelNo(); };
    Reminders::asked.Listen([](Reminders& reminders) {
        if (League().IsInChampionsLeague())
            reminders.Add(int(League().SecondsLeft()),
                          {{17, 172800, "NotifChampionsLeague2D", "Champions League 2 days left"},
                           {18, 0, "NotifChampionsLeagueEnd", "Champions League end"}});
    });
    MapIcons::Add({.Icon = &CLRankDisplay::Prefab, .Side = MapSide::Right, .IsBesideLevelButton = true});
    MapSteps::Set(MapStep::ChampionsLeague, step);
    DialogLibrary::CLPrelevelDialog = &CLPrelevelDialog::Prefab;
}

}  // namespace game
