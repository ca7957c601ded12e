using Tarnhook.Fishing.Fight;
using Tarnhook.Localization;
using Tarnhook.Server.Developers;

namespace Tarnhook.Tests.Play.Fishing;

/// <summary>Beside it stands the best one, and the album tells of both: a rule of its own would make two weights of one.</summary>
[Trait("Speed", "Slow")]
public sealed class CatchWeightTest : IDisposable
{
    readonly PlayedGame played = new(new Trial(Level: 10));

    public void Dispose() => played.Dispose();

    [Theory]
    [InlineData("metric_new", .0123f)]
    [InlineData("metric_new", 1.035f)]
    [InlineData("imperial", .1f)]
    public void A_catch_weighs_in_its_window_what_it_weighs_everywhere_else(string system, float weight)
    {
        played.ReachMainScreen();
        var game = played.Game;
        game.PlayerPreferencesManager.Preferences.MeasuremementSystem = system;
        var fish = game.FisheryManager.CurrentFisheryModel!.ContentItem.Fish.First(each => each.MaxFishWeight > weight);
        game.Command("ForcedFish.Force", ("fish", fish.Id), ("weight", weight));
        var angler = new Angler(played);
        angler.Catch();
        var window = played.Find<MinigameOutcomeWindow>();
        played.Until(() => window.IsRevealed);
        Assert.Equal(
            Phrasel.Values.WeightConverter.Convert(angler.Fight!.MainFish.Weight),
            $"{window.fishWeightText.Text} {window.fishWeightUnit.Text}"
        );
    }
}
