using Tarnhook.Design.Content;
using Tarnhook.Protocol;

namespace Tarnhook.Design.FirstSteps;

/// <summary>Writes what the info buttons explain, page by page.</summary>
sealed class HelpTables : IContentPart
{
    public void Write(ContentDraft draft)
    {
        foreach (var window in (string[])["championship", "clan", "boats", "arena", "pass"])
            draft.Root.windowIntroductionTable.Add(
                new()
                {
                    id = window,
                    translationId = $"intro.{window}",
                    character = ContentDraft.Asset("ui", "captain"),
                    times = 1,
                }
            );
        draft.Root.featureTutorialWindowTable.Add(
            new()
            {
                id = "how_to_play",
                titleTranslationId = "help.play.title",
                tabs =
                {
                    Page("help.play.cast", "help", "cast"),
                    Page("help.play.strike", "help", "strike"),
                    Page("help.play.line", "help", "line"),
                    Page("help.play.moves", "help", "moves"),
                    Page("help.play.stars", "help", "stars"),
                },
            }
        );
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
    }

    internal static FeatureTutorialTabProto Page(string key, string bundle, string picture) =>
        new()
        {
            nameTranslationId = key + ".name",
            descriptionTranslationId = key + ".text",
            banner = ContentDraft.Asset(bundle, picture),
        };
}
