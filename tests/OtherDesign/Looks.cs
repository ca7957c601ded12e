using Tarnhook.Protocol;
using static Tarnhook.Protocol.AssetsChangeThresholdConditionProto;

namespace Tarnhook.Tests;

/// <summary>A pike looks older with a better lure, and the open sea is a reef for the rich.</summary>
sealed class Looks : IDesignChange
{
    public const string OldPike = "pike.old",
        Reef = "boss.reef";
    public const int Tokens = 5000;

    public void Change(GameModelProto design)
    {
        var mossback = design.bossHuntBossTable.Find(boss => boss.id == "mossback")!.assets!;
        design.fishAssetTable.Add(
            new()
            {
                id = OldPike,
                icon = mossback.icon,
                model = mossback.model,
            }
        );
        var pike = Rule(AssetsChangeThresholdCondition.LURE_LEVEL, "4", new() { fishAssetsId = OldPike });
        (pike.assetsType, pike.fishId) = (AssetsChangeProto.AssetsTypeProto.FISH, "pike");
        var sea = Rule(AssetsChangeThresholdCondition.EVENT_CURRENCY, $"{Tokens}", new() { fisheryAssetsId = Reef });
        (sea.fisheryId, sea.eventCurrencyId) = ("ocean", "default");

        AssetsChangeProto Rule(AssetsChangeThresholdCondition type, string value, AssetsChangeThresholdProto look)
        {
            look.conditionValue.Add(new() { id = "value", value = value });
            var rule = new AssetsChangeProto
            {
                enabled = true,
                conditionId = new() { type = type },
                thresholds = { look },
            };
            design.assetsChangeTable.Add(rule);
            return rule;
        }
    }
}
