using Tarnhook.Features.Events;
using Tarnhook.Features.MainScreen;
using Tarnhook.Fishing.Fight;
using Tarnhook.Localization;

namespace Tarnhook.Features.Contests;

/// <summary>Says that a fish counts for a contest, what there is to beat, and afterwards what it has brought.</summary>
[FightPanel(FightPlace.Above, FightStage.Fighting | FightStage.Outcome)]
sealed class ContestCatchPanel : CatchNewsPanel
{
    /// <summary>Of several contests the one that the fish has helped most.</summary>
    protected override CatchNews? ModelOf(MinigameModel fight)
    {
        bool isOver = fight.FinishedModel is not null;
        if (fight is { Contest: not null } || isOver && !fight.IsCaught || fight.MainFish.Fish is not { } species)
            return null;
        return Game
            .EventManager.AllEvents.OfType<ContestModel>()
            .Where(contest => contest is { Status.State: EventState.Active, IsViewer: false })
            // What it has brought the clan stands in a panel of its own.
            .Where(contest => !isOver || contest.Door != Door.Clan)
            .OrderByDescending(contest => contest.GainIn(fight))
            .Select(contest =>
                contest.Fish.FirstOrDefault(fish => fish.Fish.Id == species.Id) is { } fish
                && (contest.Wanted(species) is not { } colour || colour.Id == fight.MainFish.FishVariantId)
                    ? Describe(contest, fish, contest.GainIn(fight), isOver)
                    : null
            )
            .FirstOrDefault(each => each is not null);
    }

    /// <param name="gain">Points that this fight has brought; 0 while it lasts, and when an earlier fish was better.</param>
    /// <param name="isOver">The fish is out of the water.</param>
    static CatchNews Describe(ContestModel contest, ContestFishModel fish, int gain, bool isOver) =>
        new(
            contest.Icon?.ToDefaultEntry(),
            contest.PlankName,
            gain > 0 ? Phrasel.GetPhrasel("events.won", gain)
                : contest.MyPlace > 0 ? Phrasel.GetPhrasel("contests.place", contest.MyPlace)
                : "",
            gain > 0 ? contest.NextAim ?? ""
                : !fish.WasCatch ? Phrasel.GetPhrasel("contests.counts")
                : Phrasel.GetPhrasel(isOver ? "contests.stays" : "contests.beat", fish.Score)
        );
}
