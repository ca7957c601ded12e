/*
 * Lets rewards show skill tokens: a token element carries the fishery's id as its own, and takes
 * its icon and tooltip from the token of that fishery's skill tree.
 */
using Tarnhook.Features.Rewards;
using Tarnhook.Gear;

namespace Tarnhook.Content;

/// <summary>Tokens for the skills of one fishery, as rewards show them.</summary>
public sealed class SkillTokenPackElementContentModel(string fisheryId, SkillTokenContentModel token)
    : PackElementContentModel(fisheryId, token.TooltipTranslation, token.Icon, token.Icon)
{
    public override PackElementType Type => PackElementType.SKILL_TOKEN;
}

public static partial class LiveContent
{
    /// <summary>
    /// An id without a known fishery, or whose fishery has no skill tree, gives null rather than an
    /// error.
    /// </summary>
    static readonly RewardKind skillTokenElements = new(
        PackElementType.SKILL_TOKEN,
        id =>
            GetFishery(id, canBeNull: true)?.SkillTree is { } skills
                ? new SkillTokenPackElementContentModel(id, skills.SkillToken)
                : null
    )
    {
        Title = "rewardKind.skillToken",
        Icon = "rewards/skill-token",
        Read = static (part, from) => from.SkillTokens(part.skillTokens),
    };
}
