using Tarnhook.Content;
using Tarnhook.Features.Tutorials;

namespace Tarnhook.Features.Duels;

/// <summary>Pages that explain a kind of match.</summary>
static class MatchHelp
{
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

        /// <summary>Before somebody's first match of a kind; ends when he has read it.</summary>
        public async Task ExplainOnce(string matches)
        {
            if (Prefs.Has(matches))
                return;
            Prefs.Set(matches, 1);
            if (game.Explain(matches) is { } page)
                await Frames.Until(() => page.IsDestroyed);
        }
    }
}
