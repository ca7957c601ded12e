using Tarnhook.Content;
using Tarnhook.Features.Buffs;
using Tarnhook.Features.MainScreen;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Fishing.MultiFishing;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Duels;

/// <summary>What can be brought along into the next cast of a match: helpers, a bait, and several hooks.</summary>
public sealed class MatchTackleController(GameModeType mode)
    : BaseController<MatchTackleView, BackpackModel, DuelsContext>
{
    readonly MatchBuffsController buffs = new();
    readonly BaitsPanelMsController baits = new();
    readonly MultiFishingMultiplierButtonController hooks = new(mode);

    /// <summary>Helpers that are used up can be bought between two casts.</summary>
    public bool Sells
    {
        set => buffs.Sells = value;
    }

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(buffs, View.buffs, Model);
        SetupChild(hooks, View.hooks, Context.Game.MultiFishingManager.Model);
        View.baits.Node.Active =
            BaitsPanelMsController.IsOpen && !LockFeature.GetLockModel(LockFeatureType.PRO_BAITS).Locked;
        if (!View.baits.Node.Active)
            return;
        // Nobody goes elsewhere while the clock runs.
        baits.SetButtonsVisible(false);
        SetupChild(baits, View.baits, new MainScreenModel());
    }
}

/// <inheritdoc cref="MatchTackleController"/>
public sealed class MatchTackleView : BaseView<BackpackModel>
{
    public required BuffsPanelView buffs;
    public required BaitsPanelMsView baits;
    public required MultiFishingMultiplierButtonView hooks;

    /// <summary>For the lower right corner, around the cast, as on the main screen.</summary>
    public static readonly Template<MatchTackleView> Element = new(
        "duels/tackle",
        ui =>
        {
            ui.Place(Spot(1, 0, 520, 560));
            return new()
            {
                buffs = ui.Put(BuffsPanelView.Element, Spot(1, 0, 96, 400).Inset(0, 0, 392, 40)),
                hooks = ui.Put(MultiFishingMultiplierButtonView.Button, Spot(1, 0, 96, 96).Inset(0, 0, 294, 366)),
                baits = ui.Put(BaitsPanelMsView.Element, Spot(1, 0, 96, 96).Inset(0, 0, 182, 366)),
            };
        }
    );
}
