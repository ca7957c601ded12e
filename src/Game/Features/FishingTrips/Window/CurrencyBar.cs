/*
 * Shows how much the player has of the resources that the tasks of a trip cost. The main resource
 * has an element of its own, and the others share a drop-down beside it. The controller looks the
 * resources up in the player's wallet, hides whichever part the model gives nothing for, and sets
 * up a child controller only for a part that stays visible.
 */
using Tarnhook.Features.Village;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.FishingTrips;

/// <param name="MainResourceId">What most tasks cost; may be empty.</param>
/// <param name="AllResourceIds">What all of them cost, one after the other.</param>
public sealed record FishingTripCurrencyBarModel(string MainResourceId, IReadOnlyList<string> AllResourceIds) : IModel;

/// <summary>What tasks cost, as far as the player has it.</summary>
public sealed class FishingTripCurrencyBarView : BaseView<FishingTripCurrencyBarModel>
{
    public required WalletElementView mainCurrencyView;
    public required DropDownWalletView dropDownWalletView;

    public static readonly Template<FishingTripCurrencyBarView> Bar = new(
        "trips/currencies",
        ui =>
        {
            ui.Place(Centre(560, 56));
            ui.Add(new HorizontalGroup { Spacing = 36, Align = new(1, .5f) });
            return new()
            {
                dropDownWalletView = ui.Put(TopBarWalletView.DropDown, Centre(270, 56)),
                mainCurrencyView = ui.Put(Currencies.Element, Centre(210, 56)),
            };
        }
    )
    {
        Example = view =>
        {
            view.dropDownWalletView.Node.Active = false;
            view.mainCurrencyView.Setup(Samples.Amount("TICKET", "2"));
        },
    };
}

/// <inheritdoc cref="FishingTripCurrencyBarView"/>
public sealed class FishingTripCurrencyBarController
    : BaseController<FishingTripCurrencyBarView, FishingTripCurrencyBarModel, FishingTripContext>
{
    readonly SingleWalletElementController singleResourceStatusController = new();
    readonly DropDownWalletController dropDownWalletController = new();

    protected override void SetupControllers()
    {
        base.SetupControllers();
        var wallet = Context.Game.PlayerManager.Player.Resources;
        // An empty id hides the element, and the set-up below is skipped with it, so that no
        // resource is looked up under an empty main id.
        View.mainCurrencyView.Node.Active = Model.MainResourceId.Length > 0;
        if (View.mainCurrencyView.Node.Active)
            SetupChild(
                singleResourceStatusController,
                View.mainCurrencyView,
                wallet.GetOrCreateResource(Model.MainResourceId)
            );
        // The main resource is left out because it has its own element, and an id that several
        // prices share is kept once. With main A and the ids A, B, B, C the list is B, C, and B is
        // the id handed to the drop-down model.
        var others = Model
            .AllResourceIds.Where(id => id != Model.MainResourceId)
            .Distinct()
            .Select(wallet.GetOrCreateResource)
            .ToList();
        // Hidden when nothing is left over; the set-up below reads others[0] and needs at least
        // one entry.
        View.dropDownWalletView.Node.Active = others.Count > 0;
        if (others.Count > 0)
            SetupChild(dropDownWalletController, View.dropDownWalletView, new DropDownModel(others, others[0].Id));
    }
}
