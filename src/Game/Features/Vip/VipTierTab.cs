using System.Globalization;
using Tarnhook.Content;
using Tarnhook.Features.Profile;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Features.Tutorials;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Vip;

/// <summary>The tiers that matter now, and what being a guest of honour has brought.</summary>
public sealed record VipTierTabViewModel(VipTierModel Current, IReadOnlyList<VipTierPanelCardElementModel> Tiers)
    : IModel;

/// <summary>The player's standing as a guest of honour, on his profile.</summary>
public sealed class VipTierTabView : BaseView<VipTierTabViewModel>
{
    public required Label tierNumber;
    public required Label tierName;
    public required Bar progressBar;
    public required Label progressText;
    public required Label statsText;
    public required ViewContainer vipTiersContainer;
    public required TkButton goToShopButton;
    public required TkButton infoButton;
    public required LoyaltyClubButtonView loyaltyClub;

    public Action<VipTierModel>? ClaimRewardClicked { get; set; }
    public Action<VipTierModel>? MoreRewardsClicked { get; set; }
    public Action<RewardData>? RewardClicked { get; set; }

    public static readonly Template<VipTierTabView> Page = new(
        "vip/tab",
        ui =>
        {
            ui.Place(Centre(1848, 836));
            var own = ui.Panel(Left(560).Inset(0, 6, 0, 6), Skin.Panel with { Shadow = 4 });
            own.Picture(Spot(.5f, 1, 210, 210).Up(-20), "rewards/vip");
            var bar = own.Bar(Top(44).Inset(50, 356, 50, 0), Skin.Gold);
            return new()
            {
                tierNumber = own.Text(Spot(.5f, 1, 200, 60).Up(-158), Skin.Text.Value.Sized(52).Edged()),
                tierName = own.Text(Top(70).Inset(30, 240, 30, 0), Skin.Text.Title.Sized(48)),
                progressBar = bar,
                progressText = bar.Text(Fill, Skin.Text.Value.Sized(28).Edged()),
                statsText = own.Text(Top(200).Inset(50, 420, 40, 0), Skin.Text.Body.Sized(29) with { Wrap = true }),
                goToShopButton = own.Button(Bottom(88).Inset(50, 0, 160, 0).Up(28), Skin.Blue, "vip.shop", "shop"),
                infoButton = own.RoundButton(Spot(1, 0, 88, 88).Inset(0, 0, 50, 28), "info"),
                loyaltyClub = own.Put(LoyaltyClubButtonView.Element, Spot(1, 1, 64, 64).Inset(0, 20, 20, 0)),
                vipTiersContainer = ui.List(Fill.Inset(584, 0, 0, 0), Flow.Right(12)),
            };
        }
    )
    {
        Open = Examples.In(game => game.PlayerManager.OpenMyProfile(ProfileTabs.VipTiers)),
    };

    protected override void OnModelChanged(VipTierTabViewModel? oldModel, VipTierTabViewModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        vipTiersContainer.Setup(
            new TkUniformListAdapter<VipTierPanelCardElementModel>(VipTierCardElement.Card, newModel.Tiers).WithAction(
                element =>
                {
                    var card = (VipTierCardElement)element;
                    card.ClaimRewardClicked = tier => ClaimRewardClicked?.Invoke(tier);
                    card.MoreRewardsClicked = tier => MoreRewardsClicked?.Invoke(tier);
                    card.RewardClicked = reward => RewardClicked?.Invoke(reward);
                }
            )
        );
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.Current, Show);
    }

    void Show()
    {
        var tier = Model.Current;
        tierNumber.Node.Active = tier.Exists;
        tierNumber.Text = tier.Number.ToString(CultureInfo.InvariantCulture);
        tierName.Text = Phrasel.GetPhrasel(tier.Content?.TranslationId ?? "vip.none");
        progressBar.Value = Math.Clamp((float)tier.Points / Math.Max(1, tier.PointsForNextTier), 0, 1);
        progressText.Text =
            tier.Points < tier.PointsForNextTier
                ? $"{tier.Points:N0} / {tier.PointsForNextTier:N0}"
                : tier.Points.ToString("N0", CultureInfo.CurrentCulture);
        statsText.Text = string.Join(
            '\n',
            tier.Stats.VisibleStats.Select(stat => stat.Text).Prepend(Phrasel.GetPhrasel("vip.how"))
        );
    }
}

/// <inheritdoc cref="VipTierTabView"/>
public sealed class VipTierTabController
    : BaseController<VipTierTabView, VipTierModel, VipTierTabViewModel, ProfileContext>
{
    VipTiersManager Vip => Context.Game.VipTiersManager;

    protected override VipTierTabViewModel CreateViewModel()
    {
        var current = Vip.Current;
        var least = Vip.TiersToClaimReward.Select(tier => tier.Number).Append(Math.Max(1, current.Number)).Min();
        var most = Math.Max(1, current.Number) + LiveContent.Settings.NextVipTiersToShow;
        return new(
            current,
            [
                .. Vip
                    .ExistingModels.Where(tier => tier.Number >= least && tier.Number <= most)
                    .Select(tier => new VipTierPanelCardElementModel(current, tier)),
            ]
        );
    }

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(
            new LoyaltyClubButtonController(),
            View.loyaltyClub,
            LoyaltyClubButtonModel.For("loyaltyButtonInVipTabEnabled")
        );
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        View.ClaimRewardClicked = tier => Vip.ClaimVipTierReward(tier.Id!, null);
        View.MoreRewardsClicked = tier =>
            Context.ChangeState<VipTierRewardsState, VipTierRewardsModel>(new(tier.Content!));
        View.RewardClicked = reward => Context.Game.RewardManager.OnRewardClick(reward, View.ControlAccess);
        Dispatcher.RegisterEvent(View.infoButton.OnClick, OnInfo);
        Dispatcher.RegisterEvent(View.goToShopButton.OnClick, OnShop);
    }

    void OnInfo()
    {
        if (LiveContent.GetFeatureTutorialWindowContentModel("vip") is { } questions)
            Context.ChangeState<FeatureTutorialWindowState, FeatureTutorialWindowContentModel>(questions);
    }

    void OnShop()
    {
        if (!LockFeature.GetLockModel(LockFeatureType.SHOP).Locked)
            Context.Game.ShopManager.OpenShop(ShopEnterModel.FromHC());
    }
}
