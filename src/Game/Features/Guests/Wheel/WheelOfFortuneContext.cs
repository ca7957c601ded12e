using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Guests;

/// <summary>For the window of the wheels.</summary>
public sealed class WheelOfFortuneContext : TarnhookContext;
