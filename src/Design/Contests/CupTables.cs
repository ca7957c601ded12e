using Tarnhook.Design.Content;
using Tarnhook.Protocol;
using Tarnhook.Rules.Clans;
using static Tarnhook.Design.Content.ContentDraft;
using CupTab = Tarnhook.Protocol.CupSettingsProto.CupTabProto;

namespace Tarnhook.Design.Contests;

/// <summary>Writes the cup: three days in which every clan fishes, and four in which the loser is out.</summary>
sealed class CupTables : IContentPart
{
    /// <summary>The places that meet in the first round of the ladder: the best ones not before its end.</summary>
    static readonly int[] ladder = [1, 16, 8, 9, 4, 13, 5, 12, 2, 15, 7, 10, 3, 14, 6, 11];

    public void Write(ContentDraft draft)
    {
        draft.Number("cup.clans", CupSize.Clans);
        draft.Text("cup.title", "Cup of the clans");
        draft.Text("cup.about", "Fish and duels bring points for your clan, up to sixty a day");
        var won = draft.Pack("cup.won", Purses(2), RewardPearls(1));
        var lost = draft.Pack("cup.lost", Purses(1));
        var cup = new CupProto
        {
            id = "cup",
            startTime = new(),
            regularPhase = new() { endTime = new() },
            playoffPhase = new() { endTime = new() },
            infoPopupId = "cup",
        };
        cup.playoffPhase.ladder.AddRange(ladder);
        cup.regularPhase.rounds.AddRange(new[] { "Monday", "Tuesday", "Wednesday" }.Select(Round));
        cup.playoffPhase.rounds.AddRange(new[] { "Last sixteen", "Last eight", "Semifinals", "Final" }.Select(Round));
        cup.playerRankingRewards.AddRange(Places(draft, "cup", (1, 15, 8), (3, 8, 5), (10, 4, 0), (25, 2, 0)));
        // Whoever reaches the ladder has won something already.
        cup.regularPhase.rankingRewards.AddRange(Places(draft, "cup.clans", (1, 6, 4), (4, 4, 2), (16, 2, 0)));
        draft.Root.cupTable.Add(cup);
        var settings = draft.Root.cupSettings!;
        (settings.enabled, settings.maxRankingPlaceToShow) = (true, 999);
        settings.tabPriorities.AddRange([CupTab.GAME, CupTab.PLAYOFFS]);
        settings.bottomNews = new() { delay = 3, interval = 12 };
        settings.bottomNews.messages.AddRange([
            draft.Text("cup.news.ten", "The ten best anglers of a clan count each day"),
            draft.Text("cup.news.small", "So a small clan can beat a large one"),
            draft.Text("cup.news.days", "Each match lasts from morning to morning"),
            draft.Text("cup.news.own", "Your own points also count among the anglers"),
        ]);

        CupRoundProto Round(string title)
        {
            var key = draft.Text("cup." + title.Replace(" ", "").ToLowerInvariant(), title);
            draft.Text(key + "_winners", $"Winner of the {title.ToLowerInvariant()}");
            return new()
            {
                titleId = key,
                winRewardId = won,
                loseRewardId = lost,
                startTime = new(),
            };
        }
    }

    static IEnumerable<RankingRewardProto> Places(
        ContentDraft draft,
        string id,
        params (int Last, int Purses, int Pearls)[] rows
    ) =>
        rows.Select(row => new RankingRewardProto
        {
            rangeMax = row.Last,
            rewardId = draft.Pack(
                $"{id}.{row.Last}",
                row.Pearls > 0 ? [Purses(row.Purses), RewardPearls(row.Pearls)] : [Purses(row.Purses)]
            ),
        });

    static PackElementProto Purses(int amount) => Reward(PackElementTypeEnumProto.RESOURCE_PE, "PURSE", amount);
}
