using Tarnhook.Protocol;

namespace Tarnhook.Gear;

/// <summary>What a player can sell, and what the bar above shows meanwhile.</summary>
public sealed class SellSettingsContentModel(SellSettingsProto proto)
{
    public IReadOnlyList<string> TopBarResources => proto.topBarResources;
    public bool SellInBoostersEnabled => proto.sellInBoostersEnabled;
    public bool SellSkillTokensEnabled => proto.sellSkillTokensEnabled;
    public bool SellLuresEnabled => proto.sellLuresEnabled;
}
