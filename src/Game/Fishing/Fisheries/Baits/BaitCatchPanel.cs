using Tarnhook.Fishing.Fight;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Fishing.Fisheries;

/// <summary>What the bait on the hook may bring, and afterwards what it has brought.</summary>
public sealed record BaitCatchModel(BaitModel Bait, string Text) : IModel;

/// <inheritdoc cref="BaitCatchModel"/>
public sealed class BaitCatchView : BaseView<BaitCatchModel>
{
    public required LoadableImage icon;
    public required Label text;

    public static readonly Template<BaitCatchView> Element = new(
        "fight/bait",
        ui =>
        {
            ui.Place(Centre(430, 76));
            var plate = ui.Panel(Fill, Skin.Small);
            return new()
            {
                icon = plate.Image(Left(62).High(62).Along(14)),
                text = plate.Text(Fill.Inset(88, 0, 26, 0), Skin.Text.Value.Sized(32).ToLeft),
            };
        }
    );

    protected override void OnModelChanged(BaitCatchModel? oldModel, BaitCatchModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        icon.Setup(newModel.Bait.Icon.ToDefaultEntry());
        text.Text = newModel.Text;
    }
}

/// <inheritdoc cref="BaitCatchModel"/>
public sealed class BaitCatchController : BaseController<BaitCatchView, BaitCatchModel, TarnhookContext>;

/// <summary>Nobody has to ask himself whether the bait did anything.</summary>
[FightPanel(FightPlace.Above, FightStage.Waiting | FightStage.Outcome)]
sealed class BaitCatchPanel
    : FightPanel<BaitCatchView, BaitCatchModel, BaitCatchModel, BaitCatchController, TarnhookContext>
{
    protected override Template<BaitCatchView> Template => BaitCatchView.Element;

    protected override BaitCatchModel? ModelOf(MinigameModel fight)
    {
        if (fight.Contest is not null)
            return null;
        if (fight.FinishedModel is null)
        {
            // A lure that is lent for a fight takes no bait.
            Game.BaitManager.OnHook =
                Game.BaitManager.Model.ActiveBait is { } active
                && BaitsModel.DoesBaitMatchToLure(active, fight.EquippedLure)
                    ? active
                    : null;
            return Game.BaitManager.OnHook is { } bait ? new(bait, GoldenPromise.Chance(bait)) : null;
        }
        // A golden one speaks for itself.
        return fight is { IsCaught: true, IsGolden: false } && Game.BaitManager.OnHook is { } used
            ? new(
                used,
                used.Amount > 0
                    ? Phrasel.GetPhrasel("variants.not-golden", used.Amount)
                    : Phrasel.GetPhrasel("variants.last-bait")
            )
            : null;
    }
}
