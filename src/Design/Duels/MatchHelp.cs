using Tarnhook.Design.Content;
using Tarnhook.Design.FirstSteps;
using Tarnhook.Protocol;

namespace Tarnhook.Design.Duels;

/// <summary>Writes what explains the kinds of matches, page by page.</summary>
sealed class MatchHelp : IContentPart
{
    public void Write(ContentDraft draft)
    {
        Help(
            "duels_feature",
            "help.duel",
            HelpTables.Page("help.duel.fish", "duel-fish"),
            HelpTables.Page("help.duel.time", "duel-time"),
            HelpTables.Page("help.duel.prize", "duel-prize")
        );
        Help(
            "survival_feature",
            "help.survival",
            HelpTables.Page("help.survival.hearts", "survival-hearts"),
            HelpTables.Page("help.survival.steps", "survival-steps")
        );
        Help(
            "royale_feature",
            "help.royale",
            HelpTables.Page("help.royale.line", "royale-line"),
            HelpTables.Page("help.royale.prize", "royale-prize")
        );

        void Help(string id, string title, params FeatureTutorialTabProto[] pages)
        {
            var help = new FeatureTutorialWindowProto { id = id, titleTranslationId = title };
            help.tabs.AddRange(pages);
            draft.Root.featureTutorialWindowTable.Add(help);
        }
    }
}
