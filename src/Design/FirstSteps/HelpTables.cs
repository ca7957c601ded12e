using Tarnhook.Design.Content;
using Tarnhook.Protocol;

namespace Tarnhook.Design.FirstSteps;

/// <summary>Writes what the info buttons explain, page by page.</summary>
sealed class HelpTables : IContentPart
{
    public void Write(ContentDraft draft) =>
        draft.Root.featureTutorialWindowTable.Add(
            new()
            {
                id = "fishing_gear_manager_feature",
                titleTranslationId = "help.gear.title",
                tabs =
                {
                    Page("help.gear.lures", "lures", "perch"),
                    Page("help.gear.upgrades", "packs", "pack.big"),
                    Page("help.gear.rods", "rods", "willow-icon"),
                },
            }
        );

    static FeatureTutorialTabProto Page(string key, string bundle, string picture) =>
        new()
        {
            nameTranslationId = key + ".name",
            descriptionTranslationId = key + ".text",
            banner = ContentDraft.Asset(bundle, picture),
        };
}
