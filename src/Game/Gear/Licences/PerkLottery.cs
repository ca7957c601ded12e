using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <summary>
/// Three cards face down. They are dealt when the window opens, and shuffled while the server draws; what lies there tells
/// nothing about the draw.
/// </summary>
public sealed class ExtendedGearPerkLotteryElement : Component
{
    /// <summary>Whoever waits shorter doesn't believe it.</summary>
    const float MinimalAnimationTime = .8f;
    const float DealSeconds = .16f;

    /// <summary>From one card to the next.</summary>
    public const float Apart = 366;

    public required List<Node> backs;

    float startedAt;

    public bool IsRolling { get; private set; }

    protected override void WhenEnabled()
    {
        base.WhenEnabled();
        Deal();
    }

    /// <summary>One after the other, from the upper right.</summary>
    void Deal()
    {
        foreach (var (i, card) in backs.Index())
        {
            card.AnchoredPosition = new(Apart * 2.4f, 420);
            Sequence.Run(
                card,
                Step.Wait(.12f + i * DealSeconds),
                Step.Anchored(card, PlaceOf(i), DealSeconds * 1.6f, Curve.EaseOut)
            );
        }
    }

    static System.Numerics.Vector2 PlaceOf(int number) => new((number - 1) * Apart, number == 1 ? 8 : -4);

    public void StartAnimation()
    {
        (IsRolling, startedAt) = (true, Clock.Now);
        Node.Active = true;
        Sound.PlaySoundEffect(SoundName.SWOOSH_1);
    }

    protected override void EachFrame()
    {
        base.EachFrame();
        if (!IsRolling)
            return;
        // They change places in a ring.
        float time = (Clock.Now - startedAt) * 7;
        foreach (var (i, card) in backs.Index())
        {
            var (sin, cos) = MathF.SinCos(time + i * MathF.Tau / backs.Count);
            card.AnchoredPosition = new(cos * Apart * .8f, sin * 34);
            card.Scale = new(.94f + sin * -.05f);
            card.SiblingIndex = sin < 0 ? backs.Count - 1 : 0;
        }
    }

    /// <summary>Ends when they have been shuffled for a while.</summary>
    public async Task StopAnimation()
    {
        await Frames.Seconds(Math.Max(0, startedAt + MinimalAnimationTime - Clock.Now));
        IsRolling = false;
        if (IsDestroyed)
            return;
        foreach (var (i, card) in backs.Index())
        {
            card.Scale = new(1);
            card.AnchoredPosition = PlaceOf(i);
        }
    }

    public static ExtendedGearPerkLotteryElement Build(Node ui) =>
        ui.Add(
            new ExtendedGearPerkLotteryElement
            {
                backs =
                [
                    .. Enumerable
                        .Range(0, 3)
                        .Select(i =>
                        {
                            var back = Back(ui, Centre(344, 486));
                            back.Euler = new(0, 0, (1 - i) * 4);
                            return back;
                        }),
                ],
            }
        );

    /// <summary>Of every perk's card.</summary>
    public static Node Back(Node ui, At at)
    {
        var back = ui.Picture(at, "gear/card-back");
        (back.Mode, back.CatchesPointer, back.Effect) = (PictureMode.Contain, false, PaintEffect.Raised);
        return back.Node;
    }
}
