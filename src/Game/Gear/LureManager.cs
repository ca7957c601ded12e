using Tarnhook.Content;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.Shop;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Gear;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public LureManager LureManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Gear
{
    /// <summary>
    /// Everything that a player does with lures. The server decides; the lures themselves change when it tells of them.
    /// </summary>
    public partial class LureManager : AbstractRequestGameManager
    {
        List<string> seenLures = [];

        /// <summary>A lure has risen by a level, or by several.</summary>
        public event Action<LureModel>? LureUpgraded;

        /// <summary>The server has answered a wish for another lure, one way or the other.</summary>
        public OrderedDelegate onLureEquipReply { get; } = new();

        /// <summary>Another lure is on the line.</summary>
        public OrderedDelegate LureEquipped { get; } = new();

        /// <summary>Until the answer comes, nobody can be sure what the player fishes with.</summary>
        public bool WaitingForLureChangeReply { get; set; }

        /// <summary>The server has been asked for a better lure.</summary>
        public bool WaitingForUpgradeReply =>
            HasRegisteredCallback<UpgradeLureReply>() || HasRegisteredCallback<LureMultiUpgradeReply>();

        PlayerModel Player => Game.PlayerManager.Player;

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Register<ChangeLureAssetsNotification>(OnChangeLureAssets);
            Register<ChangeFishAssetsNotification>(OnChangeFishAssets);
        }

        /// <summary>One level up. A player who cannot pay is told what is missing.</summary>
        public void UpgradeLure(LureModel lure, Action? onOk = null, Action? onFail = null)
        {
            if (IsFreeLureUpgradeAvailable())
                UpgradeLureForFree(lure, onOk, onFail);
            else
                Pay(lure, onFail, price => RequestUpgradeLure(lure, price, onOk, onFail));
        }

        /// <summary>For an upgrade that the server gives away.</summary>
        public void UpgradeLureForFree(LureModel lure, Action? onOk, Action? onFail)
        {
            if (lure.NextUpgrade?.UpgradePrice.DefaultPrice is { } price)
                RequestUpgradeLure(lure, price, onOk, onFail);
            else
                onFail?.Invoke();
        }

        public void RequestUpgradeLure(LureModel lure, SinglePriceContentModel price, Action? onOk, Action? onFail) =>
            SendGeneralRequest<UpgradeLureRequest, UpgradeLureReply>(
                new() { lureId = lure.Id, priceId = price.Id },
                reply => Answer<UpgradeLureReply>(lure, reply.result),
                onOk,
                onFail
            );

        /// <summary>Several levels at once, each for its own price.</summary>
        public void MultiUpgradeLure(
            LureModel lure,
            PriceContentModel totalPrice,
            List<PriceContentModel> prices,
            Action? onOk,
            Action? onFail
        ) =>
            Game.ShopManager.CheckResources(
                totalPrice,
                chosen =>
                    RequestMultiUpgradeLure(
                        lure,
                        [
                            .. prices
                                .Select(each =>
                                    chosen.ResourceType == ResourceType.HARD_CURRENCY
                                        ? each.AlternativePrice ?? each.DefaultPrice
                                        : each.DefaultPrice
                                )
                                .OfType<SinglePriceContentModel>()
                                .Select(each => each.Id),
                        ],
                        onOk,
                        onFail
                    ),
                () => onFail?.Invoke(),
                ShopEnterModel.FromResourceDeficiency.ToUpgradeLure()
            );

        public void RequestMultiUpgradeLure(LureModel lure, List<string> priceIds, Action? onOk, Action? onFail)
        {
            var request = new LureMultiUpgradeRequest { lureId = lure.Id };
            request.priceId.AddRange(priceIds);
            SendGeneralRequest<LureMultiUpgradeRequest, LureMultiUpgradeReply>(
                request,
                reply => Answer<LureMultiUpgradeReply>(lure, reply.result),
                onOk,
                onFail
            );
        }

        void Answer<Reply>(LureModel lure, bool hasRisen)
            where Reply : ProtoMessage
        {
            if (hasRisen)
                LureUpgraded?.Invoke(lure);
            OnGeneralReply<Reply>(hasRisen);
        }

        public bool IsFreeLureUpgradeAvailable() => Player.FreeUpgrades > 0;

        /// <summary>What the next level takes from this player now; none for a lure that has no next one.</summary>
        public SinglePriceContentModel? GetUpgradePrice(LureModel lure) =>
            lure.NextUpgrade?.UpgradePrice.DefaultPrice is { } price && IsFreeLureUpgradeAvailable()
                ? price.Multiple(0)
                : lure.NextUpgrade?.UpgradePrice.DefaultPrice;

        /// <summary>The same once the player has the cards for it. What lies in the dark is uncovered, and no better for it.</summary>
        public SinglePriceContentModel? GetOffer(LureModel? lure) =>
            lure is { UpgradeableStatus: UpgradeableStatus.UPGRADEABLE, IsMysteriousLure: false }
                ? GetUpgradePrice(lure)
                : null;

        /// <summary>There are cards and coins enough for its next level.</summary>
        public bool CanUpgrade(LureModel lure) => GetOffer(lure) is { } price && Game.ShopManager.HasResources(price);

        public void EquipLure(string lureId, bool waitForResponse, Action? onOk = null) =>
            RequestEquipLure(lureId, waitForResponse, onOk, null);

        /// <summary>
        /// Without waiting, the lure is on the line at once; should the server refuse it, the one before comes back.
        /// </summary>
        public void RequestEquipLure(string lureId, bool waitForResponse, Action? onOk, Action? onFail)
        {
            var before = Player.Equipment.LureModel;
            WaitingForLureChangeReply = true;
            SendGeneralRequest<EquipLureRequest, EquipLureReply>(
                new() { lureId = lureId },
                waitForResponse,
                reply =>
                {
                    WaitingForLureChangeReply = false;
                    if (waitForResponse && reply.result)
                        LureEquipped.Invoke();
                    OnGeneralReply<EquipLureReply>(reply.result);
                    onLureEquipReply.Invoke();
                },
                waitForResponse ? onOk : null,
                () =>
                {
                    if (!waitForResponse && Player.Equipment.LureModel?.Id == lureId)
                        Player.Equipment.LureModel = before;
                    onFail?.Invoke();
                    // Not even a request without an answer keeps others waiting.
                    if (!WaitingForLureChangeReply)
                        return;
                    WaitingForLureChangeReply = false;
                    onLureEquipReply.Invoke();
                }
            );
            if (waitForResponse)
                return;
            Player.Equipment.LureModel = Player.Backpack.GetLure(lureId);
            LureEquipped.Invoke();
            onOk?.Invoke();
        }

        /// <summary>Travels to the lure's fishery, if the player is elsewhere, and puts the lure on the line.</summary>
        public void EquipLureAndChangeFishery(LureModel lure, Action? onDone, Action? onFail = null)
        {
            if (lure.Fishery is { } fishery)
                Game.FisheryManager.ChangeFisheryAndDownloadAssets(
                    fishery.Id,
                    () => RequestEquipLure(lure.Id, true, onDone, onFail),
                    onFail
                );
            else
                onFail?.Invoke();
        }

        /// <summary>
        /// The same, and back to the main screen, to cast there. The way may take a while: whoever has gone elsewhere
        /// meanwhile is not called back.
        /// </summary>
        /// <param name="onStay">The player stays where he is.</param>
        public void GoFishing(LureModel lure, Action? onStay = null)
        {
            var states = Game.GameStateMachine;
            var window = states.CurrentState;
            // At once: whoever presses on after a match is at the main screen before the way is done.
            if (!states.States.Any(static state => state is IContestMainscreen))
                Game.OwnLureManager.Forget();
            EquipLureAndChangeFishery(
                lure,
                () =>
                {
                    if (states.CurrentState == window)
                        Game.MainScreenWindowManager.BackToCast();
                    else
                        onStay?.Invoke();
                },
                onStay
            );
        }

        /// <summary>The lure on the line; one that is used up or locked makes room for the water's own.</summary>
        public LureModel? ValidateAndGetEquippedLure()
        {
            var lure = Player.Equipment.LureModel;
            if (
                lure is { Limit: { HasUseAmountLimit: true, UseAmount: < 1 } } or { IsActive: false }
                && Game.FisheryManager.CurrentFisheryModel?.BasicLure is { } basic
            )
                EquipLure(basic.Id, true);
            return lure;
        }

        public async Task UncoverMysteriousLure(LureModel lure) =>
            await SendRequest<UncoverMysteriousLureReply>(new UncoverMysteriousLureRequest { lureId = lure.Id });

        /// <summary>One request at a time: what is seen meanwhile goes along with the next one.</summary>
        public void MarkLureAsSeen(string lureId)
        {
            if (HasRegisteredCallback<MarkLureAsSeenReply>())
                seenLures.Add(lureId);
            else
                RequestMarkLureAsSeen([lureId]);
        }

        public void RequestMarkLureAsSeen(IReadOnlyCollection<string> lureIds)
        {
            var request = new MarkLureAsSeenRequest();
            request.lureIds.AddRange(lureIds);
            MainThread.Forget(Mark());

            // The player looks around meanwhile.
            async Task Mark()
            {
                await AskUntilAnswered<MarkLureAsSeenReply>(request);
                MarkFurtherLures();
            }
        }

        /// <summary>Opens the album on the lure that brings this fish.</summary>
        public void OpenFishPreview(FishContentModel fish) => OpenInAlbum(Player.Backpack.TryGetLure(fish.Lure?.Id));

        public void OpenInAlbum(LureModel? lure) =>
            Game.GameStateMachine.ChangeState<LuresAlbumWindowState, LuresAlbumWindowModel>(
                new(lure, startFromTop: false)
            );

        void Pay(LureModel lure, Action? onFail, Action<SinglePriceContentModel> onPaid)
        {
            if (lure.NextUpgrade is { } next)
                Game.ShopManager.CheckResources(
                    next.UpgradePrice,
                    onPaid,
                    () => onFail?.Invoke(),
                    ShopEnterModel.FromResourceDeficiency.ToUpgradeLure()
                );
            else
                onFail?.Invoke();
        }

        void MarkFurtherLures()
        {
            if (seenLures.Count == 0)
                return;
            var further = seenLures;
            seenLures = [];
            RequestMarkLureAsSeen(further);
        }

        static void OnChangeLureAssets(ChangeLureAssetsNotification notification)
        {
            foreach (var change in notification.lureAssetsChanges)
                Faults.Run(change, static c => LiveContent.GetLure(c.lureId)!.SetCustomLureAssetModel(c.lureAssetsId));
        }

        static void OnChangeFishAssets(ChangeFishAssetsNotification notification)
        {
            foreach (var change in notification.fishAssetsChanges)
                Faults.Run(change, static c => LiveContent.GetFish(c.fishId)!.SetCustomFishAssetModel(c.fishAssetsId));
        }
    }
}
