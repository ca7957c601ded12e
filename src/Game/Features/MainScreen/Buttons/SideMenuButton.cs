using Tarnhook.Options;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.MainScreen;

/// <summary>The way to the settings.</summary>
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
            return new() { menuButton = ui.RoundButton(Fill, "settings") };
        }
    );

    protected override Template<SideMenuButtonView> Template => template;
}

public sealed class SideMenuButtonViewModel : BaseDynamicWindowElementViewModel;

public sealed class SideMenuButtonView : BaseDynamicWindowElementView<SideMenuButtonViewModel>
{
    public required TkButton menuButton;
}

public sealed class SideMenuButtonController
    : BaseDynamicWindowElementController<
        SideMenuButtonView,
        MainScreenModel,
        SideMenuButtonViewModel,
        MainScreenContext
    >
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.menuButton.OnClick, OpenSettings);
    }

    void OpenSettings() =>
        Context.ChangeState<PlayerSettingsWindowState, PlayerSettingsModel>(
            new(Context.PlayerPreferencesManager.Preferences, Context.PlayerManager.PlayerNumber)
        );
}

public partial class MainScreenContext
{
    [Inject]
    public PlayerPreferencesManager PlayerPreferencesManager { get; private set; } = null!;
}
