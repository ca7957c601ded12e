using Tarnhook.Gear;
using Tarnhook.Server.Developers;

namespace Tarnhook.Tests.Play.Gear;

/// <summary>The window of the rods, for who has hardly any yet.</summary>
public sealed class FirstRodTest
{
    /// <param name="level">Perks come with level 15.</param>
    [Theory]
    [InlineData(2, false)]
    [InlineData(15, true)]
    public void Nobody_is_asked_to_pay_for_new_values_before_there_are_perks(int level, bool isOffered)
    {
        using var played = new PlayedGame(new Trial(level));
        played.ReachMainScreen();
        played.Game.GameStateMachine.ChangeState<GearWindowState, GearStateModel>(new(GearPanelType.RODS));
        played.UntilOpen<GearWindowState>();
        played.Engine.Run(40);
        var rod = played.Find<RodDetailsView>();
        Assert.Equal((isOffered, isOffered), (rod.redrawButton.Node.ActiveInTree, rod.dreamFish.Node.ActiveInTree));
    }
}
