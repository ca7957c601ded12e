using Tarnhook.Player;

namespace Tarnhook.Features.MainScreen;

/// <summary>The main screen shows the player's own models; this one is empty.</summary>
public sealed class MainScreenModel : IModel;

/// <summary>What the parts of the main screen tell each other.</summary>
public sealed class MainScreenDataContainer
{
    public const int MaxEventsVisibleOnEventsPanel = 4;

    /// <summary>The lure in use, as it was found right on the last return.</summary>
    public LureModel? CurrentLure { get; set; }
    public OrderedDelegate OnRequestOpenBaitPanel { get; } = new();
}
