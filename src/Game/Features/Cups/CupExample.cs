using Tarnhook.Content;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Cups;

/// <summary>A cup on its fifth day, for pictures: few players have one that is on.</summary>
static class CupExample
{
    const int Day = 24 * 3600,
        Today = 4,
        Rounds = 7,
        Mine = 1;

    static readonly string[] clans =
    [
        "Marsh Herons",
        "Tarn Anglers",
        "Copper Casters",
        "Northern Pikes",
        "Reed Otters",
        "Gravel Casters",
        "Harbour Anglers",
        "Lantern Pikes",
    ];

    public static CupModel Model => Make(isOver: false);

    /// <summary>The same when all is decided.</summary>
    public static CupModel Over => Make(isOver: true);

    static CupModel Make(bool isOver)
    {
        int today = isOver ? Rounds - 1 : Today;
        var info = new CupInfo
        {
            id = "cup",
            currentRound = today + 1,
            timeToCurrentRoundEnd = Day / 2,
            timeToPlayoffPhaseEnd = isOver ? 0 : 5 * Day / 2,
            available = true,
        };
        for (int clan = 0; clan < 2 * clans.Length; clan++)
            info.regularPhaseRanking.Add(
                new()
                {
                    clan = Clan(clan),
                    place = clan + 1,
                    wins = 3 - clan / 4,
                    losses = clan / 4,
                    score = 1460 - 45 * clan,
                }
            );
        info.myClan = info.regularPhaseRanking[Mine];
        for (int round = 0; round < Rounds; round++)
        {
            var told = new CupRound { isPlayoff = round > 2, timeToStart = Math.Max(0, round - today) * Day };
            int matches =
                round > today ? 0
                : round > 2 ? 8 >> round - 3
                : 1;
            for (int match = 0; match < matches; match++)
                told.clanEvents.Add(Match(round, match));
            info.rounds.Add(told);
        }
        return new(info, LiveContent.GetCup("cup")!);
    }

    /// <summary>The one that stands first has won each time.</summary>
    static CupClanEvent Match(int round, int match)
    {
        int step = round > 2 ? 1 << round - 3 : 1;
        int first = round > 2 ? 2 * match * step + Mine : Mine;
        var told = new CupClanEvent { clanEventId = $"{round}.{match}" };
        told.scores.Add(
            new()
            {
                clan = Clan(first),
                score = 412 - 9 * match,
                isMyClan = first == Mine,
            }
        );
        told.scores.Add(new() { clan = Clan(first + step + round % 3), score = 377 - 13 * match });
        return told;
    }

    static ClanInfo Clan(int number) =>
        new()
        {
            id = number + 1,
            name = clans[number % clans.Length],
            badge = 1 + number % 8,
            description = "",
            type = ClanType.OPEN,
        };
}
