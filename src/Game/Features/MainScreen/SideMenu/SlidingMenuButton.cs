using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.MainScreen;

/// <summary>The rows of the side menu, from the top down.</summary>
public enum SlidingMenuButtonType
{
    None = 0,
    Settings = 1,
    Collections = 2,
    Achievements = 3,
    GiftCodes = 4,
    EmailCollection = 5,
    Virality = 6,
    BossCollection = 7,
    RetentionCalendar = 8,
    Village = 9,
    Ranks = 10,
}

/// <summary>One row of the side menu. A feature adds its own with <see cref="MainScreenWindowManager.AddMenuRow"/>.</summary>
/// <param name="open">Runs when the menu has gone.</param>
public sealed class SlidingMenuButtonModel(
    SlidingMenuButtonType type,
    string textKey,
    string icon,
    Action<MainScreenContext> open
) : IModel
{
    public SlidingMenuButtonType ButtonType => type;
    public string ButtonTextPhrasel => textKey;
    public string Icon => icon;
    public Action<MainScreenContext> Open => open;

    /// <summary>Counts on the button of the menu, too, unless the feature <see cref="HasButton"/>.</summary>
    public IAmountNotification NotificationsAmount { get; init; } = new SimpleAmountNotification();

    /// <summary>It calls from the main screen by itself: nothing calls from two places.</summary>
    public Func<bool> HasButton { get; init; } = static () => false;
    public LockFeatureType LockFeatureType { get; init; }

    /// <summary>Asked each time the menu opens.</summary>
    public Func<bool> IsEnabled { get; init; } = static () => true;

    public bool IsVisible =>
        IsEnabled() && LockFeature.GetLockModel(LockFeatureType) is not { Locked: true, HideWhenLocked: true };
}

/// <inheritdoc cref="SlidingMenuButtonModel"/>
public sealed class SlidingMenuBaseButton : BaseElement<SlidingMenuButtonModel>
{
    public required TkButton button;
    public required Picture icon;
    public required PhraselText phraselText;
    public required NotificationElement notificationElement;

    ISetupableElement<ILockFeatureModel>? lockFeatureElement;

    public OrderedDelegate<SlidingMenuButtonModel> ButtonClicked { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, () => ButtonClicked.Invoke(Model));
    }

    protected override void OnModelChanged(SlidingMenuButtonModel? oldModel, SlidingMenuButtonModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        phraselText.Setup(newModel.ButtonTextPhrasel);
        icon.Art = AssetFiles.Load<Art>($"icons/{newModel.Icon}");
        notificationElement.Setup(newModel.NotificationsAmount);
        ControlAccess?.Overlay?.InitOrResetupFeatureLock(
            ref lockFeatureElement,
            LockFeature.GetLockModel(newModel.LockFeatureType),
            this,
            button,
            TooltipPosition.BelowMiddle
        );
    }

    public static readonly Template<SlidingMenuBaseButton> Row = new(
        "main-screen/menu-row",
        ui =>
        {
            ui.Place(Centre(440, 84));
            var button = ui.Tile(Fill, Skin.Tile);
            return new()
            {
                button = button,
                icon = button.Icon(Left(52).High(52).Along(20), ""),
                phraselText = button.Phrase(Fill.Inset(92, 0, 60, 0), Skin.Text.Value.Sized(34).ToLeft),
                notificationElement = button.Notification(Spot(1, .5f, 34, 34).Along(-18)),
            };
        }
    )
    {
        Example = view => view.Setup(new(SlidingMenuButtonType.Settings, "settings.title", "settings", _ => { })),
    };
}
