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

    /// <summary>Empty until the player knows of it.</summary>
    public string Power { get; set; } = "";
}

public sealed class PlayerProfileMsView : BaseDynamicWindowElementView<PlayerProfileMsViewModel>
{
    public required TkButton playerProfileButton;

    /// <summary>Lies on the other one, where the experience stands.</summary>
    public required TkButton experienceButton;
    public required PlayerAvatarView playerAvatarView;
    public required Label nameText;
    public required XpStatusView xpStatusView;
    public required NotificationElement notificationElement;
    public required NotificationElement vipChatNotificationElement;
    public required VipStatusView vipStatusView;

    public OrderedDelegate PlayerProfileClicked { get; } = new();

    public override void OnModelUpdated()
    {
        nameText.Text = Label.Escape(Model.Name);
        notificationElement.hideAmount = vipChatNotificationElement.hideAmount = true;
        notificationElement.Setup(Model.NotificationsAmount);
        vipChatNotificationElement.Setup(Model.VipNotificationsAmount);
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        // The click that ends a long press is none.
        var isHeld = false;
        Listen(playerProfileButton.Pressed, () => isHeld = false);
        Listen(
            playerProfileButton.OnLongpressOn,
            () =>
            {
                isHeld = true;
                Explain();
            }
        );
        Listen(
            playerProfileButton.OnClick,
            () =>
            {
                if (!isHeld)
                    PlayerProfileClicked.Invoke();
            }
        );
    }

    /// <summary>What comes next, and how strong he is.</summary>
    void Explain() =>
        ControlAccess?.Overlay?.ShowTooltip(
            TooltipModel.CreateWithText(
                xpStatusView.levelText!,
                string.Join("\n", ((string[])[Model.Aim, Model.Power]).Where(line => line.Length > 0)),
                false,
                TooltipPosition.BelowRight
            ),
            nonBlocking: true
        );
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
        SetupChild(playerAvatarController, View.playerAvatarView, Profile);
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
        Dispatcher.RegisterEvent(View.experienceButton.OnClick, TellHowToRise);
    }

    void OpenPlayerProfile() => Context.Game.PlayerManager.OpenMyProfile();

    /// <summary>Fish bring none, so whoever only fishes wonders why the bar stands still.</summary>
    void TellHowToRise()
    {
        if (
            LiveContent.GetLevel(Profile.Level + 1) is null
            || LiveContent.GetNavigationPopup("experience") is not { } ways
        )
            OpenPlayerProfile();
        else
            Context.ChangeState<NavigationPopupState, NavigationPopupModel>(
                new LevelNavigationPopupModel(ways, Context.Game.PlayerManager.Player)
            );
    }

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
        viewModel.Power = Profile.IsPowerScoreEnabled
            ? Phrasel.GetPhrasel("boats.power", Profile.PowerScoreModel.FormattedPoints)
            : "";
    }
}

static class PlayerProfileLayout
{
    public static readonly Template<PlayerProfileMsView> Element = new(
        "main-screen/profile",
        ui =>
        {
            ui.Place(Centre(405, 158));
            var plate = ui.Panel(Spot(0, 1, 346, 88).Inset(59, 9, 0, 0), Skin.Small);
            var bar = plate.Bar(Bottom(26).Inset(76, 0, 28, 0).Up(12), Skin.Blue);
            var avatar = ui.Put(PlayerAvatarView.Element, Spot(0, 1, 118, 118));
            avatar.ignoreClick = true;
            var water = avatar.button.Child(Fill.Inset(5, 5, 5, 5), "Water");
            water.Add(new SunlitWater(radius: 999));
            water.SiblingIndex = 0;
            var level = ui.Child(Spot(0, 1, 68, 68).Inset(25, 87, 0, 0), "Level");
            level.Add(new HexagonFace());
            var crown = ui.Put(VipStatusView.Crown, Spot(0, 1, 64, 64).Inset(-8, -12, 0, 0));
            // Its page is one of those of the player.
            crown.openVipTierWindowButton.On = false;
            // One button for all of it, but for the bar.
            var button = ui.Button(Fill, Colour.White with { A = 0 });
            (button.enableLongPress, button.timeToLongPress) = (true, .45f);
            var experience = ui.Button(Spot(0, 1, 270, 46).Inset(128, 53, 0, 0), Colour.White with { A = 0 });
            return new()
            {
                playerProfileButton = button,
                experienceButton = experience,
                playerAvatarView = avatar,
                nameText = plate.Text(Top(46).Inset(74, 0, 24, 0).Up(-4), Skin.Text.Value.Sized(36).ToLeft),
                xpStatusView = plate.Node.Add(
                    new XpStatusView
                    {
                        xpProgressBar = bar,
                        gainAnimation = Gains(ui),
                        levelText = level.Text(Fill, Skin.Text.Heading.Sized(33).In(Skin.OnPaper)),
                        xpText = bar.Text(Fill, Skin.Text.Small.Sized(22).Edged()),
                    }
                ),
                notificationElement = ui.Notification(Spot(0, 1, 34, 34).Along(90).Up(2)),
                // One dot for both: a press leads to either.
                vipChatNotificationElement = ui.Notification(Spot(0, 1, 34, 34).Along(90).Up(2)),
                vipStatusView = crown,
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
