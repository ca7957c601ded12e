using Tarnhook.Features.Tutorials;
using Tarnhook.Protocol;
using Tarnhook.Tests.Gear;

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
}
