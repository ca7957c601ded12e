using Tarnhook.Engine;
using Tarnhook.Features.Guests;
using static Tarnhook.Features.Guests.SlotMachineHook;

namespace Tarnhook.Tests.Guests;

/// <summary>Which parts of a slot machine play at which moment.</summary>
public sealed class SlotHookTests : IDisposable
{
    readonly Headless engine = new();
    readonly SlotMachineAnimationComponentLibrary effects;
    readonly Node left;
    readonly Node right;
    readonly List<string> played = [];

    public SlotHookTests()
    {
        var machine = SceneTree.Top.Child("Machine");
        effects = machine.Add(new SlotMachineAnimationComponentLibrary());
        (left, right) = (machine.Child("Left"), machine.Child("Right"));
        Adds(left, "left");
        Adds(right.Child("Deep"), "right");
    }

    public void Dispose() => engine.Dispose();

    void Adds(Node on, string what) =>
        on.Add(
            new SlotMachineAnimationComponent
            {
                [BeforeDraw] = on.Sequence(Step.Call(() => played.Add(what))),
                [AfterDrawMyColumn] = on.Sequence(Step.Call(() => played.Add(what))),
            }
        );

    string Raise(SlotMachineHook hook, Node? on = null, CancellationToken token = default)
    {
        played.Clear();
        effects.Raise(hook, token, on);
        return string.Join(' ', played);
    }

    [Fact]
    public void A_moment_of_one_part_is_its_own_and_new_parts_join_in_with_the_next_draw()
    {
        // Nobody has looked for them yet.
        Assert.Equal("", Raise(AfterDrawMyColumn));
        Assert.Equal("", Raise(BeforeDraw, token: new(canceled: true)));
        Assert.Equal("", Raise(AfterDrawMyColumn));
        right.Active = false;
        Assert.Equal("left right", Raise(BeforeDraw));
        Assert.Equal("right", Raise(AfterDrawMyColumn, right));
        Adds(left.Child("New"), "new");
        Assert.Equal("left", Raise(AfterDrawMyColumn, left));
        Assert.Equal("left new right", Raise(BeforeDraw));
        Assert.Equal("", Raise(OnJackpot));
        right.Destroy();
        engine.Run();
        // What is gone narrows nothing any more.
        Assert.Equal("left new", Raise(AfterDrawMyColumn, right));
    }
}
