using Tarnhook.Content;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook.Gear;

/// <summary>The player's skills in a fishery. Few fisheries have any.</summary>
public sealed class SkillTreeModel : UpdatableModel
{
    public enum Status
    {
        Active = 0,
        Locked = 1,
        Missing = 2,
    }

    readonly SkillTreeContentModel? content;
    readonly FisheryModel? fishery;
    readonly OrderedDictionary<string, SkillModel> skills = [];

    /// <param name="content">None for a fishery without skills.</param>
    public SkillTreeModel(SkillTreeContentModel? content, FisheryModel? fishery, BackpackModel backpack)
    {
        this.content = content;
        this.fishery = fishery;
        Fishery = fishery?.ContentItem;
        if (content is null)
            return;
        SkillToken = new(fishery?.Id ?? "", content.SkillToken);
        Sectors = [.. content.Sectors.Select(sector => new SkillTreeSectorModel(this, backpack, sector))];
        foreach (var skill in Sectors.SelectMany(sector => sector.FishSkills.Concat(sector.RegularSkills)))
        {
            skills.Add(skill.Id, skill);
            Register(skill.OnSkillTreeUpdate);
        }
        if (skills.Count > 0)
            RootSkill.UpdateSelection(true);
    }

    public string? Id => content?.Id;
    public IReadOnlyList<SkillTreeSectorModel> Sectors { get; } = [];

    /// <summary>As the player has it.</summary>
    public FisheryModel? Water => fishery;

    /// <summary>Not every server tells of a tree of which nothing is learnt.</summary>
    public FisheryContentModel? Fishery { get; set; }
    public SkillTokenModel? SkillToken { get; }
    public IReadOnlyCollection<SkillModel> AllSkills => skills.Values;
    public IEnumerable<SkillModel> UnlockedSkills => AllSkills.Where(skill => skill.IsUnlocked);
    public SkillModel? SelectedSkill => AllSkills.FirstOrDefault(skill => skill.Selected);
    public SkillModel RootSkill => AllSkills.FirstOrDefault(skill => skill.IsRoot) ?? AllSkills.First();
    public Status CurrentStatus =>
        content is not { Enabled: true } || skills.Count == 0 ? Status.Missing
        : fishery is { IsUnlocked: true } ? Status.Active
        : Status.Locked;

    public SkillModel? GetSkill(string? id) => id is null ? null : skills.GetValueOrDefault(id);

    public bool IsSkillUnlocked(SkillType type) => GetUnlockedSkill(type) is not null;

    public SkillModel? GetUnlockedSkill(SkillType type) => UnlockedSkills.FirstOrDefault(skill => skill.Type == type);

    public SkillModel? GetSkillByRelatedLure(LureModel? lure) =>
        lure?.Fish is { } fish ? AllSkills.FirstOrDefault(skill => skill.Fish?.Id == fish.Id) : null;

    public void SelectFishSkill(LureModel lure)
    {
        if (GetSkillByRelatedLure(lure) is { } skill)
            Select(skill);
    }

    /// <summary>The page of skills shows this one.</summary>
    public void Select(SkillModel skill)
    {
        SelectedSkill?.UpdateSelection(false);
        skill.UpdateSelection(true);
    }

    /// <summary>Skills that are not named keep their level.</summary>
    public void Update(SkillTreeInfo info)
    {
        Fishery = LiveContent.GetFishery(info.fisheryId, canBeNull: true) ?? Fishery;
        foreach (var unlocked in info.unlockedSkills)
            GetSkill(unlocked.skillId)?.Update(unlocked);
        SkillToken?.Update(info.tokens, AllSkills.All(skill => skill.HasMaximumLevel));
        NotifyChanged();
    }
}
