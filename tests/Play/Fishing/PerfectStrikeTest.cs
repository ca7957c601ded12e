using Tarnhook.Fishing.Fight;
using Tarnhook.Protocol;
using Tarnhook.Rules.Content;
using Tarnhook.Server.Developers;

namespace Tarnhook.Tests.Play.Fishing;

/// <summary>What the rod adds to a fight is seen in it.</summary>
[Trait("Speed", "Slow")]
public sealed class PerfectStrikeTest : IDisposable
{
    readonly PlayedGame played = new(new Trial(Level: 30), design: WithRods(chance: 1, combo: .1f));

    public void Dispose() => played.Dispose();

    /// <summary>Only the server knows of them: the game has the usual design.</summary>
    static GameContent WithRods(float chance, float combo)
    {
        var usual = GameContent.Load(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"));
        var design = ProtoMessage.Parse<GameModelProto>(usual.Root.ToBytes());
        foreach (var level in design.rodTable.SelectMany(rod => rod.levels))
            (level.criticalStrikeChance, level.comboBonus) = (chance, combo);
        return new(design, usual.Hash);
    }

    [Fact]
    public void It_beats_the_fish_at_once_and_its_full_combo_is_on_the_card()
    {
        played.ReachMainScreen();
        var angler = new Angler(played);
        angler.Cast();
        angler.WaitForBite();
        angler.Hold(true);
        angler.Until(() => angler.Is(MinigameStatus.PULL_IN));
        Assert.True(played.Find<MinigameCriticalStrikeElement>().word.Node.Active);
        played.Engine.Run(15);
        played.Shoot("perfect/strike");
        angler.Hold(false);
        angler.WaitFor<MinigameOutcomeState>();
        played.Engine.Run(400);
        played.Shoot("perfect/catch");
        var fish = angler.Fight!.MainFish;
        Assert.InRange(fish.BonusComboPoints, fish.BasePoints * .55f - 1, fish.BasePoints * .75f);
    }
}
