using Tarnhook.Fishing.Fight;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Guests;

/// <summary>The card that is fished for, with the player's own record.</summary>
public sealed class FishSlotView : BaseView<BonanzaRoundFishModel>
{
    const float Small = .62f;

    public required BonanzaCardElement card;

    public static readonly Template<FishSlotView> Element = new(
        "guests/bonanza-slot",
        ui =>
        {
            ui.Place(Centre(CardParts.Width * Small, CardParts.Height * Small));
            var place = ui.Child(Centre(CardParts.Width, CardParts.Height), "Card");
            place.Scale = new(Small);
            return new() { card = place.Put(BonanzaCardElement.Card, Fill) };
        }
    );

    protected override void OnModelChanged(BonanzaRoundFishModel? oldModel, BonanzaRoundFishModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        card.ShowsHidden = true;
        card.ForceSetup(newModel);
        card.ShowRecord(Game.Instance.PlayerManager.Player);
    }
}

/// <inheritdoc cref="FishSlotView"/>
public sealed class FishSlotController : BaseController<FishSlotView, BonanzaRoundFishModel, TarnhookContext>;

/// <inheritdoc cref="FishSlotView"/>
[FightPanel(FightPlace.Left)]
sealed class FishSlotPanel
    : FightPanel<FishSlotView, BonanzaRoundFishModel, BonanzaRoundFishModel, FishSlotController, TarnhookContext>
{
    protected override Template<FishSlotView> Template => FishSlotView.Element;

    protected override BonanzaRoundFishModel? ModelOf(MinigameModel fight) =>
        (fight.Contest as BonanzaRoundModel)?.GetCurrentBonanzaRoundFish() is { Fish: not null } card ? card : null;
}
