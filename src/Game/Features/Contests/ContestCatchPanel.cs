using Tarnhook.Fishing.Fight;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Contests;

/// <param name="Gain">Points that this fight has brought; 0 while it lasts, and when an earlier fish was better.</param>
/// <param name="IsOver">The fish is out of the water.</param>
public sealed record ContestCatchModel(ContestModel Contest, ContestFishModel Fish, int Gain, bool IsOver) : IModel;

/// <summary>Says that a fish counts, what there is to beat, and afterwards what it has brought.</summary>
public sealed class ContestCatchView : BaseView<ContestCatchModel>
{
    public required LoadableImage icon;
    public required Label title;
    public required Label gain;
    public required Label text;

    public static readonly Template<ContestCatchView> Element = new(
        "contests/catch",
        ui =>
        {
            ui.Place(Centre(640, 96));
            var plate = ui.Panel(Fill, Skin.Small);
            return new()
            {
                icon = plate.Image(Left(62).High(62).Along(20)),
                title = plate.Text(Top(42).Inset(98, 8, 200, 0), Skin.Text.Value.Sized(30).ToLeft),
                gain = plate.Text(Top(42).Inset(380, 8, 28, 0), Skin.Text.Value.Sized(34).ToRight.In(Skin.Sun)),
                text = plate.Text(Bottom(38).Inset(98, 0, 28, 8), Skin.Text.Label.Sized(26).ToLeft),
            };
        }
    );

    protected override void OnModelChanged(ContestCatchModel? oldModel, ContestCatchModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var contest = newModel.Contest;
        icon.Setup(contest.Icon?.ToDefaultEntry());
        title.Text = contest.Title;
        gain.Text =
            newModel.Gain > 0 ? Phrasel.GetPhrasel("events.won", newModel.Gain)
            : contest.MyPlace > 0 ? Phrasel.GetPhrasel("contests.place", contest.MyPlace)
            : "";
        text.Text =
            newModel.Gain > 0 ? contest.NextAim ?? ""
            : !newModel.Fish.WasCatch ? Phrasel.GetPhrasel("contests.counts")
            : Phrasel.GetPhrasel(newModel.IsOver ? "contests.stays" : "contests.beat", newModel.Fish.Score);
    }
}

/// <inheritdoc cref="ContestCatchView"/>
public sealed class ContestCatchController : BaseController<ContestCatchView, ContestCatchModel, TarnhookContext>;

/// <inheritdoc cref="ContestCatchView"/>
[FightPanel(FightPlace.Above, FightStage.Fighting | FightStage.Outcome)]
sealed class ContestCatchPanel
    : FightPanel<ContestCatchView, ContestCatchModel, ContestCatchModel, ContestCatchController, TarnhookContext>
{
    protected override Template<ContestCatchView> Template => ContestCatchView.Element;

    /// <summary>Of several contests the one that the fish has helped most.</summary>
    protected override ContestCatchModel? ModelOf(MinigameModel fight)
    {
        bool isOver = fight.FinishedModel is not null;
        if (fight is { Contest: not null } || isOver && !fight.IsCaught || fight.MainFish.Fish is not { } species)
            return null;
        return Game
            .EventManager.AllEvents.OfType<ContestModel>()
            .Where(contest => contest is { Status.State: Events.EventState.Active, IsViewer: false })
            .Select(contest =>
                contest.Fish.FirstOrDefault(fish => fish.Fish.Id == species.Id) is { } fish
                    ? new ContestCatchModel(contest, fish, contest.GainIn(fight), isOver)
                    : null
            )
            .OfType<ContestCatchModel>()
            .MaxBy(each => each.Gain);
    }
}
