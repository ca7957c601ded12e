using Tarnhook.Content;
using Tarnhook.Features.Tutorials;

namespace Tarnhook.Features.Duels;

/// <summary>Pages that explain a kind of match.</summary>
static class MatchHelp
{
    [OfPlayer]
    public const string Duels = "duels_feature",
        Survival = "survival_feature",
        Royale = "royale_feature";

    extension(Game game)
    {
        /// <summary>None where the design explains nothing.</summary>
        public FeatureTutorialWindowState? Explain(string matches) =>
            LiveContent.GetFeatureTutorialWindowContentModel(matches) is { } help
                ? game.GameStateMachine.ChangeState<FeatureTutorialWindowState, FeatureTutorialWindowContentModel>(help)
                : null;

        /// <summary>Before somebody's first match of a kind: he reads what it is, and begins with a button below.</summary>
        /// <param name="key">What the button says.</param>
        public void ExplainFirst(string matches, string key, Action begin)
        {
            if (Prefs.Has(matches) || LiveContent.GetFeatureTutorialWindowContentModel(matches) is not { } help)
            {
                begin();
                return;
            }
            Prefs.Set(matches, 1);
            game.GameStateMachine.ChangeState<FeatureTutorialWindowState, FeatureTutorialWindowContentModel>(
                help,
                onCreate: page => page.Offer(key, begin)
            );
        }
    }
}
