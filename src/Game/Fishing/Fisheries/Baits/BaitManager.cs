using Tarnhook.Content;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Rewards;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public BaitManager BaitManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Fishing.Fisheries
{
    /// <summary>Takes baits along and makes better ones of them. What came of it the server tells with the player.</summary>
    public sealed partial class BaitManager : AbstractRequestGameManager
    {
        readonly BaitsModel model = new();

        public IBaitsModel Model => model;

        /// <summary>What went into the water with the last cast; it is used up when the fish is landed.</summary>
        public BaitModel? OnHook { get; set; }

        /// <summary>The player may use them.</summary>
        public static bool IsOpen =>
            LiveContent.FishVariantSettings.Enabled
            && LiveContent.VillageSettings.Enabled
            && !LockFeature.GetLockModel(LockFeatureType.PRO_BAITS).Locked;

        /// <summary>Those for the lure in use, the simplest first.</summary>
        public IEnumerable<BaitModel> Fitting =>
            model
                .Baits.Values.Where(bait => bait is { Enabled: true, MatchWithEquippedLure: true })
                .OrderBy(bait => bait.Level);

        /// <summary>The best bait that the player has for this water, and the lure for it.</summary>
        public (BaitModel Bait, LureModel Lure)? Advice
        {
            get
            {
                if (!IsOpen)
                    return null;
                var here = Game.FisheryManager.CurrentFisheryModel?.Id;
                foreach (var bait in model.Baits.Values.OrderByDescending(each => each.Level))
                    if (
                        bait.Amount > 0
                        && Game.FishVariantManager.FishFor(bait) is { IsAvailable: true } lure
                        && lure.Fishery?.Id == here
                    )
                        return (bait, lure);
                return null;
            }
        }

        /// <summary>Lure and bait go on the line. False where there is nothing to advise.</summary>
        public bool TakeAdvice()
        {
            if (Advice is not var (bait, lure))
                return false;
            if (!bait.IsEquipped)
                EquipBait(bait);
            if (Game.PlayerManager.Player.Equipment.LureModel != lure)
                Game.LureManager.EquipLure(lure.Id, waitForResponse: true);
            return true;
        }

        Tip? TipOfBait() =>
            model.ActiveBait is null && Advice is var (bait, lure)
                ? new(
                    Pull.Stronger,
                    "bait",
                    Phrasel.GetPhrasel("variants.tip", Phrasel.GetPhrasel(LiveContent.GetBait(bait.Id)!.TranslationId)),
                    Phrasel.GetPhrasel("variants.tip.why", lure.Fish!.NameText, GoldenPromise.OneIn(bait)),
                    () => TakeAdvice()
                )
                {
                    Picture = lure.Fish!.Variants.Values.First(each => each.Enabled).Icon?.ToDefaultEntry(),
                }
                : null;

        /// <summary>Told with the id of the bait, before what came of it is claimed.</summary>
        public OrderedDelegate<string> BaitUpgraded { get; } = new();

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Game.MainScreenWindowManager.AddTip(TipOfBait);
            Game.LureManager.LureEquipped.Add(OnLureEquipped);
            Game.PlayerManager.initialized.Add(OnLureEquipped);
            Game.MultiFishingManager.MultiplierChanged.Add(model.UpdateMultiplier);
            Game.SubscriptionsManager.BaitsRequiredAmountToUpgradeUpdated.Add(OnSubscriptionChanged);
        }

        public override void OnGameStopped()
        {
            base.OnGameStopped();
            Game.LureManager.LureEquipped.Remove(OnLureEquipped);
            Game.PlayerManager.initialized.Remove(OnLureEquipped);
            Game.MultiFishingManager.MultiplierChanged.Remove(model.UpdateMultiplier);
            Game.SubscriptionsManager.BaitsRequiredAmountToUpgradeUpdated.Remove(OnSubscriptionChanged);
        }

        public override void OnGameModelAvailable()
        {
            base.OnGameModelAvailable();
            model.Setup(LiveContent.Baits, LiveContent.BaitLevels);
        }

        public void EquipBait(BaitModel bait, Action? onFinish = null) =>
            SendGeneralRequestAndHandleReply<EquipBaitRequest, EquipBaitReply>(
                new() { baitId = bait.Id },
                _ => onFinish?.Invoke()
            );

        /// <summary>Leaves the active bait at home.</summary>
        public void UnequipBait(Action? onFinish = null)
        {
            if (model.ActiveBait is { } bait)
                SendGeneralRequestAndHandleReply<UnequipBaitRequest, UnequipBaitReply>(
                    new() { baitId = bait.Id },
                    _ => onFinish?.Invoke()
                );
        }

        /// <summary>Ends when the better baits are the player's.</summary>
        public async Task UpgradeBaits(BaitModel bait, int multiplier, CancellationToken token = default)
        {
            var reply = await SendRequest<UpgradeBaitsReply>(
                new UpgradeBaitsRequest { baitId = bait.Id, multiplier = (uint)multiplier },
                token
            );
            BaitUpgraded.Invoke(bait.Id);
            await Game.ClaimableRewardManager.ClaimRewardAsync(
                ClaimableRewardModel.Create(reply.reward),
                autoClaim: true,
                token
            );
        }

        public List<BaitModel> GetBaitForLure(LureModel lure) => model.GetBaitForLure(lure);

        protected override void OnPlayerInfo(PlayerInfo info)
        {
            base.OnPlayerInfo(info);
            model.Update(info.baits, info.equippedBaits);
        }

        /// <summary>Members need fewer of them.</summary>
        void OnSubscriptionChanged() =>
            model.UpdateRequiredAmountToUpgradeFromSubscription(
                Game.SubscriptionsManager.TryGetBaitsRequiredAmountToUpgrade
            );

        void OnLureEquipped() => model.UpdateEquippedLure(Game.PlayerManager.Player.Equipment.LureModel);
    }
}
