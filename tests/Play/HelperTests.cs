using Tarnhook.Engine;
using Tarnhook.Features.MainScreen;
using Tarnhook.Fishing.Fight;
using Tarnhook.Player;
using Tarnhook.Server.Developers;

namespace Tarnhook.Tests.Play;

/// <summary>What the player may take along from the tray.</summary>
[Trait("Speed", "Slow")]
public sealed class HelperTests : IDisposable
{
    /// <summary>The strong arm opens two levels later.</summary>
    readonly PlayedGame played = new(new Trial(Level: 6));

    public void Dispose() => played.Dispose();

    [Fact]
    public void One_that_was_won_before_its_level_waits_behind_a_padlock()
    {
        played.ReachMainScreen();
        var (open, closed) = (Won("sonar.buff"), Won("damage.buff"));
        played.Engine.Tap(played.Find<BucketView>().button);
        played.Engine.Run(30);
        played.Engine.Tap(PlaceOf(closed).button);
        played.Engine.Run(40);
        played.Shoot("helpers/closed");
        Assert.False(closed.IsEquipped.Value);
        played.Press(() => PlaceOf(open).button, () => open.IsEquipped.Value);
        Assert.False(closed.IsEquipped.Value);
    }

    /// <summary>Those further ahead would only be in the way.</summary>
    [Fact]
    public void The_next_level_shows_its_helper_behind_a_padlock()
    {
        played.ReachMainScreen();
        var tray = played.Find<BucketView>().tray;
        string[] Closed() =>
            [
                .. tray
                    .helpers.Children.Select(each => each.Get<CompartmentView>()!)
                    .Where(each => each is { Node.Active: true, Shown.IsLocked: true })
                    .Select(each => each.Shown!.Name),
            ];
        Assert.Empty(Closed());
        played.Game.Command("Maker.Become", ("level", 7));
        played.Until(() => Closed() is ["Strong arm"]);
        played.Engine.Tap(played.Find<BucketView>().button);
        played.Engine.Run(40);
        played.Engine.Tap(tray.helpers.Children.Last(each => each.Active));
        played.Engine.Run(30);
        played.Shoot("helpers/next");
    }

    /// <summary>Else the first press only closes the tray.</summary>
    [Fact]
    public void Who_has_chosen_casts_with_one_press()
    {
        played.ReachMainScreen();
        Won("sonar.buff");
        played.Engine.Tap(played.Find<BucketView>().button);
        played.Engine.Run(30);
        played.Engine.Tap(played.Find<CastPanelMsView>().castButton);
        played.Until(() => played.Game.FishingManager.CurrentMinigame is not null);
    }

    /// <summary>On the deck lies only what comes along.</summary>
    [Fact]
    public void A_helper_that_stays_at_home_is_told_of_where_the_player_asks()
    {
        played.ReachMainScreen();
        var (along, home) = (Won("sonar.buff"), Won("lure.buff"));
        played.Engine.Tap(played.Find<BucketView>().button);
        played.Engine.Run(30);
        played.Press(() => PlaceOf(along).button, () => along.IsEquipped.Value);
        played.Engine.Tap(KeyCode.Escape);
        played.Engine.Run(30);
        var angler = new Fishing.Angler(played);
        angler.Cast();
        angler.Until(() => angler.Is(MinigameStatus.WAIT_FOR_CATCH));
        var effects = angler.Fight!.EffectPanelModel!;
        Assert.Contains(NameOf(along), effects.Effects.Select(each => each.Name));
        Assert.DoesNotContain(NameOf(home), effects.Effects.Select(each => each.Name));
        Assert.Contains(NameOf(home), effects.Idle.Select(each => each.Name));
        Assert.DoesNotContain(NameOf(along), effects.Idle.Select(each => each.Name));
    }

    CompartmentView PlaceOf(BuffModel buff)
    {
        List<CompartmentView> helpers = [];
        played.Find<BucketView>().tray.helpers.All(helpers);
        return helpers.Find(each => each.Shown!.Name == NameOf(buff))!;
    }

    static string NameOf(BuffModel buff) => Localization.Phrasel.GetPhrasel(buff.TranslationId);

    BuffModel Won(string id)
    {
        played.Game.Command("Helpers.Give", ("buff", id), ("amount", 2));
        var buff = played.Game.PlayerManager.Player.Backpack.GetBuff(id);
        played.Until(() => buff.Amount >= 2);
        return buff;
    }
}
