using Tarnhook.Design.Content;
using Tarnhook.Protocol;

namespace Tarnhook.Design.FirstSteps;

/// <summary>Writes what the info buttons explain, page by page.</summary>
sealed class HelpTables : IContentPart
{
    public void Write(ContentDraft draft)
    {
        foreach (var window in (string[])["clan", "boats", "arena"])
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
                    Page("help.play.cast", "cast"),
                    Page("help.play.strike", "strike"),
                    Page("help.play.line", "line"),
                    Page("help.play.moves", "moves"),
                    Page("help.play.stars", "stars"),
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
                    Page("help.gear.lures", "lures"),
                    Page("help.gear.upgrades", "upgrades"),
                    Page("help.gear.rods", "rods"),
                },
            }
        );
    }

    /// <param name="lesson">Its picture, one of those in art/help.</param>
    internal static FeatureTutorialTabProto Page(string key, string lesson) =>
        new()
        {
            nameTranslationId = key + ".name",
            descriptionTranslationId = key + ".text",
            banner = ContentDraft.Asset("help", lesson),
        };
}
