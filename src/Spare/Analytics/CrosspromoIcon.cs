/*
 * An icon that eases towards one of two places: its home, or the finger that drags it. Setup has
 * to fill in home before WhenCreated runs, which scales the icon and shifts home until the icon
 * fits on the screen. The pointer handlers only note times and the finger's place; EachStep does
 * the moving from them, and EachFrame reports when the time is up.
 */
using System.Numerics;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Analytics;

/// <summary>Leads to another game when it is tapped. It can be dragged out of the way, and comes back.</summary>
public sealed class CrosspromoIcon : Component, IPointerDown, IPointerUp, IDrag
{
    /// <summary>Of the longer side of the screen.</summary>
    const float Share = .17f;
    const float Side = 200;

    const float TapSeconds = .25f,
        AwaySeconds = 1,
        OpeningSeconds = .5f;

    public required Picture picture;
    public required Label header;

    Vector2 home,
        finger;
    /// <summary>
    /// The lowest value keeps a new icon from counting as just released, which would send it to the
    /// finger's place.
    /// </summary>
    float expiresAt,
        pressedAt,
        releasedAt = float.MinValue;
    bool isHeld;

    public event Action? Tapped;
    public event Action? Expired;

    public static readonly Template<CrosspromoIcon> Template = new(
        "analytics/crosspromo",
        ui =>
        {
            ui.Place(Centre(Side, Side));
            var frame = ui.Panel(Fill, Skin.Tile);
            var picture = frame.Picture(Fill.Inset(14, 14, 14, 44));
            picture.Mode = PictureMode.Contain;
            return new() { picture = picture, header = frame.Text(Bottom(36).Up(8), Skin.Text.Value.Sized(26)) };
        }
    );

    /// <param name="position">In shares of the screen. Where it would not be seen whole, it moves inwards.</param>
    public void Setup(CrosspromoDefinition game, string headerText, Vector2 position)
    {
        (picture.Art, header.Text) = (game.Texture, headerText);
        home = position;
        expiresAt = Clock.Now + game.Duration;
    }

    protected override void WhenCreated()
    {
        // On a parent of 1920 by 1080 this is .17 * 1920 / 200 = 1.632, so the icon measures about
        // 326 units.
        Node.Scale = new(Share * Math.Max(Node.Parent!.Size.X, Node.Parent.Size.Y) / Side);
        home = finger = FitOnScreen(home);
    }

    protected override void EachFrame()
    {
        // Raised again in each frame for as long as the icon lives, so the listener has to remove
        // it.
        if (Clock.Now >= expiresAt)
            Expired?.Invoke();
    }

    protected override void EachStep()
    {
        var isAway = isHeld || Clock.Now < releasedAt + AwaySeconds;
        // Each step covers a fixed part of what is left: from .5 away from home it goes to .4,
        // then .32.
        Stand(Vector2.Lerp(Node.AnchorMin, isAway ? finger : home, isAway ? .15f : .2f));
    }

    void IPointerDown.PointerDown(PointerEvent e)
    {
        (isHeld, pressedAt) = (true, Clock.Now);
        // Starts from where the icon is now, so a press without a drag does not pull it to an
        // earlier finger place.
        finger = Node.AnchorMin;
    }

    void IDrag.Drag(PointerEvent e) => finger = e.Screen / new Vector2(Screen.Width, Screen.Height);

    void IPointerUp.PointerUp(PointerEvent e)
    {
        (isHeld, releasedAt) = (false, Clock.Now);
        // Only the time decides: released after .2 seconds it is a tap, after .3 it is not.
        if (Clock.Now < pressedAt + TapSeconds)
            Sequence.Run(this, Step.Punch(this, .2f, OpeningSeconds), Step.Call(() => Tapped?.Invoke()));
    }

    Vector2 FitOnScreen(Vector2 position)
    {
        const float step = .01f;
        for (int tries = 0; tries < 100; tries++)
        {
            // The icon must stand at the new place before its corners are measured. Each try moves
            // one axis by a hundredth; the limit ends the loop for an icon too large to fit.
            Stand(position);
            var low = Node.ToScreen(new(Node.Rect.Min, 0));
            var high = Node.ToScreen(new(Node.Rect.At(1, 1), 0));
            if (low.X < 0)
                position.X += step;
            else if (low.Y < 0)
                position.Y += step;
            else if (high.X >= Screen.Width)
                position.X -= step;
            else if (high.Y >= Screen.Height)
                position.Y -= step;
            else
                break;
        }
        return position;
    }

    void Stand(Vector2 position) => Node.AnchorMin = Node.AnchorMax = position;
}
