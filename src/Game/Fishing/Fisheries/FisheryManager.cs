using Tarnhook.Content;
using Tarnhook.Features.MainScreen;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Loading;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public FisheryManager FisheryManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Fishing.Fisheries
{
    /// <summary>Whoever shows the fisheries: one picture behind everything else.</summary>
    public interface IFisheryScenes
    {
        /// <summary>Ends when the fishery is shown. An exception means that it cannot be.</summary>
        Task Show(FisheryAssetsContentModel assets);
    }

    /// <summary>The player's fisheries, which of them he is at, and the way from one to another.</summary>
    public partial class FisheryManager : AbstractRequestGameManager
    {
        const string TAG = "FisheryManager";

        readonly OrderedDictionary<string, FisheryModel> fisheryModels = [];
        string? currentFisheryId;
        bool isShown;
        bool waitsForFight;
        Journey? journey;

        /// <summary>The models are there, with what the player's profile says of them.</summary>
        public readonly OrderedDelegate initialized = new();
        public event Action<FisheryModel?>? lastUnlockedFisheryUpdatedEvent;

        /// <summary>Raised each time another fishery is shown.</summary>
        public OrderedDelegate FisherySceneChangedEvent { get; } = new();

        /// <summary>Those who wait for the next fishery to be shown, once.</summary>
        readonly OrderedDelegate fisheryLoadedEvent = new OrderedDelegate().WithMode(OrderedDelegateMode.Clear);

        public IFisheryScenes? Scenes { get; set; }
        public VisibleFishModel VisibleFish { get; private set; } = null!;
        public FisheryModel? LastUnlockedFishery { get; private set; }
        public string LastUnlockedFisheryId => LastUnlockedFishery?.Id ?? "";

        /// <summary>Ends when no water is on its way into the picture.</summary>
        public Task Showing { get; private set; } = Task.CompletedTask;

        /// <summary>In the order in which a player reaches them.</summary>
        public IEnumerable<FisheryModel> AllFisheries => fisheryModels.Values;
        public IEnumerable<FisheryModel> ActiveFisheries => AllFisheries.Where(fishery => fishery.IsActive);

        /// <summary>Those that the player knows of: each has a page in the album.</summary>
        public IEnumerable<FisheryModel> KnownFisheries => AllFisheries.Where(IsKnown);
        public List<FisheryModel> FisheryModels => [.. AllFisheries.OrderBy(fishery => fishery.Rank)];
        public virtual FisheryModel? CurrentFisheryModel => GetFishery(currentFisheryId);
        public InstantCatchModel? CurrentInstantCatchModel =>
            currentFisheryId is null ? null : Player.GetInstantCatch(currentFisheryId);
        public bool IsFisheryLoaded =>
            isShown
            && (TemporaryFisheryEnabled || currentFisheryId is not null && currentFisheryId == Player.CurrentFisheryId);

        PlayerModel Player => Game.PlayerManager.Player;

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Register<ChangeFisheryAssetsNotification>(OnAssetsChanged);
            Register<FisheryDynamicModelNotification>(OnDynamicFisheries);
            Game.PlayerManager.initData += Initialize;
            Game.PlayerManager.initialized.Add(FollowPlayer);
            Game.FishingManager.MinigameDisposed.Add(ShowWhatHasWaited);
            Game.MainScreenWindowManager.AddPlank(() =>
                LiveContent.Settings.FisheryCollectionEnabled && KnownFisheries.Count(fishery => fishery.IsUnlocked) > 1
                    ? new(Door.Harbour, "fishery_collection_title", "map", OpenMap)
                    {
                        Since = KnownFisheries.Select(fishery => fishery.MinimalLevel).Order().ElementAt(1),
                    }
                    : null
            );
            Game.FishingManager.FishCaught.Add(_ => LookForSavedCatch());
            Game.MainScreenWindowManager.AddTip(TipOfSavedCatch);
            Game.MainScreenWindowManager.AddTip(TipOfNewWater);
            Game.MainScreenWindowManager.AddTip(TipOfSpecies);
        }

        public override void OnGameStopped()
        {
            base.OnGameStopped();
            Player.Unregister(FollowCurrentFishery);
        }

        public FisheryModel? GetFishery(string? fisheryId) =>
            fisheryId is null ? null : fisheryModels.GetValueOrDefault(fisheryId);

        /// <summary>The design may say nothing of it to beginners.</summary>
        public bool IsForLevel(FisheryModel fishery) =>
            !LiveContent.AlbumSettings.ShowFisheryLevelEnabled || Player.Profile.Level >= fishery.ShowLevelForFishery;

        public bool IsKnown(FisheryModel fishery) =>
            fishery.FisheryLock is not ({ HasDateLock: true } or { HasChinaLock: true }) && IsForLevel(fishery);

        void OpenMap() =>
            Game.GameStateMachine.ChangeState<FisheryCollectionWindowState, FisheryCollectionModel>(
                new([.. KnownFisheries], CurrentFisheryModel)
            );

        public FisheryModel? GetFishery(int index) => AllFisheries.FirstOrDefault(fishery => fishery.Index == index);

        public int GetFisheryIndex(FisheryModel fishery) => fishery.Index;

        public int GetCurrentFisheryIndex() => CurrentFisheryModel?.Index ?? 0;

        public bool IsFisheryLocked(string fisheryId) => GetFishery(fisheryId) is not { IsUnlocked: true };

        public int GetAllCompletedBossQuestCount() =>
            AllFisheries.Where(fishery => fishery.IsUnlocked).Sum(fishery => fishery.CompletedBossQuestCount);

        /// <summary>Calls back when the fishery that the player is at is shown, at once if it is.</summary>
        public void RegisterForFisheryLoaded(Action callback)
        {
            if (IsFisheryLoaded)
                callback();
            else
                fisheryLoadedEvent.Add(callback);
        }

        /// <summary>
        /// Travels to a fishery. Calls back when the server has agreed, and water, rod and lure are there. A journey that
        /// fails leaves the player where he is, and one that another takes the place of has failed, too.
        /// </summary>
        public virtual void ChangeFisheryAndDownloadAssets(
            string fisheryId,
            Action? onDone = null,
            Action? onFail = null
        )
        {
            if (fisheryId == currentFisheryId && journey is null)
            {
                onDone?.Invoke();
                return;
            }
            var overtaken = journey;
            var mine = journey = new(onDone, onFail);
            overtaken?.OnFail?.Invoke();
            ChangeFishery(fisheryId, () => MainThread.Forget(Arrive(fisheryId, mine)), () => End(mine, mine.OnFail));
        }

        async Task Arrive(string fisheryId, Journey mine)
        {
            // Some servers agree first, and say a little later that he is there.
            const float Patience = 5;
            if (currentFisheryId != fisheryId && !await Happens(() => currentFisheryId == fisheryId, Patience))
            {
                End(mine, mine.OnFail);
                return;
            }
            RegisterForFisheryLoaded(() => Game.EquipmentManager.WaitForEquipment(() => End(mine, mine.OnDone)));
        }

        /// <summary>Only the last one is still under way: the others have been told.</summary>
        void End(Journey mine, Action? tell)
        {
            if (journey != mine)
                return;
            journey = null;
            tell?.Invoke();
        }

        sealed class Journey(Action? onDone, Action? onFail)
        {
            public Action? OnDone => onDone;
            public Action? OnFail => onFail;
        }

        /// <summary>For trials: opens a water that is shown only at its season.</summary>
        public void DebugUnlockSeasonalFishery(string fisheryId, Action? onDone = null) =>
            MainThread.Forget(Unlock(fisheryId, onDone));

        async Task Unlock(string fisheryId, Action? onDone)
        {
            await SendRequest<DebugUnlockSeasonalFisheryReply>(
                new DebugUnlockSeasonalFisheryRequest { fisheryId = fisheryId }
            );
            onDone?.Invoke();
        }

        /// <summary>For trials: paints the water anew, as after another quality.</summary>
        public void DebugForceReloadFishery() => ForceChangeCurrentFishery();

        /// <summary>Asks the server, and for the stars that the player has there. The picture follows the player.</summary>
        public void ChangeFishery(string fisheryId, Action? onSuccess, Action? onFail)
        {
            Game.FishingManager.DisposeMinigame();
            var both = new Counter(2);
            both.counterCompletedEvent += onSuccess;
            Game.StarMeterManager.Refresh(fisheryId, _ => both.Count());
            SendGeneralRequest<ChangeFisheryRequest, ChangeFisheryReply>(
                new() { fisheryId = fisheryId },
                reply => OnGeneralReply<ChangeFisheryReply>(reply.result),
                both.Count,
                onFail
            );
        }

        /// <summary>Shows the current fishery anew, in its present dress.</summary>
        public void ForceChangeCurrentFishery()
        {
            // It comes back when the other water goes.
            if (CurrentFisheryModel is not { } fishery || TemporaryFisheryEnabled)
                return;
            // A season may end while a fish is on the hook: that one is landed where it has bitten.
            waitsForFight = Game.FishingManager.CurrentMinigame is not null;
            if (waitsForFight)
                return;
            var assets = fishery.HasCustomFisheryAssets ? fishery.CustomFisheryAssets! : fishery.FisheryAssets;
            MainThread.Forget(Showing = Show(assets, () => fishery.Id == currentFisheryId && !TemporaryFisheryEnabled));
        }

        void ShowWhatHasWaited()
        {
            if (waitsForFight)
                ForceChangeCurrentFishery();
        }

        protected override void OnPlayerInfo(PlayerInfo info)
        {
            base.OnPlayerInfo(info);
            if (fisheryModels.Count == 0)
                return;
            foreach (var fishery in info.fisheries)
                GetFishery(fishery.fisheryId)?.Update(fishery, Player.Backpack);
            VisibleFish.Update(info.fisheries.SelectMany(fishery => fishery.caughtFish));
            if (info.lastUnlockedFisherySpecified && info.lastUnlockedFishery != LastUnlockedFisheryId)
            {
                LastUnlockedFishery = GetFishery(info.lastUnlockedFishery);
                lastUnlockedFisheryUpdatedEvent?.Invoke(LastUnlockedFishery);
            }
            if (Activation(info, ActivationElementCollectionInfo.Type.FISHERY) is { } locks)
                foreach (var fishery in AllFisheries)
                    fishery.FisheryLock = new(locks.elements.Find(element => element.id == fishery.Id));
            if (Activation(info, ActivationElementCollectionInfo.Type.FISH) is { } fish)
                VisibleFish.Update(fish);
        }

        static ActivationElementCollectionInfo? Activation(
            PlayerInfo info,
            ActivationElementCollectionInfo.Type type
        ) => info.activationElements.Find(collection => collection.type == type);

        void Initialize(MyProfileReply profile)
        {
            VisibleFish = new(Player.Backpack);
            foreach (var content in LiveContent.AllFisheries)
            {
                var gear = Player.Backpack.TryGetExtendedGear(content.ExtendedGear?.Id);
                var fishery = fisheryModels[content.Id] = new(content, gear, Player);
                gear?.UpdateFishery(fishery);
            }
            if (profile.playerInfo is { } info)
                OnPlayerInfo(info);
            initialized.Invoke();
        }

        void FollowPlayer()
        {
            Player.Register(FollowCurrentFishery);
            if (GetFishery(Player.CurrentFisheryId) is null)
                GoHome();
            FollowCurrentFishery();
        }

        /// <summary>Nobody knows the water that he was at any more: he begins at the best that is open to him.</summary>
        void GoHome()
        {
            var home =
                FisheryModels.FindLast(fishery => fishery is { IsActive: true, IsUnlocked: true })
                ?? FisheryModels.FirstOrDefault();
            if (home is null)
                return;
            Log.Warning($"There is no water '{Player.CurrentFisheryId}': the player goes to {home.Id}", TAG);
            Player.Update(new PlayerInfo { currentFishery = home.Id });
            Game.ConnectionManager.SendData(new ChangeFisheryRequest { fisheryId = home.Id });
        }

        /// <summary>The server moves the player; the picture comes after.</summary>
        void FollowCurrentFishery()
        {
            if (Player.CurrentFisheryId == currentFisheryId)
                return;
            currentFisheryId = Player.CurrentFisheryId;
            // Each has its own.
            Game.LureManager.LureEquipped.Invoke();
            ForceChangeCurrentFishery();
        }

        /// <param name="isWanted">The player may have gone on meanwhile.</param>
        async Task Show(FisheryAssetsContentModel assets, Func<bool> isWanted)
        {
            const string Change = "CHANGE_FISHERY";
            isShown = false;
            var profiler = TkProfiler.Running;
            if (!TemporaryFisheryEnabled)
                profiler.OnActionStarted(Change, IProfilerProcessor.ProfileFlag.Independent, true, "LOAD_GAME");
            Game.SoundManager.PlayAmbient(assets.Ambient);
            try
            {
                if (Scenes is { } scenes)
                    await scenes.Show(assets);
            }
            catch (Exception e)
            {
                // Fishing goes on before an empty picture; nobody waits for ever.
                Log.Exception($"The water {assets.Model?.DefaultModel.Path} cannot be shown", e, TAG);
            }
            if (!isWanted())
                return;
            isShown = true;
            if (!TemporaryFisheryEnabled)
            {
                profiler.OnActionFinished(Change, true);
                if (assets.Model?.DefaultModel.BundleName is { } bundle)
                    LoadingScreenLayout.Remember(bundle);
            }
            fisheryLoadedEvent.Invoke();
            FisherySceneChangedEvent.Invoke();
        }

        void OnAssetsChanged(ChangeFisheryAssetsNotification notification)
        {
            // One dress that the design lacks must not keep the others away.
            foreach (var change in notification.fisheryAssetsChanges)
                Faults.Run(this, change, static (manager, change) => manager.Dress(change));
        }

        void Dress(FisheryAssetsChange change)
        {
            if (GetFishery(change.fisheryId) is not { } fishery)
                return;
            fishery.CustomFisheryAssetsId = change.fisheryAssetsId;
            if (fishery.Id == currentFisheryId)
                ForceChangeCurrentFishery();
        }
    }
}
