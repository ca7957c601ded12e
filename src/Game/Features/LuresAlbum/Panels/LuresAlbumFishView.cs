using Tarnhook.Player;
using Tarnhook.Rendering;

namespace Tarnhook.Features.LuresAlbum;

/// <summary>The fish that the lure brings: it comes, swims, and makes room for the next one.</summary>
public sealed class LuresAlbumFishView : Component
{
    const float Away = 120;
    const float OutSeconds = .12f,
        InSeconds = .28f;

    public required ModelDisplay Fish { get; init; }
    public required CanvasGroup Group { get; init; }

    LureModel? shown;
    Sequence? move;

    public void Show(LureModel? lure)
    {
        if (lure == shown)
            return;
        shown = lure;
        MainThread.Forget(Change());
    }

    async Task Change()
    {
        var lure = shown;
        move.Live?.Kill();
        move = Sequence.Run(
            this,
            Step.Fade(Group, 0, OutSeconds),
            Step.Join(Step.Anchored(Fish, new(-Away, 0), OutSeconds))
        );
        await Frames.Seconds(OutSeconds);
        if (IsDestroyed || lure != shown)
            return;
        // A water's own lure brings any fish: it shows itself.
        var entry = (lure?.Fish?.AssetModel ?? lure?.LargeIcon)?.ToDefaultEntry();
        Fish.Look = lure is { Fish: not null, WasCaught: false } ? ModelLook.NotCaught : ModelLook.Shown;
        Fish.Yaw = 0;
        if (entry is null || !await Fish.Show(entry) || lure != shown || IsDestroyed)
            return;
        Fish.Play("idle");
        Fish.Node.AnchoredPosition = new(Away, 0);
        move = Sequence.Run(
            this,
            Step.Fade(Group, 1, InSeconds),
            Step.Join(Step.Anchored(Fish, default, InSeconds, Curve.EaseOut))
        );
    }
}
