using System.Numerics;
using Tarnhook.Assets;
using Tarnhook.Rendering;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Guests;

/// <summary>A guest as large as life: he waits, plays along, cheers or is sorry, and looks at what the player presses.</summary>
public sealed class GuestFigure : Component
{
    const float Haste = 11,
        LookTime = 1.8f,
        BlinkTime = .16f;

    readonly Dictionary<string, (Node Node, Vector2 Home)> parts = [];
    string name = "";
    GuestBody? body;
    Node? stand;
    Mood mood;
    Pose pose;
    Vector2 gaze,
        pressed;
    float time,
        feelsUntil,
        looksUntil,
        blinksAt = 2;

    /// <summary>What he has in view while nothing is pressed; without it he looks at the player.</summary>
    public INode? Watched { get; set; }

    /// <param name="who">Somebody without a body of his own is shown as he is.</param>
    public void Setup(AssetBundleEntryModel who)
    {
        if (who.DefaultModel.AssetName is not { } wanted || wanted == name)
            return;
        name = wanted;
        stand.Live?.Destroy();
        parts.Clear();
        body = GuestBody.Find(name);
        if (body is null)
        {
            stand = Node.Child(Fill, name);
            stand.Image(Fill).Setup(who.ToDefaultEntry());
            return;
        }
        stand = Node.Child(Spot(.5f, 0, body.Size.X, body.Size.Y).Turn(.5f, 0), name);
        stand.KeepsSides = true;
        foreach (var part in body.Parts)
            Build(part);
        Fit();
    }

    void Build(GuestPart part)
    {
        var (on, corner) = part.On is null
            ? (stand!, Vector2.Zero)
            : (parts[part.On].Node, body!.PartOf(part.On).Corner);
        var picture = on.Picture(Fill, $"guests/{name}-{part.Name}");
        picture.CatchesPointer = false;
        // Pictures have two pixels to a unit.
        var size = (picture.Art?.Size ?? Vector2.One) / 2;
        var (place, turns) = (part.Corner - corner, (part.Turns - part.Corner) / size);
        picture.Node.Place(Spot(0, 1, size.X, size.Y).Inset(place.X, place.Y, 0, 0).Turn(turns.X, 1 - turns.Y));
        parts[part.Name] = (picture.Node, picture.Node.AnchoredPosition);
    }

    protected override void WhenResized() => Fit();

    void Fit()
    {
        if (body is null)
            return;
        var size = Math.Min(Node.Size.X / body.Size.X, Node.Size.Y / body.Size.Y);
        // He looks at his game, on whichever side he stands.
        stand!.Scale = new(Node.IsMirrored ? -size : size, size, 1);
    }

    /// <param name="seconds">Then he waits again.</param>
    public void Feel(Mood now, float seconds) => (mood, feelsUntil) = (now, time + seconds);

    protected override void EachFrame()
    {
        if (body is null)
            return;
        time += Clock.Delta;
        if (time > feelsUntil)
            mood = Mood.Waits;
        float part = 1 - MathF.Exp(-Haste * Clock.Delta);
        pose = Pose.Between(pose, body.Move(mood, time), part);
        if (Pointer.Down)
            (pressed, looksUntil) = (Pointer.Position, time + LookTime);
        gaze = Vector2.Lerp(gaze, Gaze(), part);
        // Who only waits does so without haste.
        if (mood != Mood.Waits || Swell.Steps)
            Show();
    }

    /// <summary>How far the pupils go.</summary>
    Vector2 Gaze()
    {
        Vector2 seen;
        if (time < looksUntil)
            seen = pressed;
        else if (Watched?.Node.Live is { } watched)
            seen = watched.ToScreen(new(watched.Rect.X + watched.Size.X / 2, watched.Rect.Y + watched.Size.Y / 2, 0));
        else
            return Vector2.Zero;
        var way = stand!.FromScreen(seen) - new Vector2(body!.Eyes.X - body.Size.X / 2, body.Size.Y - body.Eyes.Y);
        return way / Math.Max(way.Length(), 120) * body.Glance;
    }

    void Show()
    {
        stand!.AnchoredPosition = new(0, pose.Up);
        Turn("head", pose.Head);
        Turn("left", pose.Left);
        Turn("right", pose.Right);
        Move("hat", new(0, pose.Hat));
        Move("pupils", gaze);
        if (time > blinksAt + BlinkTime)
            blinksAt = time + 1.5f + 4 * Random.Shared.NextSingle();
        float blink = time < blinksAt ? 0 : 1 - MathF.Abs(2 * (time - blinksAt) / BlinkTime - 1);
        var lids = parts["lids"].Node;
        lids.Active = Math.Max(blink, pose.Lids) > .05f;
        lids.Scale = new(1, Math.Max(blink, pose.Lids), 1);
        if (parts.TryGetValue("frown", out var frown))
            (frown.Node.Active, parts["smile"].Node.Active) = (mood == Mood.Sorry, mood != Mood.Sorry);
    }

    void Turn(string part, float degrees)
    {
        if (parts.TryGetValue(part, out var found))
            found.Node.Euler = new(0, 0, degrees);
    }

    void Move(string part, Vector2 by)
    {
        if (parts.TryGetValue(part, out var found))
            found.Node.AnchoredPosition = found.Home + by;
    }
}
