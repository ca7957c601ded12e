using Tarnhook.Content;
using Tarnhook.Engine;
using Tarnhook.Features.Monsters;
using Tarnhook.Protocol;
using Tarnhook.Rules.Content;
using Tarnhook.Server.Developers;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play.Monsters;

/// <summary>A design with two kinds of tickets, of which none is given away, and with more sets.</summary>
[Trait("Speed", "Slow")]
public sealed class OtherHuntTest : IDisposable
{
    readonly PlayedGame played;

    public OtherHuntTest()
    {
        var design = GameContent.Load(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"));
        foreach (var spot in design.Root.monsterSpotTable)
        {
            spot.welcomePopupSettings!.welcomeReward = "";
            var dear = ProtoMessage.Parse<MonsterFishingVoucherProto>(spot.vouchers[0].ToBytes());
            (dear.id, dear.resourceId) = ("DEAR", "HC");
            dear.monsterRarityDrawWeights.RemoveAll(each => each.rarityId is "COMMON" or "RARE");
            spot.vouchers.Add(dear);
        }
        design.Root.monsterTable.Find(monster => monster.id == "longneck")!.suggestedVoucherId = "DEAR";
        foreach (var set in design.Root.monsterContractTable.ToArray())
        {
            var again = ProtoMessage.Parse<MonsterContractProto>(set.ToBytes());
            again.id += ".again";
            design.Root.monsterContractTable.Add(again);
        }
        ContentManager.PrepareAhead(Task.FromResult(design));
        played = new(new Trial(Level: 30, Day: DayOfWeek.Wednesday), design: design);
        played.ReachMainScreen();
    }

    public void Dispose() => played.Dispose();

    [Fact]
    public void Each_ticket_says_what_it_brings_and_a_new_monster_shows_all_its_sets()
    {
        played.Choose("monsters.title");
        played.UntilOpen<MonsterFistEnterWindowState>();
        var welcome = played.Find<MonsterFirstEnterWindow>();
        Assert.True(welcome.ticket.Node.ActiveInTree);
        played.Engine.Tap(welcome.claimRewardButton);
        played.UntilOpen<MonstersHubState>();

        foreach (var resource in (string[])["TICKET", "HC"])
            played.Game.Command("Wallet.Add", ("resource", resource), ("amount", 5));
        var hub = played.Find<MonstersHubView>();
        var least = hub.hunter.priceManipulatorView.elementTextName;
        played.Until(() => least.Text == "Common or rarer");
        hub.pages.Selected.Value = "allMonsters";
        // Whoever looks at a monster has the ticket at hand that brings it.
        played.Press(
            () =>
            {
                List<MonsterTileView> tiles = [];
                hub.pages.Node.All(tiles);
                return tiles.Find(tile => tile.Model.Id == "longneck")?.monsterButton;
            },
            () => hub.monsterDetails.Node.ActiveInTree
        );
        played.Until(() => least.Text == "Epic or rarer");
        Assert.True(hub.monsterDetails.voucherIcon.Node.ActiveInTree);

        var hunt = new MonstersMinigameModel("ocean", "", "", 1);
        hunt.Update(new MonsterStartFishingReply { monsterId = "rustclaw" });
        played.Game.GameStateMachine.ChangeState<MonsterCaughtWindowState, MonstersMinigameModel>(hunt);
        played.UntilOpen<MonsterCaughtWindowState>();
        played.Until(() => played.Find<MonsterCaughtWindow>().contracts.Adapter?.Count == 4);
    }
}
