using Tarnhook.Options;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.MainScreen;

/// <summary>The way to the side menu; while that has one row only, to what the row opens.</summary>
[MainScreenElement(ElementType.SideMenuButton)]
sealed class SideMenuButtonFacadeBehaviour
    : DefaultElementFacadeBehaviour<
        SideMenuButtonView,
        SideMenuButtonViewModel,
        SideMenuButtonController,
        MainScreenContext
    >
{
    static readonly Template<SideMenuButtonView> template = new(
        "main-screen/side-menu",
        ui =>
        {
            ui.Place(Centre(76, 76));
            var button = ui.RoundButton(Fill, "menu");
            return new()
            {
                menuButton = button,
                notificationElement = button.Notification(Spot(1, 1, 34, 34).Up(8).Along(8)),
            };
        }
    );

    protected override Template<SideMenuButtonView> Template => template;
}

public sealed class SideMenuButtonViewModel : BaseDynamicWindowElementViewModel
{
    /// <summary>What waits behind all rows together.</summary>
    public AmountNotificationCounter NotificationsAmount { get; } = new();
}

public sealed class SideMenuButtonView : BaseDynamicWindowElementView<SideMenuButtonViewModel>
{
    public required TkButton menuButton;
    public required NotificationElement notificationElement;

    public override void OnModelUpdated() => notificationElement.Setup(Model.NotificationsAmount);
}

public sealed class SideMenuButtonController
    : BaseDynamicWindowElementController<
        SideMenuButtonView,
        MainScreenModel,
        SideMenuButtonViewModel,
        MainScreenContext
    >
{
    readonly SlidingMsMenuController menu = new();
    SlidingMsMenuView? menuView;

    MainScreenWindowManager MainScreen => Context.Game.MainScreenWindowManager;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        menuView ??= SlidingMsMenuView.Element.Make(
            Context.MainView?.LocalOverlayRoot,
            made => made.InitView(Context.MainView?.ControlAccess)
        );
        SetupChild(menu, menuView, Context.Menu);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.menuButton.OnClick, Open);
        Dispatcher.RegisterEvent(MainScreen.MenuChanged, Count);
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        Count();
    }

    void Count() =>
        ViewModel.NotificationsAmount.Set([
            .. MainScreen.MenuRows.Where(row => !row.HasButton()).Select(row => row.NotificationsAmount),
        ]);

    protected override void OnReleaseState()
    {
        base.OnReleaseState();
        menuView.Live?.Node.Destroy();
    }

    void Open()
    {
        if (MainScreen.MenuRows is [var only])
            only.Open(Context);
        else
            Context.Menu.IsVisible.Value = true;
    }
}
