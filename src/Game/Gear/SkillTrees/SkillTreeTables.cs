using Tarnhook.Gear;
using Tarnhook.Protocol;

namespace Tarnhook.Content;

// Skills of the fisheries.
public static partial class LiveContent
{
    static readonly ContentRecord<SkillTreeSettingsProto, SkillTreeSettingsContentModel> skillTreeSettings = new(
        96,
        "skillTreeSettings",
        c => c.skillTreeSettings,
        r => new(r ?? new())
    );

    static readonly LazyContentTable<string, SkillTreeProto, SkillTreeContentModel> skillTrees = new(
        97,
        "skillTrees",
        c => c.SkillTreeTable,
        r => r.id,
        r => new(r)
    );

    static readonly ContentTable<string, SkillTokenPackProto, SkillTokenPackContentModel> skillTokenPacks = new(
        98,
        "skillTokenPacks",
        c => c.skillTokenPacks,
        r => r.id,
        r => new(r)
    );

    public static SkillTreeSettingsContentModel SkillTreeSettings => skillTreeSettings.Value;

    public static SkillTreeContentModel? GetSkillTree(string? id) => skillTrees.Get(id, canBeNull: true);

    public static SkillTokenPackContentModel? GetSkillTokenPack(string? id, bool canBeNull = false) =>
        skillTokenPacks.Get(id, canBeNull);
}
