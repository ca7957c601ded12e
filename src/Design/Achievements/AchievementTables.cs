using Tarnhook.Design.Content;
using Tarnhook.Design.Fisheries;
using Tarnhook.Design.Vanity;
using Tarnhook.Protocol;
using Goal = Tarnhook.Protocol.QuestGoalTypeEnumProto;
using Only = Tarnhook.Protocol.QuestConditionTypeEnumProto;

namespace Tarnhook.Design.Achievements;

/// <summary>
/// Writes the achievements: five steps each, and on the way something to wear. The first is reached with the third fish, the
/// next ones come one at a time. Coins come from fishing: a step pays as much as two fish did when most people reach it, and
/// no more to whoever leaves the medal waiting. What has taken longest brings what fishing does not.
/// </summary>
sealed class AchievementTables : IContentPart
{
    static PackElementProto Pay(int step) =>
        step switch
        {
            5 => ContentDraft.Reward(PackElementTypeEnumProto.BAIT_PE, "squid.3", 3),
            4 => ContentDraft.Reward(PackElementTypeEnumProto.RESOURCE_PE, "default", 5),
            3 => ContentDraft.RewardCoins(1500),
            2 => ContentDraft.RewardCoins(400),
            _ => ContentDraft.RewardCoins(150),
        };

    /// <param name="Title">None for a water, which has a name already.</param>
    /// <param name="Task">What is to be done; the goal's own mark in it stands for how much.</param>
    sealed record Ladder(string Id, string? Title, string Task, Goal Goal, int[] Steps)
    {
        public (Only What, string Value)? If { get; init; }

        /// <summary>What a step brings beside coins.</summary>
        public Dictionary<int, string> Looks { get; init; } = [];
    }

    static IEnumerable<Ladder> Ladders =>
        [
            new("fish", "Full creel", "Catch {qg_quantity} fish", Goal.QUANTITY, [3, 100, 500, 2000, 6000])
            {
                Looks =
                {
                    [1] = "badge-first-fish",
                    [2] = "emote-party",
                    [5] = "badge-keen-angler",
                },
            },
            new(
                "species",
                "Who lives here?",
                "Catch {qg_sum_unique_fish} species",
                Goal.SUM_UNIQUE_FISH,
                [7, 15, 30, 45, 54]
            )
            {
                Looks = { [1] = "otter", [5] = "badge-collector" },
            },
            new(
                "upgrades",
                "Sharper hooks",
                "Upgrade lures {qg_sum_gear_upgrade} times",
                Goal.SUM_GEAR_UPGRADE,
                [8, 40, 150, 300, 500]
            )
            {
                Looks =
                {
                    [1] = "frame-rope",
                    [2] = "finn",
                    [5] = "badge-master-smith",
                },
            },
            new("level", "Growing up", "Reach level {qg_player_lvl}", Goal.PLAYER_LVL, [5, 12, 30, 50, 100])
            {
                Looks =
                {
                    [1] = "frame-float",
                    [2] = "nils",
                    [3] = "border-reed",
                    [5] = "frame-crown",
                },
            },
            new("waters", "New shores", "Reach {qg_fishery_unlock} waters", Goal.FISHERY_UNLOCK, [2, 3, 4, 5, 6])
            {
                Looks =
                {
                    [1] = "frog",
                    [3] = "border-rope",
                    [5] = "badge-traveller",
                },
            },
            new(
                "packs",
                "What is inside?",
                "Open {qg_sum_open_booster} packs, like tackle bags",
                Goal.SUM_OPEN_BOOSTER,
                [6, 20, 80, 250, 600]
            )
            {
                Looks = { [5] = "penguin" },
            },
            new("helpers", "Helping hands", "Use {qg_sum_use_buff} helpers", Goal.SUM_USE_BUFF, [3, 25, 100, 300, 800])
            {
                Looks = { [2] = "emote-think", [5] = "octopus" },
            },
            Rarity("common", "Everyday fish", "common", [30, 90, 300, 1000, 3000], "frame-reed"),
            Rarity("rare", "Not every day", "rare", [10, 40, 120, 400, 1200], "frame-ice"),
            Rarity("epic", "Songs are sung", "epic", [4, 18, 60, 250, 800], "frame-coral"),
            Rarity("mythical", "Nobody believes it", "mythical", [1, 6, 25, 100, 350], "frame-pearls"),
            Rarity("legendary", "The one that did not get away", "legendary", [1, 3, 10, 35, 100], "badge-legend"),
            new(
                "giants",
                "Too big for the frame",
                "Catch {qg_quantity} fish with eleven stars or more",
                Goal.QUANTITY,
                [1, 10, 60, 200, 600]
            )
            {
                If = (Only.SIZE, "LEGENDARY"),
                Looks =
                {
                    [1] = "badge-star-gazer",
                    [3] = "frame-silver",
                    [5] = "badge-record",
                },
            },
            .. World.Fisheries.Zip(
                [
                    ("tara", "emote-cool"),
                    ("salma", "bear"),
                    ("bruno", "crab"),
                    ("lena", "owl"),
                    ("ivo", "seal"),
                    ("emote-love", "old-tom"),
                ],
                (water, looks) =>
                    new Ladder(water.Id, null, "", Goal.QUANTITY, [20, 60, 150, 350, 800])
                    {
                        If = (Only.FISH, string.Join(' ', water.Species.Select(fish => fish.Id))),
                        Looks = { [2] = looks.Item1, [4] = looks.Item2 },
                    }
            ),
        ];

    static Ladder Rarity(string id, string title, string name, int[] steps, string look) =>
        new(id, title, $"Catch {{qg_quantity}} {name} fish", Goal.QUANTITY, steps)
        {
            If = (Only.EXACT_RARITY, id.ToUpperInvariant()),
            Looks = { [5] = look },
        };

    public void Write(ContentDraft draft)
    {
        var there = draft.Text("achievement.water.task", "Catch {qg_quantity} fish there");
        foreach (var ladder in Ladders)
        {
            var achievement = new AchievementProto
            {
                id = ladder.Id,
                titleTranslationId = ladder.Title is { } title
                    ? draft.Text($"achievement.{ladder.Id}", title)
                    : ladder.Id,
            };
            var task = ladder.Title is null ? there : draft.Text($"achievement.{ladder.Id}.task", ladder.Task);
            for (int step = 1; step <= ladder.Steps.Length; step++)
            {
                var quest = new QuestProto
                {
                    id = $"{ladder.Id}.{step}",
                    translationId = task,
                    goal = new() { goalType = ladder.Goal, value = ladder.Steps[step - 1] },
                };
                if (ladder.If is var (what, value))
                    quest.conditions.Add(new() { conditionType = what, value = value });
                draft.Root.questTable.Add(quest);
                List<PackElementProto> pay = [Pay(step)];
                if (ladder.Looks.TryGetValue(step, out var look))
                    pay.Insert(0, Looks.Reward(look));
                achievement.achievementLevels.Add(
                    new()
                    {
                        order = step,
                        questId = quest.id,
                        rewardId = draft.Pack($"achievement.{quest.id}", pay),
                    }
                );
            }
            draft.Root.achievementTable.Add(achievement);
        }
    }
}
