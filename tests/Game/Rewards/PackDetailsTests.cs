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

    /// <summary>"0 cards, mostly for lures that lack them" stood beside the rods.</summary>
    [Fact]
    public void A_pack_with_rods_alone_promises_no_cards()
    {
        var rods = new BoosterParamsProto
        {
            id = "rods",
            rodGroup = new()
            {
                randomAmount = new() { min = 1, max = 2 },
            },
        };
        var view = Open(rods);
        Assert.False(view.Cards.Node.Active || view.Inside.Node.Active);
    }

    int Lines() => Open(new() { id = "chance", mysteriousLureDrawChance = .25f }).Lines.Children.Count();

    BoosterDetailsPopupView Open(BoosterParamsProto inside)
    {
        var popup = played.Game.GameStateMachine.ChangeState<BoosterDetailsPopupState, BoosterDetailsPopupModel>(
            new(LiveContent.GetBooster("pack.big")!, new BoosterParamsContentModel(inside))
        );
        played.Until(() => popup.IsActive);
        return played.View<BoosterDetailsPopupView>();
    }
}
