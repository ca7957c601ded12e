using Tarnhook.Content;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Tutorials;
using Tarnhook.Features.Village;
using Tarnhook.Localization;
using Tarnhook.Net;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook
{
    public partial class Game
    {
        public VillageManager VillageManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Village
{
    /// <summary>The village: its houses from the design, what the server says of them, and the way in.</summary>
    public sealed partial class VillageManager : AbstractRequestGameManager
    {
        [OfPlayer]
        const string WAS_ENTRANCE_WINDOW_SHOWN_KEY = "villageWasEntranceWindowShown";

        [OfPlayer]
        const string NEW_HOUSE_SEEN_KEY = "newHouseSeen";

        /// <summary>Somebody has begun to build it.</summary>
        public OrderedDelegate<HouseModel> StartBuildingHouse { get; } = new();

        /// <summary>It is ready, or has grown.</summary>
        public OrderedDelegate<HouseModel> HouseBuiltAnimation { get; } = new();

        /// <summary>With the state that the village window should show it in.</summary>
        public OrderedDelegate<HouseModel, string> FocusOnHouse { get; } = new();
        public OrderedDelegate ShowVillage { get; } = new();

        /// <summary>What a house had was fetched; its model still has it.</summary>
        public OrderedDelegate<string> ResourcesClaimed { get; } = new();
        public OrderedDelegate<ResourceAnimationData> ResourcesClaimedAnimation { get; } = new();
        public VillageModel Model { get; } = new();
        public VillageNavigator Navigator { get; private set; } = null!;
        public VillageNews News { get; private set; } = null!;

        /// <summary>The house whose next level is shown.</summary>
        public UpdatableModel<string?> HouseInPreview { get; } = new(null);
        public UpdatableModel<bool> IsBuildOpen { get; } = new(false);
        public bool WasEntranceWindowShown { get; private set; }

        /// <summary>Whoever has built something knows how it began, also on a new machine.</summary>
        public bool IsFirstVisit => !WasEntranceWindowShown && Model.AllHouses.Count(house => house.IsBuilt) < 2;

        readonly AmountNotificationCounter notification = new();
        VillageContext context = null!;

        /// <summary>What can be fetched or claimed.</summary>
        public IAmountNotification Notification => notification;

        public bool IsAvailable =>
            LiveContent.VillageSettings.Enabled && !LockFeature.GetLockModel(LockFeatureType.VILLAGE_LOCK).Locked;

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            WasEntranceWindowShown = Prefs.Int(WAS_ENTRANCE_WINDOW_SHOWN_KEY) == 1;
            context = new();
            context.Resolve(Game.Resolver);
            Navigator = new(context);
            News = new(Game);
            notification.Add(Game.VillageQuestManager.Model);
            Game.MainScreenWindowManager.AddPlank(() =>
                LiveContent.VillageSettings.Enabled
                    ? new(Door.Harbour, "village.title", "home", () => MainThread.Forget(Open()))
                    {
                        Line = IsAvailable ? News.Line : "",
                        Badge = Game.VillageQuestManager.Model.GetAmountNotification(),
                        Lock = LockFeatureType.VILLAGE_LOCK,
                    }
                    : null
            );
            Game.MainScreenWindowManager.AddPlanks(() => Game.FarmManager.Planks);
            Game.MainScreenWindowManager.AddTip(() => News.Tip);
            Game.ShortcutManager.AddOpener(ShortcutType.VILLAGE, OpenFrom);
            // The main screen tells what waits there before anybody goes.
            Game.PlayerManager.initialized.Add(() =>
            {
                if (IsAvailable)
                    MainThread.Forget(Look());
            });

            async Task Look()
            {
                await RefreshOverview();
                News.Begin();
            }
        }

        public override void SetupWithContentModel()
        {
            base.SetupWithContentModel();
            if (!LiveContent.VillageSettings.Enabled || Model.AllHouses.Count > 0)
                return;
            Model.SetupVillageResources(Game.PlayerManager.Player.Resources);
            CreateHouses();
        }

        public override void OnGameStopped()
        {
            base.OnGameStopped();
            Model.Dispose();
            HouseInPreview.Dispose();
            IsBuildOpen.Dispose();
        }

        void CreateHouses()
        {
            Model.Lock();
            // One that can't be built keeps no other away.
            foreach (var content in LiveContent.AllHouseContentModels)
                Faults.Run(
                    this,
                    content,
                    static (manager, content) =>
                    {
                        if (manager.CreateHouse(content) is { } house)
                            manager.Add(house);
                    }
                );
            var registry = new Dictionary<string, RequirementModel>();
            foreach (var need in LiveContent.AllHouseRequirements)
                if (Model.TryGetHouse(need.HouseId, out var house))
                    registry[need.Id] = new HouseLevelRequirementModel(need, house);
            foreach (var need in LiveContent.AllResearchFieldRequirements)
                if (Game.LibraryManager.Model?.TryGetField(need.ResearchFieldId, out var field) == true)
                    registry[need.Id] = new ResearchFieldLevelRequirementModel(need, field);
            Model.SetupRequirements(registry, Game.PlayerManager.Player.Resources);
            Model.SetupBonuses();
            Model.Unlock();
        }

        HouseModel? CreateHouse(HouseContentModel content)
        {
            if (content.Levels.Count == 0)
            {
                Log.Warning($"house {content.Id} has no levels", "Village");
                return null;
            }
            switch (content.Type)
            {
                case "MAIN_HOUSE":
                    return new MainHouseModel(content);
                case "LIBRARY":
                    var library = new LibraryModel(content);
                    Game.LibraryManager.Setup(library);
                    return library;
                case "FARM":
                    var farm = new FarmModel(LiveContent.GetFarmContentModel(content.Id), content);
                    Game.FarmManager.AddFarm(farm);
                    return farm;
                case "WORKSHOP":
                    var workshop = new WorkshopModel(LiveContent.Workshop, content);
                    Game.WorkshopManager.SetupModel(workshop);
                    return workshop;
                default:
                    Log.Error($"house type: {content.Type} not supported", "Village");
                    return null;
            }
        }

        void Add(HouseModel house)
        {
            Model.AddHouse(house);
            house.Register(() =>
            {
                Model.UpdateParallelHouseUpgrades();
                UpdateArrowParameters();
            });
            house.Upgraded.Add(() => MainThread.Forget(UpgradeHouse(house)));
            house.Deactivated.Add(() => MainThread.Forget(RefreshOverview()));
            if (house is IAmountNotification counted)
                notification.Add(counted);
        }

        /// <summary>Opens the village, or goes back to it when it lies below other windows. Ends when it is seen.</summary>
        public async Task Open()
        {
            if (!LiveContent.VillageSettings.Enabled)
                return;
            var windows = Game.GameStateMachine;
            bool IsOpen() => windows.States.Any(state => state is VillageHubState);
            if (!IsOpen())
                await RefreshOverview(blockInput: true);
            // Somebody else may have opened it meanwhile.
            if (windows.GoBackTo<VillageHubState>() is null)
            {
                windows.ChangeState<VillageHubState, VillageModel>(Model, ChangeStateFlag.Add);
                Game.SoundManager.PlayAmbient(LiveContent.VillageSettings.Ambient);
            }
            await Frames.Until(() => !windows.IsChanging);
        }

        bool OpenFrom(ShortcutContentModel shortcut)
        {
            if (!IsAvailable)
                return false;
            MainThread.Forget(Show());
            return true;

            async Task Show()
            {
                await Open();
                if (shortcut.GetParameter(ShortcutParameterType.HOUSE_ID) is { } house)
                    Focus(house, openUpgrade: false);
            }
        }

        /// <summary>The air of the water comes back.</summary>
        public void Close() =>
            Game.SoundManager.PlayAmbient(Game.FisheryManager.CurrentFisheryModel?.FisheryAssets.Ambient);

        public void Focus(string houseId, bool openUpgrade)
        {
            if (Model.TryGetHouse(houseId, out var house) && Model.IsHouseActive(houseId) && house.IsOwned)
                FocusOnHouse.Invoke(house, openUpgrade ? VillageViewModel.UPGRADE_STATE : VillageViewModel.MAIN_STATE);
        }

        /// <summary>Nobody waits for it when it comes by itself.</summary>
        public async Task RefreshOverview(bool blockInput = false)
        {
            if (!LiveContent.VillageSettings.Enabled)
                return;
            Model.Update(await Ask<VillageOverviewReply>(new VillageOverviewRequest()));
            Model.Update(await Ask<GetHouseBonusesReply>(new GetHouseBonusesRequest()));
            foreach (var house in Model.AllHouses)
                if (house.IsNew && (house.IsOwned || Prefs.Int($"{NEW_HOUSE_SEEN_KEY}#{house.Id}") == 1))
                    house.NotifySeen();

            Task<T> Ask<T>(ProtoMessage question)
                where T : ProtoMessage => blockInput ? SendRequest<T>(question) : AskUntilAnswered<T>(question);
        }

        /// <summary>Refused: what was shown was wrong, or another device was quicker. The village shows how things stand.</summary>
        internal async Task<Reply> Ask<Reply>(
            ProtoMessage request,
            bool blockInput = true,
            CancellationToken token = default
        )
            where Reply : ProtoMessage
        {
            try
            {
                return await SendRequest<Reply>(request, blockInput, token);
            }
            catch (UnansweredException)
            {
                MainThread.Forget(RefreshOverview());
                throw;
            }
        }

        /// <summary>Its time is over: what has become of it? A clock that goes slower than ours wants a little more.</summary>
        async Task UpgradeHouse(HouseModel house)
        {
            await RefreshHouseDetails(house.Id, blockInput: false);
            if (!house.DuringUpgrade)
                HouseBuiltAnimation.Invoke(house);
        }

        public async Task RefreshHouseDetails(string houseId, bool blockInput = true) =>
            Apply((await Ask<HouseDetailsReply>(new HouseDetailsRequest { houseId = houseId }, blockInput)).house);

        /// <summary>Whoever says that it is done, and not how the house stands then, is asked.</summary>
        void Apply(HouseDetails? details)
        {
            if (details is null)
            {
                MainThread.Forget(RefreshOverview());
                return;
            }
            Model.Update(details);
            UpdateArrowParameters();
        }

        /// <summary>False when something lacks; the player has been told.</summary>
        public async Task<bool> Upgrade(string houseId, VillageContext context, CancellationToken token = default)
        {
            if (!Model.TryGetHouse(houseId, out var house) || !GetUpgradeHouseCommandChecker(house, context).Check())
                return false;
            var request = new HouseUpgradeRequest { houseId = houseId };
            Apply((await Ask<HouseUpgradeReply>(request, token: token)).house);
            PlayHammer();
            return true;
        }

        /// <summary>Somebody begins to work.</summary>
        public static void PlayHammer() => Sound.PlaySmall($"hammer-{Random.Shared.Next(1, 5)}");

        public async Task Build(string houseId, VillageContext context, CancellationToken token = default)
        {
            if (await Upgrade(houseId, context, token) && Model.TryGetHouse(houseId, out var house))
                StartBuildingHouse.Invoke(house);
        }

        public async Task SpeedUpUpgrade(string houseId, VillageContext context, CancellationToken token = default)
        {
            if (
                !Model.TryGetHouse(houseId, out var house)
                || !UserCommandCheckerHelper.GetPriceCommandChecker(house.SpeedUpUpgradePrice, context).Check()
            )
                return;
            var request = new SpeedUpHouseUpgradeRequest { houseId = houseId };
            Apply((await Ask<SpeedUpHouseUpgradeReply>(request, token: token)).house);
            HouseBuiltAnimation.Invoke(house);
        }

        public static UserCommandChecker GetUpgradeHouseCommandChecker(HouseModel house, VillageContext context)
        {
            var checks = new UserCommandChecker.Builder();
            foreach (var requirement in house.CurrentRequirements)
                UserCommandCheckerHelper.AddCheckerForRequirement(checks, requirement, context);
            UserCommandCheckerHelper.AddCheckerForHouseModel(checks, house, context);
            return checks
                .Add(new ParallelHouseUpgradesChecker(house, context.Game.VillageManager.Model, context))
                .Build();
        }

        public void Claim(string houseId)
        {
            if (!Model.TryGetHouse(houseId, out var house))
                return;
            if (house is FarmModel)
                MainThread.Forget(Game.FarmManager.ClaimAllResources());
            else if (house is WorkshopModel)
                MainThread.Forget(Game.WorkshopManager.ClaimWorkshopItems());
        }

        public void NotifyEntranceWindowShown()
        {
            Prefs.Set(WAS_ENTRANCE_WINDOW_SHOWN_KEY, 1);
            Prefs.Flush();
            WasEntranceWindowShown = true;
        }

        public void NotifyNewHouseSeen(HouseModel house)
        {
            Prefs.Set($"{NEW_HOUSE_SEEN_KEY}#{house.Id}", 1);
            Prefs.Flush();
            house.NotifySeen();
        }

        /// <summary>For hints that point at a house.</summary>
        void UpdateArrowParameters()
        {
            string build = "",
                upgrade = "";
            foreach (var house in Model.AllHouses)
                if (house.DuringBuild)
                    build = house.Id;
                else if (house.DuringUpgrade)
                    upgrade = house.Id;
            Arrows.SetValue(ArrowVariables.VILLAGE_HOUSE_IN_BUILD, build);
            Arrows.SetValue(ArrowVariables.VILLAGE_HOUSE_IN_UPGRADE, upgrade);
        }
    }
}
