using System.Globalization;
using Tarnhook.Content;
using Tarnhook.Features.Vip;
using Tarnhook.Player;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

public sealed class TopBarViewModel : UpdatableModel
{
    public string Name { get; set; } = "";
    public string Level { get; set; } = "";

    /// <summary>Empty while the feature is closed.</summary>
    public string PowerScore { get; set; } = "";
}

/// <summary>The player and his wallet, above a window that he comes to for a while.</summary>
public sealed class TopBarView : BaseUpdatableView<TopBarViewModel>
{
    public required TopBarWalletView topBarWalletView;
    public required Label playerName;
    public required Label playerLevel;
    public required Label playerAvatarPowerScoreView;
    public required Node powerScore;
    public PlayerAvatarView? avatar;

    /// <summary>The crown of a guest of honour.</summary>
    public VipStatusView? vipStatus;

    public static readonly Template<TopBarView> Row = new(
        "shared/top-bar",
        ui =>
        {
            ui.Place(Spot(1, 1, 1500, 56));
            ui.Add(
                new HorizontalGroup
                {
                    Spacing = 44,
                    Align = new(1, .5f),
                    ControlWidth = true,
                }
            );
            var player = ui.Child(Centre(270, 56), "Player");
            player.Add(new LayoutItem { Min = new(270, 56) });
            var plate = player.Panel(Fill, Skin.Small);
            var avatar = player.Put(PlayerAvatarView.Element, Left(82).High(82).Along(-26));
            var power = plate.Child(Bottom(26).Inset(66, 0, 14, 0).Up(3), "Strength");
            power.Icon(Left(24).High(24), "energy");
            var crown = player.Put(VipStatusView.Crown, Spot(0, 1, 46, 46).Inset(-34, -22, 0, 0));
            (crown.Type, crown.Node.Active) = (VipStatusType.TopBar, false);
            return new()
            {
                avatar = avatar,
                vipStatus = crown,
                playerName = plate.Text(Fill.Inset(66, 0, 14, 0), Skin.Text.Value.Sized(28).ToLeft),
                playerLevel = player.Level(Spot(0, 0, 36, 40).Along(30).Up(-16)),
                powerScore = power,
                playerAvatarPowerScoreView = power.Text(
                    Fill.Inset(28, 0, 0, 0),
                    Skin.Text.Small.Sized(23).ToLeft.In(Skin.Sun)
                ),
                topBarWalletView = ui.Put(TopBarWalletView.Row, Centre(800, 56)),
            };
        }
    )
    {
        Example = view =>
        {
            var wallet = view.topBarWalletView;
            view.Setup(
                new()
                {
                    Name = "Silver Otter",
                    Level = "12",
                    PowerScore = "12.3K",
                }
            );
            wallet.dropDownWalletView.dropDownLabel.Setup(Samples.Amount("timber", "340"));
            wallet.scElementView.Setup(Samples.Amount(ResourceTypes.SOFT_CURRENCY, "12.5K"));
            wallet.hcElementView.Setup(Samples.Amount(ResourceTypes.HARD_CURRENCY, "340"));
            wallet.pricePointInGamePriceElementView?.Node.Active = false;
        },
    };

    public override void OnModelUpdated()
    {
        (playerName.Text, playerLevel.Text) = (Label.Escape(Model.Name), Model.Level);
        playerAvatarPowerScoreView.Text = Model.PowerScore;
        powerScore.Active = Model.PowerScore.Length > 0;
        // Both lines share the plate.
        playerName.Node.OffsetMin = playerName.Node.OffsetMin with
        {
            Y = powerScore.Active ? 20 : 0,
        };
    }
}

/// <inheritdoc cref="TopBarView"/>
public sealed class TopBarController(TopBarWalletController walletController)
    : BaseViewModelController<TopBarView, PlayerModel, TopBarViewModel, TarnhookContext>
{
    readonly PlayerAvatarController playerAvatarController = new();
    readonly VipStatusController vipStatusController = new();

    public void SetupForcedResource(ResourceModel resource) => walletController.SetupForcedResource(resource);

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(walletController, View.topBarWalletView, Model.Resources);
        if (View.avatar.Live is { } avatar)
            SetupChild(playerAvatarController, avatar, Model.Profile);
        if (View.vipStatus.Live is { } crown)
            SetupChild(vipStatusController, crown, Context.Game.VipTiersManager.Model);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(
            Model.Profile,
            () =>
            {
                var profile = Model.Profile;
                ViewModel.Name = profile.Name;
                ViewModel.Level = profile.Level.ToString(CultureInfo.CurrentCulture);
                ViewModel.PowerScore = profile.IsPowerScoreEnabled ? profile.PowerScoreModel.FormattedPoints : "";
                ViewModel.NotifyChanged();
            }
        );
    }
}

/// <summary>Top bars in layouts.</summary>
public static class TopBars
{
    extension(INode ui)
    {
        /// <summary>
        /// <c>ui.Money</c> with the player himself and more resources in a list that folds out, such as the goods of the
        /// village. The layout line is all it takes; <see cref="Wallet.Force"/> brings one of them to the front.
        /// </summary>
        public Wallet Wallet(At at, Func<Game, DropDownModel?> folded) =>
            ui.Put(TopBarView.Row, at).Node.Add(new Wallet(folded));
    }
}

/// <summary>Fills the top bar on its node.</summary>
public sealed class Wallet(Func<Game, DropDownModel?> folded) : Component, IWindowPart
{
    TopBarController? controller;
    ResourceModel? forced;

    public void Setup(IController window)
    {
        var context = window.ContextOf<TarnhookContext>();
        controller = new(new(folded, folded(context.Game)?.MakeController() ?? new()));
        window.SetupChild(controller, this.Get<TopBarView>()!, context.Game.PlayerManager.Player, context);
        if (forced is not null)
            Force(forced);
    }

    /// <summary>Shows this one until the player chooses another.</summary>
    public void Force(ResourceModel resource)
    {
        forced = resource;
        controller?.SetupForcedResource(resource);
    }
}
