using Tarnhook.Engine;
using static Tarnhook.Engine.At;

namespace Tarnhook.App;

/// <summary>The name of the game on still water.</summary>
static class Title
{
    static readonly TextStyle Name = new()
    {
        Size = 220,
        Bold = true,
        Colour = Colour.Hex("#FFF6E0"),
        Outline = 10,
        OutlineColour = Colour.Hex("#061A23"),
    };

    public static void Open()
    {
        var screen = SceneTree.Top.Child("Title");
        screen.Add(new CanvasScaler());
        screen.Add(new Canvas());
        screen.Add(new Box { Ramp = new Ramp((0, Colour.Hex("#082632")), (1, Colour.Hex("#2596BA"))), RampAngle = 90 });
        screen.Text(Fill, Name, "Tarnhook");
    }
}
