/*
 * Fills the buff panel for a match and passes clicks and holds on to the buff manager, marked as
 * coming from a duel. The lists of offered and buyable buffs are taken when the view model is
 * created; after that, changes in the observed buffs only tell the view to repaint.
 */
using Tarnhook.Features.BuffMeters;
using Tarnhook.Features.Buffs;
using Tarnhook.Player;

namespace Tarnhook.Features.Duels;

/// <summary>The helpers that may be taken along into a match: a click takes one, or leaves it.</summary>
/// <param name="isOffered">Without it, those that are allowed against others.</param>
public sealed class MatchBuffsController(Func<BuffModel, bool>? isOffered = null)
    : BaseController<BuffsPanelView, BackpackModel, BuffsPanelViewModel, DuelsContext>
{
    readonly BuffMeterPreviewController buffMeter = new();

    /// <summary>What is used up can be bought before it begins.</summary>
    public bool Sells { get; set; } = true;

    protected override BuffsPanelViewModel CreateViewModel() => new() { Buffs = Buffs, Sold = Sold };

    IReadOnlyList<BuffModel> Buffs => [.. Model.Buffs.Where(isOffered ?? (buff => buff.ContentItem.AvailableInDuel))];

    /// <summary>
    /// A part of Buffs, empty when Sells is off, so Sells has to be set before the view model is
    /// created.
    /// </summary>
    IReadOnlyList<BuffModel> Sold =>
        [.. Buffs.Where(buff => Sells && Context.Game.BuffManager.GetShopItem(buff) is { IsBuyable: true })];

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(buffMeter, View.buffMeter, Context.Game.BuffMeterManager.Model);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        foreach (var buff in Buffs)
        {
            // Being equipped is observed apart from the buff itself, so that either change
            // repaints the panel.
            ModelObserver.Observe(buff, Refresh);
            ModelObserver.Observe(buff.IsEquipped, _ => Refresh());
        }
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent<BuffModel>(View.BuffClicked, OnBuffClicked);
        Dispatcher.RegisterEvent<BuffModel>(
            View.BuffHeld,
            buff =>
            {
                // Sells is read again at each hold; without it holding does nothing.
                if (Sells)
                    Context.Game.BuffManager.Restock(buff, inDuel: true);
            }
        );
    }

    void Refresh() => ViewModel?.NotifyChanged();

    void OnBuffClicked(BuffModel buff) => Context.Game.BuffManager.Press(buff, inDuel: true);
}
