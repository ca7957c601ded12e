using Tarnhook.Protocol;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.State;
using static Tarnhook.Protocol.PowerScoreBonusSettingsProto;

namespace Tarnhook.Server.PowerScore
{
    /// <summary>For parts of a player that make him stronger: what each has adds to his power score.</summary>
    public interface IPower
    {
        PowerScoreFactor Factor { get; }

        /// <summary>Points, before anything limits them.</summary>
        double Power { get; }
    }

    /// <summary>Something that the score is made of.</summary>
    /// <param name="IsShare">It multiplies what the others add up to: 1.1 for ten per cent more.</param>
    public readonly record struct Factor(PowerScoreFactor Kind, double Value, double Most, bool IsShare = false);

    /// <summary>One number for all that a player has reached. The higher it is, the sooner his fish tire.</summary>
    public sealed class Strength : PlayerPart
    {
        /// <summary>As the client knows them.</summary>
        public Dictionary<PowerScoreFactor, double> Known { get; set; } = [];

        public bool IsOpen => Player.Has(LockedFeatureType.POWER_SCORE);

        PowerScoreSettingsProto Settings => Formula.SettingsOf(World.Content);

        public long Score => Formula.Sum(Count());

        public override void Begin() => Known = Count();

        IEnumerable<Factor> Factors => Formula.Of(Player);

        public override void Hear(Deed deed)
        {
            // What merely comes and goes makes nobody stronger.
            if (deed.Kind is DeedKind.Cast or DeedKind.FishLost or DeedKind.Earned or DeedKind.Spent)
                return;
            var (now, before) = (Count(), Known);
            if (now.Count == before.Count && now.All(each => before.GetValueOrDefault(each.Key) == each.Value))
                return;
            var (score, was) = (Formula.Sum(now), Formula.Sum(before));
            Known = now;
            if (IsOpen)
                foreach (var (factor, value) in now)
                    if (before.TryGetValue(factor, out double old) && old != value)
                        Player.Send(
                            new PowerScoreChangeNotification
                            {
                                factor = factor,
                                oldFactorValue = old,
                                newFactorValue = factor == PowerScoreFactor.ELO ? value : old + Gain(value - old),
                                oldPowerScore = was,
                                newPowerScore = score,
                            }
                        );
            if (score > was)
                Player.Did(new(DeedKind.PowerReached, "", score - was) { Points = (int)Math.Min(score, int.MaxValue) });
        }

        /// <inheritdoc cref="Formula.Gain"/>
        public double Gain(double points) => Formula.Gain(Player, points);

        Dictionary<PowerScoreFactor, double> Count() =>
            Player.Look(() => Factors.ToDictionary(each => each.Kind, each => each.Value));

        public override void Describe(PlayerGeneralInfo info) => info.powerScore = Score;

        public override void Tell(PlayerInfo info) => info.generalInfo = Player.Profile.Describe();

        public override float Bonus(Balance.Bonus what, LureProto lure) =>
            !IsOpen
                ? 0
                : (float)(
                    what switch
                    {
                        Balance.Bonus.Damage => BonusOf(PowerScoreBonusTypeProto.DAMAGE),
                        Balance.Bonus.Combo => BonusOf(PowerScoreBonusTypeProto.MAX_COMBO),
                        // It is told as a multiple.
                        Balance.Bonus.Dream => Math.Max(0, BonusOf(PowerScoreBonusTypeProto.DREAM_FISHING_CHANCE) - 1),
                        _ => 0,
                    }
                );

        double BonusOf(PowerScoreBonusTypeProto type) =>
            Settings.bonusSettings.Find(each => each.enabled && each.type == type) is { } bonus
                ? Formula.Reached(bonus, Score).Now.y
                : 0;

        public PowerScoreGetMainWindowReply Describe()
        {
            var reply = new PowerScoreGetMainWindowReply
            {
                powerScore = Score,
                currentTrophies = Player.DuelBook.Trophies,
            };
            reply.factors.AddRange(
                Factors.Select(each => new PowerScoreFactorState
                {
                    factor = each.Kind,
                    value = each.Value,
                    isPercentageBasedFormat = each.IsShare,
                    maxValue = each.Most,
                })
            );
            foreach (var bonus in Settings.bonusSettings.Where(each => each.enabled))
            {
                var (now, next) = Formula.Reached(bonus, Score);
                reply.bonuses.Add(
                    new()
                    {
                        bonus = Enum.Parse<PowerScoreBonus>(bonus.type.ToString()),
                        id = bonus.id,
                        previousThresholdRequirement = (long)now.x,
                        previousThresholdBonus = now.y,
                        nextThresholdRequirement = (long)next.x,
                        nextThresholdBonus = next.y,
                        currentBonus = now.y,
                    }
                );
            }
            return reply;
        }
    }
}

namespace Tarnhook.Server.State
{
    public partial class Player
    {
        public PowerScore.Strength Strength => Part<PowerScore.Strength>();
    }
}
