using Tarnhook.Content;
using Tarnhook.Debug;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Duels;

// For makers.
public sealed partial class DuelsManager
{
    bool duelBotsEnabled,
        skirmishBotsEnabled;

    [Cheat(CheatTab.DEBUG, 6, "DUEL CHEST")]
    public void SetDuelChest(uint hooks = 1) => SendNotification(new AddHooksRequest { amount = hooks });

    [Cheat(CheatTab.DEBUG, 27, "LOSE STREAK")]
    public void SetLoseStreak(uint lost = 10) => SendNotification(new SetLoseStreakRequest { loseStreak = lost });

    [Cheat(CheatTab.DEBUG, 28, "TROPHIES")]
    public void SetTrophies(uint amount = 100) => SendNotification(new AddThrophiesRequest { amount = amount });

    [Cheat(CheatTab.DEBUG, 31, "MATCH WITH BOTS")]
    public bool ToggleDuelBots()
    {
        duelBotsEnabled = !duelBotsEnabled;
        SendNotification(new SetMatchWithBotsRequest { isActive = duelBotsEnabled });
        return duelBotsEnabled;
    }

    [Cheat(CheatTab.DEBUG, 32, "SKIRMISH BOTS")]
    public bool ToggleSkirmishBots()
    {
        skirmishBotsEnabled = !skirmishBotsEnabled;
        SendNotification(new DebugSetSkirmishWithBotsRequest { isActive = skirmishBotsEnabled });
        return skirmishBotsEnabled;
    }

    async Task<IEnumerable<string>> FishForDuel() =>
        (await SendRequest<GetFishForDuelResponse>(new GetFishForDuelRequest())).fishIds;

    /// <summary>Up to three that both sides can choose from.</summary>
    [Cheat(CheatTab.DEBUG, 39, "FORCE DUEL FISH")]
    public void StartDuel(
        [From(nameof(FishForDuel))] string first = "",
        [From(nameof(FishForDuel))] string second = "",
        [From(nameof(FishForDuel))] string third = ""
    )
    {
        List<string> fish = [.. new[] { first, second, third }.Where(id => id.Length > 0).Distinct()];
        var wishes = new StartDuelModel();
        if (fish.Count > 0)
            wishes.WithPreferredFisheryId(LiveContent.GetFish(fish[0])!.Fishery?.Id).WithPreferredFishIds(fish);
        Game.KilnReporter.Show(false);
        StartMatching(wishes);
    }
}
