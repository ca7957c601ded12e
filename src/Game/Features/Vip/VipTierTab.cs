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
    public required Label points;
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
            var own = ui.Child(Left(380), "Own");
            return new()
            {
                points = own.Text(Top(150).Inset(10, 150, 10, 0), Skin.Text.Hero.Sized(140).Edged()),
                statsText = own.Text(
                    Top(300).Inset(24, 310, 24, 0),
                    Skin.Text.Value.Sized(30).Edged() with
                    {
                        Wrap = true,
                        Align = new(.5f, 1),
                    }
                ),
                goToShopButton = own.Button(Bottom(84).Inset(0, 0, 96, 0), Skin.Blue, "vip.shop", "shop"),
                infoButton = own.RoundButton(Spot(1, 0, 76, 76).Inset(0, 0, 4, 4), "info"),
                loyaltyClub = own.Put(LoyaltyClubButtonView.Element, Spot(0, 0, 64, 64).Inset(8, 0, 0, 104)),
                vipTiersContainer = ui.List(Fill.Inset(360, 0, 0, 0), Flow.Right(4, new(64, 0, 0, 0))),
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
        points.Text = tier.Points.ToString("N0", CultureInfo.CurrentCulture);
        statsText.Text = string.Join(
            '\n',
            tier.Stats.GainsSoFar.Select(stat => stat.Text).Prepend(Phrasel.GetPhrasel("vip.how") + "\n")
        );
    }
}

/// <inheritdoc cref="VipTierTabView"/>
public sealed class VipTierTabController
    : BaseController<VipTierTabView, VipTierModel, VipTierTabViewModel, ProfileContext>
{
    readonly LoyaltyClubButtonController loyaltyClub = new();

    VipTiersManager Vip => Context.Game.VipTiersManager;

    /// <summary>From the lowest that still says welcome, or else the player's own, to the next ones.</summary>
    IEnumerable<VipTierModel> Listed
    {
        get
        {
            var own = Math.Max(1, Vip.Current.Number);
            var least = Vip.TiersToClaimReward.Select(tier => tier.Number).Append(own).Min();
            var most = own + LiveContent.Settings.NextVipTiersToShow;
            return Vip.ExistingModels.Where(tier => tier.Number >= least && tier.Number <= most);
        }
    }

    protected override VipTierTabViewModel CreateViewModel()
    {
        var current = Vip.Current;
        return new(current, [.. Listed.Select(tier => new VipTierPanelCardElementModel(current, tier))]);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Vip.Model, Follow);
    }

    /// <summary>The player goes to the shop from here, and may come back with another tier. What he has taken stays.</summary>
    void Follow()
    {
        if (Vip.Current == Model && !Listed.Except(ViewModel.Tiers.Select(each => each.Model)).Any())
            return;
        ForceNextSetup = true;
        Setup(Vip.Current);
    }

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(loyaltyClub, View.loyaltyClub, LoyaltyClubButtonModel.For("loyaltyButtonInVipTabEnabled"));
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

    /// <summary>Who has come from there, by his crown, goes back.</summary>
    void OnShop()
    {
        if (Context.Game.GameStateMachine.PreviousState is ShopWindowState)
            Context.GoBackToPreviousState();
        else if (!LockFeature.GetLockModel(LockFeatureType.SHOP).Locked)
            Context.Game.ShopManager.OpenShop(ShopEnterModel.FromHC());
    }
}
