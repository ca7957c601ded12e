using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Monsters;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Vanity;
using Tarnhook.Fishing.Fight;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Rules;

namespace Tarnhook
{
    public partial class Game
    {
        public MonstersManager MonstersManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Monsters
{
    /// <summary>Knows in which waters monsters are hunted, and how the player stands there.</summary>
    public sealed partial class MonstersManager : AbstractRequestGameManager
    {
        [OfPlayer]
        const string WAS_ENTRANCE_WINDOW_SHOWN_KEY = "monstersMinigameEntranceWindowShown";

        /// <summary>Those whose end and beginning is heard.</summary>
        readonly HashSet<MonsterSpotModel> followed = [];
        PlayerCardModel? playerCardModel;

        public AllMonsterSpotsModel AllMonsterSpotsModel { get; } = new();

        /// <summary>The one that is under way, or that was last.</summary>
        public MonstersMinigameModel? CurrentHunt { get; private set; }

        /// <summary>The first fight has been explained, on this machine.</summary>
        public bool WasEntranceWindowShown => Prefs.Int(WAS_ENTRANCE_WINDOW_SHOWN_KEY) == 1;

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Register<MonstersNotification>(OnSpotsTold);
            Register<MonsterSpotEndNotification>(end => OnSpotsEnded([end]));
            Register<MonsterSpotsEndNotification>(ends => OnSpotsEnded(ends.spots));
            Game.ShortcutManager.AddOpener(ShortcutType.MONSTERS_HUB, OpenHub);
            Game.MainScreenWindowManager.AddPlank(() => SpotToShow is { } spot ? PlankOf(spot) : null, isPassing: true);
            Game.MainScreenWindowManager.AddTip(TipOfHunt);
        }

        /// <summary>Each day brings tickets; who has some left can hunt.</summary>
        Tip? TipOfHunt() =>
            SpotToShow is { AvailabilityModel.Status.Value: MonsterSpotStatus.ACTIVE } spot
            && spot.Content.FishingVouchers.Sum(voucher =>
                Game.PlayerManager.Player.Resources.GetResource(voucher.ResourceId)?.Amount ?? 0
            )
                is > 0
                    and var tickets
                ? new(
                    Pull.Ending,
                    "monster",
                    Phrasel.GetPhrasel(
                        "monsters.tip",
                        Phrasel.GetPhrasel(LiveContent.GetFishery(spot.Id)!.NoNumberTranslationId)
                    ),
                    Phrasel.GetPhrasel("hunt.tip.tickets", tickets),
                    () => Game.ShortcutManager.Open(ShortcutContentModel.ToMonstersHub(spot.Id))
                )
                {
                    Until = spot.AvailabilityModel.CurrentTimer.Value,
                }
                : null;

        /// <summary>Those in which one can hunt, or still look around.</summary>
        public List<MonsterSpotModel> OpenSpots =>
            [
                .. AllMonsterSpotsModel.Spots.Where(spot =>
                    spot.AvailabilityModel.Status.Value is MonsterSpotStatus.ACTIVE or MonsterSpotStatus.FINISHED
                ),
            ];

        /// <summary>That of the water in which the player is, else another one: the hunt has its own water.</summary>
        MonsterSpotModel? SpotToShow =>
            OpenSpots
                .OrderByDescending(spot => spot.Id == Game.FisheryManager.CurrentFisheryModel?.Id)
                .ThenByDescending(spot => spot.Notifications.GetAmountNotification())
                .FirstOrDefault();

        Plank PlankOf(MonsterSpotModel spot)
        {
            var isActive = spot.AvailabilityModel.Status.Value == MonsterSpotStatus.ACTIVE;
            return new(
                Door.Contests,
                "monsters.title",
                "monster",
                () => Game.ShortcutManager.Open(ShortcutContentModel.ToMonstersHub(spot.Id))
            )
            {
                Line = Phrasel.GetPhrasel(LiveContent.GetFishery(spot.Id)!.NoNumberTranslationId),
                Until = isActive ? spot.AvailabilityModel.CurrentTimer.Value : null,
                Badge = spot.Notifications.GetAmountNotification(),
                Picture = LiveContent.MonsterSettings.MainscreenIcon.ToDefaultEntry(),
            };
        }

        public bool FisheryHasMonster(string? fisheryId) => AllMonsterSpotsModel.FisheryHasMonster(fisheryId);

        public MonsterSpotModel? GetSpotModelForFishery(string? fisheryId) =>
            AllMonsterSpotsModel.GetSpotModelForFishery(fisheryId);

        public bool CheckIfCurrencyIsMonsterVoucher(string? currencyId) =>
            AllMonsterSpotsModel.CheckIfCurrencyIsMonsterVoucher(currencyId);

        async Task<bool> OpenHub(ShortcutContentModel shortcut)
        {
            var id =
                shortcut.GetParameter(ShortcutParameterType.FISHERY_ID) ?? Game.FisheryManager.CurrentFisheryModel?.Id;
            // Wherever one is, the way leads to monsters as long as there are any.
            var spot = FisheryHasMonster(id) ? GetSpotModelForFishery(id) : SpotToShow;
            if (spot is null)
                return false;
            await Refresh(spot.Id, isAwaited: true);
            Game.GameStateMachine.ChangeState<MonstersHubState, MonstersHubModel>(new(spot, null));
            return true;
        }

        /// <summary>Asked for at once, so that the way there says what can be taken, and again whenever a hunt begins or ends.</summary>
        void OnSpotsTold(MonstersNotification told)
        {
            AllMonsterSpotsModel.Update(told);
            foreach (var spot in AllMonsterSpotsModel.Spots.Where(followed.Add))
                spot.AvailabilityModel.Status.Register(this, _ => RefreshOpen(spot));
            foreach (var spot in AllMonsterSpotsModel.Spots)
                RefreshOpen(spot);
        }

        void RefreshOpen(MonsterSpotModel spot)
        {
            if (spot.AvailabilityModel.Status.Value is MonsterSpotStatus.ACTIVE or MonsterSpotStatus.FINISHED)
                MainThread.Forget(Refresh(spot.Id));
        }

        /// <param name="isAwaited">By somebody who has pressed something.</param>
        public Task Refresh(string spotId, bool isAwaited = false) =>
            Task.WhenAll(RefreshMonsterSpots(spotId, isAwaited), RefreshMonsterSpotsContracts(spotId, isAwaited));

        /// <inheritdoc cref="Refresh"/>
        public async Task RefreshMonsterSpots(string spotId, bool isAwaited = false) =>
            AllMonsterSpotsModel.Update(
                await Ask<MonsterSpotStateReply>(new MonsterSpotStateRequest { id = spotId }, isAwaited)
            );

        Task<T> Ask<T>(ProtoMessage request, bool isAwaited)
            where T : ProtoMessage => isAwaited ? SendRequest<T>(request) : AskUntilAnswered<T>(request);

        /// <inheritdoc cref="Refresh"/>
        public async Task RefreshMonsterSpotsContracts(string spotId, bool isAwaited = false)
        {
            var reply = await Ask<MonsterContractStatusReply>(new MonsterContractStatusRequest(), isAwaited);
            GetSpotModelForFishery(spotId)?.UpdateContract(reply);
        }

        public async Task UpdateRanking(string fisheryId)
        {
            var reply = await AskUntilAnswered<MonsterRankingReply>(
                new MonsterRankingRequest { fisheryId = fisheryId }
            );
            GetSpotModelForFishery(fisheryId)?.UpdateRanking(reply, GetPlayer());
        }

        public async Task<ClaimableRewardModel?> ClaimContractReward(string contractId) =>
            ClaimableRewardModel.Create(
                (
                    await SendRequest<MonsterContractClaimRewardReply>(
                        new MonsterContractClaimRewardRequest { contractId = contractId }
                    )
                ).reward
            );

        public async Task<ClaimableRewardModel?> ClaimCashBackReward(
            GenericThresholdCashbackRewardModel threshold,
            string fisheryId
        ) =>
            ClaimableRewardModel.Create(
                (
                    await SendRequest<MonsterVoucherCashbackClaimThresholdRewardReply>(
                        new MonsterVoucherCashbackClaimThresholdRewardRequest
                        {
                            fisheryId = fisheryId,
                            thresholdId = threshold.Id,
                        }
                    )
                ).reward
            );

        public async Task<ClaimableRewardModel?> RequestClaimStarMeterReward(
            MonsterStarMeterSectionModel section,
            string fisheryId
        ) =>
            ClaimableRewardModel.Create(
                (
                    await SendRequest<MonsterStarMeterClaimThresholdRewardReply>(
                        new MonsterStarMeterClaimThresholdRewardRequest
                        {
                            fisheryId = fisheryId,
                            thresholdId = section.Id,
                        }
                    )
                ).reward
            );

        /// <returns>What the player is welcomed with; nothing the second time.</returns>
        public async Task<ClaimableRewardModel?> MarkSpotAsSeen(string spotId) =>
            ClaimableRewardModel.Create(
                (await SendRequest<MonsterSpotSeenReply>(new MonsterSpotSeenRequest { monsterSpotId = spotId })).reward
            );

        public void MarkContractAsSeen(MonsterSpotContractModel contract)
        {
            SendNotification(new MonsterContractSeenRequest { contractId = contract.Id });
            contract.UpdateContractSeen(true);
        }

        public void NotifyEntranceWindowShown() => Prefs.Set(WAS_ENTRANCE_WINDOW_SHOWN_KEY, 1);

        PlayerCardModel GetPlayer() => playerCardModel ??= new(Game.PlayerManager.Player.Profile);

        void OnSpotsEnded(List<MonsterSpotEndNotification> ends) =>
            Game.MessagesManager.AddMessage(
                new MonstersSpotEndedMessage(
                    new([
                        .. ends.Select(end =>
                        {
                            var ranking = new MonsterRankingModel
                            {
                                // Nobody may hunt there any more; what was won there is still won.
                                RankingRewards =
                                    LiveContent.GetMonsterSpot(end.fisheryId, allowNoExisting: true)?.RankingRewards
                                    ?? [],
                            };
                            ranking.Update(end, GetPlayer());
                            return new MonstersSpotEndedModel(
                                end.fisheryId!,
                                ranking,
                                ClaimableRewardModel.Create(end.reward)
                            );
                        }),
                    ])
                )
            );

        /// <summary>Leads into a fight. Its windows lie over that from which it was begun.</summary>
        public void RunMinigame(MonstersMinigameModel hunt) => RunMinigame(hunt, new MonsterMinigameFlow(Game, hunt));

        internal void RunMinigame(MonstersMinigameModel hunt, MonsterMinigameFlow flow)
        {
            CurrentHunt = hunt;
            Game.FishingManager.StartMinigame(
                MinigameInitModel.FromArena(Game.FisheryManager.CurrentFisheryModel!),
                flow,
                releaseActive: false,
                effectsPanelActive: false
            );
        }

        internal Task<MonsterStartFishingReply> StartFishing(MonstersMinigameModel hunt) =>
            SendRequest<MonsterStartFishingReply>(
                hunt.IsRetry
                    ? new MonsterRetryFishingRequest { fisheryId = hunt.FisheryId }
                    : new MonsterStartFishingRequest
                    {
                        fisheryId = hunt.FisheryId,
                        voucherId = hunt.VoucherResourceId,
                        voucherAmount = hunt.VouchersAmount,
                    },
                blockInput: false
            );

        internal async Task FinishFishing(MonstersMinigameModel hunt, MonsterStats stats)
        {
            var request = new MonsterFinishFishingRequest
            {
                fisheryId = hunt.FisheryId,
                dmgDealt = stats.TotalDamage,
                lineBreak = stats.LineBreak,
                timeTotalMs = stats.Duration,
                timeInTooLowMs = stats.TimeInTooLow,
                timeInNormalMs = stats.TimeInNormal,
                timeInPerfectMs = stats.TimeInPerfect,
                timeInTooHighMs = stats.TimeInTooHigh,
            };
            request.critStrikes.AddRange(stats.CriticalStrikes.Select(strike => (double)strike));
            hunt.Update(await SendRequest<MonsterFinishFishingReply>(request, blockInput: false));
        }

        /// <summary>One of the ways in which a monster swims.</summary>
        internal static async Task<IReadOnlyList<FishMovementPoint>> LoadMovement(AssetBundleEntryModel pattern)
        {
            var path = pattern.ToDefaultEntry().Path;
            var text = await AssetFiles.LoadAsync<string>(path) ?? throw new FileNotFoundException(path);
            return ImmersiveMinigameMovement.Read(text).GetMovement(new SeededDice((ulong)Random.Shared.NextInt64()));
        }
    }
}
