using System.Numerics;
using Tarnhook.Content;

namespace Tarnhook.Fishing.Fight;

/// <summary>Shows the control that the player has chosen, while there is something to steer.</summary>
public sealed class MinigameTensionElement : BaseUpdatableView<MinigameModel>
{
    public required IReadOnlyDictionary<ReelTensionPanelType, MinigameReelTensionPanel> tensionPanels;
    public required InstantCatchElement instantCatch;

    ReelTensionPanelType? enabledPanel;
    bool waitForStatusStarted;

    public OrderedDelegate<Vector2> reelTensionChangedEvent { get; } = new();

    /// <summary>The hand at the reel, as it is now.</summary>
    public Vector2 ReelTension =>
        enabledPanel is { } shown && tensionPanels.TryGetValue(shown, out var panel) ? panel.ReelTension : Vector2.Zero;
    public OrderedDelegate useInstantCatch => instantCatch.use;

    public void EnablePanel(ReelTensionPanelType type)
    {
        if (enabledPanel == type)
            return;
        enabledPanel = type;
        foreach (var (kind, panel) in tensionPanels)
            panel.Node.Active = kind == type;
    }

    public override void OnModelUpdated()
    {
        var hidden =
            Model.Status is not (MinigameStatus.WAIT_FOR_ACTION or MinigameStatus.FIGHTING)
            || (
                !Model.IsBossFish
                && LiveContent.AutoSonarSettings.Enabled
                && Model.SonarMinigamePanelModel is { AutoSonarActive: true }
            );
        EnablePanel(hidden ? ReelTensionPanelType.Empty : Model.Content.ReelType);
        var bites = Model.Status == MinigameStatus.WAIT_FOR_ACTION;
        if (bites == waitForStatusStarted)
            return;
        // Another fish may bite in the same fight.
        waitForStatusStarted = bites;
        if (!bites)
            return;
        if (tensionPanels.TryGetValue(Model.Content.ReelType, out var panel))
            panel.OnWaitForActionStarted();
    }

    protected override void Initialize()
    {
        foreach (var panel in tensionPanels.Values)
            panel.reelTensionChangedEvent.Add(reelTensionChangedEvent.Invoke);
    }

    protected override void OnModelChanged(MinigameModel? oldModel, MinigameModel newModel)
    {
        waitForStatusStarted = false;
        foreach (var panel in tensionPanels.Values)
            panel.Setup(newModel);
        instantCatch.Setup(newModel.InstantCatch);
        base.OnModelChanged(oldModel, newModel);
    }
}
