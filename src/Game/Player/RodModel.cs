using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Gear;
using Tarnhook.Localization;
using Tarnhook.Protocol;

namespace Tarnhook.Player;

/// <summary>A rod that somebody owns: its level, what it is good at, and the lures it is used with.</summary>
public class RodModel : TranslatableContentItemModel<RodContentModel>
{
    public const string STATUS_STATE_NONE = "None";
    public const string STATUS_STATE_FAV = "Favourite";
    public const string STATUS_STATE_ASSIGNED = "Assigned";
    public const string STATUS_STATE_FAV_ASSIGNED = "AssignedFavourite";

    readonly OrderedDictionary<string, RodPropertyModel> properties = [];
    (int Level, float All)? passedOver;
    OrderedDictionary<string, LureModel> allAssignedLures = [];
    RodRarity rodRarity = RodRarity.NONE;

    public RodModel(Rod rod, BackpackModel backpack)
        : base(LiveContent.GetRod(rod.contentId)!)
    {
        var info = rod.rodInstanceInfo ?? new();
        SetBasicValues(info);
        AddProperties(info.properties);
        AssignLures(info, backpack);
    }

    /// <summary>A rod of another player.</summary>
    public RodModel(RodInfo rod)
        : base(LiveContent.GetRod(rod.id)!)
    {
        Level = (int)rod.level;
        AddProperties(rod.properties);
    }

    public RodModel(PredefinedRodContentModel rod, int level)
        : base(rod)
    {
        Level = level;
        foreach (var property in rod.ForcedProperties)
            properties.TryAdd(property.Base.Id, new(property));
    }

    public int Level { get; set; }
    public ulong InstanceId { get; set; }
    public bool IsNew { get; set; }
    public bool IsFavourite { get; set; }
    public float BestScore { get; set; }
    public RodModel? SelectedRod { get; set; }

    /// <summary>None while nothing makes it stronger.</summary>
    public SuperchargedRodModel? SuperchargedRodModel { get; private set; }
    public bool IsSupercharged => SuperchargedRodModel is { EndTime.IsFinished: false };

    /// <summary>A share: how many more fish outgrow themselves on it.</summary>
    public float DreamFishingChanceBonus => IsSupercharged ? SuperchargedRodModel!.DreamFishingChanceBonus : 0;
    public string DreamFishText =>
        IsSupercharged ? SuperchargedRodModel!.ShareText : Phrasel.GetPhrasel("supercharge.none");

    /// <summary>The key of what there is to know about it.</summary>
    public string DreamFishHint =>
        CanBeSupercharged
            ? "rods_tooltip_dream_fishing_chance_superchargable"
            : "rods_tooltip_dream_fishing_chance_global";
    public bool CanBeSupercharged =>
        LiveContent.RodSuperchargeSettings is { Enabled: true } settings && settings.CanLevelBeSupercharged(Level);
    public string ExtendedGearId => ContentItem.ExtendedGearId;
    public FisheryContentModel? Fishery => ContentItem.Fishery;
    public IReadOnlyCollection<RodPropertyModel> Properties => properties.Values;
    public RodLevelContentModel? PreviousLevel => ContentItem.GetLevel(Level - 1);
    public RodLevelContentModel? CurrentLevel => ContentItem.GetLevel(Level);
    public RodLevelContentModel? NextLevel => ContentItem.GetLevel(Level + 1);

    /// <summary>At full length.</summary>
    public AssetBundleEntryModel? Picture => RodColours.Of(this, CurrentLevel?.AssetModel);
    public AssetBundleEntryModel? Icon => RodColours.Of(this, CurrentLevel?.SmallIcon);
    public bool HasLureAssigned => allAssignedLures.Count > 0;
    public List<LureModel> AvailableAssignedLures =>
        [.. allAssignedLures.Values.Where(l => l.IsAvailable).OrderByDescending(l => l.Rarity)];
    public bool HasAvailableLureAssigned => allAssignedLures.Values.Any(l => l.IsAvailable);

    /// <summary>The player fishes with it now.</summary>
    public bool IsOnLine => allAssignedLures.Values.Any(l => l is { IsAvailable: true, IsEquipped: true });
    public bool HasForcedAssignedLure =>
        allAssignedLures.Values.Any(l => l is { IsAvailable: true, IsForcedAssigned: true });

    /// <summary>
    /// The player has taken a weaker one instead, and knows best. It may be advised again once it can do more than then.
    /// </summary>
    public bool IsPassedOver
    {
        get => passedOver == Strength;
        set => passedOver = value ? Strength : null;
    }
    (int Level, float All) Strength => (Level, Properties.Sum(each => each.RawValue));
    public string GetStatus =>
        (IsFavourite, HasAvailableLureAssigned) switch
        {
            (true, true) => STATUS_STATE_FAV_ASSIGNED,
            (true, false) => STATUS_STATE_FAV,
            (false, true) => STATUS_STATE_ASSIGNED,
            _ => STATUS_STATE_NONE,
        };

    /// <summary>The rarity of fish that its properties are about; several make it a versatile one.</summary>
    public RodRarity RodRarity => rodRarity == RodRarity.NONE ? rodRarity = FindRarity() : rodRarity;

    /// <summary>For orders: none at all is the least.</summary>
    public int RarityRank => RodRarity == RodRarity.NONE ? -1 : (int)RodRarity;

    /// <summary>
    /// None for a rod that this game does not know, nor for one of a gear that keeps its rods locked, when the caller
    /// minds that.
    /// </summary>
    public static RodModel? CreateFromRodInfo(RodInfo? rod, bool checkIfUnlocked)
    {
        if (rod is null || LiveContent.GetRod(rod.id, canBeNull: true) is not { } known)
            return null;
        var gear = LiveContent.GetExtendedGear(known.ExtendedGearId, canBeNull: true);
        return checkIfUnlocked && gear is { AreRodsLocked: true } ? null : new(rod);
    }

    public void Update(Rod rod, BackpackModel backpack)
    {
        var info = rod.rodInstanceInfo ?? new();
        SetBasicValues(info);
        foreach (var property in info.properties)
            if (properties.TryGetValue(property.id ?? "", out var known))
                known.Update(property);
        AddProperties(info.properties);
        AssignLures(info, backpack);
        NotifyChanged();
    }

    public RodPropertyModel? GetProperty(string id) => properties.GetValueOrDefault(id);

    public bool IsLureAssigned(string lureId) => allAssignedLures.ContainsKey(lureId);

    public bool IsLureForcedAssigned(string lureId) =>
        allAssignedLures.TryGetValue(lureId, out var lure) && lure.IsForcedAssigned;

    public void MarkAsSeen()
    {
        IsNew = false;
        NotifyChanged();
    }

    public void SetAsFavourite(bool isFavourite)
    {
        IsFavourite = isFavourite;
        NotifyChanged();
    }

    public void SetSuperchargedRodModel(SuperchargedRodModel? charge)
    {
        SuperchargedRodModel = charge;
        NotifyChanged();
    }

    public Colour GetRodRarityColor(RodRarity rarity)
    {
        if (rarity is RodRarity.LEGACY or RodRarity.NONE)
            return Colour.White;
        return ContentItem is { HasCustomRarity: true, CustomRarityColorsId: { } colours }
            ? LiveContent.GetFishRarityColors(colours).RodColor
            : LiveContent.GetRarityColors(rarity).RodColor;
    }

    public override int GetAmountNotification() =>
        IsNew && LiveContent.GetAbOption("new_rod_notifications", true) ? 1 : 0;

    void SetBasicValues(RodInstanceInfo info)
    {
        Level = (int)info.level;
        InstanceId = info.instanceId;
        IsNew = info.isNew;
        IsFavourite = info.isFavourite;
        BestScore = info.bestScore;
    }

    void AddProperties(List<RodProperty> from)
    {
        foreach (var property in from)
            if (
                LiveContent.GetRodProperty(property.id, canBeNull: true) is { } content
                && properties.TryAdd(content.Id, new(property, content))
            )
                rodRarity = RodRarity.NONE;
    }

    void AssignLures(RodInstanceInfo info, BackpackModel backpack)
    {
        allAssignedLures = [];
        foreach (var id in info.assignedLures)
            if (backpack.TryGetLure(id) is { } lure)
                allAssignedLures.TryAdd(id, lure);
    }

    RodRarity FindRarity()
    {
        var found = new HashSet<RodRarity>();
        foreach (var property in properties.Values)
            if (property.Rarity is [var one])
                found.Add(one.ToRodRarity());
            else if (property.TargetFishes is [var id])
            {
                if (LiveContent.GetFish(id, canBeNull: true) is { } fish)
                    found.Add(fish.Rarity.ToRodRarity());
            }
            else if (property.TargetTags is { Count: > 0 } tags)
                foreach (var lure in Fishery?.Lures ?? [])
                    if (lure.Fish is { } caught && caught.Tags.Exists(tags.Contains))
                        found.Add(caught.Rarity.ToRodRarity());
        return found.Count switch
        {
            0 => RodRarity.NONE,
            1 => found.First(),
            _ => RodRarity.LEGACY,
        };
    }
}
