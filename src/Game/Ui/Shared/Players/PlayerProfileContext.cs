namespace Tarnhook.Ui.Shared;

/// <summary>For everything that shows players.</summary>
public sealed class PlayerProfileContext : TarnhookContext;

/// <summary>For everything that shows clans.</summary>
public sealed class ClanContext : TarnhookContext;
