using Tarnhook.Engine;
using Tarnhook.Features.Buffs;
using Tarnhook.Features.MainScreen;
using Tarnhook.Fishing.Fight;
using Tarnhook.Player;
using Tarnhook.Rendering;
using Tarnhook.Server.Developers;

namespace Tarnhook.Tests.Play.Fishing;

/// <summary>Several hooks bring several fish, for as many helpers.</summary>
[Trait("Speed", "Slow")]
public sealed class SeveralFishTest : IDisposable
{
    readonly PlayedGame played = new(new Trial(Level: 30));

    public void Dispose() => played.Dispose();

    [Fact]
    public void Two_hooks_and_a_second_one_land_three_fish()
    {
        played.ReachMainScreen();
        var game = played.Game;
        var buffs = game.BuffManager.GetAvailableBuffs();
        // Of second hooks one is enough for any number of fish.
        static int Wanted(BuffModel buff) => buff.Type == BuffType.MULTI_HOOK ? 1 : 9;
        foreach (var buff in buffs)
            game.Command("Helpers.Give", ("buff", buff.Id), ("amount", Wanted(buff) - buff.Amount));
        played.Until(() => buffs.All(buff => buff.Amount == Wanted(buff)));
        var bucket = played.Find<BucketView>();
        played.Engine.Tap(bucket.button);
        played.Engine.Run(30);
        played.Engine.Tap(bucket.tray.hooks.Below<CompartmentView>()!.button);
        // Not all helpers come along yet.
        Assert.Equal(1, game.MultiFishingManager.Model.Multiplier);
        played.Engine.Run(40);
        played.Shoot("several/hint");
        foreach (var buff in buffs)
        {
            game.BuffManager.EquipBuff(buff);
            played.Until(() => buff.IsEquipped.Value);
        }
        played.Engine.Tap(bucket.tray.hooks.Below<CompartmentView>()!.button);
        played.Engine.Run(60);
        played.Shoot("several/main");
        Assert.Equal(2, game.MultiFishingManager.Model.Multiplier);
        played.Engine.Tap(KeyCode.Escape);
        played.Engine.Run(30);

        var angler = new Angler(played);
        var before = buffs.ToDictionary(buff => buff.Id, buff => buff.Amount);
        angler.Cast();
        played.Until(() => game.SonarManager.CurrentSonarMinigamePanelModel is { IsSonarActive: true });
        played.Engine.Run(60);
        played.Shoot("several/sonar");
        angler.WaitForBite();
        Assert.Equal(2, angler.Fight!.OtherFish.Count);
        angler.Land();
        angler.Until(() => played.Window is IMinigameOutcomeState { IsActive: true });
        // One of each for each hook; only the second hook brings one fish, however many there are.
        Assert.All(
            buffs,
            buff => Assert.Equal(before[buff.Id] - (buff.Type == BuffType.MULTI_HOOK ? 1 : 2), buff.Amount)
        );
        played.Engine.Run(400);
        played.Shoot("several/catch");
        var shown = played.Find<MinigameOutcomeWindow>();
        var second = angler.Fight!.OtherFish[0];
        played.Press(
            () => shown.multiFishingOutcomeElement.rightButton,
            () => shown.multiFishingOutcomeElement.resultText.Text == "2/3"
        );
        UntilHangs(second);
        played.Shoot("several/second");
        Assert.Equal(second.Fish!.GetName(second.FishVariantId), shown.fishName.Text);
        Assert.Equal($"{second.BasePoints + second.BonusComboPoints:N0}", shown.fishPointsText.Text);
        played.Engine.Tap(KeyCode.Right);
        played.Engine.Tap(KeyCode.Right);
        UntilHangs(angler.Fight!.OtherFish[1]);
        Assert.Equal("3/3", shown.multiFishingOutcomeElement.resultText.Text);
        played.Engine.Tap(shown.shareButton);
        played.Until(() => played.Window is MinigameOutcomeShareState { IsActive: true });
        played.Engine.Run(60);
        played.Shoot("several/share");
    }

    /// <summary>Its picture is read from a file, which takes longer than the quick frames of a test.</summary>
    void UntilHangs(MinigameFishModel fish)
    {
        var views = new List<FishView>();
        SceneTree.Top.All(views);
        var hanging = views.Single(view => view.Hanging);
        var species = fish.AssetModel!.ToDefaultEntry()!.AssetName;
        played.Until(() => hanging.Species == species);
        played.Engine.Run(60);
    }
}
