using System.Globalization;
using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Gear;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Arena;

/// <summary>The rod that the player has in the arena, and what he can make of it.</summary>
public sealed class ArenaRodModel : UpdatableModel
{
    /// <summary>So many options have a window of their own; more come in a list.</summary>
    public const int FewOptions = 3;

    public RodAssetContentModel? RodAssets { get; private set; }
    public ArenaRodDetailsContentModel? Details { get; private set; }
    public int RodLevel { get; private set; }
    public int RodMaxLevel { get; private set; }
    public ArenaRodPerksModel RodPerks { get; } = new();
    public PriceModel ResetPrice { get; } = new(0, "");
    public PriceModel UpgradePrice { get; } = new(0, "");
    public PriceModel RedrawPrice { get; } = new(0, "");

    /// <summary>More options than usual can be drawn for a higher price.</summary>
    public bool HasMultiRedrawOption { get; private set; }
    public PriceModel MultiRedrawPrice { get; } = new(0, "");
    public int MultiRedrawBonusAmount { get; private set; }
    public ArenaRodAllBonusesModel AllBonuses { get; } = new();

    /// <summary>A bonus waits to be chosen.</summary>
    public bool IsBonusDrawAvailable { get; private set; }
    public bool HasNextLevel { get; private set; }

    /// <summary>Those that lie before the player.</summary>
    public ArenaRodSelectOptionsBonusModel DrawBonusOptions { get; } = new();

    /// <summary>All that could be drawn, with what it would become.</summary>
    public IReadOnlyList<ArenaRodBonusModel> PossibleBonusesForDraw { get; private set; } = [];

    public void Update(ArenaGear gear)
    {
        RodAssets = LiveContent.GetRodAssets(gear.rodAssetsId, canBeNull: true);
        Details = LiveContent.GetArenaRodDetails(gear.rodDetailsId, canBeNull: true);
        (RodLevel, RodMaxLevel, HasNextLevel) = (gear.currentLevel, gear.maxLevel, gear.hasNextLevel);
        ResetPrice.Update(gear.resetPrice ?? new());
        UpgradePrice.Update(gear.upgradePrice ?? new());
        RedrawPrice.Update(gear.bonusRedrawPrice ?? new());
        HasMultiRedrawOption = gear is { bonusMultiRedrawPrice: not null, multiRedrawBonusAmountSpecified: true };
        if (HasMultiRedrawOption)
        {
            MultiRedrawPrice.Update(gear.bonusMultiRedrawPrice!);
            MultiRedrawBonusAmount = gear.multiRedrawBonusAmount;
        }
        IsBonusDrawAvailable = gear.bonusDrawAvailable;
        RodPerks.Update(gear);
        AllBonuses.Update(gear.bonuses);
        NotifyChanged();
    }

    public void Update(ArenaGearPickBonusReply reply)
    {
        AllBonuses.Update(reply.bonuses);
        IsBonusDrawAvailable = reply.nextBonusDrawAvailable;
        NotifyChanged();
    }

    public void UpdateDrawBonuses(ArenaDrawBonusReply reply)
    {
        PossibleBonusesForDraw = reply.possibleBonuses.ConvertAll(bonus => new ArenaRodBonusModel(bonus));
        DrawBonusOptions.Update(reply.drawnBonuses);
    }

    public void UpdateDrawBonuses(ArenaRedrawBonusReply reply) => DrawBonusOptions.Update(reply.drawnBonuses);
}

/// <summary>What a rod of the arena can do.</summary>
public sealed class ArenaRodPerksModel : UpdatableModel
{
    public ArenaRodPerkModel? DamagePerSecond { get; private set; }
    public ArenaRodPerkModel? CriticalDmg { get; private set; }
    public ArenaRodPerkModel? TimeToCatchFish { get; private set; }
    public ArenaRodPerkModel? MaxCriticalMultiplier { get; private set; }
    public ArenaRodPerkModel? SonarAmountFish { get; private set; }

    public IReadOnlyList<ArenaRodPerkModel> All =>
        [
            .. new[]
            {
                DamagePerSecond,
                CriticalDmg,
                MaxCriticalMultiplier,
                TimeToCatchFish,
                SonarAmountFish,
            }.OfType<ArenaRodPerkModel>(),
        ];

    public void Update(ArenaGear gear)
    {
        var settings = LiveContent.ArenaGlobalSettings;
        var names = settings.PerkPhrasels;
        var isMaxed = !gear.hasNextLevel;
        DamagePerSecond = new(
            names.dpsPhraselId,
            "arena.rod.damage.about",
            gear.dps,
            gear.maxDps,
            gear.dpsIncreaseOnUpgrade,
            settings.DpsPerkIcon,
            isMaxed
        );
        CriticalDmg = new(
            names.criticalPhraselId,
            "arena.strike.about",
            gear.critDmg,
            gear.maxCritDmg,
            gear.critDmgIncreaseOnUpgrade,
            settings.CriticalPerkIcon,
            isMaxed
        );
        TimeToCatchFish = new(
            names.timeToCatchPhraselId,
            "arena.rod.time.about",
            (float)gear.timeToCatchFish,
            (float)gear.maxTimeToCatchFish,
            (float)gear.timeToCatchFishIncreaseOnUpgrade,
            settings.TimePerkIcon,
            isMaxed,
            IsFloat: true,
            Unit: "second.symbol"
        );
        MaxCriticalMultiplier = new(
            names.maxCritPhraselId,
            "arena.rod.multiplier.about",
            (float)gear.maxCritMultiplier,
            (float)gear.maxCritMultiplierOnMaxLevel,
            (float)gear.maxCritMultiplierIncreaseOnUpgrade,
            settings.MaxCriticalPerkIcon,
            isMaxed,
            IsFloat: true,
            Sign: "×"
        );
        SonarAmountFish = new(
            names.sonarPhraselId,
            "arena.rod.sonar.about",
            gear.amountOfSonarFish,
            gear.maxAmountOfSonarFish,
            gear.amountOfSonarFishIncreaseOnUpgrade,
            settings.SonarPerkIcon,
            isMaxed
        );
        NotifyChanged();
    }
}

/// <summary>One of those strengths.</summary>
/// <param name="About">The key of what it means.</param>
/// <param name="MaxValue">At the last level.</param>
/// <param name="IsFloat">Shown with two decimals.</param>
/// <param name="Sign">Before the number, for what multiplies.</param>
/// <param name="Unit">The key of what stands behind it.</param>
public sealed record ArenaRodPerkModel(
    string? NamePhrasel,
    string About,
    float CurrentValue,
    float MaxValue,
    float ValueIncreaseOnNextLevel,
    AssetBundleEntryModel Icon,
    bool IsMaxed,
    bool IsFloat = false,
    string Sign = "",
    string? Unit = null
) : IModel
{
    public float Progress => CurrentValue / MaxValue;
    public float NextProgress => (CurrentValue + ValueIncreaseOnNextLevel) / MaxValue;

    public string Format(float number) =>
        Sign
        + number.ToString(IsFloat ? "F2" : "F0", CultureInfo.CurrentCulture)
        + (Unit is null ? "" : Phrasel.GetPhrasel(Unit));
}

public enum BonusType
{
    Dps = 0,
    CriticalDmg = 1,
    TimeToCatch = 2,
}

/// <summary>A bonus against one rarity of fish, or room for one.</summary>
public sealed class ArenaRodBonusModel : UpdatableModel
{
    public ArenaRodBonusModel(ArenaGearBonus bonus)
    {
        Id = bonus.id ?? "";
        BonusType = ToModel(bonus.type);
        RarityContent = LiveContent.GetArenaFishRarityOrFirst(bonus.rarityId);
        Update(bonus);
    }

    /// <summary>One that has been drawn, with what it would become.</summary>
    public ArenaRodBonusModel(ArenaChangedBonus change)
        : this(change.bonus ?? new()) =>
        (IsNewBonus, BonusValueAfter, LevelAfter) = (change.isNew, PerCent(change.bonusValueAfter), change.levelAfter);

    /// <summary>Room for one.</summary>
    public ArenaRodBonusModel(BonusType type, ArenaFishRarityContentModel rarity) =>
        (Id, BonusType, RarityContent, IsEmptyModel) = ("", type, rarity, true);

    public string Id { get; }
    public int CurrentLevel { get; private set; }
    public int MaxLevel { get; private set; }

    /// <summary>In per cent.</summary>
    public int BonusValue { get; private set; }
    public int BonusValueAfter { get; }
    public int LevelAfter { get; }
    public BonusType BonusType { get; }
    public ArenaFishRarityContentModel RarityContent { get; }
    public bool IsEmptyModel { get; }

    /// <summary>The rod does not have it yet.</summary>
    public bool IsNewBonus { get; }

    public void Update(ArenaGearBonus bonus)
    {
        (CurrentLevel, MaxLevel, BonusValue) = (bonus.currentLevel, bonus.maxLevel, PerCent(bonus.bonusValue));
        NotifyChanged();
    }

    /// <summary>For the same, against the same fish: another arena can have another one by this id.</summary>
    internal bool IsLike(ArenaGearBonus bonus) =>
        BonusType == ToModel(bonus.type) && RarityContent == LiveContent.GetArenaFishRarityOrFirst(bonus.rarityId);

    /// <summary>Halves go to the even neighbour.</summary>
    static int PerCent(double share) => (int)Math.Round((double)((float)share * 100f));

    static BonusType ToModel(ArenaGearBonus.BonusType type) =>
        type switch
        {
            ArenaGearBonus.BonusType.CRIT_DMG => BonusType.CriticalDmg,
            ArenaGearBonus.BonusType.TIME_TO_CATCH => BonusType.TimeToCatch,
            _ => BonusType.Dps,
        };
}

/// <summary>All bonuses of the rod, and the room that is left for more: one of each kind against each rarity.</summary>
public sealed class ArenaRodAllBonusesModel : UpdatableModel
{
    /// <summary>They stay the same from one change to the next, so that it can be seen what has grown.</summary>
    readonly OrderedDictionary<string, ArenaRodBonusModel> known = [];

    public IEnumerable<ArenaRodBonusModel> Models => known.Values;

    /// <summary>Whoever comes into another arena begins without those of the last.</summary>
    public void Update(List<ArenaGearBonus> bonuses)
    {
        foreach (var id in known.Keys.Except(bonuses.Select(bonus => bonus.id!)).ToList())
            known.Remove(id);
        foreach (var bonus in bonuses)
            if (known.TryGetValue(bonus.id!, out var model) && model.IsLike(bonus))
                model.Update(bonus);
            else
                known[bonus.id!] = new(bonus);
        NotifyChanged();
    }

    /// <summary>In the order of the rarities, with room for those that are missing.</summary>
    public IReadOnlyList<ArenaRodBonusModel> Of(BonusType type) =>
        [
            .. LiveContent.ArenaFishRarities.SelectMany(rarity =>
                known
                    .Values.Where(each => each.BonusType == type && each.RarityContent == rarity)
                    .DefaultIfEmpty(new(type, rarity))
            ),
        ];
}

/// <summary>Bonuses of which the player can have one.</summary>
public sealed class ArenaRodSelectOptionsBonusModel : UpdatableModel
{
    public IReadOnlyList<ArenaRodBonusModel> Bonuses { get; private set; } = [];

    /// <summary>None until the player has chosen.</summary>
    public ArenaRodBonusModel? Selected { get; private set; }

    public void Update(List<ArenaChangedBonus> drawn)
    {
        (Bonuses, Selected) = (drawn.ConvertAll(bonus => new ArenaRodBonusModel(bonus)), null);
        NotifyChanged();
    }

    public void Select(ArenaRodBonusModel bonus)
    {
        Selected = bonus;
        NotifyChanged();
    }
}
