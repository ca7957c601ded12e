using Tarnhook.Protocol;
using Tarnhook.Rules.Content;

namespace Tarnhook.Server.BossHunt;

/// <summary>A milestone that was reached; that of a stretch which begins anew can be reached more than once.</summary>
readonly record struct Reached(BossHuntMilestoneProto Milestone, int Repetition)
{
    public string Key => $"{Milestone.id}#{Repetition}";
}

/// <summary>The stretches of a hunt, one behind the other, and where on them so many points are.</summary>
sealed class HuntPath
{
    /// <param name="segment">Its variant for this player; none for the first.</param>
    public HuntPath(GameContent content, BossHuntProto hunt, string? segment = null)
    {
        Segment = hunt.segments.Find(each => each.id == segment) ?? hunt.segments[0];
        Rankings =
        [
            .. Segment
                .rankings.Select(id => content.Root.bossHuntRankingTable.Find(each => each.id == id))
                .OfType<BossHuntRankingProto>()
                .Where(each => each.enabled),
        ];
        Sections =
        [
            .. Segment
                .sections.Select(id => content.Root.bossHuntSectionTable.Find(section => section.id == id))
                .OfType<BossHuntSectionProto>()
                .Where(section => section.milestones.Count > 0),
        ];
    }

    public BossHuntSegmentProto Segment { get; }
    public IReadOnlyList<BossHuntSectionProto> Sections { get; }
    public IReadOnlyList<BossHuntRankingProto> Rankings { get; }

    static long First(BossHuntSectionProto section) => section.milestones[0].points;

    static long Last(BossHuntSectionProto section) => section.milestones[^1].points;

    /// <summary>Who is through with all of them stays in the last one.</summary>
    public BossHuntSectionProto At(long points) =>
        Sections.FirstOrDefault(section => Last(section) > points) ?? Sections[^1];

    /// <summary>How often the player has begun this stretch; 1 for the first time.</summary>
    public static int Repetition(BossHuntSectionProto section, long points)
    {
        long span = Last(section) - First(section);
        return section.repeatable && span > 0 && points >= Last(section)
            ? (int)((points - First(section)) / span) + 1
            : 1;
    }

    /// <summary>All that so many points have reached, in the order of the path.</summary>
    public IEnumerable<Reached> Behind(long points)
    {
        foreach (var section in Sections)
        {
            long span = Last(section) - First(section);
            int repetitions = Repetition(section, points);
            for (int i = 1; i <= repetitions; i++)
                foreach (var milestone in section.milestones)
                    if (milestone.points + (i - 1) * span <= points)
                        yield return new(milestone, i);
        }
    }
}
