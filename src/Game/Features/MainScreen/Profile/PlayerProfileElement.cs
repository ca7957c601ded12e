using Tarnhook.Content;
using Tarnhook.Features.Vip;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using Tarnhook.Ui.Tweens;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.MainScreen;

/// <summary>Who plays, how far he has come, and what comes next.</summary>
[MainScreenElement(ElementType.PlayerProfile)]
sealed class PlayerProfileMsFacadeBehaviour
    : DefaultElementFacadeBehaviour<
        PlayerProfileMsView,
        PlayerProfileMsViewModel,
        PlayerProfileMsController,
        MainScreenContext
    >
{
    protected override Template<PlayerProfileMsView> Template => PlayerProfileLayout.Element;
}

public sealed class PlayerProfileMsViewModel : BaseDynamicWindowElementViewModel
{
    public string Name { get; set; } = "";

    /// <summary>The next water and its level; for who has them all, what the next level brings.</summary>
    public string Aim { get; set; } = "";
    public AmountNotificationCounter NotificationsAmount { get; set; } = new();
    public AmountNotificationCounter VipNotificationsAmount { get; set; } = new();
    public bool IsPowerScoreEnabled { get; set; }
    public string PowerScore { get; set; } = "";
}

public sealed class PlayerProfileMsView : BaseDynamicWindowElementView<PlayerProfileMsViewModel>
{
    public required TkButton playerProfileButton;
    public required PlayerAvatarView playerAvatarView;
    public required Label nameText;
    public required Label aimText;
    public required XpStatusView xpStatusView;
    public required NotificationElement notificationElement;
    public required NotificationElement vipChatNotificationElement;
    public required VipStatusView vipStatusView;
    public required Label powerScoreText;

    [States("on", "off")]
    public required TarnhookStateSwitch powerScoreStateSwitch;

    public OrderedDelegate PlayerProfileClicked { get; } = new();

    public override void OnModelUpdated()
    {
        nameText.Text = Label.Escape(Model.Name);
        aimText.Text = Model.Aim;
        notificationElement.Setup(Model.NotificationsAmount);
        vipChatNotificationElement.Setup(Model.VipNotificationsAmount);
        powerScoreText.Text = Model.PowerScore;
        powerScoreStateSwitch.ChangeState(TarnhookStateSwitch.Get(Model.IsPowerScoreEnabled));
        // Both stand in one line.
        nameText.Node.OffsetMax = nameText.Node.OffsetMax with
        {
            X = Model.IsPowerScoreEnabled ? -132 : -20,
        };
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(playerProfileButton.OnClick, PlayerProfileClicked.Invoke);
    }
}

public sealed class PlayerProfileMsController
    : BaseDynamicWindowElementController<
        PlayerProfileMsView,
        MainScreenModel,
        PlayerProfileMsViewModel,
        MainScreenContext
    >
{
    readonly XpStatusController xpStatusController = new();
    readonly PlayerAvatarController playerAvatarController = new();
    readonly VipStatusController vipStatusController = new();

    PlayerProfileModel Profile => Context.Game.PlayerManager.Player.Profile;

    protected override PlayerProfileMsViewModel CreateViewModel()
    {
        var viewModel = base.CreateViewModel();
        FillViewModel(viewModel);
        return viewModel;
    }

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(xpStatusController, View.xpStatusView, Context.Game.PlayerManager.Player);
        SetupChild(
            playerAvatarController.OverrideOnClickAction(_ => OpenPlayerProfile()),
            View.playerAvatarView,
            Profile
        );
        SetupChild(vipStatusController, View.vipStatusView, Context.Game.VipTiersManager.Model);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(
            Profile,
            () =>
            {
                FillViewModel(ViewModel);
                ViewModel.NotifyChanged();
            }
        );
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.PlayerProfileClicked, OpenPlayerProfile);
    }

    void OpenPlayerProfile() => Context.Game.PlayerManager.OpenMyProfile();

    string Aim()
    {
        if (Context.Game.FisheryManager.FisheryModels.Find(water => water.MinimalLevel > Profile.Level) is { } next)
            return Phrasel.GetPhrasel("mainScreen.aim", next.ContentItem.Name, next.MinimalLevel);
        // The design puts the rarest last.
        return LiveContent.GetLevel(Profile.Level + 1)?.Reward?.UnsortedPackElementModels is [.., var best]
            ? Phrasel.GetPhrasel("mainScreen.aim", Phrasel.GetPhrasel(best.TranslationId), Profile.Level + 1)
            : "";
    }

    void FillViewModel(PlayerProfileMsViewModel viewModel)
    {
        viewModel.Name = Profile.Name;
        viewModel.Aim = Aim();
        viewModel.NotificationsAmount = Context.Game.MainScreenWindowManager.ProfileNotifications;
        viewModel.VipNotificationsAmount = Context.Game.MainScreenWindowManager.VipChatNotifications;
        viewModel.IsPowerScoreEnabled = Profile.IsPowerScoreEnabled;
        viewModel.PowerScore = Profile.PowerScoreModel.FormattedPoints;
    }
}

static class PlayerProfileLayout
{
    public static readonly Template<PlayerProfileMsView> Element = new(
        "main-screen/profile",
        ui =>
        {
            ui.Place(Centre(410, 134));
            var plate = ui.Tile(Spot(0, 1, 330, 86).Inset(70, 12, 0, 0), Skin.Small);
            var bar = plate.Bar(Bottom(28).Inset(78, 0, 26, 0).Up(12), Skin.Blue);
            var avatar = ui.Put(PlayerAvatarView.Element, Spot(0, 1, 118, 118));
            var water = avatar.button.Child(Fill.Inset(5, 5, 5, 5), "Water");
            water.Add(new SunlitWater(radius: 999));
            water.SiblingIndex = 0;
            var power = plate.Child(Spot(1, 1, 106, 38).Inset(0, 4, 22, 0), "Strength");
            power.Icon(Left(30).High(30), "energy");
            return new()
            {
                playerProfileButton = plate,
                playerAvatarView = avatar,
                nameText = plate.Text(Top(44).Inset(78, 0, 20, 0).Up(-6), Skin.Text.Value.Sized(34).ToLeft),
                aimText = ui.Text(
                    Spot(0, 0, 280, 32).Along(130),
                    Skin.Text.Small.Sized(25).ToLeft.Edged().In(Colour.Hex("#FFE7B0"))
                ),
                xpStatusView = plate.Node.Add(
                    new XpStatusView
                    {
                        xpProgressBar = bar,
                        gainAnimation = Gains(ui),
                        levelText = ui.Badge(Spot(0, 0, 34, 34).Along(42).Up(8)),
                        xpText = bar.Text(Fill, Skin.Text.Small.Sized(22).Edged()),
                    }
                ),
                notificationElement = ui.Notification(Spot(0, 1, 34, 34).Along(90).Up(2)),
                vipChatNotificationElement = ui.Notification(Spot(1, 1, 34, 34).Along(-2).Up(-2)),
                vipStatusView = ui.Put(VipStatusView.Crown, Spot(0, 1, 64, 64).Inset(-8, -12, 0, 0)),
                powerScoreText = power.Text(Fill.Inset(32, 0, 0, 0), Skin.Text.Small.Sized(26).ToLeft.In(Skin.Sun)),
                powerScoreStateSwitch = ui.Switch("off", "on").Show(power, "on"),
            };
        }
    );

    static GainExpAnimation Gains(Node ui)
    {
        ObjectPicker bar = new("#/!@Bar");
        var gains = ui.Child(Centre(10, 10), "Gains");
        gains.Add(new CanvasChild { LocalSortingOrder = 40, OverrideSortingOrder = true });
        return gains.Add(
            new GainExpAnimation(
                Star,
                ui.Add(new ShakeAnimation(new(bar), bar) { OnlyOnce = false, MaxShakePower = 4 })
            )
            {
                OnlyOnce = false,
            }
        );
    }

    static readonly Template<PositionAnimation> Star = new(
        "main-screen/experience",
        ui =>
        {
            var dice = Dice.Common;
            ui.Place(Centre(56, 56).Along(dice.Range(-90f, 90f)).Up(dice.Range(-60f, 60f)));
            ui.Icon(Fill, "experience");
            return new(
                new(),
                new PositionTweenData(new(new ObjectPicker("#/#/!@Bar")), .6f, Curve.EaseIn)
                {
                    PositionMode = TweenPositionMode.Global,
                }
            );
        }
    );
}
