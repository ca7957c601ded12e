using Tarnhook.Rendering;

namespace Tarnhook.Fishing.Fisheries;

// What is seen of the fishery.
public partial class FisheryManager
{
    FisheryStage? stage;

    /// <summary>The fishery that is shown; none before the first one has loaded.</summary>
    public FisheryScene? Fishery => stage.Live?.Scene;

    /// <summary>Boat, rod, line and float before it.</summary>
    public Tackle? Tackle => stage.Live?.Tackle;

    public override void OnCreated()
    {
        base.OnCreated();
        if (GameScenes.IsPlayed)
            Scenes = stage = FisheryStage.Make(Game);
    }

    /// <summary>Behind a window that covers it, nothing of it is drawn.</summary>
    public void SetFisheryVisible(bool visible)
    {
        if (stage.Live is { } shown)
            shown.Visible = visible;
    }
}
