using System.Numerics;
using Tarnhook.Localization;
using Tarnhook.Ui.Toolkit;

namespace Tarnhook.Fishing.Fight;

/// <summary>A slider: the higher the finger, the tighter the reel. The arrow keys move it too.</summary>
public sealed class MinigameReelTensionLinePanel : MinigameReelTensionPanel
{
    /// <summary>Of the whole way in a second, by key.</summary>
    const float KeySpeed = 2.4f;

    /// <summary>The way of the handle, from slack to tight.</summary>
    public required Node track;
    public required Node grabElement;
    public required Label hint;
    public required CallingRings calling;
    public required GestureHandlers gestures;

    public override void OnWaitForActionStarted()
    {
        calling.On = true;
        hint.Node.Active = true;
    }

    protected override void RegisterEvents()
    {
        gestures.touchDown.Add(OnTouchDown);
        gestures.move.Add(OnTouchMoved);
        gestures.touchUp.Add(OnTouchUp);
    }

    protected override void UnregisterEvents()
    {
        gestures.touchDown.Remove(OnTouchDown);
        gestures.move.Remove(OnTouchMoved);
        gestures.touchUp.Remove(OnTouchUp);
    }

    protected override void OnModelChanged(MinigameModel? oldModel, MinigameModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        hint.Text = Phrasel.GetPhrasel("tap.hook").ToUpperInvariant();
        hint.Node.Active = calling.On = false;
        UpdateView();
    }

    protected override void EachFrame()
    {
        var way =
            Keyboard.Held(KeyCode.Space) || Keyboard.Held(KeyCode.Up) ? 1
            : Keyboard.Held(KeyCode.Down) ? -1
            : 0;
        if (way != 0)
            Move(ReelTension.X + way * KeySpeed * Clock.Delta);
    }

    protected override void UpdateView() =>
        grabElement.AnchoredPosition = grabElement.AnchoredPosition with { Y = track.Size.Y * ReelTension.X };

    bool OnTouchDown(TouchInfo touch) => Grab(touch.Position);

    bool OnTouchMoved(PanInfo pan) => Grab(pan.Position);

    /// <summary>A finger that leaves the slider before the strike has not struck.</summary>
    bool OnTouchUp(TouchInfo touch)
    {
        if (Model is { Status: MinigameStatus.WAIT_FOR_ACTION })
            ReelTension = new(0, ReelTension.Y);
        return true;
    }

    bool Grab(Vector2 finger)
    {
        if (track.Size.Y > 0)
            Move((track.FromScreen(finger).Y - track.Rect.Y) / track.Size.Y);
        return true;
    }

    void Move(float to)
    {
        ReelTension = new(Math.Clamp(to, 0, 1), ReelTension.Y);
        if (ReelTension.X > 0)
            hint.Node.Active = calling.On = false;
    }
}
