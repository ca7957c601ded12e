using Tarnhook.Rendering;

namespace Tarnhook.Fishing.Fisheries;

// What is seen of the fishery.
public partial class FisheryManager
{
    FisheryStage? stage;
    bool isVisible = true;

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

    /// <summary>The light of a good hour lies on the water, whichever it is. The plainest level does without.</summary>
    public void SetGoldenLight(bool isGolden) =>
        stage.Live?.IsGolden = isGolden && Game.QualityManager.QualityLevel > QualityLevel.FAST;

    /// <summary>It is drawn even where windows cover it.</summary>
    public bool ForceShowFishery
    {
        get;
        set
        {
            field = value;
            SetFisheryVisible(isVisible);
        }
    }

    /// <summary>Behind a window that covers it, nothing of it is drawn.</summary>
    public void SetFisheryVisible(bool visible)
    {
        isVisible = visible;
        if (stage.Live is { } shown)
            shown.Visible = visible || ForceShowFishery;
    }

    /// <summary>Puts something on the water that is shown now, in metres; it goes with that water.</summary>
    public void AddToScene(Node thing) => thing.SetParent(Fishery!.World, keepWorld: true);

    /// <summary>The same for what is held before it, in units of the painted view.</summary>
    public void AddToInteractableScene(Node thing) => thing.SetParent(Fishery!.Held, keepWorld: true);
}
