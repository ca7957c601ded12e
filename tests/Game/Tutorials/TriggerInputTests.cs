using Tarnhook.Features.Tutorials;
using Tarnhook.Protocol;
using Tarnhook.Tests.Gear;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Tests.Tutorials;

public sealed class TriggerInputTests
{
    [Fact]
    public void The_first_buff_is_told_once()
    {
        using var played = new PlayedGame();
        var told = new List<int>();
        played.Game.FtueTriggerInputManager.OnTrigger += input =>
        {
            if (input is FtueTriggerInput<int> { Type: FtueTriggerType.BuffOwned } buffs)
                told.Add(buffs.Value);
        };
        var buff = played.Player.Backpack.Buffs[0];
        foreach (var amount in (uint[])[0, 2, 3])
            buff.Update(new Buff { id = buff.Id, amount = amount });
        Assert.Equal([2], told);
    }

    [Theory]
    [InlineData(true, 1, 1)]
    [InlineData(false, 0, 1)]
    public void A_lesson_waits_for_the_hand_to_go_down_or_to_come_up(bool onPress, int pressed, int released)
    {
        using var screen = new Headless();
        var ui = SceneTree.Top.Child("Ui");
        ui.Add(new Canvas());
        var button = ui.Button(Centre(300, 80), Skin.Green, "Reel").Observed("reel", onPress);
        var told = 0;
        button.Get<FtueObservableTkButton>()!.OnTrigger += _ => told++;
        screen.Run();
        screen.Press(button.Node.ToScreen(default));
        Assert.Equal(pressed, told);
        screen.Release();
        Assert.Equal(released, told);
    }
}
