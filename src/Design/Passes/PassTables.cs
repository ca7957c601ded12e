using Tarnhook.Design.Content;
using Tarnhook.Design.Vanity;
using Tarnhook.Protocol;
using static Tarnhook.Design.Content.ContentDraft;
using static Tarnhook.Protocol.PackElementTypeEnumProto;

namespace Tarnhook.Design.Passes;

/// <summary>
/// Writes the passes of a season. The battle pass asks for missions, and its gold row costs pearls; the fishing pass counts
/// the stars of the day's first fish and costs nothing.
/// </summary>
sealed class PassTables : IContentPart
{
    const int Steps = 30,
        StepEnergy = 40,
        StarSteps = 20,
        StepStars = 50,
        DayStars = 50;

    /// <summary>Two rewards of a step: for everybody, and for who has the gold pass.</summary>
    static readonly (PackElementProto Free, PackElementProto Gold)[] pattern =
    [
        (Purse(2), Purse(5)),
        (Pearls(10), Helper("lure.buff", 4)),
        (Purse(2), Purse(5)),
        (Tokens(4), Pack("pack.big")),
        (Pack("pack.small"), Pack("pack.chest")),
        (Purse(3), Purse(5)),
        (Pearls(10), Helper("sonar.buff", 5)),
        (Purse(3), Purse(5)),
        (Tokens(3), Pack("pack.big")),
        (Pack("pack.big"), Pack("pack.chest")),
    ];

    /// <summary>What is to be had here only, in place of the usual things.</summary>
    static readonly Dictionary<int, string> looks = new()
    {
        [7] = "frame-silver",
        [14] = "border-reed",
        [22] = "emote-party",
        [Steps] = "frame-crown",
    };

    public void Write(ContentDraft draft)
    {
        draft.Root.battlePassSettings = new() { id = "passes", enabled = true };
        draft.Root.battlePassTable.Add(Season(draft));
        draft.Root.battlePassTable.Add(Stars(draft));
        foreach (var (id, text) in MissionDesign.Texts)
            draft.Text("pass.mission." + id, text);
        foreach (var (id, missions) in MissionDesign.Pools)
        {
            var pool = new BattlePassMissionsPoolProto { id = id };
            pool.missions.AddRange(missions.Select(mission => mission.Write()));
            draft.Root.battlePassMissionsPoolTable.Add(pool);
        }
    }

    static BattlePassProto Season(ContentDraft draft)
    {
        var pass = new BattlePassProto
        {
            id = "season",
            enabled = true,
            priority = 10,
            titlePhrasel = draft.Text("pass.season", "Season pass"),
            goldPassTitlePhrasel = draft.Text("pass.gold", "Gold pass"),
            goldPassDescriptionPhrasel = draft.Text(
                "pass.gold.about",
                "The upper row of rewards, also for steps that you have reached already"
            ),
            goldPassAdditionalTitlePhrasel = draft.Text("pass.gold.more", "And one more mission each day"),
            energyIcon = Asset("rewards", "pass-energy"),
            mainscreenIcon = Asset("icons", "ticket"),
            dropdownIcon = Asset("rewards", "pass-energy"),
            goldPassIcon = Asset("rewards", "gold-pass"),
            backgroundImage = Asset("fishery-reef", "card"),
            autoShowInfoWindow = true,
            premiumBoughtWindow = new()
            {
                enabled = true,
                titleId = "pass.gold",
                subTitleId = draft.Text("pass.gold.thanks", "The gold row is yours until the end of the season."),
                descriptionId = draft.Text("pass.gold.waits", "What you have reached already waits to be claimed."),
            },
            goldPassInGamePrice = new() { prices = { ContentDraft.Pearls(200) } },
            energyToBuyInGamePrice = new()
            {
                count = draft.Number("pass.energy", StepEnergy),
                prices = { ContentDraft.Pearls(12) },
            },
            // What its energy costs in pearls buys as much in the shop.
            bonusReward = Threshold("bonus", StepEnergy, Purse(3)),
            dailyMissions = new() { generateEverySeconds = 86_400 },
            seasonMissions = new(),
            timedMissions = new(),
        };
        for (int step = 1; step <= Steps; step++)
        {
            var (free, gold) = pattern[(step - 1) % pattern.Length];
            pass.freeThresholds.Add(Threshold($"free{step}", step * StepEnergy, free));
            pass.premiumThresholds.Add(
                Threshold(
                    $"gold{step}",
                    step * StepEnergy,
                    looks.TryGetValue(step, out var look) ? Looks.Reward(look) : gold
                )
            );
        }
        foreach (var pool in MissionDesign.Daily)
            pass.dailyMissions.slots.Add(Slot(pool, pool, 10, null));
        pass.dailyMissions.slots[^1].type = BattlePassMissionSlotProto.TypeProto.PREMIUM;
        pass.timedMissions.slots.Add(Slot(MissionDesign.Evening, MissionDesign.Evening, 5, null));
        // Three come with each week.
        for (int place = 0; place < 12; place++)
            pass.seasonMissions.slots.Add(Slot($"season{place + 1}", MissionDesign.Season, 50, $"{place / 3 * 7}d"));
        return pass;
    }

    static BattlePassProto Stars(ContentDraft draft)
    {
        var pass = new BattlePassProto
        {
            id = "stars",
            enabled = true,
            priority = 5,
            titlePhrasel = draft.Text("pass.stars", "Star pass"),
            fishingPassDescriptionPhrasel = draft.Text("pass.stars.about", "Each day's first stars"),
            fishingPassInfoDescriptionPhrasel = "pass.stars.about",
            fishingPassInfoFirstMessagePhrasel = draft.Text(
                "pass.stars.first",
                "Every fish you catch adds its stars, wherever you fish."
            ),
            fishingPassInfoSecondMessagePhrasel = draft.Text(
                "pass.stars.second",
                "{=pass.stars} stars count each day. The next day begins at four in the morning."
            ),
            fishingPassInfoThirdMessagePhrasel = draft.Text(
                "pass.stars.third",
                "Each step brings helpers. Take them one after another."
            ),
            energyIcon = Asset("icons", "star"),
            mainscreenIcon = Asset("icons", "star"),
            dropdownIcon = Asset("icons", "star"),
            goldPassIcon = Asset("rewards", "gold-pass"),
            backgroundImage = Asset("fishery-river", "card"),
            featuredThresholdId = $"star{StarSteps}",
            progression = new()
            {
                energy = new() { defaultEnergyPerStar = 1 },
                capacity = draft.Number("pass.stars", DayStars),
                capacityPerFillUp = DayStars,
                capacityFillUpPeriodInSeconds = 24 * 3600,
            },
        };
        string[] helpers = ["sonar.buff", "lure.buff", "chance.buff"];
        for (int step = 1; step <= StarSteps; step++)
            pass.freeThresholds.Add(
                Threshold(
                    $"star{step}",
                    step * StepStars,
                    step % 5 == 0 ? Pack(step == StarSteps ? "pack.chest" : "pack.big") : Helper(helpers[step % 3], 2)
                )
            );
        return pass;
    }

    static BattlePassMissionSlotProto Slot(string id, string pool, int energy, string? from) =>
        new()
        {
            id = id,
            poolId = pool,
            energy = energy,
            startTs = from,
        };

    static BattlePassThresholdProto Threshold(string id, int points, PackElementProto reward) =>
        new()
        {
            id = id,
            pointsRequired = points,
            rewards = { reward },
        };

    static PackElementProto Purse(int amount) => Reward(RESOURCE_PE, "PURSE", amount);

    static PackElementProto Pearls(int amount) => RewardPearls(amount);

    static PackElementProto Tokens(int amount) => Reward(RESOURCE_PE, "default", amount);

    static PackElementProto Pack(string id) => Reward(BOOSTER_PE, id, 1);

    static PackElementProto Helper(string id, int amount) => Reward(BUFF_PE, id, amount);
}
