using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Gear;

/// <summary>How far the player has come with a skill.</summary>
public sealed class SkillModel : UpdatableModel, IAmountNotification
{
    readonly SkillContentModel content;
    readonly SkillTreeModel skillTree;
    readonly BackpackModel? backpack;
    List<SkillModel>? parents;
    List<SkillModel>? children;

    /// <param name="backpack">For the skills of a fish, whose lure may still be locked.</param>
    public SkillModel(SkillTreeModel skillTree, SkillContentModel content, BackpackModel? backpack)
    {
        this.skillTree = skillTree;
        this.content = content;
        this.backpack = backpack;
        OnSkillTreeUpdate();
    }

    public string Id => content.Id;
    public string Name => Id;
    public SkillType Type => content.Type;
    public IReadOnlyList<SkillLevelContentModel> Levels => content.Levels;
    public string Description => content.Description;
    public FishContentModel? Fish => content.Fish;
    public RarityEnum Rarity => content.Rarity;
    public bool IsInCompetitionOnly => content.IsInCompetitionOnly;
    public bool HasIntegerValue => content.HasIntegerValue;
    public FisheryContentModel? Fishery => skillTree.Fishery;
    public AssetBundleEntryModel? Icon =>
        Fish is not null ? Fish.Lure?.LargeIcon
        : IsInCompetitionOnly ? LiveContent.SkillTreeSettings.CompetitionSkillIcon
        : content.TypeIcon;

    /// <summary>0 while it is not unlocked.</summary>
    public int CurrentLevel { get; private set; }
    public bool Selected { get; private set; }
    public SkillLevelContentModel? CurrentLevelModel => GetLevelModel(CurrentLevel);
    public SkillLevelContentModel? NextLevelModel => GetLevelModel(CurrentLevel + 1);
    public SkillLevelContentModel? SkillLevelContentModel => NextLevelModel ?? CurrentLevelModel;
    public bool HasMaximumLevel => CurrentLevel == Levels.Count;
    public bool IsUnlocked => CurrentLevel > 0;

    /// <summary>So many more than the player has the next level takes.</summary>
    public int MissingTokens => Math.Max(0, (NextLevelModel?.TokensToUnlock ?? 0) - skillTree.SkillToken!.Amount);

    /// <summary>What the missing tokens for the next level cost.</summary>
    public PriceModel? SupplyTokensOfferHcPrice { get; private set; }
    public PriceContentModel? SupplyTokensOfferHcPriceContentModel { get; private set; }

    /// <summary>The level that the power of the fishery allows so far, for skills that depend on it.</summary>
    public int LevelUnlockedByFisheryPower { get; private set; }
    public long? FisheryPowerNextLevel { get; private set; }
    public bool IsFisheryPowerBonus => Type == SkillType.FisheryPowerBonus;
    public bool IsLockedByFisheryPower =>
        IsFisheryPowerBonus && NextLevelModel is { } next && next.Level > LevelUnlockedByFisheryPower;

    public IReadOnlyList<SkillModel> Parents =>
        parents ??= [.. content.Parents.Select(parent => skillTree.GetSkill(parent?.Id)).OfType<SkillModel>()];
    public IReadOnlyList<SkillModel> Children =>
        children ??= [.. skillTree.AllSkills.Where(skill => skill.Parents.Contains(this))];
    public bool IsRoot => Parents.Count == 0 && !IsFisheryPowerBonus;
    public bool IsReachable => IsRoot || IsFisheryPowerBonus || Parents.Any(parent => parent.IsUnlocked);
    public bool IsUnlockable => !IsUnlocked && CanGrow;

    /// <summary>Its lure has not come yet, or the boat is too weak for it.</summary>
    public bool IsHeld => IsSkillForLockedLure || IsLockedByFisheryPower;

    /// <summary>The next level waits only for the player.</summary>
    public bool CanGrow => IsReachable && !IsHeld && NextLevelModel is { } next && IsLevelBuyable(next);

    public bool IsSkillForLockedLure => Lure?.LureLock is { Locked: true };

    /// <summary>What the player still needs for its lure; nothing where he only has to wait.</summary>
    public string SkillLockedInfoText =>
        string.Join(" · ", Locks.Where(each => each.End is null).Select(each => each.Reason).Where(text => text != ""));

    /// <summary>Until the lure of its fish can be had.</summary>
    public TimeModel? TimeToUnlock => Locks.Select(each => each.End).FirstOrDefault(end => end is not null);

    IEnumerable<SingleLockModel> Locks => IsSkillForLockedLure ? Lure!.LureLock!.Locks : [];

    LureModel? Lure => backpack?.TryGetLure(Fish?.Lure?.Id);

    public SkillLevelContentModel? GetLevelModel(int level) => Levels.FirstOrDefault(each => each.Level == level);

    public bool IsLevelBuyable(SkillLevelContentModel level) => skillTree.SkillToken!.Amount >= level.TokensToUnlock;

    /// <summary>Whether it helps with this lure.</summary>
    public bool IsActive(LureModel lure, bool inCompetition) =>
        lure.IsActive
        && (Fish is null || lure.Fish?.Id == Fish.Id)
        && (Type != SkillType.Weight || Rarity == RarityEnum.NONE || lure.Rarity.ToRarityEnum() == Rarity)
        && (!IsInCompetitionOnly || inCompetition);

    public int GetAmountNotification() => IsUnlockable ? 1 : 0;

    public void Update(SkillInfo? info)
    {
        if (info is not null)
            CurrentLevel = info.level;
        NotifyChanged();
    }

    public void UpdateSelection(bool selected)
    {
        Selected = selected;
        NotifyChanged();
    }

    public void UpdateLevelUnlockedByFisheryPower(int unlockedLevel, long? nextFisheryPower)
    {
        if ((unlockedLevel, nextFisheryPower) == (LevelUnlockedByFisheryPower, FisheryPowerNextLevel))
            return;
        (LevelUnlockedByFisheryPower, FisheryPowerNextLevel) = (unlockedLevel, nextFisheryPower);
        NotifyChanged();
    }

    /// <summary>Tokens have come or gone: the offer for the missing ones is another.</summary>
    public void OnSkillTreeUpdate()
    {
        if (skillTree.SkillToken!.SupplyTokensOfferHcPrice is { } each && MissingTokens > 0)
            Offer(
                new(
                    ResourceType.HARD_CURRENCY,
                    (int)Math.Ceiling(MissingTokens * each),
                    nameof(SupplyTokensOfferHcPrice)
                )
            );
        else
            SupplyTokensOfferHcPrice = null;
        NotifyChanged();
    }

    void Offer(SinglePriceContentModel price)
    {
        SupplyTokensOfferHcPriceContentModel = new(price);
        if (SupplyTokensOfferHcPrice is { } shown)
            shown.Update(price);
        else
            SupplyTokensOfferHcPrice = new(price);
    }
}
