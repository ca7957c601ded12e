using Tarnhook.Design.Content;
using Tarnhook.Protocol;
using static Tarnhook.Design.Content.ContentDraft;
using static Tarnhook.Protocol.PackElementTypeEnumProto;

namespace Tarnhook.Design.Guests;

/// <summary>
/// Writes the slot machines. Three of a kind bring something, two a helper; where nothing fits the meter gains most. When
/// the first two reels promise much, the last one takes its time. Of all guests only the crab has a heap of coins.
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

    /// <param name="Picture">Of the machine; its lever and its glass are called after it.</param>
    sealed record Machine(
        string Id,
        string Name,
        string Picture,
        string Lever,
        (string Id, string Icon, int Score)[] Symbols,
        Outcome[] Outcomes,
        (int Points, PackElementTypeEnumProto Kind, string Id, int Amount)[][] Meter
    )
    {
        /// <summary>Whoever has no tokens left can go on with pearls; none where only tokens will do.</summary>
        public int Pearls { get; init; }
        public string Jackpot { get; init; } = "crown crown crown";
    }

    static readonly Machine[] machines =
    [
        new(
            "harbour",
            "The lucky crab",
            "slots-machine",
            "slots-lever",
            [
                ("sonar", "sonar", 1),
                ("scent", "helper-scent", 1),
                ("arm", "helper-arm", 1),
                ("lure", "lure", 2),
                ("star", "star", 3),
                ("chest", "chest", 2),
                ("crown", "crown", 3),
            ],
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
            ],
            [
                [(10, BUFF_PE, "lure.buff", 2), (15, BOOSTER_PE, "pack.small", 1)],
                [(20, BOOSTER_PE, "pack.small", 1), (25, BUFF_PE, "damage.buff", 2), (30, BOOSTER_PE, "pack.big", 1)],
            ]
        ),
        // Baits: nobody else has so many golden ones.
        new(
            "shell",
            "The old shell",
            "slots-shell",
            "slots-shell-lever",
            [
                ("hook", "hook", 1),
                ("fish", "fish", 1),
                ("bait", "bait", 2),
                ("net", "sonar", 1),
                ("shell-star", "star", 3),
                ("shell-chest", "chest", 2),
                ("pearl", "pearl", 3),
            ],
            [
                new(110, "hook hook hook", Wins: "damage.buff", Amount: 3),
                new(110, "fish fish fish", Wins: "lure.buff", Amount: 3),
                new(60, "net net net", Wins: "sonar.buff", Amount: 3),
                new(80, "bait bait bait", BAIT_PE, "worm.3", 2, Promises: true),
                new(30, "shell-chest shell-chest shell-chest", BOOSTER_PE, "pack.big", Promises: true),
                new(10, "pearl pearl pearl", BAIT_PE, "squid.3", 8, Promises: true),
                new(70, "hook hook shell-star", Wins: "damage.buff"),
                new(70, "fish fish bait", Wins: "lure.buff"),
                new(70, "net net shell-chest", Wins: "sonar.buff"),
                new(60, "bait bait hook", Wins: "lure.buff", Promises: true),
                new(50, "pearl pearl fish", Wins: "damage.buff", Promises: true),
                new(100, "shell-star shell-chest pearl"),
                new(100, "bait shell-star net"),
                new(80, "pearl shell-star shell-star"),
            ],
            [
                [(10, BUFF_PE, "sonar.buff", 2), (15, BOOSTER_PE, "pack.small", 1)],
                [(20, BOOSTER_PE, "pack.small", 1), (25, BUFF_PE, "lure.buff", 2), (30, BAIT_PE, "worm.3", 1)],
            ]
        )
        {
            // As in the shop.
            Pearls = 2,
            Jackpot = "pearl pearl pearl",
        },
    ];

    public void Write(ContentDraft draft)
    {
        foreach (var (index, machine) in machines.Index())
            Write(draft, machine, index);
    }

    /// <summary>What two and three of each symbol bring.</summary>
    static SlotMachinePayTableProto PayTable(Machine design)
    {
        var table = new SlotMachinePayTableProto();
        foreach (var (place, symbol) in design.Symbols.Index())
        {
            var row = new SlotMachinePayTableElementProto
            {
                slotSymbolId = symbol.Id,
                priority = place,
                highlighted = design.Jackpot.StartsWith(symbol.Id, StringComparison.Ordinal),
            };
            foreach (var outcome in design.Outcomes)
                if (outcome.Reels.Split(' ') is var reels && reels.Count(symbol.Id.Equals) is > 1 and var times)
                    row.payOutSlots.Add(
                        new()
                        {
                            order = times,
                            energyBonus = reels.Sum(id => Array.Find(design.Symbols, each => each.Id == id).Score),
                            packElement = outcome.Wins is { } wins ? Reward(outcome.Kind, wins, outcome.Amount) : null,
                        }
                    );
            table.payTableElements.Add(row);
        }
        return table;
    }

    static void Write(ContentDraft draft, Machine design, int index)
    {
        foreach (var (id, icon, _) in design.Symbols)
            draft.Root.slotMachineSymbolsTable.Add(new() { id = id, icon = Asset("icons", icon) });
        var config = new SlotMachineConfigProto { id = design.Id, spinPrice = new() };
        config.symbols.AddRange(design.Symbols.Select(symbol => symbol.Id));
        Price("tokens", "default", 1);
        if (design.Pearls > 0)
            Price("pearls", "HARD_CURRENCY", design.Pearls);
        foreach (var (least, bets) in ((int, string)[])[(1, "1"), (3, "1,3"), (5, "1,3,5")])
            config.multipliers.Add(new() { maxPossibleDraws = least, multipliers = bets });
        var packs = index == 0 ? "slots" : $"slots.{design.Id}";
        foreach (var (number, each) in design.Outcomes.Index())
        {
            var outcome = new SlotMachineOutcomeProto
            {
                drawWeight = each.Weight,
                additionalSpinInLastColumn = each.Promises,
                jackpot = each.Reels == design.Jackpot,
                rewardId = each.Wins is { } wins
                    ? draft.Pack($"{packs}.{number + 1}", Reward(each.Kind, wins, each.Amount))
                    : null,
            };
            outcome.reels.AddRange(
                each.Reels.Split(' ')
                    .Select(id => new SlotMachineOutcomeReelProto
                    {
                        symbolId = id,
                        symbolScore = Array.Find(design.Symbols, symbol => symbol.Id == id).Score,
                    })
            );
            config.outcomes.Add(outcome);
        }
        draft.Root.slotMachinesConfigsTable.Add(config);

        var machine = new SlotMachineProto
        {
            id = design.Id,
            enabled = true,
            priority = index,
            type = index == 0 ? SlotMachineEnum.NORMAL : SlotMachineEnum.BAIT,
            repeatLastScoreRewardGroup = true,
            showLegendAtEntrance = false,
            disableNewIndicator = true,
            phrasels = new()
            {
                slotMachineNameId = draft.Text($"slots.{design.Id}", design.Name),
                legendTitle = "guests.odds",
                legendDescription = "slots.points",
            },
            slotMachineAssets = new()
            {
                icon = Asset("guests", design.Picture),
                characterIcon = Asset("players", "crab"),
                frameIcon = Asset("guests", design.Picture),
                slotBackgroundIcon = Asset("guests", "slots-glass"),
                rollerIcon = Asset("guests", design.Lever),
            },
        };
        machine.slotMachinePayTable = PayTable(design);
        machine.topBarResources.AddRange(["default", "SOFT_CURRENCY", "HARD_CURRENCY"]);
        machine.slotMachineConfigs.Add(new() { spins = 0, configId = config.id });
        foreach (var (group, marks) in design.Meter.Index())
        {
            var rewards = new ScoreRewardGroup { id = $"{group + 1}" };
            foreach (var (number, mark) in marks.Index())
                rewards.scoreRewards.Add(
                    new()
                    {
                        points = mark.Points,
                        rewardId = draft.Pack(
                            $"{packs}.meter{group + 1}.{number + 1}",
                            Reward(mark.Kind, mark.Id, mark.Amount)
                        ),
                    }
                );
            machine.scoreRewardGroups.Add(rewards);
        }
        draft.Root.slotMachinesTable.Add(machine);

        void Price(string id, string resource, int amount) =>
            config.spinPrice!.prices.Add(
                new()
                {
                    id = id,
                    resource = resource,
                    price = amount,
                }
            );
    }
}
