/*
 * Shows the points of a round against its ladder during a fight: what is already won, and what it
 * would be with the best fish the sonar knows. BonanzaFightPanel gets its model from
 * FromMinigameModel, which gives null for a fight outside a round. BonanzaPointsController then
 * observes the sonar of each fish and, at a change, builds a whole new model and sets the view up
 * with it. The widget draws both sums as bars with the same marks, of which only those of the
 * current bar carry text.
 */
using Tarnhook.Fishing.Fight;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Guests;

/// <summary>How a round stands while its fish is fished for.</summary>
/// <param name="PotentialScore">With the fish that is on the hook, as far as the sonar knows it.</param>
public sealed record BonanzaPointsWidgetModel(
    IReadOnlyList<BonanzaRoundThresholdModel> Thresholds,
    int CurrentScore,
    int PotentialScore
) : IModel
{
    /// <summary>
    /// Without a fight there is nothing to add, so both scores are equal. The list is copied, but
    /// the steps in it are the round's own objects.
    /// </summary>
    public static BonanzaPointsWidgetModel FromBonanzaModel(BonanzaRoundModel round) =>
        new([.. round.Thresholds], round.FishingScoreSum.Value, round.FishingScoreSum.Value);

    /// <summary>None for a fight that belongs to no round.</summary>
    public static BonanzaPointsWidgetModel? FromMinigameModel(MinigameModel fight) =>
        fight.Contest is BonanzaRoundModel round
            ? FromBonanzaModel(round) with
            {
                PotentialScore = round.FishingScoreSum.Value + ComputeBonanzaScoreIncrease(fight),
            }
            : null;

    /// <summary>
    /// Takes the best single fish and not the sum, using the lowest points the sonar gives for
    /// each. Points are converted by Counted before they are compared, since a smaller fish may
    /// count for more. Fish that count 120 and 80 give 120, so a round at 300 shows a potential of
    /// 420. While the sonar knows none, DefaultIfEmpty supplies a 0, without which Max would throw.
    /// </summary>
    static int ComputeBonanzaScoreIncrease(MinigameModel fight) =>
        fight
            .AllFish.Where(fish => fish.SonarModel.Result != SonarResultType.NONE)
            // In a round fish of poorer waters count more.
            .Select(fish =>
                fish.Fish is { } known
                    ? BonanzaManager.Counted(known, fish.SonarModel.MinPoints)
                    : fish.SonarModel.MinPoints
            )
            .DefaultIfEmpty()
            .Max();
}

/// <inheritdoc cref="BonanzaPointsWidgetModel"/>
public sealed class BonanzaPointsWidget : BaseView<BonanzaPointsWidgetModel>
{
    public required SplitProgressBarControl potential;
    public required SplitProgressBarControl current;
    public required Label points;

    protected override void Initialize()
    {
        base.Initialize();
        // The index of a mark is used as the index of a step. This holds because OnModelChanged
        // makes exactly one mark for each threshold, in the same order.
        current.SetInitializer(
            (mark, index) => mark.Get<BonanzaMark>()!.Show(Model.Thresholds[index].MinFishingScore, Model.CurrentScore)
        );
    }

    protected override void OnModelChanged(BonanzaPointsWidgetModel? oldModel, BonanzaPointsWidgetModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        // Both bars share these marks, so their lengths can be compared: what the potential bar
        // has beyond the current one is the fish's share.
        SplitProgressBarParam[] marks =
        [
            .. newModel.Thresholds.Select(step => new SplitProgressBarParam(
                step.DistanceParameter,
                step.MinFishingScore
            )),
        ];
        potential.ForceSetup(new(marks, new(newModel.PotentialScore)));
        current.ForceSetup(new(marks, new(newModel.CurrentScore)));
        points.Text = BonanzaCardElement.PointsText(newModel.CurrentScore);
    }

    public static readonly Template<BonanzaPointsWidget> Element = new(
        "guests/bonanza-points",
        ui =>
        {
            ui.Place(Centre(900, 120));
            var plate = ui.Panel(Fill, Skin.Small);
            // One place for both bars, so that they cover each other exactly.
            var at = Bottom(34).Inset(44, 0, 44, 0).Up(46);
            return new()
            {
                potential = plate.MarkedBar(at, Skin.Blue, BonanzaMark.None),
                current = plate.MarkedBar(at, Skin.Gold, BonanzaMark.Points),
                points = plate.Text(Top(36).Up(-4), Skin.Text.Value.Sized(30).In(Skin.Sun)),
            };
        }
    );
}

/// <summary>The points of a step, lit when they are reached.</summary>
public sealed class BonanzaMark : Component
{
    /// <summary>
    /// Null in marks made from None, which Show then leaves alone.
    /// </summary>
    public Label? text;

    public void Show(int points, int sum)
    {
        if (text is null)
            return;
        text.Text = $"{points:N0}";
        // A step is lit at exactly its points: 250 is lit with a sum of 250, and white with 249.
        text.Tint = sum >= points ? Skin.Sun : Colour.White;
    }

    /// <summary>
    /// For the potential bar, whose numbers would otherwise stand twice in the same place.
    /// </summary>
    public static readonly Template<BonanzaMark> None = new(
        "guests/bonanza-no-mark",
        ui =>
        {
            ui.Place(Centre(10, 10));
            return new();
        }
    );

    public static readonly Template<BonanzaMark> Points = new(
        "guests/bonanza-mark",
        ui =>
        {
            ui.Place(Centre(140, 34));
            ui.Box(Centre(5, 34), Skin.Ink);
            return new() { text = ui.Text(Centre(140, 34).Up(-32), Skin.Text.Small) };
        }
    );
}

/// <summary>The same in the windows of a fight.</summary>
[FightPanel(FightPlace.Above)]
sealed class BonanzaFightPanel
    : FightPanel<
        BonanzaPointsWidget,
        BonanzaPointsWidgetModel,
        BonanzaPointsWidgetModel,
        BonanzaPointsController,
        TarnhookContext
    >
{
    protected override Template<BonanzaPointsWidget> Template => BonanzaPointsWidget.Element;

    protected override BonanzaPointsWidgetModel? ModelOf(MinigameModel fight) =>
        BonanzaPointsWidgetModel.FromMinigameModel(fight);
}

/// <inheritdoc cref="BonanzaPointsWidget"/>
public sealed class BonanzaPointsController
    : BaseController<BonanzaPointsWidget, BonanzaPointsWidgetModel, TarnhookContext>
{
    /// <summary>
    /// Read anew at each use, and null when no fight is going on.
    /// </summary>
    MinigameModel? Fight => Context.Game.FishingManager.CurrentMinigame;

    /// <summary>The sonar comes to know the fish while it is fought.</summary>
    protected override void SetupObserver()
    {
        base.SetupObserver();
        // Covers the fish that are in the fight when the observer is set up; without a fight the
        // loop is empty.
        foreach (var fish in Fight?.AllFish ?? [])
            ModelObserver.Observe(fish.SonarModel, Follow);
    }

    /// <summary>
    /// The model is a record without setters for later change, so a new one is built from the
    /// fight. If the fight is over or belongs to no round, the view keeps what it shows.
    /// </summary>
    void Follow()
    {
        if (Fight is { } fight && BonanzaPointsWidgetModel.FromMinigameModel(fight) is { } now)
            View.Setup(now);
    }
}
