namespace Tarnhook.Features.MainScreen;

/// <summary>The main screen shows the player's own models; this one is empty.</summary>
public sealed class MainScreenModel : IModel;

/// <summary>What the parts of the main screen tell each other.</summary>
public sealed class MainScreenDataContainer
{
    public OrderedDelegate OnRequestOpenBaitPanel { get; } = new();
    public OrderedDelegate<Door> OnRequestOpenDoor { get; } = new();
}
