using Tarnhook.Features.Rewards;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Gear.Packs;

/// <summary>Opens a pack, card after card, and then lists what it has brought.</summary>
public sealed class BoosterCardsState
    : BaseWindowState<
        BoosterCardsState,
        BoosterCardsController,
        BoosterCardsWindow,
        ClaimableRewardPartModel,
        BoosterCardsWindowModel,
        BoosterCardsContext
    >,
        IOneOfMany,
        IHandsOut
{
    bool isClosed;

    /// <summary>All cards are turned: from now on they are the player's. Raised once.</summary>
    public OrderedDelegate summary { get; } = new();

    /// <summary>The window has gone, in whichever way. Raised once.</summary>
    public OrderedDelegate closed { get; } = new();

    /// <inheritdoc cref="BoosterCardsController.AsksOnly"/>
    public bool AsksOnly { get; set; }

    /// <summary>The pack is not left half open.</summary>
    protected override bool CloseOnNativeBackButtonClicked => Controller.CanLeave;

    public override void OnNativeBackButtonClicked()
    {
        if (CloseOnNativeBackButtonClicked)
            base.OnNativeBackButtonClicked();
        else if (Controller.CanSkip)
            Controller.Skip();
    }

    protected override void OnStartState()
    {
        base.OnStartState();
        Controller.SummaryShown = summary.Invoke;
        Controller.AsksOnly = AsksOnly;
    }

    protected override void OnReleaseState()
    {
        base.OnReleaseState();
        if (isClosed)
            return;
        isClosed = true;
        closed.Invoke();
    }
}

/// <summary>The services of the window that opens packs.</summary>
public sealed class BoosterCardsContext : TarnhookContext;
