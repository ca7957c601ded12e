using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Tests.Gear;

namespace Tarnhook.Tests.Rewards;

public sealed class PackDetailsTests : IDisposable
{
    readonly PlayedGame played = new();

    public void Dispose() => played.Dispose();

    [Fact]
    public void A_chance_for_a_mysterious_lure_is_told_while_one_is_open_to_the_player()
    {
        Assert.Equal(1, Lines());
        foreach (var lure in played.Player.Backpack.Lures.Where(each => each.IsMysteriousLure))
            lure.LureLock = new(new Protocol.Lock());
        Assert.Equal(0, Lines());
    }

    int Lines()
    {
        var inside = new BoosterParamsContentModel(new() { id = "chance", mysteriousLureDrawChance = .25f });
        var popup = played.Game.GameStateMachine.ChangeState<BoosterDetailsPopupState, BoosterDetailsPopupModel>(
            new(LiveContent.GetBooster("pack.big")!, inside)
        );
        played.Until(() => popup.IsActive);
        return played.View<BoosterDetailsPopupView>().Lines.Children.Count();
    }
}
