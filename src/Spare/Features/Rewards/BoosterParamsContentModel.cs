using Tarnhook.Content;

namespace Tarnhook.Features.Rewards;

/// <summary>The skill tokens of a pack in one line.</summary>
public sealed record BoosterParamsSkillInfoContentModel(SkillTokenGroupContentModel SkillGroup) : IModel
{
    public MinMaxModel TokensAmount => SkillGroup.TokensAmount;
    public int FisheriesAmount => SkillGroup.FisheriesAmount;
}
