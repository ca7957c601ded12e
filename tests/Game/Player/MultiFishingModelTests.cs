using Tarnhook.Content;
using Tarnhook.Player;
using Tarnhook.Tests.Content;

namespace Tarnhook.Tests.Player;

public sealed class MultiFishingModelTests : IDisposable
{
    readonly MultiFishingModel model = new();

    public MultiFishingModelTests()
    {
        var content = ShippedContent.Read();
        content.multiFishingSettings!.multiFishingEnabled = new() { freeFishing = true };
        LiveContent.Init(content);
    }

    public void Dispose() => LiveContent.Reset();

    int[] Press(int times) =>
        [
            .. Enumerable
                .Range(0, times)
                .Select(_ =>
                {
                    model.ChangeMultiplier();
                    return model.Multiplier;
                }),
        ];

    [Fact]
    public void The_button_goes_through_what_the_tier_allows()
    {
        Assert.Equal([1, 1], Press(2));
        Assert.Equal(MultiFishingMultiplierStatus.LockedFeature, model.MultiplierStatus);

        model.UpdateVipTier([2, 3]);
        Assert.Equal([2, 3, 1, 2], Press(4));
        Assert.Equal((MultiFishingMultiplierStatus.Enabled, 3), (model.MultiplierStatus, model.GetNextMultiplier()));

        model.SetupHappyHourEffect([3, 5]);
        Assert.Equal([3, 5, 1], Press(3));
        // The server tells of the tier again and again.
        model.UpdateVipTier([2, 3]);
        Assert.Equal([2, 3, 5, 1], Press(4));
        model.SetupHappyHourEffect(null);
        Assert.Equal([2, 3, 1], Press(3));

        // The best one goes with its hour, and no press is lost for it.
        model.SetupHappyHourEffect([5]);
        Press(3);
        model.SetupHappyHourEffect(null);
        Assert.Equal((1, 2), (model.Multiplier, model.GetNextMultiplier()));

        model.SetupMultiplierForGameMode(GameModeType.DUEL);
        Assert.Equal([1], Press(1));
        Assert.Equal(MultiFishingMultiplierStatus.LockedFeature, model.MultiplierStatus);
    }
}
