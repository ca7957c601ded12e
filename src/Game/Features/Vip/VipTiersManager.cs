using Tarnhook.Content;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Messages;
using Tarnhook.Features.Profile;
using Tarnhook.Features.Vip;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Rules.Progress;
using Tarnhook.Rules.Vip;
using Tarnhook.Ui.Shared;

namespace Tarnhook
{
    public partial class Game
    {
        public VipTiersManager VipTiersManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Vip
{
    /// <summary>Knows how far the player has come as a guest of honour, and celebrates it with him.</summary>
    public partial class VipTiersManager : AbstractRequestGameManager
    {
        /// <summary>Up to here the player has seen what he has won. What he comes with is no news.</summary>
        long? lastObtainedTotalPoints;

        public AllVipTiersModel Model { get; } = new();
        public OrderedDelegate CurrentUpdated { get; } = new();

        /// <summary>How many welcomes wait.</summary>
        public AmountNotificationCounter NotificationCounter { get; } = new();

        public static bool EnabledAndUnlocked =>
            LiveContent.Settings.VipTiersEnabled && !LockFeature.GetLockModel(LockFeatureType.VIP_POINTS).Locked;

        public VipTierModel Current => Model.Current ?? Model.FakeTier;
        public IEnumerable<VipTierModel> TiersToClaimReward => Model.TiersToClaimReward;
        public IEnumerable<VipTierModel> ExistingModels => Model.ExistingModels;

        public bool VipStatusVisible =>
            LiveContent.VipTierSettings is { MinTierToShowVipStatus: { } least } settings
            && (Current.Points >= settings.MinPointsToShowVipStatus || Current.Points >= least.MinPoints);

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Game.ModelHandlers.PackElementModelHandler.BonusFor = BonusFor;
            Register<VipTierPromotionMessage>(OnPromotion);
            Register<VipTierDemotionMessage>(told =>
                Game.MessagesManager.AddMessage(Model.UpdateAndGenerateNotifyMessage(told))
            );
            Game.MainScreenWindowManager.AddAction(() => ShowObtainedVipPoints(null));
            Game.RewardManager.AfterClaims.Add(() =>
            {
                ShowObtainedVipPoints(null);
                return Task.CompletedTask;
            });
            Game.MainScreenWindowManager.AddTip(() =>
                NotificationCounter.GetAmountNotification() > 0
                    ? new(
                        Pull.Ready,
                        "crown",
                        Phrasel.GetPhrasel("vip.tip"),
                        Phrasel.GetPhrasel("vip.tipWhy"),
                        () => Game.PlayerManager.OpenMyProfile(ProfileTabs.VipTiers)
                    )
                    : null
            );
            Game.PlayerManager.AddProfilePage(
                ProfileTabs.VipTiers,
                profile =>
                    profile.Profile.IsCurrentPlayer && LiveContent.Settings.VipTiersEnabled && ExistingModels.Any()
                        ? TabPage.Of(
                            nameof(ProfileTabs.VipTiers),
                            "vip_tab",
                            VipTierTabView.Page,
                            new VipTierTabController(),
                            Current,
                            NotificationCounter,
                            LockFeatureType.VIP_POINTS
                        )
                        : null
            );
        }

        public override void OnGameModelAvailable()
        {
            base.OnGameModelAvailable();
            Model.Init();
            NotificationCounter.Set(ExistingModels);
            Model.Register(CurrentUpdated.Invoke);
            NotificationCounter.WithFeatureLock(LockFeatureType.VIP_POINTS);
        }

        protected override void OnPlayerInfo(PlayerInfo playerInfo)
        {
            base.OnPlayerInfo(playerInfo);
            if (playerInfo.vipTier is not { } told)
                return;
            lastObtainedTotalPoints ??= told.points;
            Model.Update(told);
        }

        void OnPromotion(VipTierPromotionMessage told)
        {
            if (Game.RewardManager.SilentAutoClaimMode)
            {
                foreach (var reward in told.rewards)
                    Game.RewardManager.SilentAutoClaim(reward.reward);
                if (told.vipTier is { } state)
                    Model.Update(state);
                return;
            }
            Game.MessagesManager.AddMessage(Model.UpdateAndGenerateNotifyMessage(told));
        }

        /// <summary>What a purchase brings at the player's tier.</summary>
        /// <param name="storeValue">Empty for what stands at no price point.</param>
        public int CalcVipPoints(string itemId, string storeValue)
        {
            if (storeValue.Length == 0)
            {
                Log.Error($"No StoreValue (priceValue) for inApp item {itemId}", "Store");
                return 0;
            }
            var points =
                LiveContent.GetVipPurchasePack(itemId)?.Points ?? LiveContent.GetVipPricePoint(storeValue)?.Points ?? 0;
            return VipPoints.For(points, Current.PointsMultiplier);
        }

        /// <summary>So much more of it a guest of honour gets, as a share.</summary>
        public float BonusFor(PackAmountElementContentModel? thing)
        {
            if (!EnabledAndUnlocked || thing is null)
                return 0;
            var bonus = Current.LifetimeRewards;
            return thing.Type switch
            {
                PackElementType.BUFF => bonus.BonusBuffs,
                PackElementType.LURE => bonus.BonusLures,
                PackElementType.RESOURCE when thing.PackId is ResourceTypes.SOFT_CURRENCY or Purse.Id => bonus.BonusSC,
                PackElementType.RESOURCE when thing.PackId == ResourceTypes.HARD_CURRENCY => bonus.BonusHC,
                _ => 0,
            };
        }

        /// <summary>Takes the welcome of a tier.</summary>
        public void ClaimVipTierReward(string id, Action? onFinish)
        {
            var tier = Model.GetVipTier(id);
            if (tier.RewardToClaim is not { } reward)
            {
                Log.Error(
                    $"Tried to claim reward for vip tier: {id}, that was not received or already claimed!",
                    "Store"
                );
                return;
            }
            Game.ClaimableRewardManager.ClaimReward(reward, autoClaim: false, onFinish);
            tier.UpdateRewardToClaim(null);
        }

        /// <summary>Tells what spending has brought since the last time. It is in nobody's way.</summary>
        public virtual void ShowObtainedVipPoints(Action? onFinish)
        {
            if (Model.ObtainedPoints is { } won && won.CurPoints > (lastObtainedTotalPoints ?? 0) && EnabledAndUnlocked)
            {
                if (!Game.RewardManager.SilentAutoClaimMode)
                {
                    Game.ToastManager.ShowToast(
                        VipTierPointsObtainedPopup.Toast,
                        new VipPointsToastModel(
                            won with
                            {
                                AdditionalPointsReceivedToShow = won.CurPoints - (lastObtainedTotalPoints ?? 0),
                            }
                        )
                    );
                    lastObtainedTotalPoints = won.CurPoints;
                }
                Model.ClearObtainedPoints();
            }
            onFinish?.Invoke();
        }

        /// <summary>Opens the page of the tiers.</summary>
        public void OpenVipTiers(VipStatusType from)
        {
            NotifyVipStatusClicked(from);
            Game.PlayerManager.OpenMyProfile(ProfileTabs.VipTiers);
        }

        public void NotifyVipStatusClicked(VipStatusType type) =>
            SendNotification(new VipStatusWidgetClicked { type = (VipStatusWidgetClicked.Type)type });
    }
}
