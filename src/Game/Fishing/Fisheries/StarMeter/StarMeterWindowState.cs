using Tarnhook.Features.Rewards;
using Tarnhook.Gear;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Fishing.Fisheries;

/// <param name="InitialFishery">Shown first; else the first of the list.</param>
/// <param name="Collection">In the order of the list.</param>
public sealed record StarMeterStateModel(FisheryModel? InitialFishery, List<StarMeterModel> Collection) : IModel;

/// <summary>The services of the window with the stars.</summary>
public sealed class StarMeterContext : TarnhookContext;

/// <summary>The stars that the player has won in each fishery, and what the next ones bring.</summary>
public sealed class StarMeterWindowState
    : BaseWindowState<
        StarMeterWindowState,
        StarMeterWindowController,
        StarMeterWindow,
        StarMeterStateModel,
        StarMeterContext
    >;
