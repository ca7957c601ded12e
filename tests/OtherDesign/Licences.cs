using Tarnhook.Protocol;

namespace Tarnhook.Tests;

/// <summary>Two perks are good in matches of whatever kind, not for one fish.</summary>
sealed class OtherLicences : IDesignChange
{
    public const string Duels = "perk.duels",
        Contests = "perk.contests";

    public void Change(GameModelProto design)
    {
        Add(Duels, ExtendedGearPerkConditionTypeEnumProto.GPC_IN_DUEL);
        Add(Contests, ExtendedGearPerkConditionTypeEnumProto.GPC_IN_CHAMPIONSHIP);

        void Add(string id, ExtendedGearPerkConditionTypeEnumProto when)
        {
            var perk = ProtoMessage.Parse<ExtendedGearPerkProto>(design.extendedGearPerkTable[0].ToBytes());
            perk.id = id;
            perk.conditions.Clear();
            perk.conditions.Add(new() { conditionType = when });
            design.extendedGearPerkTable.Add(perk);
        }
    }
}
