/*
 * Raises a rod in an arena where a single bonus can be drawn. WithOneBonus cuts the design down
 * before the game starts. The test draws that bonus once, then upgrades twice and checks that the
 * rod window stays in front, with no further draw between the levels.
 */
using Tarnhook.Engine;
using Tarnhook.Features.Arena;
using Tarnhook.Features.Tutorials;
using Tarnhook.Protocol;
using Tarnhook.Rules.Content;
using Tarnhook.Server.Developers;

namespace Tarnhook.Tests.Play.Arena;

/// <summary>An arena whose rod can have but one bonus.</summary>
[Trait("Speed", "Slow")]
public sealed class PlainRodTest : IDisposable
{
    readonly PlayedGame played = new(new Trial(Level: 22), design: WithOneBonus());

    public void Dispose() => played.Dispose();

    /// <summary>
    /// Static, because the initializer of the field above calls it before the instance is ready.
    /// </summary>
    static GameContent WithOneBonus()
    {
        var usual = GameContent.Load(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"));
        // The tables are cut in a message parsed anew from the bytes, so the content that was
        // loaded keeps its full lists. The hash of the loaded content is passed on unchanged.
        var design = ProtoMessage.Parse<GameModelProto>(usual.Root.ToBytes());
        // The first bonus of a level stays: of four, three are removed from index 1 on, and of
        // one, none. An empty list would make the count -1 and throw.
        foreach (var level in design.arenaGearTable.SelectMany(rod => rod.levels))
            level.bonusesToDraw.RemoveRange(1, level.bonusesToDraw.Count - 1);
        // Takes the second and third entries away, so the first bonus must have at least three.
        design.arenaGearBonusTable[0].levelBonuses.RemoveRange(1, 2);
        return new(design, usual.Hash);
    }

    [Fact]
    public void It_grows_on_when_there_is_nothing_left_to_choose()
    {
        played.ReachMainScreen();
        played.Game.Command("Wallet.Add", ("resource", "SOFT_CURRENCY"), ("amount", 1_000_000));
        played.Game.Command("Arenas.Call");
        var arena = played.Game.ArenaManager;
        played.Until(() => arena.AvailabilityModel.IsAvailable);
        played.Choose("arena.title");
        played.Until(() => played.Window is FeatureTutorialWindowState { IsActive: true });
        played.Engine.Tap(KeyCode.Escape);
        played.Until(() => played.Window is ArenaDashboardState { IsActive: true });
        played.Engine.Run(60);
        played.Engine.Tap(played.Find<ArenaDashboardView>().rod.button);
        played.Until(() => played.Window is ArenaRodDrawBonusState { IsActive: true });
        played.Engine.Run(60);
        var deck = played.Find<ArenaRodDrawBonusView>();
        played.Press(() => played.Find<ArenaRodBonusCardView>().selectButton, () => deck.confirmButton.Interactable);
        played.Press(() => deck.confirmButton, () => played.Window is ArenaRodWindowState { IsActive: true });

        // Here level is the one about to be reached. The first round waits for a next level ending
        // in " 3", the second for " 4". The space keeps " 3" from matching a number such as 13.
        for (int level = 2; level <= 3; level++)
        {
            played.Engine.Run(60);
            played.Press(
                () => played.Find<ArenaRodMainView>().upgradeButton,
                () => played.Find<ArenaRodMainView>().nextLevel.Text.EndsWith($" {level + 1}")
            );
            played.Engine.Run(60);
            Assert.IsType<ArenaRodWindowState>(played.Window);
        }
        Assert.Equal(3, arena.RodModel.RodLevel);
    }
}
