/*
 * Shows the boat's power on a round button and opens the boat hub for the current water. Fill
 * picks the power model to follow, and Follow keeps Refresh registered with that one alone.
 * Release ends the following.
 */
using Tarnhook.Features.MainScreen;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Localization;

namespace Tarnhook.Features.Boats;

/// <summary>The power of the player's boat in this water. It leads to the boat, once there is a way there.</summary>
[MainScreenElement(ElementType.BoatsButton)]
sealed class BoatsButton() : RoundButtonFacade<BoatsButtonController>("boat");

/// <inheritdoc cref="BoatsButton"/>
sealed class BoatsButtonController : RoundButtonController
{
    /// <summary>
    /// The model with which Refresh is registered now; null while the button is hidden.
    /// </summary>
    FisheryPowerModel? power;

    string Fishery => Context.Game.FisheryManager.CurrentFisheryModel?.Id ?? "";

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(Context.Game.FisheryManager.FisherySceneChangedEvent, Refresh);
    }

    protected override void Fill(RoundButtonViewModel viewModel)
    {
        // Both conditions must hold, or null is followed and the button hides.
        Follow(
            Context.Game.ShortcutManager.HasOpener(ShortcutType.BOAT_HUB)
            && Context.Game.FisheryPowerManager.TryGetModel(Fishery, out var own)
                ? own
                : null
        );
        SetActiveState(power is not null);
        if (power is not null)
            viewModel.Text = TextFormatUtils.GetRoundedFormat(power.Total, 3);
    }

    /// <summary>Each water has its own.</summary>
    void Follow(FisheryPowerModel? next)
    {
        if (next == power)
            return;
        // The old model must be left before the field is overwritten, or its registration could no
        // longer be undone.
        power?.Unregister(Refresh);
        power = next;
        power?.Register(Refresh);
    }

    protected override void OnClicked() => Context.Game.ShortcutManager.Open(ShortcutContentModel.ToBoatHub(Fishery));

    protected override void OnReleaseState()
    {
        // Takes Refresh off the power model, which would otherwise keep calling a released
        // controller.
        Follow(null);
        base.OnReleaseState();
    }
}
