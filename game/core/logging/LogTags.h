/*
 * Keeps the names of the log tags in one list, from which both the enum and the table of printable
 * names are built. GAME_LOG_TAGS calls the macro it is given once for each name, in order, so a
 * tag's number is also its place in the name table. A new tag is one more X(...) entry and needs
 * no change to the enum or the table. A name must be a valid identifier and may appear only once,
 * since a repeated enum member does not compile.
 */
#pragma once

// clang-format off
#define GAME_LOG_TAGS(X) \
    X(AbTesting) X(Adjust) X(AdjustHelper) X(AndroidMorvexNativeTools) X(AskLifeDialog) X(AssetBundleUtils) \
    X(AudioManager) X(AvatarAnimation) X(BackendCaller) X(BackendRequestHandler) X(BaseModule) \
    X(BaseVariantProcessor) X(HttpClientLog) X(BuyCoinsDialog) X(MorvexBillingHelper) X(MorvexDateTime) \
    X(MorvexNativeTools) X(MorvexPurchases) X(MorvexSceneManager) X(ChatTab) X(ChestHelper) X(CollectAnimation) \
    X(ColoredBalloonItem) X(Command) X(ConnectToFacebookCommand) X(CreateTeamAction) X(DatabaseManager) \
    X(DialogManager) X(DownloadManager) X(EasterEgg) X(EgoDialog) X(FBFriendsManager) X(FBImagesManager) \
    X(FacebookExecutor) X(FacebookFriendDisplay) X(FacebookFriendsHelper) X(FacebookHelper) X(FacebookImageUtils) \
    X(FbRequestManager) X(FetchRequestsProcessor) X(FocusListener) X(GameStarter) X(GameStateSyncCommand) \
    X(GameStateSyncReply) X(GetFriendsHihgestLevelReply) X(GetFriendsScoresCommand) X(GetFriendsScoresReply) \
    X(GetStarChestReply) X(GetStarChestStatusReply) X(Grid) X(HighScoresPanel) X(ImageLibrary) X(InitCommand) \
    X(InitialManager) X(InventoryHelper) X(IosMorvexNativeTools) X(ItemGroup) X(JoinTeamAction) X(LeaveTeamAction) \
    X(Level) X(LevelBuilder) X(LevelHelper) X(LevelLoader) X(LevelProgressReply) X(LifeSentCommand) \
    X(LifeStatusHelper) X(LoadingScreenDisplayer) X(LogManager) X(LoginUtils) X(LostDialog) X(MapBuilder) \
    X(MapTutorial) X(NativeToolsSupport) X(NetworkHelper) X(Notification) X(ObjectPool) X(OneAction) \
    X(OpenStarChestReply) X(Particles) X(BrelmAnalytics) X(PingCommand) X(PingReply) X(GetServerInfoReply) \
    X(PreLevelDialog) X(QuitDialog) X(RequestToJoinEntry) X(ResetManager) X(SalesData) X(ScoreBarStar) \
    X(SearchTeamAction) X(ShopPageController) X(ShuffleManager) X(SocialHelper) X(SocialLoading) X(SocialService) \
    X(SocialSession) X(SocialTeamModule) X(SocketHelper) X(SolidColorItem) X(SpriteMask) X(Support) \
    X(SyncChestReply) X(SyncInventoryReply) X(TiledToItemType) X(ZiboChestDialog) X(TopPanelGoalUi) X(Tutorial) \
    X(UserIdHelper) X(UserModule) X(PurchaseReply) X(VersionUpgrade) X(HelpEntry) X(FillInboxAction) X(CreateTeam) \
    X(Badges) X(MyTeamTab) X(SearchTeamTab) X(SocialInboxMessage) X(ChatMessage) X(LifeRequest) X(FriendEntry) \
    X(SocialChatModule) X(TeamInfoJoinDialog) X(EmojiHelper) X(MapAnimationController) X(MapUIAnimationController) \
    X(LeaderboardPageController) X(LeaderBoardDao) X(AlternativeMap) X(InboxDao) X(WinDialog) X(FishItem) X(Cell) \
    X(EpisodeUnlockedDialog) X(ChampionsLeague) X(CLRewardsDialog) X(GeneratorItem) X(BlasterItem) \
    X(ItemPrefabLoader) X(Events) X(SpriteButtonListener) X(GamePlay) X(BarrelItem) X(DailyBonus) X(EventSender) \
    X(NameChange) X(SyncFullCommand) X(RemoteConfigChecker) X(BadWordController) X(ChangeTeam) X(ConsentHelper) \
    X(FireworkItem) X(BoosterManager) X(VaseItem)
// clang-format on

namespace game {

/// The part of the game that a log line comes from. Written by its name.
enum class LogTags : int {
// Turns each entry into an enum member followed by a comma. The macro is undefined again right
// after the list, so that its short name doesn't leak into files that include this header.
#define TAG(name) name,
    // Numbers count up from 0: AbTesting is 0, Adjust 1, AdjustHelper 2. An entry put in the
    // middle shifts those after it, so a number means the same tag only while the list stays as it
    // is.
    GAME_LOG_TAGS(TAG)
#undef TAG
};

// Gives "Unknown" for a number outside the list. The text is a literal and must not be freed.
const char* NameOf(LogTags tag);

}  // namespace game
