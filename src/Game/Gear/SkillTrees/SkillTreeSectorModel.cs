using Tarnhook.Content;
using Tarnhook.Player;

namespace Tarnhook.Gear;

/// <summary>Where a skill is drawn in its sector.</summary>
public enum SkillPlacement
{
    Root = 0,
    Left = 1,
    Center = 2,
    Right = 3,
    Fish = 4,
    External = 5,
}

/// <summary>Skills that are drawn together.</summary>
public sealed class SkillTreeSectorModel : UpdatableModel
{
    Dictionary<SkillPlacement, SkillModel?>? regularSkillsPlacement;

    public SkillTreeSectorModel(SkillTreeModel skillTree, BackpackModel backpack, SkillTreeSectorContentModel content)
    {
        RegularSkills = [.. content.RegularSkills.Select(skill => new SkillModel(skillTree, skill, null))];
        // Fish that nobody can catch for long are no news yet.
        var soon = LiveContent.Settings.ShowFishBeforeUnlockInSkilltree.AsSeconds();
        FishSkills =
        [
            .. content
                .FishSkills.Select(skill => new SkillModel(skillTree, skill, backpack))
                .Where(skill => skill.TimeToUnlock is null || skill.TimeToUnlock.TimeToEnd <= soon),
        ];
    }

    public IReadOnlyList<SkillModel> RegularSkills { get; }
    public IReadOnlyList<SkillModel> FishSkills { get; }

    public SkillModel? GetRegularSkillForPlacement(SkillPlacement placement) =>
        (regularSkillsPlacement ??= Place())[placement];

    Dictionary<SkillPlacement, SkillModel?> Place()
    {
        var placed = new Dictionary<SkillPlacement, SkillModel?>
        {
            [SkillPlacement.External] = RegularSkills.FirstOrDefault(skill => skill.IsFisheryPowerBonus),
            [SkillPlacement.Root] =
                RegularSkills.FirstOrDefault(skill => skill.IsRoot)
                ?? (RegularSkills.Count == 1 ? RegularSkills[0] : null),
        };
        IEnumerable<SkillModel> Others() => RegularSkills.Where(skill => !placed.ContainsValue(skill));
        placed[SkillPlacement.Right] = Others().FirstOrDefault(skill => skill.Type == SkillType.Weight);
        placed[SkillPlacement.Center] = Others().MaxBy(skill => skill.Children.Count);
        placed[SkillPlacement.Left] = Others().FirstOrDefault();
        return placed;
    }
}
