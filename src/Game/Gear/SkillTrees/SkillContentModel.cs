using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Protocol;

namespace Tarnhook.Gear;

/// <summary>What a skill makes better.</summary>
public enum SkillType
{
    Weight = 0,
    SC = 1,
    Token = 2,
    Combo = 3,
    MaxComboChance = 4,
    InstantCatchChance = 5,
    InstantCatchCap = 6,
    Luck = 7,
    Sonar = 8,
    FisheryPowerBonus = 9,
}

/// <summary>A skill of a fishery, with the levels that can be bought one after the other.</summary>
public sealed class SkillContentModel
{
    readonly SkillTreeContentModel skillTree;
    readonly List<string> parentsIds;
    IReadOnlyList<SkillContentModel?>? parents;

    public SkillContentModel(SkillTreeContentModel skillTree, SkillProto proto)
    {
        this.skillTree = skillTree;
        parentsIds = proto.parentSkills;
        Id = proto.id;
        Type = (SkillType)proto.type;
        Description = proto.description;
        Levels = [.. proto.skillLevels.Select((level, i) => new SkillLevelContentModel(level, i + 1, this))];
        HasIntegerValue = proto.hasIntegerValue;
        var genericParams = new GenericParamsContentModel(proto.@params);
        IsInCompetitionOnly = genericParams.InCompetition;
        Fish = genericParams.FishId is { } fish ? LiveContent.GetFish(fish) : null;
        Rarity =
            Fish?.Rarity.ToRarityEnum()
            ?? (genericParams.Rarity is { } rarity ? Enum.Parse<RarityEnum>(rarity) : RarityEnum.NONE);
    }

    public string Id { get; }
    public SkillType Type { get; }
    public IReadOnlyList<SkillLevelContentModel> Levels { get; }
    public string Description { get; }

    /// <summary>The only fish that it is about, if there is one.</summary>
    public FishContentModel? Fish { get; }
    public bool IsInCompetitionOnly { get; }
    public RarityEnum Rarity { get; }

    /// <summary>Its values are shown without decimals.</summary>
    public bool HasIntegerValue { get; }

    /// <summary>The skills that it hangs from; none in the place of one that does not exist.</summary>
    public IReadOnlyList<SkillContentModel?> Parents => parents ??= CreateParentList();
    public AssetBundleEntryModel TypeIcon => LiveContent.SkillTreeSettings.GetIconForSkillType(Type);
    public AssetBundleEntryModel SkillTokenIcon => skillTree.SkillToken.Icon;

    public List<SkillContentModel?> CreateParentList() => parentsIds.ConvertAll(skillTree.GetSkill);
}

/// <summary>A level of a skill: what it costs and what it does.</summary>
public sealed class SkillLevelContentModel(SkillLevelProto proto, int level, SkillContentModel skill)
{
    public int TokensToUnlock => proto.tokensToUnlock;
    public float Value => proto.value;

    /// <summary>From 1 on.</summary>
    public int Level => level;
    public AssetBundleEntryModel SkillTokenIcon => skill.SkillTokenIcon;
}
