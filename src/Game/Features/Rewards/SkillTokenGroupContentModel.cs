using Tarnhook.Content;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Rewards;

/// <summary>The skill tokens that a pack may hold.</summary>
public sealed class SkillTokenGroupContentModel
{
    public SkillTokenGroupContentModel(SkillTokenGroupProto proto)
    {
        GuaranteedTokens = proto.guaranteedTokens.ConvertAll(t => new GuaranteedTokenContentModel(t));
        float sure = GuaranteedTokens.Sum(t => t.Amount);
        Amount = new(sure, sure);
        Fisheries =
        [
            .. proto.fisheries.Select(id => LiveContent.GetFishery(id, canBeNull: true)).OfType<FisheryContentModel>(),
        ];
        FisheriesAmount = proto.fisheriesAmount;
        FisheriesAmountSpecified = proto.fisheriesAmountSpecified;
        TokensAmount = new(proto.tokensAmount, proto.tokensAmount);
        TokensAmountSpecified = proto.tokensAmountSpecified;
    }

    /// <summary>Tokens of which the player chooses some.</summary>
    public SkillTokenGroupContentModel(List<SkillTokenDraftProto> drafts) =>
        TokensAmount = Amount = new(drafts.Sum(d => d.amount?.min ?? 0), drafts.Sum(d => d.amount?.max ?? 0));

    public IReadOnlyList<GuaranteedTokenContentModel> GuaranteedTokens { get; } = [];
    public MinMaxModel Amount { get; }
    public IReadOnlyList<FisheryContentModel> Fisheries { get; } = [];

    /// <summary>The tokens are for so many fisheries.</summary>
    public int FisheriesAmount { get; }
    public bool FisheriesAmountSpecified { get; }
    public MinMaxModel TokensAmount { get; }
    public bool TokensAmountSpecified { get; }
}

/// <summary>Tokens that a pack is sure to hold.</summary>
public sealed class GuaranteedTokenContentModel(GuaranteedSkillTokenProto proto)
{
    public int Amount => proto.amountSpecified ? proto.amount : 1;

    /// <summary>Empty when they may be for any fishery.</summary>
    public string FisheryId => proto.fisheryId;
}
