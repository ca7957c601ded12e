using Tarnhook.Features.Events;
using Tarnhook.Fishing.Fight;
using Tarnhook.Localization;

namespace Tarnhook.Features.Rewards;

/// <summary>Small things that come with a fish now and then. Told here, they stop nobody on the main screen.</summary>
[FightPanel(FightPlace.Above, FightStage.Outcome)]
class GiftCatchPanel : CatchNewsPanel
{
    /// <summary>What each is called and what it is good for, by what has granted it.</summary>
    static readonly Dictionary<string, (string Name, string Use)> gifts = new()
    {
        ["SkillToken"] = ("skills.tokens", "skills.tokens.use"),
        ["Tickets"] = ("hunt.tickets", "hunt.tickets.about"),
    };

    protected override CatchNews? ModelOf(MinigameModel fight) =>
        fight.IsCaught
        && Game.MessagesManager.TellFishReward(gifts.Keys) is { Summary.Items: [var thing, ..], Source: var source }
            ? new(
                thing.LargeIcon?.ToDefaultEntry(),
                Phrasel.GetPhrasel(gifts[source].Name),
                $"+{thing.Amount}",
                Phrasel.GetPhrasel(gifts[source].Use)
            )
            : null;
}

/// <summary>The other one, where a fish brings two.</summary>
[FightPanel(FightPlace.Above, FightStage.Outcome)]
sealed class SecondGiftCatchPanel : GiftCatchPanel;
