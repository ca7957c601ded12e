using Tarnhook.Features.Contests;
using Tarnhook.Features.Events;
using Tarnhook.Fishing.Fight;
using Tarnhook.Localization;

namespace Tarnhook.Features.Clans;

/// <summary>What a catch has brought the player's clan: in its challenge, else in the match of the day.</summary>
[FightPanel(FightPlace.Above, FightStage.Outcome)]
sealed class ClanCatchPanel : CatchNewsPanel
{
    protected override CatchNews? ModelOf(MinigameModel fight)
    {
        if (fight is not { IsCaught: true, Contest: null })
            return null;
        if (
            Game.ChallengesManager.GetCurrent(ChallengeType.GRAND_CHALLENGE) is { } challenge
            && challenge.GainIn(fight) > 0
        )
            return Describe(challenge.GainIn(fight), "contests.clan", challenge.NextAim ?? "");
        return Game.ClanEventManager.MainEventModel is { } match && match.GainIn(fight) > 0
            ? Describe(match.GainIn(fight), "match.title", match.Standing)
            : null;
    }

    static CatchNews Describe(int gain, string title, string standing) =>
        new(
            LoadEntry.CreateFromResource("icons/clan"),
            Phrasel.GetPhrasel(title),
            Phrasel.GetPhrasel("events.won", gain),
            standing
        );
}
