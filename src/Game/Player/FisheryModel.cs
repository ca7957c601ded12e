/*
 * Joins the design data of a fishery with one player's progress there: its locks, catches, bosses,
 * lures, season and looks. The constructor takes the lures from the backpack and listens to the
 * licence and the soft currency; Update then marks the fishery open, merges in the catches and
 * swaps the lures together with their listeners. Most other values are computed on reading, from
 * these fields, ContentItem and the player's profile, so they need no refresh of their own.
 * Pictures go through Dress, which prefers custom assets and falls back to the usual ones.
 */
using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Gear;
using Tarnhook.Protocol;

namespace Tarnhook.Player;

/// <summary>A fishery as it is for one player: open or not, what was caught there, and the lures for it.</summary>
public class FisheryModel : ModelContentItemModel<FisheryContentModel>
{
    readonly HashSet<string> caughtFish = [];
    readonly List<BossDataModel> bosses;
    List<LureModel> lures = [];
    LockModel? fisheryLock;
    /// <summary>
    /// True until a lock is assigned, so a fishery without one counts as active.
    /// </summary>
    bool isActive = true;
    bool isUnlocked;
    string? customFisheryAssetsId;

    public FisheryModel(FisheryContentModel fishery, ExtendedGearModel? extendedGearModel, PlayerModel player)
        : base(fishery)
    {
        Player = player;
        ExtendedGearModel = extendedGearModel;
        extendedGearModel?.Register(NotifyChanged);
        // With more coins there may be more to make better.
        player.Resources.SoftCurrency.Register(NotifyChanged);
        bosses = [.. fishery.BossIds.Select(b => new BossDataModel(b))];
        // Fills the list without listening to the lures; that begins with AttachToLures.
        FillLures(player.Backpack);
        Notification = new(this);
        FisheryAssets = new(fishery);
    }

    public PlayerModel Player { get; }
    public ExtendedGearModel? ExtendedGearModel { get; }

    /// <summary>A water of a season closes with it.</summary>
    public virtual bool IsUnlocked
    {
        // A seasonal fishery needs both the stored flag and an active season, but one with no
        // season assigned goes by the flag alone. The setter changes only the flag, so reading may
        // still give false after true was set.
        get => isUnlocked && (Type != FisheryType.SEASONAL || Season is null or { IsActive: true });
        set => isUnlocked = value;
    }
    public AmountNotificationCounter Notification { get; }
    public virtual StarMeterModel? StarMeter { get; set; }
    public FisheryAssetsContentModel FisheryAssets { get; set; }
    public FisheryAssetsContentModel? CustomFisheryAssets { get; set; }
    public bool HasUpdatedRodsThisSession { get; set; }
    public SeasonModel? Season { get; set; }
    public string? FisheryTranslatedNameWithoutNumber => ContentItem.Name;

    public IReadOnlyCollection<LureContentModel> Lures => ContentItem.Lures;
    public virtual IReadOnlyList<LureModel> PlayerLures => lures;
    public IEnumerable<LureModel> AvailableLures => lures.Where(l => l.IsAvailable);
    public virtual LureModel? BasicLure => lures.Find(l => l.Rarity == LureRarity.BASIC);
    public IReadOnlySet<string> CaughtFish => caughtFish;
    /// <summary>
    /// Counted from the design's fish, so a caught id that the design does not list here adds
    /// nothing.
    /// </summary>
    public int CaughtFishCount => ContentItem.Fish.Count(fish => caughtFish.Contains(fish.Id));
    public int NoSpecialFishCount => NoSpecialFish.Count();

    /// <summary>Special ones come on top: nobody needs them to know a water.</summary>
    public int CaughtNoSpecialFishCount => NoSpecialFish.Count(fish => caughtFish.Contains(fish.Id));
    IEnumerable<FishContentModel> NoSpecialFish => ContentItem.Fish.Where(f => f.Rarity != FishRarity.SPECIAL);
    public IReadOnlyList<BossDataModel> Bosses => bosses;
    public int CompletedBossQuestCount => bosses.Count(b => b.IsCaught);
    public int BossQuestCount => ContentItem.BossCount;

    public bool IsActive => isActive;
    public int Rank => ContentItem.Rank;
    public int Index => ContentItem.Index;
    public FisheryType Type => ContentItem.Type;
    public bool IsIceFishery => ContentItem.IsIceFishery;
    public int ShowLevelForFishery => ContentItem.ShowLevelForFishery;
    public bool StarsEnabled => ContentItem.StarsEnabled;
    public AssetBundleEntryModel FeaturedIcon => ContentItem.FeaturedIcon;
    public AlbumMaterialPropContentModel AlbumMaterialProperties => ContentItem.AlbumMaterialProperties;
    /// <summary>
    /// While a season is assigned, the lower end of its level range replaces the fishery's own
    /// minimum, and IsLockedByLevel follows it.
    /// </summary>
    public virtual int MinimalLevel => Season is null ? ContentItem.MinimalLevel : Season.LevelRange.Min;
    public virtual int MinimalNumberFishCaught => ContentItem.MinimalFishCaughtNumber;
    public bool IsLockedByLevel => Player.Profile.Level < MinimalLevel;
    /// <summary>
    /// Compares the catches from all waters, not only those made here. A closed fishery that falls
    /// short of this or of the level gets place 3 in Order, unless it is seasonal; then it gets 4.
    /// </summary>
    public bool IsLockedByFishCaught => CaughtFishOnAllFisheries < MinimalNumberFishCaught;
    public int CaughtFishOnAllFisheries => Player.Profile.CaughtFishAmount;
    public bool IsStarMeterEnabled => StarMeter is { Enabled: true };
    public bool IsPartOfSeason => Season is { IsCompleted: false };
    public bool HasCustomFisheryAssets => !string.IsNullOrEmpty(customFisheryAssetsId);

    public override AssetBundleEntryModel? AssetModel => Dress(a => a.Model);
    public override AssetBundleEntryModel? SmallIcon => Dress(a => a.SmallIcon);
    public override AssetBundleEntryModel? LargeIcon => Dress(a => a.LargeIcon);

    /// <summary>Its place in lists: open ones first, then those that come next.</summary>
    public int Order =>
        IsUnlocked
            ? Type == FisheryType.REGULAR
                ? 1
                : 2
            : Type != FisheryType.SEASONAL && (IsLockedByLevel || IsLockedByFishCaught)
                ? 3
                : 4;

    /// <summary>How much of it is done: stars, species and bosses, each as far as there are any.</summary>
    public float ProgressValue =>
        new[]
        {
            IsStarMeterEnabled ? (StarMeter!.Points, StarMeter.MaxPoints) : default,
            (CaughtNoSpecialFishCount, NoSpecialFishCount),
            (CompletedBossQuestCount, BossQuestCount),
        }
            .Where(part => part.Item2 > 0)
            .Select(part => Share(part.Item1, part.Item2))
            .DefaultIfEmpty()
            .Average();

    public string? CustomFisheryAssetsId
    {
        get => customFisheryAssetsId;
        set
        {
            // Setting the same id again skips the lookup. Null and empty both drop the custom
            // assets, and Dress then uses the usual ones.
            if (customFisheryAssetsId == value)
                return;
            CustomFisheryAssets = string.IsNullOrEmpty(value) ? null : LiveContent.GetFisheryAssets(value);
            customFisheryAssetsId = value;
        }
    }

    public LockModel? FisheryLock
    {
        get => fisheryLock;
        set
        {
            UpdateValue(ref fisheryLock, value);
            // Derived from the lock on each assignment. No lock at all means active, just as an
            // open one does.
            UpdateValue(ref isActive, value is not { Locked: true });
        }
    }

    /// <summary>The server speaks only of fisheries that are open.</summary>
    public void Update(Fishery fishery, BackpackModel backpack)
    {
        // Held until bosses, catches and lures have all been replaced, so that listeners do not
        // meet a half-updated fishery.
        Lock();
        IsUnlocked = true;
        foreach (var boss in bosses)
            boss.Update(fishery.caughtBosses);
        // Only adds: a fish once caught here stays caught, even if a later message leaves it out.
        caughtFish.UnionWith(fishery.caughtFish);
        // Must come before FillLures replaces the list. Afterwards the old lures could no longer
        // be reached, and would go on notifying this model.
        DetachFromLures();
        FillLures(backpack);
        AttachToLures();
        Unlock();
    }

    /// <summary>
    /// Keeps the order of the design and leaves out lures that the backpack does not find.
    /// Listeners are not moved along, so whoever calls this on an attached fishery has to detach
    /// first and attach again.
    /// </summary>
    public void FillLures(BackpackModel backpack) =>
        lures = [.. ContentItem.Lures.Select(l => backpack.TryGetLure(l.Id)).OfType<LureModel>()];

    /// <summary>For a water whose lures nobody owns.</summary>
    public void UseOwnLures() => lures = [.. ContentItem.Lures.Select(lure => new LureModel(lure))];

    public void AttachToLures()
    {
        foreach (var lure in lures)
            lure.Register(NotifyChanged);
    }

    public void DetachFromLures()
    {
        foreach (var lure in lures)
            lure.Unregister(NotifyChanged);
    }

    public void UpdateSeason(SeasonModel? season)
    {
        // The former season has to be left before the property is overwritten, as no other
        // reference to it is kept here.
        if (Season != season)
            Season?.Unregister(NotifyChanged);
        Season = season;
        season?.Register(NotifyChanged);
        NotifyChanged();
    }

    public void UpdateStarMeter(StarMeterModel starMeter) => StarMeter = starMeter;

    public void OverrideFisheryAsset(FisheryAssetsContentModel assets) => FisheryAssets = assets;

    public void MarkAsRodsUpdatedThisSession() => HasUpdatedRodsThisSession = true;

    /// <summary>
    /// Shows the number of possible upgrades among the lures instead of the base class's amount.
    /// That is why the constructor listens to the soft currency.
    /// </summary>
    public override int GetAmountNotification() => Player.CountUpgrades(lures);

    /// <summary>
    /// Chooses part by part: custom assets with a valid small icon but no valid model give their
    /// own icon beside the usual model.
    /// </summary>
    AssetBundleEntryModel? Dress(Func<FisheryAssetsContentModel, AssetBundleEntryModel?> part) =>
        CustomFisheryAssets is { } custom && part(custom) is { IsValid: true } own ? own : part(FisheryAssets);

    /// <summary>
    /// The cast keeps the fraction, as 6 / 12 in whole numbers would be 0. With no star meter, 6 of
    /// 12 species and 1 of 4 bosses, ProgressValue averages 0.5 and 0.25 to 0.375.
    /// </summary>
    static float Share(int part, int whole) => whole > 0 ? part / (float)whole : 0;
}

/// <summary>A boss fish and whether the player has caught it.</summary>
public sealed class BossDataModel(FishContentModel fish)
{
    public FishContentModel Fish { get; set; } = fish;
    public bool IsCaught { get; set; }

    /// <summary>
    /// Overwrites the flag each time, unlike the fishery's growing set of fish, so the list must
    /// name all bosses caught so far: one that is missing turns back to not caught.
    /// </summary>
    public void Update(IReadOnlyCollection<string> caughtBosses) => IsCaught = caughtBosses.Contains(Fish.Id);
}
