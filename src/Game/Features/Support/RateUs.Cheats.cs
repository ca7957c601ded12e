/*
 * Adds a cheat that runs the command "Ratings.Ask" through Game.Command.
 */
using Tarnhook.Debug;

namespace Tarnhook.Features.Support;

// For makers.
public sealed partial class RateUsManager
{
    [Cheat(CheatTab.FEATURES, 65, "RATE US")]
    public void GenerateRateUs() => Game.Command("Ratings.Ask");
}
