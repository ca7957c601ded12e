using Tarnhook.Protocol;
using Tarnhook.Server.Balance;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Tests.Features;

/// <summary>One player's can't be put in order, and every cast asks it.</summary>
public sealed class Stiff : PlayerPart
{
    public const string Owner = "stiff";

    public override void Begin() => Mend();

    public override void Mend()
    {
        if (Player.AuthId == Owner)
            throw new InvalidOperationException("stiff");
    }

    public override float Bonus(Bonus what, LureProto lure) => 0;
}
