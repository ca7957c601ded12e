using System.Numerics;
using Tarnhook.Localization;
using Tarnhook.Ui.Toolkit;

namespace Tarnhook.Fishing.Fight;

/// <summary>A slider: the higher the finger, the tighter the reel. The arrow keys move it too.</summary>
public sealed class MinigameReelTensionLinePanel : MinigameReelTensionPanel
{
    /// <summary>Of the whole way in a second, by key.</summary>
    const float KeySpeed = 2.4f;

    /// <summary>The same for a slider that nobody holds.</summary>
    const float FallSpeed = 3.5f;

    /// <summary>The way of the handle, from slack to tight.</summary>
    public required Node track;
    public required Node grabElement;
    public required Label hint;
    public required CallingRings calling;
    public required GestureHandlers gestures;

    /// <summary>A finger anywhere on the water moves it: only its height counts.</summary>
    public required GestureHandlers water;

    bool isHeld;

    /// <summary>The key is down since the cast: that is no strike, however long it lasts.</summary>
    bool isKeyStale;

    static bool IsKeyHeld => Keyboard.Held(KeyCode.Space) || Keyboard.Held(KeyCode.Up);

    public override void OnWaitForActionStarted()
    {
        calling.On = true;
        hint.Node.Active = true;
        isKeyStale = Model.IsHeldSinceCast != false && IsKeyHeld;
    }

    protected override void RegisterEvents()
    {
        foreach (var place in (GestureHandlers[])[gestures, water])
        {
            place.touchDown.Add(OnTouchDown);
            place.move.Add(OnTouchMoved);
            place.touchUp.Add(OnTouchUp);
        }
    }

    protected override void UnregisterEvents()
    {
        foreach (var place in (GestureHandlers[])[gestures, water])
        {
            place.touchDown.Remove(OnTouchDown);
            place.move.Remove(OnTouchMoved);
            place.touchUp.Remove(OnTouchUp);
        }
        isHeld = false;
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
        if (Game.Instance is { FishingManager.IsAsking: true })
            return;
        // Struck as the window came: a key that is still held reels on.
        if (calling.On && Model.Status == MinigameStatus.FIGHTING)
            hint.Node.Active = calling.On = isKeyStale = false;
        isKeyStale &= IsKeyHeld;
        var way =
            !isKeyStale && (IsPressed(KeyCode.Space) || IsPressed(KeyCode.Up)) ? 1
            : IsPressed(KeyCode.Down) ? -1
            : 0;
        if (way != 0)
            Move(ReelTension.X + way * KeySpeed * Clock.Delta);
        else if (!isHeld && ReelTension.X > 0)
            Move(ReelTension.X - FallSpeed * Clock.Delta);
    }

    /// <summary>A quick tap may be over before the frame that sees it.</summary>
    static bool IsPressed(KeyCode key) => Keyboard.Held(key) || Keyboard.Down(key);

    protected override void UpdateView() =>
        grabElement.AnchoredPosition = grabElement.AnchoredPosition with { Y = track.Size.Y * ReelTension.X };

    bool OnTouchDown(TouchInfo touch)
    {
        isHeld = true;
        return Grab(touch.Position);
    }

    bool OnTouchMoved(PanInfo pan) => Grab(pan.Position);

    /// <summary>It falls back by itself, or it would play on without the player.</summary>
    bool OnTouchUp(TouchInfo touch)
    {
        isHeld = false;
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
