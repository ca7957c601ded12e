using Tarnhook.Features.PowerScore;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Fishing.Fight;

/// <summary>A catch has made the player stronger by so much.</summary>
public sealed record PowerGainModel(double Points) : IModel;

/// <inheritdoc cref="PowerGainModel"/>
public sealed class PowerGainView : BaseView<PowerGainModel>
{
    public required Label points;

    public static readonly Template<PowerGainView> Element = new(
        "fight/power",
        ui =>
        {
            ui.Place(Centre(420, 76));
            var plate = ui.Panel(Fill, Skin.Small);
            plate.Icon(Left(50).High(50).Along(20), "energy");
            plate.Phrase(Fill.Inset(86, 0, 180, 0), Skin.Text.Value.Sized(34).ToLeft, "powerscore_power_name");
            return new() { points = plate.Text(Right(170).Along(-26), Skin.Text.Value.Sized(38).ToRight.In(Skin.Sun)) };
        }
    );

    protected override void OnModelChanged(PowerGainModel? oldModel, PowerGainModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        points.Text = PowerScoreUtils.FormatPointsWithSign(newModel.Points, PowerScoreFormat.SCORE, shorten: false);
    }
}

/// <inheritdoc cref="PowerGainModel"/>
public sealed class PowerGainController : BaseController<PowerGainView, PowerGainModel, TarnhookContext>;

/// <summary>Who casts again and again need not go ashore to hear of it.</summary>
[FightPanel(FightPlace.Above, FightStage.Outcome)]
sealed class PowerCatchPanel
    : FightPanel<PowerGainView, PowerGainModel, PowerGainModel, PowerGainController, TarnhookContext>
{
    protected override Template<PowerGainView> Template => PowerGainView.Element;

    protected override PowerGainModel? ModelOf(MinigameModel fight) =>
        fight is { IsCaught: true, Contest: null } && Game.PowerScoreManager.TakePendingPoints() is > 0 and var points
            ? new(points)
            : null;
}
