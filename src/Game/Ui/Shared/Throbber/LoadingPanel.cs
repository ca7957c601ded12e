using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <param name="Delay">Seconds before it begins to leave.</param>
public sealed record LoadPanelModel(float Delay = 0) : IModel;

/// <summary>Covers a part of a window until that is ready: <c>panel.Setup(new()); … await panel.Hide();</c></summary>
public sealed class LoadingPanelElement : BaseElement<LoadPanelModel>
{
    public required Node root;
    public required Sequence animationController;

    public static readonly Template<LoadingPanelElement> Panel = new(
        "shared/loading-panel",
        ui =>
        {
            var root = ui.Child(Fill, "Cover");
            root.Panel(Fill, Skin.Panel);
            ThrobberCanvasView.Build(root.Child(Centre(160, 160), "Throbber"), 160).Show();
            var group = root.Add(new CanvasGroup());
            return new() { root = root, animationController = group.Node.Sequence(Step.Fade(root, 0, .25f)) };
        }
    );

    public void SetRootActive(bool active) => root.Active = active;

    /// <summary>Ends when it has left.</summary>
    public async Task Hide()
    {
        await HideLogicHelper.Hide(animationController, this, Model?.Delay ?? 0);
        SetRootActive(false);
    }

    protected override void OnModelChanged(LoadPanelModel? oldModel, LoadPanelModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        SetRootActive(newModel is not null);
    }
}

public static class HideLogicHelper
{
    /// <summary>Waits, plays the animation to its end and puts everything back for the next time.</summary>
    /// <exception cref="OperationCanceledException">The owner has gone.</exception>
    public static async Task Hide(Sequence animationController, Component owner, float delay)
    {
        if (delay > 0)
            await Frames.Seconds(delay);
        if (owner.IsDestroyed || !await animationController.PlayAsync())
            throw new OperationCanceledException();
        animationController.Rewind();
    }
}
