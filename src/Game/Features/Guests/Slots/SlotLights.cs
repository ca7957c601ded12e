using SkiaSharp;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Guests;

/// <summary>
/// The lamps over a machine, and what is heard of it: the scene in front of the reels of whichever machine brings no own one.
/// </summary>
public sealed class SlotLights : Lamps
{
    static readonly SKPoint[] places =
    [
        new(146, 152),
        new(186, 104),
        new(242, 74),
        new(430, 74),
        new(486, 104),
        new(526, 152),
    ];

    public static readonly ILoadEntry Usual = LoadEntry.CreateFromResource("guests/slots-lights");

    int stopped;

    protected override float Radius(System.Numerics.Vector2 size) => 9;

    protected override IEnumerable<SKPoint> Places(System.Numerics.Vector2 size) => places;

    /// <summary>Whoever has left while they chased each other finds them at rest.</summary>
    protected override void WhenEnabled()
    {
        base.WhenEnabled();
        Chase(false);
    }

    /// <summary>Each reel stops a note higher.</summary>
    void Stop() => Sound.PlaySmall($"slot-stop-{Math.Min(++stopped, 3)}");

    public static readonly Template<SlotLights> Scene = new(
        "guests/slots-lights",
        ui =>
        {
            ui.Place(Fill);
            var lights = new SlotLights();
            ui.Add(
                new SlotMachineAnimationComponent
                {
                    [SlotMachineHook.BeforeDraw] = Does(() =>
                    {
                        lights.stopped = 0;
                        lights.Chase(true);
                    }),
                    [SlotMachineHook.AfterDrawColumn] = Does(lights.Stop),
                    [SlotMachineHook.AfterDraw] = Does(() => lights.Chase(false)),
                    [SlotMachineHook.BeforeSlotsMerge] = Does(() =>
                    {
                        lights.Flash(5);
                        Sound.PlaySoundEffect(SoundName.BINGO_HIGHLIGHT_WITH_CONFIRMATION);
                    }),
                    [SlotMachineHook.OnJackpot] = Does(() =>
                    {
                        lights.Flash(16);
                        Sound.PlaySmall("jackpot");
                    }),
                }
            );
            return lights;

            Sequence Does(Action what) => ui.Sequence(Step.Call(what));
        }
    );
}
