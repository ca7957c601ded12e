using Tarnhook.Protocol;

namespace Tarnhook.Server.Tests.Gear;

public sealed class LureScoreTest : IDisposable
{
    const string Lure = "perch.lure";
    readonly PlayedServer played = new(typeof(LureScoreTest).Assembly);

    public void Dispose() => played.Dispose();

    [Fact]
    public void After_an_upgrade_a_usual_fish_brings_what_was_promised()
    {
        using var client = played.Enter(level: 30);
        client.Send(new DebugAddLureRequest { lureId = Lure, amount = 500 });
        var promised = Usual().nextValue;
        Assert.True(promised > Usual().currentValue);
        Assert.True(client.Ask<UpgradeLureReply>(new UpgradeLureRequest { lureId = Lure, priceId = "coins" }).result);
        Assert.Equal(promised, Usual().currentValue);

        PossibleFishScore Usual()
        {
            client.Send(
                new FishingGearManagerPossibleScoreRequest
                {
                    lureId = Lure,
                    requestedScores = 10,
                    targetWindow = PossibleFishScoreTargetWindow.LURE_UPGRADE_WINDOW,
                }
            );
            return client.Last<FishingGearManagerPossibleScoreNotification>().possibleScores[0];
        }
    }
}
