using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Gear;
using Tarnhook.Localization;
using Tarnhook.Protocol;

namespace Tarnhook.Player;

/// <summary>Something that one rod is good at, with its value.</summary>
public class RodPropertyModel : UpdatableModel
{
    readonly string tagSet = "";
    LureModel? selectedLureModel;
    string? translation;

    public RodPropertyModel(RodProperty property, RodPropertyContentModel content)
        : this(content, property.value, property.tagsKey) { }

    public RodPropertyModel(ForcedRodPropertyContentModel property)
        : this(property.Base, property.Value, property.TagsKey) => IsSuper = property.IsSuper;

    /// <summary>An empty place on a screen, with the level that will fill it.</summary>
    public RodPropertyModel(int level, bool isNextLevel)
    {
        Level = level;
        IsNextLevel = isNextLevel;
    }

    RodPropertyModel(RodPropertyContentModel content, float value, string tagSet)
    {
        Content = content;
        RawValue = value;
        this.tagSet = tagSet;
    }

    /// <summary>None for an empty place.</summary>
    public RodPropertyContentModel? Content { get; }
    public bool IsValid => Content is not null;
    public int Level { get; }
    public bool IsNextLevel { get; }
    public bool IsSuper { get; }
    public float RawValue { get; private set; }
    public float ShowValue => RawValue * (Content?.ShowHackFactor ?? 1);
    public string ValueText => ToValueText(RawValue);
    public Colour RodRarityColor { get; private set; }
    public bool RodRarityColorSet { get; private set; }
    public string Id => Content?.Id ?? "";
    public List<string> Targets => Content?.GetTargetsSet(tagSet) ?? [];
    public List<string> TargetTags => TargetsOf(RodModificatorTargetContentModel.TargetType.TAG);
    public List<string> TargetFishes => TargetsOf(RodModificatorTargetContentModel.TargetType.FISH);
    public List<string> TargetBuffs => TargetsOf(RodModificatorTargetContentModel.TargetType.BUFF);
    public IReadOnlyList<LureRarity> Rarity => Content?.Rarities ?? [];
    public AssetBundleEntryModel? Icon => Content?.GetIcon(tagSet);
    public AssetBundleEntryModel? WhiteIcon => Content?.GetWhiteIcon(tagSet);
    public bool IsActiveForSelectedFish => selectedLureModel is null || IsActiveForFish(selectedLureModel);

    /// <summary>Its name, with the fish or tags that it is meant for.</summary>
    public string Translation => translation ??= Translate();

    public void Update(RodProperty property)
    {
        RawValue = property.value;
        NotifyChanged();
    }

    public void SetRodRarityColor(Colour colour)
    {
        RodRarityColor = colour;
        RodRarityColorSet = true;
    }

    public void UpdateSelectedLureModel(LureModel? lure) => selectedLureModel = lure;

    public string ToValueText(float rawValue) =>
        Content is null
            ? ""
            : RodPropertyContentModel.ToValueText(
                rawValue,
                Content.ShowHackFactor,
                Content.DisplayType,
                Content.IsIntegerPrecision
            );

    public void ClearCashedTranslation() => translation = null;

    /// <summary>A water's own lure brings any fish, so only what counts for every fish counts with it.</summary>
    public bool IsActiveForFish(LureModel lure)
    {
        var (tags, fishes) = (TargetTags, TargetFishes);
        if (lure.Rarity == LureRarity.BASIC)
            return Rarity.Count is 0 or 6 && tags.Count == 0 && fishes.Count == 0;
        return (tags.Count == 0 || lure.Tags.Exists(tags.Contains))
            && (Rarity.Count == 0 || Rarity.Contains(lure.Rarity))
            && (fishes.Count == 0 || (lure.Fish is { } fish && fishes.Contains(fish.Id)));
    }

    public bool IsActive(LureModel lure, IReadOnlyCollection<string> usedBuffs) =>
        TargetBuffs is var buffs && (buffs.Count == 0 || buffs.Exists(usedBuffs.Contains)) && IsActiveForFish(lure);

    public float GetWeightBonus(LureModel lure, IReadOnlyCollection<string> usedBuffs) =>
        Content is { IsWeightBonus: true } && IsActive(lure, usedBuffs) ? ShowValue : 0;

    List<string> TargetsOf(RodModificatorTargetContentModel.TargetType type) =>
        Content?.GetTargetsSetByType(tagSet, type) ?? [];

    string Translate()
    {
        if (Content is null)
            return "";
        // Each rod names its own targets, so the text of the design data is only read.
        var names = string.Join(", ", Targets.Select(t => Phrasel.GetPhraselWithDefault(t, t)));
        return Content.Translation.Text.Replace("{tag_name}", names).Replace("{targets_name}", names);
    }
}
