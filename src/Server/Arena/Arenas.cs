using Tarnhook.Protocol;
using Tarnhook.Rules.Fight;
using Tarnhook.Rules.Time;
using Tarnhook.Server.Account;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Developers;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Arena
{
    /// <summary>
    /// The arena that is open to the player: what he has caught there, and what the fish that got away have left. No day
    /// opens one yet: it has no windows in which clans could meet.
    /// </summary>
    public sealed class Arenas : PlayerPart
    {
        const string By = "arena";

        /// <summary>A client counts hit points in parts of them.</summary>
        const double Rounding = 0.5;

        /// <summary>The design of the one that is open.</summary>
        public string? Open { get; set; }
        public DateTimeOffset Until { get; set; }

        /// <summary>By fish, as <see cref="Left"/>.</summary>
        public Dictionary<string, int> Caught { get; set; } = [];

        /// <summary>The strength of the next one, where it has been fought before.</summary>
        public Dictionary<string, int> Left { get; set; } = [];

        public override void Mend()
        {
            if (World.Content.Root.arenaTable.TrueForAll(each => each.id != Open))
                Open = null;
        }

        bool IsOn(string? arena) => Open != null && Open == arena && World.Now < Until;

        ArenaProto Design => World.Content.Root.arenaTable.Find(each => each.id == Open)!;
        ArenaFishSetupProto Setup =>
            World.Content.Root.arenaFishSetupTable.Find(each => each.id == Design.fishSetupId)!;
        ArenaGearLevelProto Gear => World.Content.Root.arenaGearTable.Find(each => each.id == Design.gearId)!.levels[0];

        public override void Greet()
        {
            if (IsOn(Open))
                Player.Send(
                    new ArenasNotification
                    {
                        arenas =
                        {
                            new ArenaBriefInfo
                            {
                                arenaId = Open,
                                status = ArenaBriefInfo.Status.ACTIVE,
                                timeToRegularEnd = Run.Seconds(Until - World.Now),
                            },
                        },
                    }
                );
        }

        [Command("Opens an arena for an hour, with all its fish unhurt")]
        public void Call()
        {
            (Open, Until) = (World.Content.Root.arenaTable[0].id, World.Now.AddHours(1));
            Caught.Clear();
            Left.Clear();
            Greet();
        }

        public ArenaDashboardReply Show(string? id)
        {
            var arena = new Protocol.Arena { arenaId = id ?? "", status = Protocol.Arena.Status.NOT_AVAILABLE };
            if (Open != null && Open == id)
            {
                arena.status = IsOn(id) ? Protocol.Arena.Status.ACTIVE : Protocol.Arena.Status.FINISHED;
                arena.fishes.AddRange(Setup.fishes.Select(Describe));
                arena.fishCatches.AddRange(Setup.fishes.Select(Count));
            }
            return new() { arena = arena };
        }

        ArenaFish Describe(ArenaFishProto fish) =>
            new()
            {
                fishId = fish.fishId,
                rarityId = World.Content.Root.arenaFishModelTable.Find(each => each.id == fish.fishId)!.rarity,
                totalAmount = fish.totalAmount,
                stockedOut = IsGone(fish),
                locked = false,
                hpPercentage = HpOf(fish) / (float)fish.hp,
                arenaPointsMin = fish.pointsMin,
                arenaPointsMax = fish.pointsMax,
            };

        ArenaFishCatch Count(ArenaFishProto fish) =>
            new() { fishId = fish.fishId, catchAmount = Caught.GetValueOrDefault(fish.fishId!) };

        bool IsGone(ArenaFishProto fish) => Caught.GetValueOrDefault(fish.fishId!) >= fish.totalAmount;

        int HpOf(ArenaFishProto fish) => Left.GetValueOrDefault(fish.fishId!, fish.hp);

        public ArenaStartFishingReply Start(ArenaStartFishingRequest request)
        {
            if (!IsOn(request.arenaId))
                return new() { status = ArenaStartFishingReply.Status.ARENA_TIME_HAS_ENDED };
            var spot = Design.fishingSpots.Find(each => each.id == request.fishingSpotId) ?? Design.fishingSpots[0];
            var swimming = spot.availableFish.FindAll(each => !IsGone(Fish(each.fishId)));
            if (swimming.Count == 0)
                return new() { status = ArenaStartFishingReply.Status.ARENA_LOCKED };
            var fish = Fish(World.Dice.Pick(swimming, each => each.drawWeight)!.fishId);
            int hp = HpOf(fish);
            Player.Fight.Begin(By, fish.fishId!, FightLength.Seconds(hp, Gear.castDmg, MostDamage));
            var reply = new ArenaStartFishingReply
            {
                status = ArenaStartFishingReply.Status.SUCCESS,
                fishId = fish.fishId,
                currentHp = hp,
                hpPercentage = hp / (double)fish.hp,
                dps = Gear.dps,
                initialDmg = Gear.castDmg,
                critStrikeDmg = Gear.critStrikeDmg,
                minigameLengthMillis = (long)(Gear.timeToCatchFish * 1000),
            };
            reply.aggressionPoints.AddRange(
                Pull.Draw(World, fish.aggressionId ?? Setup.defaultFishAggressionId, new(.5f), Gear.timeToCatchFish)
            );
            reply.critCharges.AddRange(
                Gear.critCharges.Select(charge => new ArenaFishingCritCharge { critMultiplier = charge.dmgMultiplier })
            );
            return reply;
        }

        ArenaFishProto Fish(string? id) =>
            Setup.fishes.Find(each => each.fishId == id) ?? throw new RefusedException($"no fish \"{id}\"");

        /// <summary>In a second, by whoever never leaves the best tension.</summary>
        double MostDamage =>
            Gear.dps
            + Gear.critStrikeDmg
                * Gear.critCharges.Select(charge => charge.dmgMultiplier).FirstOrDefault()
                / World.Content.Root.arenaGlobalSettings!.critChargeLoadDuration;

        public ArenaFinishFishingReply Finish(ArenaFinishFishingRequest request)
        {
            RefusedException.Unless(Player.Fight.Hooked is { By: By }, "no fight in the arena");
            string id = Player.Fight.Hooked!.Fish;
            double seconds = (World.Now - Player.Fight.Hooked.Since).TotalSeconds;
            if (!IsOn(request.arenaId))
            {
                Player.Fight.End(By, id, false);
                return new() { status = ArenaFinishFishingReply.Status.ARENA_TIME_HAS_ENDED };
            }
            var fish = Fish(id);
            int hp = HpOf(fish);
            // Nobody can have done more than that in this time.
            double most = Gear.castDmg + Gear.critStrikeDmg + MostDamage * seconds;
            double damage = double.IsFinite(request.dmgDealt) ? Math.Clamp(request.dmgDealt, 0, most) : 0;
            bool isCaught = Player.Fight.End(By, id, !request.lineBreak && damage >= hp - Rounding);
            if (!isCaught)
            {
                Left[id] = Math.Max(1, hp - (int)damage);
                return new() { status = ArenaFinishFishingReply.Status.FISH_ESCAPED };
            }
            Left.Remove(id);
            Caught[id] = Caught.GetValueOrDefault(id) + 1;
            int points = fish.pointsMin + World.Dice.Below(fish.pointsMax - fish.pointsMin + 1);
            Player.Did(new(DeedKind.ArenaFishCaught, id) { Points = points });
            return new()
            {
                status = ArenaFinishFishingReply.Status.SUCCESS,
                caughtFish = new()
                {
                    fishId = id,
                    totalAmount = fish.totalAmount,
                    arenaPoints = points,
                    stockedOut = IsGone(fish),
                },
                caughtFishCatch = Count(fish),
            };
        }
    }

    /// <inheritdoc cref="Arenas"/>
    public sealed class ArenaHandler : Handler
    {
        public ArenaDashboardReply Show(Player player, ArenaDashboardRequest request) =>
            player.Arenas.Show(request.arenaId);

        public ArenaStartFishingReply Start(Player player, ArenaStartFishingRequest request) =>
            player.Arenas.Start(request);

        public ArenaFinishFishingReply Finish(Player player, ArenaFinishFishingRequest request) =>
            player.Arenas.Finish(request);
    }
}

namespace Tarnhook.Server.State
{
    public partial class Player
    {
        public Arena.Arenas Arenas => Part<Arena.Arenas>();
    }
}
