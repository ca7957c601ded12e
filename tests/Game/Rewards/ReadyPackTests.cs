using System.Numerics;
using Tarnhook.Features.TimedBoosters;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Rewards;

public sealed class ReadyPackTests : IDisposable
{
    readonly Headless screen = new();
    readonly Node picture;
    readonly BoosterAnimationController pack;

    public ReadyPackTests()
    {
        var ui = SceneTree.Top.Child("Ui");
        ui.Add(new Canvas());
        var place = ui.Button(At.Centre(200, 200), Colour.White);
        picture = place.Child(At.Fill.Inset(0, 0, 40, 20), "Picture");
        pack = place.Node.Add(new BoosterAnimationController { Booster = picture });
        screen.Run();
    }

    public void Dispose() => screen.Dispose();

    [Fact]
    public void One_that_is_ready_trembles_now_and_then()
    {
        screen.Run(60 * 12);
        Assert.Equal(Vector3.Zero, picture.Euler);
        pack.IsReady = true;
        Assert.True(screen.Until(() => picture.Euler.Z != 0, seconds: 12));
        Assert.True(screen.Until(() => pack.IsIdle && picture.Euler.Z == 0));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void It_is_lifted_and_sinks_back(bool trembles)
    {
        pack.IsReady = true;
        var rests = picture.Position;
        if (trembles)
            Assert.True(screen.Until(() => picture.Euler.Z != 0, seconds: 12));
        Lift();
        Assert.True(pack.IsBeingDragged);
        Assert.True((picture.Position - rests).Length() > 100);
        screen.Release();
        Assert.True(screen.Until(() => pack.IsIdle));
        Assert.Equal(rests, picture.Position);
    }

    [Fact]
    public void It_lies_there_as_before_when_its_window_went_while_it_was_lifted()
    {
        pack.IsReady = true;
        var (rests, size) = (picture.Position, picture.Scale);
        Lift();
        pack.Node.Active = false;
        screen.Release();
        screen.Run();
        pack.Node.Active = true;
        screen.Run(30);
        Assert.Equal((rests, size), (picture.Position, picture.Scale));
    }

    void Lift()
    {
        var (from, to) = (new Vector2(960, 540), new Vector2(1160, 640));
        screen.Press(from);
        screen.Run();
        for (var i = 1; i <= 10; i++)
        {
            screen.MoveTo(Vector2.Lerp(from, to, i / 10f));
            screen.Run();
        }
    }
}
