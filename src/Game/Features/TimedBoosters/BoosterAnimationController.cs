using System.Numerics;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.TimedBoosters;

/// <summary>
/// A pack that is ready can't wait: now and then it trembles. The player can lift it by its place, and it sinks back when
/// he lets go.
/// </summary>
public sealed class BoosterAnimationController : Component, IDragBegin, IDrag, IDragEnd
{
    const float MinRingTime = 5;
    const float MaxRingTime = 11;
    const float Lifted = 1.12f;

    float nextRingTime;
    float ringTimer;
    Vector3 defaultLocalPosition;
    Vector2 offsetFromCenter;

    /// <summary>It is not yet back where it lies.</summary>
    bool isSinking;
    Sequence? playing;

    /// <summary>The picture that moves.</summary>
    public required Node Booster { get; init; }
    public bool IsBeingDragged { get; private set; }
    public bool IsIdle => !IsBeingDragged && playing.Live is not { IsPlaying: true };

    public bool IsReady
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            ScheduleRing();
        }
    }

    public void DragBegin(PointerEvent e)
    {
        if (!IsReady)
            return;
        if (!isSinking || IsIdle)
            defaultLocalPosition = Booster.Position;
        isSinking = false;
        Play(Step.Turn(Booster, default, .05f), Step.Join(Step.Scale(Booster, Lifted, .15f, Curve.EaseOut)));
        var at = Booster.Position;
        offsetFromCenter = e.In(Booster.Parent!) - new Vector2(at.X, at.Y);
        IsBeingDragged = true;
    }

    public void Drag(PointerEvent e)
    {
        if (IsBeingDragged)
            Booster.Position = new(e.In(Booster.Parent!) - offsetFromCenter, defaultLocalPosition.Z);
    }

    public void DragEnd(PointerEvent e)
    {
        if (!IsBeingDragged)
            return;
        IsBeingDragged = false;
        isSinking = true;
        Play(
            Step.Move(Booster, defaultLocalPosition, .4f, Curve.OutBack),
            Step.Join(Step.Scale(Booster, 1, .4f, Curve.EaseOut))
        );
        ScheduleRing();
    }

    protected override void EachFrame()
    {
        if (!IsReady || !IsIdle)
            return;
        ringTimer += Clock.Delta;
        if (ringTimer >= nextRingTime)
            Ring();
    }

    protected override void WhenDisabled()
    {
        base.WhenDisabled();
        if (IsBeingDragged)
        {
            playing.Live?.Kill();
            (Booster.Position, Booster.Scale) = (defaultLocalPosition, Vector3.One);
        }
        IsBeingDragged = false;
    }

    void Ring()
    {
        Sound.PlaySoundEffect(SoundName.VIBRATING_BOOSTER);
        Play([
            .. Enumerable.Range(0, 9).Select(i => Step.Turn(Booster, new(0, 0, i % 2 == 0 ? 5 : -5), .06f)),
            Step.Turn(Booster, default, .06f),
        ]);
        ScheduleRing();
    }

    void ScheduleRing() =>
        (ringTimer, nextRingTime) = (0, float.Lerp(MinRingTime, MaxRingTime, Random.Shared.NextSingle()));

    void Play(params Step[] steps)
    {
        playing.Live?.Kill();
        playing = Sequence.Run(Booster, steps);
    }
}
