/*
 * Fills the draft with all that a boss fight needs: settings, combo meter, movement sets, the
 * scene of each water, medals, scoring and the bosses themselves. Write puts down the shared
 * records first, then one record for each boss, which Boss builds. That record refers to the
 * others by id, so the ids in it have to match those written here and in BossMoves. The temper of
 * a boss decides its strength, its points and its movement sets.
 */
using Tarnhook.Design.Content;
using Tarnhook.Protocol;
using static Tarnhook.Design.Content.ContentDraft;

namespace Tarnhook.Design.BossHunt;

/// <summary>Writes the bosses, how they fight, and what a fight with one is worth.</summary>
sealed class BossTables : IContentPart
{
    /// <summary>
    /// The id of the only scoring record written here; whoever refers to the scoring should take it
    /// from this constant.
    /// </summary>
    public const string Scoring = "boss";

    public void Write(ContentDraft draft)
    {
        var root = draft.Root;
        root.bossHuntSettings = new()
        {
            id = "boss-hunt",
            enabled = true,
            // So skill shows as time.
            onlyTakeDamageInComboZone = true,
            newBossTrophyIcon = Asset("icons", "trophy"),
            newBossRibbonTextId = draft.Text("boss.new", "New boss!"),
            newBossMainTextId = draft.Text("boss.new.album", "Now in the album"),
            bossHuntMinigameDurationToleranceMillis = 10 * 60 * 1000,
        };
        root.comboMeterConfigurationTable.Add(
            new()
            {
                id = "boss",
                ranges =
                {
                    new ComboMeterConfigurationRangeProto { id = "boss.1", color = "#FFC23C" },
                },
            }
        );
        // Has to hold each id that Boss asks of BossMoves. Both sides form them with the same
        // helpers: seven sets, each with six fights and one for the first meeting, make 49.
        root.movementSetTable.AddRange(BossMoves.All);
        // Several bosses may live in one water, so Distinct keeps its scene from being added twice
        // under the same id.
        foreach (var water in Bosses.All.Select(boss => boss.Water).Distinct())
        {
            var art = $"fishery-{water}";
            root.fisheryAssetTable.Add(
                new()
                {
                    id = Water(water),
                    model = Asset(art, "light"),
                    smallIcon = Asset(art, "card"),
                    largeIcon = Asset(art, "card"),
                    ambient = new()
                    {
                        clip = Asset("ambience", water),
                        volume = 1,
                        pitch = 1,
                    },
                }
            );
        }
        Medals(draft);
        root.bossHuntScoringTable.Add(Bands());
        foreach (var boss in Bosses.All)
        {
            draft.Text(Entrance(boss), boss.Entrance);
            root.bossHuntBossTable.Add(Boss(draft, boss));
        }
    }

    /// <summary>
    /// Names the scene of a water, both where it is written and where a boss refers to it.
    /// </summary>
    static string Water(string id) => $"boss.{id}";

    /// <summary>
    /// The record of the boss does not carry this key, so whoever shows the entrance has to ask for
    /// it here.
    /// </summary>
    public static string Entrance(BossDesign boss) => $"boss.{boss.Id}.entrance";

    static BossHuntBossProto Boss(ContentDraft draft, BossDesign boss)
    {
        // Health, most points, and the modifier for a boss that was not caught. The last case is
        // meant for Legend but takes any other temper as well, so a new one would get 1500 and 300
        // without an error.
        var (hp, points, lost) = boss.Temper switch
        {
            Temper.Tame => (1000, 120, .25f),
            Temper.Wild => (1150, 150, .25f),
            Temper.Fierce => (1300, 180, .3f),
            _ => (1500, 300, .3f),
        };
        var record = new BossHuntBossProto
        {
            id = boss.Id,
            name = draft.Text("boss." + boss.Id, boss.Name),
            description = draft.Text($"boss.{boss.Id}.story", boss.Story),
            hp = hp,
            minWeight = boss.Least,
            maxWeight = boss.Most,
            maxPoints = points,
            assets = new()
            {
                icon = Asset("fish", boss.Id + "-icon"),
                model = Asset("fish", boss.Id),
                bossHuntFisheryId = Water(boss.Water),
                rodId = boss.Rod,
                lureId = boss.Lure + ".lure",
            },
            scale = 1,
            sizeOnScreen = Range(.75, 1),
            regularDamage = 50,
            strikeDamage = 50,
            minigameId = "orginal.button",
            noCatchPointsModifier = lost,
            maxComboFraction = 1,
            comboMeterConfigurationId = "boss",
            background = Asset($"fishery-{boss.Water}", "card"),
            medals = { "caught", "steady", "master" },
        };
        // All fights of all sets of this temper, each with the same weight: a tame boss has two
        // sets of six and so 12 to draw from, a legend has one set and 6.
        record.movementSets.AddRange(
            BossMoves.Of(boss.Temper).Select(id => new BossHuntBossMovementSetProto { id = id, weight = 1 })
        );
        // Never drawn: the server takes one of them for the first meeting.
        record.movementSets.AddRange(
            BossMoves.FirstOf(boss.Temper).Select(id => new BossHuntBossMovementSetProto { id = id })
        );
        return record;
    }

    /// <summary>
    /// The ids have to be those in the medals of each boss. Medal adds the medal with an empty
    /// condition and hands that same object back, so what is set on it afterwards still reaches the
    /// table.
    /// </summary>
    static void Medals(ContentDraft draft)
    {
        Medal("caught", "Caught", "By you", "#FFF6E0", "trophy").type = BossHuntBossMedalConditionProto
            .BossHuntBossMedalConditionTypeProto
            .BOSS_CAUGHT;
        Combo("steady", "Steady hand", "Combo", "#C0E66C", "star", ".45", ".75");
        // The upper end of 9 lies far above the maxComboFraction of 1, so nothing is too good for
        // this medal. It begins at .75, where the steady hand ends.
        Combo("master", "Master's hand", "Full combo", "#FFC23C", "star", ".75", "9");

        void Combo(string id, string title, string subtitle, string colour, string icon, string from, string to)
        {
            var condition = Medal(id, title, subtitle, colour, icon);
            condition.type = BossHuntBossMedalConditionProto.BossHuntBossMedalConditionTypeProto.COMBO;
            (condition.from, condition.to) = (from, to);
        }

        BossHuntBossMedalConditionProto Medal(string id, string title, string subtitle, string colour, string icon)
        {
            var condition = new BossHuntBossMedalConditionProto();
            // The priority is read before the medal is added, so it follows the order of the
            // calls: from an empty table, 0 for caught, 1 for steady and 2 for master.
            draft.Root.bossHuntBossMedalTable.Add(
                new()
                {
                    id = id,
                    lowerTextId = draft.Text($"boss.medal.{id}", title),
                    upperTextId = draft.Text($"boss.medal.{id}.for", subtitle),
                    lowerTextColour = colour,
                    lowerTextGradientColour = "#F5A91E",
                    upperTextColour = "#061A23",
                    priority = (uint)draft.Root.bossHuntBossMedalTable.Count,
                    icon = Asset("icons", icon),
                    conditions = { condition },
                }
            );
            return condition;
        }
    }

    /// <summary>In hundredths of the points that a boss is worth at most.</summary>
    static BossHuntScoringProto Bands()
    {
        var scoring = new BossHuntScoringProto { id = Scoring };
        // Each pair is the upper end of a band and its points, in ascending order. The best weight
        // gives 60 and the best combo 40, together the full 100, so raising one means lowering the
        // other. A weight value of .6 lies above .5 and below .75 and gets 45; a combo of .4 gets
        // 20.
        Fill(scoring.weightGaps, (.25f, 25), (.5f, 35), (.75f, 45), (1, 60));
        Fill(scoring.comboGaps, (.15f, 0), (.3f, 10), (.5f, 20), (.75f, 30), (1, 40));
        // For what was taken from one that got away.
        Fill(scoring.hpGaps, (0, 0), (.1f, 10), (.4f, 25), (.7f, 60), (1, 100));
        return scoring;

        static void Fill(List<BossHuntScoringGapProto> bands, params (float To, uint Points)[] all) =>
            bands.AddRange(
                all.Select(each => new BossHuntScoringGapProto { rangeMax = each.To, points = each.Points })
            );
    }
}
