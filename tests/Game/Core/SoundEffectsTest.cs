using Tarnhook.Engine;

namespace Tarnhook.Tests.Core;

public class SoundEffectsTest
{
    /// <summary>The music makes way for fanfares alone, though a click may come out of the same loudspeaker later.</summary>
    [Fact]
    public void A_click_after_a_fanfare_is_no_fanfare()
    {
        using var engine = new Headless();
        SoundEffects effects = new();
        effects.Play("collect-price", loop: false);
        Assert.True(effects.PlaysFanfare);
        engine.Run(60 * 4);
        Assert.False(effects.PlaysFanfare);
        effects.Update(4);
        effects.Play("click", loop: false);
        Assert.False(effects.PlaysFanfare);
    }
}
