using Tarnhook.Protocol;
using Tarnhook.Rules.Content;
using Tarnhook.Server.Clans;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Developers;
using Tarnhook.Server.State;
using static Tarnhook.Protocol.FisheryPowerFactorScore;
using static Tarnhook.Protocol.FisheryPowerLevelRewardProto.FisheryPowerRewardTypeProto;

namespace Tarnhook.Server.Boats
{
    /// <summary>The player's boat in one water, and the strength that she grows by.</summary>
    public sealed class OwnedBoat
    {
        /// <summary>As the client knows them.</summary>
        public Dictionary<Factor, long> Points { get; set; } = [];

        /// <summary>When they were most. What they have opened stays, whatever becomes of them.</summary>
        public Dictionary<Factor, long> Best { get; set; } = [];

        /// <summary>The last step whose present was given.</summary>
        public int PaidStep { get; set; }

        /// <summary>Rewards for a single factor that were taken.</summary>
        public List<string> Claimed { get; set; } = [];

        /// <summary>Parts in the order in which they were built: one for each upgrade, empty for one that offers none.</summary>
        public List<string> Parts { get; set; } = [];

        /// <summary>Empty for what she had from the beginning.</summary>
        public string Paint { get; set; } = "";
        public string Trophy { get; set; } = "";
        public string Name { get; set; } = "";

        /// <summary>By their place on the hull.</summary>
        public Dictionary<int, string> Stickers { get; set; } = [];
    }

    /// <summary>
    /// A boat for each water that the player can fish in. She grows with all that he does there: each step of strength brings
    /// a bonus and a present, and every second one something to build onto her.
    /// </summary>
    public sealed partial class Boats : PlayerPart
    {
        /// <summary>Until then one fishes from a borrowed one.</summary>
        public const int FirstLevel = 16;

        /// <summary>Of the presents for steps, and of those for the points that a single thing has brought.</summary>
        const string Source = "Boats",
            PointsSource = "BoatPoints";

        /// <summary>By water.</summary>
        public Dictionary<string, OwnedBoat> Fleet { get; set; } = [];

        public bool IsOpen => Player.Profile.Level >= FirstLevel;

        List<FisheryPowerSettingsProto> Design => World.Content.Root.fisheryPowerSettingsTable;

        internal FisheryPowerSettingsProto? SettingsOf(string? water) =>
            World.Content.Has("boats") ? Design.Find(each => each.enabled && each.fisheryId == water) : null;

        internal BoatProto? DesignOf(string water) =>
            SettingsOf(water) is { } settings
                ? World.Content.Root.boatTable.Find(boat => boat.id == settings.boatId)
                : null;

        /// <summary>Waters where she waits to be launched. It asks for no list, as it is asked after each step.</summary>
        IEnumerable<string> Ashore =>
            IsOpen
                ? Player.Travels.Fisheries.Keys.Where(water => !Fleet.ContainsKey(water) && SettingsOf(water) != null)
                : [];

        public override DateTimeOffset? Due => Ashore.Any() ? DateTimeOffset.MinValue : null;

        /// <summary>All at once, so that what was reached long before comes as one present.</summary>
        public override void Beat() => LaunchAll();

        internal void LaunchAll()
        {
            var presents = new List<PackElementProto>();
            foreach (var water in Ashore.ToList())
            {
                var boat = Fleet[water] = new();
                boat.Points = boat.Best = WaterPower.Of(Player, SettingsOf(water)!);
                presents.AddRange(TakePresents(water, boat));
            }
            Give(presents);
        }

        public override void Hear(Deed deed)
        {
            // What merely comes and goes makes nobody stronger.
            if (deed.Kind is DeedKind.Cast or DeedKind.FishLost or DeedKind.Earned or DeedKind.Spent)
                return;
            if (deed.Water is { } water)
                Reckon(water);
            else if (deed.Kind == DeedKind.PerkConfirmed)
                ReckonAll();
        }

        /// <summary>After much has changed that nobody was told of.</summary>
        internal void ReckonAll()
        {
            foreach (var water in Fleet.Keys)
                Reckon(water);
        }

        void Reckon(string water)
        {
            if (!Fleet.TryGetValue(water, out var boat) || SettingsOf(water) is not { } settings)
                return;
            var now = WaterPower.Of(Player, settings);
            long sum = now.Values.Sum(),
                before = boat.Points.Values.Sum();
            if (sum == before)
                return;
            var known = boat.Points;
            boat.Points = now;
            if (sum > boat.Best.Values.Sum())
                boat.Best = now;
            Player.Send(
                new FisheryPowerChangeNotification
                {
                    score = Describe(water, now),
                    maxScore = Describe(water, boat.Best),
                    prevScore = Describe(water, known),
                }
            );
            int step = boat.PaidStep;
            Give(TakePresents(water, boat));
            if (boat.PaidStep > step)
                TellUpgrades([water]);
        }

        /// <summary>Once for each step, in the same moment in which it is noted.</summary>
        List<PackElementProto> TakePresents(string water, OwnedBoat boat)
        {
            var settings = SettingsOf(water)!;
            var presents = new List<PackElementProto>();
            int reached = WaterPower.LevelAt(settings, boat.Best.Values.Sum());
            foreach (var step in settings.levels.Where(step => step.level > boat.PaidStep && step.level <= reached))
            foreach (var reward in step.rewards)
                if (reward.type == SIMPLE_REWARD)
                    presents.AddRange(World.Content.Packs[reward.rewardId!].packElements);
                else if (reward.type == CLAN_WALL_REWARD)
                    Player.Part<ClanWall>().ShareGift(reward.rewardId!, level: step.level);
            boat.PaidStep = Math.Max(boat.PaidStep, reached);
            return presents;
        }

        void Give(List<PackElementProto> presents)
        {
            if (presents.Count > 0)
                Player.RewardBook.Grant(presents, Source);
        }

        /// <summary>The reward of a single factor, once in each water.</summary>
        public ClaimableReward Claim(string? water, string? id)
        {
            var boat = Of(water);
            var reward = SettingsOf(water)!.factorRewards.Find(each => each.id == id);
            RefusedException.Unless(reward != null, $"no reward \"{id}\"");
            RefusedException.Unless(!boat.Claimed.Contains(id!), "it was taken already");
            RefusedException.Unless(
                boat.Points.Any(each => each.Key.ToString() == reward!.factor && each.Value >= reward.threshold),
                "there is more to do for it"
            );
            boat.Claimed.Add(id!);
            return Player.RewardBook.Make(reward!.rewardId, PointsSource)!;
        }

        public OwnedBoat Of(string? water) =>
            water != null && SettingsOf(water) != null && Fleet.TryGetValue(water, out var boat)
                ? boat
                : throw new RefusedException($"no boat in \"{water}\"");

        /// <summary>The step that the water has reached; 0 where there is no boat.</summary>
        public int PowerIn(string water) =>
            Fleet.TryGetValue(water, out var boat) && SettingsOf(water) is { } settings
                ? WaterPower.LevelAt(settings, boat.Best.Values.Sum())
                : 0;

        /// <summary>What the steps of a water have opened of one kind.</summary>
        IEnumerable<string> OpenedIn(string water, FisheryPowerLevelRewardProto.FisheryPowerRewardTypeProto type)
        {
            int power = PowerIn(water);
            return power == 0
                ? []
                : SettingsOf(water)!
                    .levels.Where(step => step.level <= power)
                    .SelectMany(step => step.rewards)
                    .Where(reward => reward.type == type)
                    .Select(reward => reward.rewardId!);
        }

        /// <summary>How far the boat of a water lets the player learn this skill.</summary>
        public int SkillLevelIn(string water, string skill) =>
            OpenedIn(water, SKILL_LEVEL_UNLOCK).Count(id => id == skill);

        /// <summary>For perks.</summary>
        public IEnumerable<string> LentPlaces => Fleet.Keys.SelectMany(water => OpenedIn(water, LICENCE_SLOT_UNLOCK));

        public override float Bonus(Balance.Bonus what, LureProto lure)
        {
            if (
                what is not (Balance.Bonus.Weight or Balance.Bonus.ComboZone or Balance.Bonus.Bait)
                || lure.fisheryId is not { } water
                || PowerIn(water) is not (> 0 and var power)
                || SettingsOf(water)!.levels.Find(step => step.level == power)?.bonus is not { } bonus
            )
                return 0;
            var off = SettingsOf(water)!.disabledBonuses;
            float share = what switch
            {
                Balance.Bonus.Weight when off is not { flatteningPointModifierDisabled: true } =>
                    bonus.flatteningPointModifier,
                Balance.Bonus.ComboZone when off is not { comboZoneSizeModifierDisabled: true } =>
                    bonus.comboZoneSizeModifier,
                // Whichever is greater is the one that the player has read.
                Balance.Bonus.Bait
                    when off
                        is not {
                            baitFishVariantChanceModifierDisabled: true,
                            baitDefaultComboBonusFractionModifierDisabled: true
                        } => Math.Max(bonus.baitFishVariantChanceModifier, bonus.baitDefaultComboBonusFractionModifier),
                _ => 0,
            };
            return share * (1 + Player.SkillBook.In(water, SkillProto.TypeProto.FISHERY_POWER_BONUS));
        }

        [Command("Makes a water as strong as this step asks for, 1 to 10")]
        public void Strengthen(string water, int step)
        {
            var boat = Of(water);
            long missing = SettingsOf(water)!.levels.Find(each => each.level == step)?.threshold ?? 0;
            missing -= boat.Best.Values.Sum();
            if (missing <= 0)
                return;
            Count(water, Factor.LURES, boat.Best.GetValueOrDefault(Factor.LURES) + missing);
        }

        [Command("Sets the points that one thing has brought a water at best: LURES, STARS, RODS, LICENCE or SKILLS")]
        public void Count(string water, Factor what, long points)
        {
            var boat = Of(water);
            boat.Best = new(boat.Best) { [what] = Math.Max(0, points) };
            Give(TakePresents(water, boat));
            Greet();
        }
    }
}

namespace Tarnhook.Server.State
{
    public partial class Player
    {
        public Server.Boats.Boats Boats => Part<Server.Boats.Boats>();
    }
}
