using System.Numerics;
using Tarnhook.Rendering;

namespace Tarnhook.Tests.Rendering;

public sealed class Cursor3DTests : IDisposable
{
    readonly Headless screen = new();
    readonly Node head;

    public Cursor3DTests()
    {
        var world = SceneTree.Top.Child("World");
        var eye = world.Child("Eye").Add(new Eye { FieldOfView = 150 });
        var body = world.Child("Body");
        head = body.Child("Head");
        body.Add(new Cursor3D { root = head, mainCamera = eye });
        screen.Run();
    }

    public void Dispose() => screen.Dispose();

    Vector3 Looks => Vector3.Transform(Vector3.UnitZ, head.WorldRotation);

    [Fact]
    public void It_looks_after_the_pointer_while_that_is_pressed()
    {
        screen.MoveTo(new(1300, 700));
        screen.Run();
        Assert.Equal(Vector3.UnitZ, Looks);
        screen.Press(new Vector2(1300, 700));
        Assert.True(Looks is { X: > .1f, Y: > .1f, Z: > 0 }, $"{Looks}");
        screen.MoveTo(new(600, 300));
        screen.Run();
        Assert.True(Looks is { X: < -.1f, Y: < -.1f }, $"{Looks}");
        screen.Release();
        screen.Run();
        Assert.Equal(Vector3.UnitZ, Looks);
    }

    [Fact]
    public void It_turns_no_further_than_its_neck_allows()
    {
        screen.Press(new Vector2(1910, 540));
        Assert.Equal(1, MathF.Acos(Looks.Z), .01f);
    }
}
