using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.MainScreen;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Monsters;

public sealed class MonstersSettingsContentModel(MonsterSettingsProto proto)
{
    public bool MonstersEnabled => proto.enabled;
    public AssetBundleEntryModel MainscreenIcon { get; } = AssetBundleEntryModel.Create(proto.mainscreenIcon);
}

/// <summary>One monster. Its id is also the key of its name.</summary>
public sealed class MonsterContentModel(MonsterProto proto)
{
    public string Id => proto.id;
    public string FishNamePhraselId => proto.id;
    public string DescriptionPhraselId => proto.monsterDescriptionId;
    public string Rarity => proto.rarityId;
    public string FisheryId => proto.fisheryId;
    public AssetBundleEntryModel FishAsset { get; } = AssetBundleEntryModel.Create(proto.assets!.model);

    /// <summary>What is seen of one that was never caught: only its shape, and two eyes.</summary>
    public AssetBundleEntryModel ShapeAsset { get; } =
        AssetBundleEntryModel.Create(proto.assets!.model!.bundleName, proto.assets.model.assetName + "-shape");
    public AssetBundleEntryModel Icon { get; } = AssetBundleEntryModel.Create(proto.assets!.smallIcon);
    public AssetBundleEntryModel VoucherIcon { get; } = AssetBundleEntryModel.Create(proto.assets!.voucherIcon);
    public float Hp => proto.hp;
    public string MinigameSettingsId => proto.minigameSettingsId;
    public string SuggestedVoucherId => proto.suggestedVoucherId;
}

public static class MonsterRarityHelper
{
    static readonly string[] order = ["COMMON", "RARE", "EPIC", "MYTHICAL", "LEGENDARY", "UNIQUE"];

    /// <summary>0 for one that nobody knows.</summary>
    public static int GetRarityOrder(MonsterContentModel monster) => Array.IndexOf(order, monster.Rarity) + 1;
}

/// <summary>A water in which monsters are hunted for a time.</summary>
public sealed class MonsterSpotContentModel : IModel
{
    public MonsterSpotContentModel(MonsterSpotProto proto)
    {
        (Id, Enabled) = (proto.id, proto.enabled);
        (StartDate, EndDate, EndShowDate) = (
            proto.startDate.ToDateTime(),
            proto.endDate.ToDateTime(),
            proto.endShowDate.ToDateTime()
        );
        foreach (var bet in proto.voucherBets)
            AllowedBetsMultipliers.Add(bet.amount, bet.betDescription);
        FishingVouchers = proto.vouchers.ConvertAll(voucher => new MonsterFishingVoucherContentModel(voucher));
        CashbackThresholds = proto.voucherCashbackThresholds.ConvertAll(each =>
            (each.id, each.requiredPoints, each.rewardId)
        );
        var next = 1;
        foreach (var reward in proto.rankingRewards.OrderBy(reward => reward.rangeMax))
        {
            RankingRewards.Add(new(reward.rewardId, next, reward.rangeMax));
            next = reward.rangeMax + 1;
        }
        LoopLastThreshold = proto.loopLastCashbackThreshold;
        WelcomePopupSettings = new(proto.welcomePopupSettings ?? new());
        Shortcut = new(proto.currenciesShortcut!);
        (PassiveDamageInterval, ChargeLoadDuration) = (proto.passiveDamageInterval, proto.critChargeLoadDuration);
        Rod = AssetBundleEntryModel.Create(proto.rod);
        MinigameFisheryId = proto.minigameFisheryId;
    }

    /// <summary>That of its water.</summary>
    public string Id { get; }
    public bool Enabled { get; }

    /// <summary>As the design has them, the least date for none. Whether it is open, the server says.</summary>
    public DateTime StartDate { get; }

    /// <inheritdoc cref="StartDate"/>
    public DateTime EndDate { get; }

    /// <summary>Until then its ranking can be seen.</summary>
    public DateTime EndShowDate { get; }
    public IReadOnlyList<MonsterFishingVoucherContentModel> FishingVouchers { get; }
    public List<RankingRewardContentModel> RankingRewards { get; } = [];
    public IReadOnlyList<(string Id, int RequiredPoints, string RewardId)> CashbackThresholds { get; }
    public bool LoopLastThreshold { get; }
    public MonsterSpotWelcomePopupContentModel WelcomePopupSettings { get; }

    /// <summary>To where vouchers are had.</summary>
    public ShortcutContentModel Shortcut { get; }

    /// <summary>Seconds between two blows that come by themselves.</summary>
    public float PassiveDamageInterval { get; }

    /// <summary>Seconds in which a strike gathers its strength.</summary>
    public float ChargeLoadDuration { get; }
    public AssetBundleEntryModel Rod { get; }

    /// <summary>What the water looks like in a fight.</summary>
    public string MinigameFisheryId { get; }

    /// <summary>By how many vouchers: what one reads there.</summary>
    public Dictionary<int, string> AllowedBetsMultipliers { get; } = [];
}

/// <summary>A voucher that pays for a hunt, and what it leads to.</summary>
public sealed class MonsterFishingVoucherContentModel(MonsterFishingVoucherProto proto)
{
    public string Id => proto.id;
    public string ResourceId => proto.resourceId;

    /// <summary>By rarity, in the order of the design.</summary>
    public IReadOnlyList<(string Rarity, int Weight)> MonsterRarityDrawWeights { get; } =
        proto.monsterRarityDrawWeights.ConvertAll(each => (each.rarityId, each.drawWeight));

    /// <summary>The least that comes for it; none where nothing does.</summary>
    public string? MinimalRequiredRarity => MonsterRarityDrawWeights.FirstOrDefault(each => each.Weight > 0).Rarity;
}

public sealed class MonsterSpotWelcomePopupContentModel(MonsterSpotWelcomePopupProto proto)
{
    public bool Enabled => proto.enabled;
    public AssetBundleEntryModel VouchersInfoIcon { get; } = AssetBundleEntryModel.Create(proto.vouchersInfoIcon);
    public string WelcomeRewardId => proto.welcomeReward;
    public bool HasReward => !string.IsNullOrEmpty(proto.welcomeReward);
}

/// <summary>A set of monsters: whoever has caught them all has its reward.</summary>
public sealed class MonsterSpotContractContentModel(MonsterContractProto proto)
{
    public string Id => proto.id;
    public string RewardId => proto.rewardId;

    /// <summary>For everybody of the player's clan; empty for none.</summary>
    public string ClanRewardId => proto.clanWallRewardId;
    public IReadOnlyList<string> MonsterEntriesIds { get; } = proto.entries.ConvertAll(entry => entry.monsterId);
    public string ContractNamePhraselId => proto.contractNameId;
    public string ContractDescriptionPhraselId => proto.contractDescriptionId;
    public string RewardTitlePhraselId => proto.rewardTitleId;
    public string RewardDescriptionPhraselId => proto.rewardDescriptionId;
    public AssetBundleEntryModel ContractsIcon { get; } = AssetBundleEntryModel.Create(proto.contractIcon);
}

public sealed class MonsterStarMeterContentModel(MonsterStarMeterProto proto)
{
    public string Id => proto.id;
    public bool Enabled => proto.enabled;
    public IReadOnlyList<MonsterStarMeterThresholdContentModel> Thresholds { get; } =
        proto.thresholds.ConvertAll(each => new MonsterStarMeterThresholdContentModel(each));
}

public sealed class MonsterStarMeterThresholdContentModel(MonsterStarMeterThresholdProto proto)
{
    public string Id => proto.id;

    /// <summary>In all, not since the one before.</summary>
    public int StarsRequired => proto.requiredStars;
    public string RewardId => proto.rewardId;
}
