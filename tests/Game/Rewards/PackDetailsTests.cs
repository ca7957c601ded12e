using Tarnhook.Content;
using Tarnhook.Engine;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.Rewards;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Tests.Gear;
using Tarnhook.Ui.Shared;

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

    /// <summary>Else "0 cards, mostly for lures that lack them" stands beside the rods.</summary>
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

    /// <summary>Else one thing that the design no longer has keeps the whole pack, and the reward that it is in, from the player.</summary>
    [Fact]
    public void A_pack_tells_what_it_holds_though_some_of_it_has_been_dropped()
    {
        var known = LiveContent.AllLures.First().Id;
        var view = Open(
            new()
            {
                id = "rest",
                lureGroups =
                {
                    new() { id = "any", amount = 4 },
                },
                guaranteedLures =
                {
                    new() { id = "unicorn", amount = 2 },
                    new() { id = known, amount = 1 },
                    new() { id = known, amount = 1 },
                },
                rodGroup = new() { fisheries = { "atlantis" }, guaranteedRods = { new() { level = 12 } } },
                skillTokenGroup = new() { fisheries = { "atlantis" }, guaranteedTokens = { new() { amount = 3 } } },
            }
        );
        Assert.Equal("6", view.Cards.Text);
        var lines = new List<Label>();
        view.Lines.All(lines);
        Assert.Contains(lines, line => line.Text.Contains("12", StringComparison.Ordinal));
        Assert.Contains(lines, line => line.Text.Contains('3', StringComparison.Ordinal));

        var pack = new BoosterContentModel(
            new()
            {
                id = "refs",
                paramsPack = new()
                {
                    defaultParamsId = "dropped",
                    paramsForLeague =
                    {
                        new() { id = "gold", paramsId = "dropped" },
                        new() { id = "gold", paramsId = "pack.big" },
                        new() { id = "gold", paramsId = "pack.big" },
                    },
                },
            }
        );
        Assert.Equal(("pack.big", null), (pack.GetParams("gold", null, 1)?.Id, pack.GetParams("tin", null, 1)?.Id));
    }

    [Fact]
    public void A_lure_that_is_sure_leads_to_its_place_in_the_album()
    {
        var lure = played.Player.Backpack.Lures.Last(each => each is { Fish: not null, IsAvailable: true });
        var view = Open(
            new()
            {
                id = "sure",
                guaranteedLures =
                {
                    new() { id = lure.Id, amount = 2 },
                },
            }
        );
        played.UntilCalm();
        played.Engine.Run(30);
        played.Engine.Tap(view.Rest.Node.Below<BaseRewardElement>()!);
        played.Until(() => played.Game.GameStateMachine.CurrentState is LureCardPopupState { IsActive: true });
        played.UntilCalm();
        played.Engine.Run(30);
        played.Engine.Tap(played.View<LureCardPopupMainView>().albumButton);
        played.Until(() => played.Game.GameStateMachine.CurrentState is LuresAlbumWindowState { IsActive: true });
        Assert.Equal(
            lure.Fish!.NameText,
            played.View<LuresAlbumMainView>().fishInfoView.fishName.Node.Below<Label>()!.Text
        );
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
