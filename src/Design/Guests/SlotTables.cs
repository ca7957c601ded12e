using Tarnhook.Design.Content;
using Tarnhook.Protocol;
using static Tarnhook.Design.Content.ContentDraft;
using static Tarnhook.Protocol.PackElementTypeEnumProto;

namespace Tarnhook.Design.Guests;

/// <summary>
/// Writes the slot machine. Three of a kind bring something, two a helper; where nothing fits the meter gains most. When
/// the first two reels promise much, the last one takes its time. Of all guests only this one has a heap of coins.
/// </summary>
sealed class SlotTables : IContentPart
{
    /// <param name="Weight">Of a thousand.</param>
    /// <param name="Promises">The last reel keeps the player waiting.</param>
    sealed record Outcome(
        int Weight,
        string Reels,
        PackElementTypeEnumProto Kind = BUFF_PE,
        string? Wins = null,
        int Amount = 1,
        bool Promises = false
    );

    static readonly (string Id, string Icon, int Score)[] symbols =
    [
        ("sonar", "sonar", 1),
        ("scent", "weight", 1),
        ("arm", "energy", 1),
        ("lure", "lure", 2),
        ("star", "star", 3),
        ("chest", "chest", 2),
        ("crown", "crown", 3),
    ];

    static readonly Outcome[] outcomes =
    [
        new(110, "sonar sonar sonar", Wins: "sonar.buff", Amount: 3),
        new(110, "scent scent scent", Wins: "lure.buff", Amount: 3),
        new(110, "arm arm arm", Wins: "damage.buff", Amount: 3),
        new(70, "lure lure lure", BOOSTER_PE, "pack.small", 2, Promises: true),
        new(22, "chest chest chest", RESOURCE_PE, "PURSE", 5, Promises: true),
        new(6, "crown crown crown", RESOURCE_PE, "PURSE", 30, Promises: true),
        new(70, "sonar sonar star", Wins: "sonar.buff"),
        new(70, "scent scent lure", Wins: "lure.buff"),
        new(70, "arm arm chest", Wins: "damage.buff"),
        new(62, "lure lure scent", Wins: "sonar.buff", Promises: true),
        new(50, "chest chest star", Wins: "lure.buff", Promises: true),
        new(50, "crown crown lure", Wins: "damage.buff", Promises: true),
        new(70, "star chest crown"),
        new(70, "lure star sonar"),
        new(60, "crown star star"),
    ];

    public void Write(ContentDraft draft)
    {
        foreach (var (id, icon, _) in symbols)
            draft.Root.slotMachineSymbolsTable.Add(new() { id = id, icon = Asset("icons", icon) });
        var config = new SlotMachineConfigProto { id = "harbour", spinPrice = new() };
        config.symbols.AddRange(symbols.Select(symbol => symbol.Id));
        config.spinPrice.prices.Add(
            new()
            {
                id = "tokens",
                resource = "default",
                price = 1,
            }
        );
        foreach (var (least, bets) in ((int, string)[])[(1, "1"), (3, "1,3"), (5, "1,3,5")])
            config.multipliers.Add(new() { maxPossibleDraws = least, multipliers = bets });
        foreach (var (index, each) in outcomes.Index())
        {
            var outcome = new SlotMachineOutcomeProto
            {
                drawWeight = each.Weight,
                additionalSpinInLastColumn = each.Promises,
                jackpot = each.Reels.StartsWith("crown crown crown", StringComparison.Ordinal),
                rewardId = each.Wins is { } wins
                    ? draft.Pack($"slots.{index + 1}", Reward(each.Kind, wins, each.Amount))
                    : null,
            };
            outcome.reels.AddRange(
                each.Reels.Split(' ')
                    .Select(id => new SlotMachineOutcomeReelProto
                    {
                        symbolId = id,
                        symbolScore = Array.Find(symbols, symbol => symbol.Id == id).Score,
                    })
            );
            config.outcomes.Add(outcome);
        }
        draft.Root.slotMachinesConfigsTable.Add(config);

        var machine = new SlotMachineProto
        {
            id = "harbour",
            enabled = true,
            repeatLastScoreRewardGroup = true,
            showLegendAtEntrance = false,
            phrasels = new() { slotMachineNameId = draft.Text("slots.harbour", "The lucky crab") },
            slotMachineAssets = new() { icon = Asset("icons", "slots"), characterIcon = Asset("players", "crab") },
        };
        machine.topBarResources.AddRange(["default", "HARD_CURRENCY"]);
        machine.slotMachineConfigs.Add(new() { spins = 0, configId = config.id });
        Meter((10, BUFF_PE, "lure.buff", 2), (15, BOOSTER_PE, "pack.small", 1));
        Meter((20, BOOSTER_PE, "pack.small", 1), (25, BUFF_PE, "damage.buff", 2), (30, BOOSTER_PE, "pack.big", 1));
        draft.Root.slotMachinesTable.Add(machine);

        void Meter(params (int Points, PackElementTypeEnumProto Kind, string Id, int Amount)[] marks)
        {
            int number = machine.scoreRewardGroups.Count + 1;
            var group = new ScoreRewardGroup { id = $"{number}" };
            foreach (var (index, mark) in marks.Index())
                group.scoreRewards.Add(
                    new()
                    {
                        points = mark.Points,
                        rewardId = draft.Pack(
                            $"slots.meter{number}.{index + 1}",
                            Reward(mark.Kind, mark.Id, mark.Amount)
                        ),
                    }
                );
            machine.scoreRewardGroups.Add(group);
        }
    }
}
