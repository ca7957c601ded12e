using Tarnhook.Features.Messages;
using Tarnhook.Fishing.Fight;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Gear;
using Tarnhook.Loading;
using Tarnhook.Net;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.MainScreen;

/// <summary>The services of the main screen and of its elements. A feature adds its manager in a file of its own.</summary>
public partial class MainScreenContext : TarnhookContext
{
    [Inject]
    public WindowManager WindowManager { get; private set; } = null!;

    [Inject]
    public MainScreenWindowManager MainScreenWindowManager { get; private set; } = null!;

    [Inject]
    public PlayerManager PlayerManager { get; private set; } = null!;

    [Inject]
    public FisheryManager FisheryManager { get; private set; } = null!;

    [Inject]
    public FishingManager FishingManager { get; private set; } = null!;

    [Inject]
    public EquipmentManager EquipmentManager { get; private set; } = null!;

    [Inject]
    public StarMeterManager StarMeterManager { get; private set; } = null!;

    [Inject]
    public MessagesManager MessagesManager { get; private set; } = null!;

    [Inject]
    public SplashScreenManager SplashScreenManager { get; private set; } = null!;

    [Inject]
    public IConnectionManager ConnectionManager { get; private set; } = null!;

    [Inject]
    public KeyboardManager KeyboardManager { get; private set; } = null!;

    public MainScreenDataContainer DataContainer { get; } = new();
    public StatusBarContext StatusBarContext { get; } = new();

    /// <summary>Set once the screen is there.</summary>
    public MainScreenMainView? MainView { get; set; }

    /// <summary>The box of another element, for what flies there; none when the layout does not have it.</summary>
    public Node? GetRectTransformOfType(ElementType type)
    {
        if (MainView is null)
            Log.Error("WindowElementSource is not set for mainscreen context");
        return MainView?.CurrentLayout?.GetElementByType(type)?.ElementRectTransform;
    }

    public override void Resolve(IResolver resolver)
    {
        base.Resolve(resolver);
        StatusBarContext.Resolve(resolver);
    }
}
