using System.Numerics;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Guests;

/// <summary>A reel of a slot machine: a strip of symbols that begins again behind its last one.</summary>
public sealed class SlotReel : Component
{
    public const float Width = 190,
        Cell = 176;

    const float Speed = 900,
        Gather = .25f;

    /// <summary>What lies further from the middle is out of sight.</summary>
    const float Seen = 2.2f;

    public required Node strip;

    readonly WheelMotion motion = new();
    readonly List<(SlotMachineSymbolContentModel Symbol, Node Node, Label Score, int Worth)> cells = [];

    float Part => 360f / cells.Count;

    /// <param name="scores">What each symbol adds to the meter.</param>
    public void Setup(
        IReadOnlyList<SlotMachineSymbolContentModel> symbols,
        IReadOnlyDictionary<string, int> scores,
        int first
    )
    {
        foreach (var (_, old, _, _) in cells)
            old.Destroy();
        cells.Clear();
        foreach (var symbol in symbols)
        {
            var image = strip.Image(Centre(Cell * .8f, Cell * .8f), symbol.Id);
            image.Setup(symbol.Icon.ToDefaultEntry());
            var score = image.Node.Text(Spot(1, 0, 70, 40).Along(18).Up(-14), Skin.Text.Value.Sized(32).Edged());
            cells.Add((symbol, image, score, scores.GetValueOrDefault(symbol.Id)));
        }
        motion.Place(first * Part);
        Show();
    }

    /// <summary>At the present bet.</summary>
    public void ShowScores(int bet)
    {
        foreach (var (_, _, score, worth) in cells)
            score.Text = worth > 0 ? $"+{worth * bet}" : "";
    }

    /// <summary>What stands in the middle, and where that is.</summary>
    public (ILoadEntry? Icon, Vector3 Place) Middle
    {
        get
        {
            var (symbol, node, _, _) = InMiddle;
            return (symbol.Icon.ToDefaultEntry(), node.WorldPosition);
        }
    }

    public Node MiddleCell => InMiddle.Node;

    (SlotMachineSymbolContentModel Symbol, Node Node, Label Score, int Worth) InMiddle =>
        cells[(int)MathF.Round(motion.Angle / Part % cells.Count) % cells.Count];

    /// <summary>Turns until it is known where it stops, and then at least so long as it is told.</summary>
    /// <param name="symbol">None when nobody knows: it rolls out.</param>
    /// <param name="slow">Seconds in which it comes to rest.</param>
    public async Task Spin(Task<string?> symbol, float atLeast, Func<float> slow, CancellationToken token)
    {
        for (float time = 0; !symbol.IsCompleted || time < atLeast; time += Clock.Delta)
        {
            token.ThrowIfCancellationRequested();
            motion.Run(Clock.Delta, Speed, Gather);
            Show();
            await Frames.Next();
        }
        int target = cells.FindIndex(cell => cell.Symbol.Id == symbol.Result);
        motion.Brake((target < 0 ? MathF.Round(motion.Angle / Part) : target) * Part, slow());
        bool isTurning;
        do
        {
            isTurning = motion.Slow(Clock.Delta);
            Show();
            await Frames.Next();
            token.ThrowIfCancellationRequested();
        } while (isTurning);
    }

    /// <summary>The symbol in the middle jumps.</summary>
    public void Cheer() => Sequence.Run(MiddleCell, Step.Punch(MiddleCell, .3f, .6f));

    void Show()
    {
        float at = motion.Angle / Part;
        int count = cells.Count;
        for (int i = 0; i < count; i++)
        {
            // From the middle upwards, at most half the strip.
            float away = (i - at) % count;
            if (away < -count / 2f)
                away += count;
            else if (away >= count / 2f)
                away -= count;
            var node = cells[i].Node;
            node.Active = MathF.Abs(away) < Seen;
            node.AnchoredPosition = new Vector2(0, away * Cell);
        }
    }

    public static readonly Template<SlotReel> Reel = new(
        "guests/slot-reel",
        ui =>
        {
            ui.Place(Centre(Width, 3 * Cell));
            ui.Panel(
                Fill,
                Skin.Paper with
                {
                    Top = Colour.Hex("#B8AC90"),
                    Bottom = Colour.Hex("#B8AC90"),
                    Radius = 14,
                    Shadow = 0,
                }
            );
            // Round, as it is lit from the front.
            var light = ui.Box(Fill.Inset(6, 6, 6, 6), Colour.White);
            (light.Ramp, light.RampAngle, light.Radius) = (
                new((0, Colour.Hex("#8E8468")), (.5f, Colour.Hex("#FFFDF2")), (1, Colour.Hex("#8E8468"))),
                90,
                12
            );
            var window = ui.Clip(Fill.Inset(6, 6, 6, 6));
            return new() { strip = window.Child(Fill, "Strip") };
        }
    );
}
