using System.Numerics;

namespace Tarnhook.Fishing.Fight;

/// <summary>What the player steers the reel with. It tells the hand at the reel: 0 let go, 1 tight.</summary>
public abstract class MinigameReelTensionPanel : BaseView<MinigameModel>
{
    const float Same = 1e-5f * 1e-5f;

    Vector2 reelTension;

    public OrderedDelegate<Vector2> reelTensionChangedEvent { get; } = new();

    public Vector2 ReelTension
    {
        get => reelTension;
        set
        {
            if (Vector2.DistanceSquared(value, reelTension) < Same)
                return;
            reelTension = value;
            UpdateView();
            reelTensionChangedEvent.Invoke(value);
        }
    }

    /// <summary>The fish has bitten: time to show how to strike.</summary>
    public virtual void OnWaitForActionStarted() { }

    protected virtual void UpdateView() { }

    /// <summary>Another fight begins with the hand off the reel.</summary>
    protected override void OnModelChanged(MinigameModel? oldModel, MinigameModel newModel) =>
        reelTension = Vector2.Zero;
}
