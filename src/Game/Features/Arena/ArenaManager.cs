using Tarnhook.Content;
using Tarnhook.Features.Arena;
using Tarnhook.Features.MainScreen;
using Tarnhook.Fishing.Fight;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook
{
    public partial class Game
    {
        public ArenaManager ArenaManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Arena
{
    /// <summary>What the windows of the arena need.</summary>
    public sealed class ArenaContext : FightContext;

    /// <summary>Windows that have no use any more when the arena is over: who stands in one is led home.</summary>
    interface IArenaRodState : IState;

    /// <summary>The arena: two clans, a water of its own, and fish that are fought against time.</summary>
    public sealed partial class ArenaManager : AbstractRequestGameManager
    {
        ArenaBriefInfoModel? allArenas;
        Task? opening;

        public ArenaModel InfoModel { get; } = new();
        public ArenaFishingSpotModel FishingSpotModel { get; } = new();
        public ArenaRodModel RodModel { get; } = new();
        public ArenaSonarModel SonarModel { get; } = new();
        public ArenaMinigameMainModel MinigameMainModel { get; } = new();
        public ArenaLiveUpdateModel LiveUpdateModel { get; } = new();
        public ArenaAvailabilityModel AvailabilityModel { get; } = new();
        public ArenaLockedFishModel LockedFishModel { get; } = new();

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Register<ArenasNotification>(CreateArenaModelsOnStart);
            Register<ArenaUpdateNotification>(UpdateArena);
            Register<ArenaLiveUpdateNotification>(news => LiveUpdateModel.Update(news, Clock.Now));
            Register<ArenaFishLockUnlockedNotification>(_ => CountUnlockedFish());
            Game.PlayerManager.Player.Resources.Register(OnResourcesChanged);
            InfoModel.Timeout.Add(() => MainThread.Forget(RefreshModel()));
            Game.ShortcutManager.AddOpener(ShortcutType.ARENA, OpenFromShortcut);
            Game.MainScreenWindowManager.AddPlank(
                () => AvailabilityModel.IsAvailable ? PlankOf(AvailabilityModel) : null,
                isPassing: true
            );
            Game.MainScreenWindowManager.AddTip(() =>
                AvailabilityModel is { IsAvailable: true, Status: ArenaStatus.Active }
                    ? new(
                        Pull.Ending,
                        "trophy",
                        Phrasel.GetPhrasel("arena.tip"),
                        Phrasel.GetPhrasel("arena.tipWhy"),
                        OpenCurrentArena
                    )
                    {
                        Picture = AvailabilityModel.Icon.ToDefaultEntry(),
                        Until = AvailabilityModel.EndTime,
                    }
                    : null
            );
        }

        Plank PlankOf(ArenaAvailabilityModel arena)
        {
            var isOpen = arena.Status == ArenaStatus.Active;
            return new(Door.Contests, "arena.title", "trophy", OpenCurrentArena)
            {
                Picture = arena.Icon.ToDefaultEntry(),
                Begins = isOpen ? null : arena.EndTime,
                Until = isOpen ? arena.EndTime : null,
                Badge = arena.UnseenNotificationCount,
            };
        }

        public override void UpdateManager()
        {
            base.UpdateManager();
            LiveUpdateModel.Update(Clock.Now);
        }

        public override void OnGameStopped()
        {
            AvailabilityModel.Clear();
            Game.PlayerManager.Player.Resources.Unregister(OnResourcesChanged);
            InfoModel.Dispose();
            base.OnGameStopped();
        }

        bool OpenFromShortcut(ShortcutContentModel shortcut)
        {
            var id = shortcut.GetParameter(ShortcutParameterType.ARENA_ID) ?? AvailabilityModel.Id;
            if (string.IsNullOrEmpty(id))
                return false;
            OpenArena(id);
            return true;
        }

        public void OpenCurrentArena()
        {
            if (!AvailabilityModel.IsAvailable)
                return;
            AvailabilityModel.UnseenNotificationCount = 0;
            AvailabilityModel.NotifyChanged();
            OpenArena(AvailabilityModel.Id!);
        }

        /// <summary>Its home, or back there. While it is on its way, nobody gets a second one.</summary>
        void OpenArena(string arenaId)
        {
            if (opening is null or { IsCompleted: true })
                MainThread.Forget(opening = Open());

            async Task Open()
            {
                if (!await GetArenaDashboard(arenaId))
                    return;
                if (Game.GameStateMachine.GoBackTo<ArenaDashboardState>() is null)
                    Game.GameStateMachine.ChangeState<ArenaDashboardState, ArenaModel>(InfoModel);
            }
        }

        void GoHome() => Game.GameStateMachine.PopManyStates(state => state is ArenaDashboardState);

        /// <summary>By itself, and only for who is there: whoever has left it comes back to a fresh one.</summary>
        async Task RefreshDashboard()
        {
            if (Game.GameStateMachine.HasState<ArenaDashboardState>())
                await GetArenaDashboard(InfoModel.Id, isAsked: false);
        }

        /// <returns>False when it is closed to the player, who reads why.</returns>
        public async Task<bool> GetArenaDashboard(string arenaId, bool isAsked = true)
        {
            if (string.IsNullOrEmpty(arenaId))
                return false;
            var request = new ArenaDashboardRequest { arenaId = arenaId };
            var reply = isAsked
                ? await SendRequest<ArenaDashboardReply>(request)
                : await AskUntilAnswered<ArenaDashboardReply>(request);
            // Nobody knows where to fish in one that the design does not have, nor what that costs.
            if (LiveContent.FindArena(reply.arena!.arenaId) is null)
                reply.arena.status = Protocol.Arena.Status.NOT_AVAILABLE;
            LiveUpdateModel.Setup(reply.participants, LiveContent.ArenaGlobalSettings.LiveAvatarPresentDuration);
            if (reply.arena.status.ToEnumState() != ArenaStatus.NotAvailable)
            {
                if (reply.gear is { } gear)
                    RodModel.Update(gear);
                FishingSpotModel.Update(reply);
            }
            InfoModel.CreateArena(reply, Game.PlayerManager.Player.Profile.ClanId);
            if (InfoModel.Status == ArenaStatus.NotAvailable)
            {
                OpenUnavailablePopup();
                Log.Info($"Arena {arenaId} not available", "Arena");
                return false;
            }
            LockedFishModel.LockedFishes.Value =
            [
                .. InfoModel.Fish.Where(fish => fish.FishLockModel.Requirements.Count > 0),
            ];
            RevalidateArenaPrices();
            FishingSpotModel.NotifyChanged();
            MainThread.Forget(CountOwnPoints());
            return true;
        }

        /// <summary>Only the ranking tells them.</summary>
        async Task CountOwnPoints()
        {
            var ranking = await AskUntilAnswered<ArenaRankingReply>(new ArenaRankingRequest { arenaId = InfoModel.Id });
            InfoModel.Update(ranking, Game.PlayerManager.Player.Profile.PlayerId);
        }

        void OpenUnavailablePopup()
        {
            if (!Game.GameStateMachine.HasState<ArenaUnavailablePopupState>())
                Game.GameStateMachine.ChangeState<ArenaUnavailablePopupState, ArenaModel>(InfoModel);
        }

        public Task<ArenaRankingReply> GetArenaRanking(string arenaId) =>
            SendRequest<ArenaRankingReply>(new ArenaRankingRequest { arenaId = arenaId });

        /// <summary>The server tells from now on who else fishes there.</summary>
        public void EnterArena() => SendNotification(new EnterArenaDashboardNotification { arenaId = InfoModel.Id });

        /// <summary>It stops, and pays what was landed.</summary>
        public void LeaveArena() => SendNotification(new LeaveArenaDashboardNotification { arenaId = InfoModel.Id });

        /// <param name="focus">The fish that the player has pressed.</param>
        public void OpenLockedFishWindow(ArenaFishPreviewModel? focus)
        {
            LockedFishModel.Update(focus);
            if (!LockedFishModel.IsEmpty)
                Game.GameStateMachine.ChangeState<ArenaLockedFishWindowState, ArenaLockedFishModel>(LockedFishModel);
        }

        public void ChangeFishingSpot(string spotId)
        {
            FishingSpotModel.ChangeFishingSpot(spotId);
            RevalidateArenaPrices();
            FishingSpotModel.NotifyChanged();
        }

        void OnResourcesChanged()
        {
            if (InfoModel.Status == ArenaStatus.Active && FishingSpotModel.FishingPriceModel is not null)
                RevalidateArenaPrices();
        }

        /// <summary>The first way to pay for the sonar that the player has enough for.</summary>
        void RevalidateArenaPrices()
        {
            var price = FishingSpotModel.FishingPriceModel!;
            if (price.AlternativePrices.Prices is { Count: > 0 } ways)
                price.SetSonarPrice(ways.FirstOrDefault(Game.ShopManager.HasResources) ?? ways[0]);
        }

        /// <summary>What the player has of the currencies in which these are paid.</summary>
        public IEnumerable<ResourceModel> WalletFor(params IEnumerable<PriceModel> prices) =>
            prices
                .Where(price => price.IsValid)
                .Select(price => price.ResourceId!)
                .Distinct()
                .Select(Game.PlayerManager.Player.Resources.GetOrCreateResource);

        public bool CanPay(PriceModel price) => price.IsPriceAffordable(Game.PlayerManager.Player.Resources);

        /// <summary>True when the player has enough; else he is shown where to get more.</summary>
        public bool CheckPrice(PriceModel price)
        {
            if (CanPay(price))
                return true;
            Game.ShopManager.OpenResourcePopup(price.ResourceId ?? ResourceTypes.SOFT_CURRENCY);
            return false;
        }

        void ValidateArenaStatus()
        {
            if (InfoModel.Status is ArenaStatus.Finished or ArenaStatus.NotAvailable)
                OpenUnavailablePopup();
        }

        /// <summary>It has begun, or it is over: the server knows how it stands now, a moment later.</summary>
        async Task RefreshModel()
        {
            if (InfoModel.Status == ArenaStatus.Active)
            {
                InfoModel.SetFinishedStateOnArenaTimeout();
                SonarModel.TurnOff();
            }
            await Frames.Seconds(1);
            if (IsReleased)
                return;
            await RefreshDashboard();
            LeaveRodWhenOver();
        }

        /// <summary>Also when what lay above the rod has closed.</summary>
        public void LeaveRodWhenOver()
        {
            if (InfoModel.Status == ArenaStatus.Finished && Game.GameStateMachine.CurrentState is IArenaRodState)
                GoHome();
        }

        void CreateArenaModelsOnStart(ArenasNotification notification)
        {
            allArenas = new(notification.arenas);
            ShowCurrentArena();
            // Whoever is no longer in his clan hears of it where he stands; in a fight he does at its end.
            if (!AvailabilityModel.IsAvailable && Game.FishingManager.CurrentMinigame is null)
                MainThread.Forget(RefreshDashboard());
        }

        void ShowCurrentArena()
        {
            if (allArenas?.CurrentArena is { } arena)
                AvailabilityModel.Update(arena, OnArenaEnded);
            else
                AvailabilityModel.Clear();
        }

        /// <summary>One that was awaited begins; after one that was on comes the next.</summary>
        void OnArenaEnded()
        {
            if (allArenas?.CurrentArena is not { } ended)
                return;
            if (ended.Status == ArenaStatus.Active)
                allArenas.SetNextArenaCurrent();
            allArenas.CurrentArena?.UpdateArenaStatus();
            ShowCurrentArena();
        }

        void UpdateArena(ArenaUpdateNotification notification)
        {
            if (notification.arenaId == InfoModel.Id)
                InfoModel.Update(notification);
        }

        void CountUnlockedFish()
        {
            AvailabilityModel.UnseenNotificationCount++;
            AvailabilityModel.NotifyChanged();
            if (AvailabilityModel.Id == InfoModel.Id)
                MainThread.Forget(RefreshDashboard());
        }
    }
}
