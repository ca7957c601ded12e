using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.BattlePass;
using Tarnhook.Features.Rewards;
using Tarnhook.Protocol;

namespace Tarnhook.Features.BattlePass
{
    /// <summary>A pass: steps with rewards, one row for everybody and one for owners of the gold pass.</summary>
    public sealed class BattlePassContentModel(BattlePassProto proto)
    {
        public string BattlePassId => proto.id;
        public string TitlePhraselId => proto.titlePhrasel;
        public AssetBundleEntryModel GoldPassIcon { get; } = AssetBundleEntryModel.Create(proto.goldPassIcon);
        public AssetBundleEntryModel EnergyIcon { get; } = AssetBundleEntryModel.Create(proto.energyIcon);
    }
}

namespace Tarnhook.Content
{
    /// <summary>The second row of a pass, as rewards show it.</summary>
    public sealed class GoldPassPackElementContentModel(BattlePassContentModel pass)
        : PackElementContentModel(pass.BattlePassId, pass.TitlePhraselId, pass.GoldPassIcon, pass.GoldPassIcon)
    {
        public override PackElementType Type => PackElementType.GOLD_PASS;
        public BattlePassContentModel BattlePass => pass;
    }

    /// <summary>Points towards the next step of a pass, as rewards show them.</summary>
    public sealed class BattlePassEnergyPackElementContentModel(BattlePassContentModel pass)
        : PackElementContentModel(pass.BattlePassId, pass.TitlePhraselId, pass.EnergyIcon, pass.EnergyIcon)
    {
        public override PackElementType Type => PackElementType.BATTLE_PASS_ENERGY;
    }

    public static partial class LiveContent
    {
        static readonly LazyContentTable<string, BattlePassProto, BattlePassContentModel> battlePass = new(
            95,
            "battlePass",
            c => c.BattlePassTable,
            r => r.id,
            r => new(r)
        );

        static readonly RewardKind goldPassElements = new(
            PackElementType.GOLD_PASS,
            id => GetBattlePass(id) is { } pass ? new GoldPassPackElementContentModel(pass) : null
        )
        {
            Title = "rewardKind.goldPass",
            Icon = "rewards/gold-pass",
            Read = static (part, from) =>
                from.Items(
                    part.goldPasses,
                    PackElementType.GOLD_PASS,
                    (id, _, element) =>
                        GetBattlePass(id) is { } pass ? new ClaimableRewardGoldPassContentModel(pass, element) : null
                ),
        };

        static readonly RewardKind battlePassEnergyElements = new(
            PackElementType.BATTLE_PASS_ENERGY,
            id => GetBattlePass(id) is { } pass ? new BattlePassEnergyPackElementContentModel(pass) : null
        )
        {
            Title = "rewardKind.passPoints",
            Icon = "rewards/pass-energy",
            Read = static (part, from) =>
                from.Items(
                    part.battlePassEnergy,
                    PackElementType.BATTLE_PASS_ENERGY,
                    (id, amount, element) =>
                        GetBattlePass(id) is { } pass
                            ? new ClaimableRewardBattlePassEnergyItemModel(pass, amount, element)
                            : null
                ),
        };

        /// <summary>None for an id that the design data does not have.</summary>
        public static BattlePassContentModel? GetBattlePass(string? id) => battlePass.Get(id, canBeNull: true);
    }
}
