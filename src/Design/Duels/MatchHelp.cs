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
            HelpTables.Page("help.duel.fish", "fish", "perch"),
            HelpTables.Page("help.duel.time", "icons", "timer"),
            HelpTables.Page("help.duel.prize", "packs", "pack.big")
        );
        Help(
            "survival_feature",
            "help.survival",
            HelpTables.Page("help.survival.hearts", "icons", "heart"),
            HelpTables.Page("help.survival.steps", "packs", "pack.chest")
        );
        Help(
            "royale_feature",
            "help.royale",
            HelpTables.Page("help.royale.line", "icons", "crown"),
            HelpTables.Page("help.royale.prize", "packs", "pack.chest")
        );

        void Help(string id, string title, params FeatureTutorialTabProto[] pages)
        {
            var help = new FeatureTutorialWindowProto { id = id, titleTranslationId = title };
            help.tabs.AddRange(pages);
            draft.Root.featureTutorialWindowTable.Add(help);
        }
    }
}
