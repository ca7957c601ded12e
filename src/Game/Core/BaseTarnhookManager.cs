namespace Tarnhook;

/// <summary>The base of managers that are no feature's: they hear nothing about the player.</summary>
public abstract class BaseTarnhookManager : BaseManager<Game>;
