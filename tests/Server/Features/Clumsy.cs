using Tarnhook.Rules.Time;
using Tarnhook.Server.Account;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Tests.Features;

/// <summary>Fails at everything, each time after it has changed something.</summary>
public sealed class Clumsy : PlayerPart
{
    public int Tries { get; set; }

    public override DateTimeOffset? Due => World.Now;

    public override void Beat() => Stumble();

    public override void Greet() => Stumble();

    public override void Hear(Deed deed) => Stumble();

    void Stumble()
    {
        Tries++;
        Player.Wallet.Add(Wallet.Pearls, 1000);
        throw new InvalidOperationException("clumsy");
    }
}
