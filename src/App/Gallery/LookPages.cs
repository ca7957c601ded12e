using Tarnhook.Engine;
using static Tarnhook.Engine.At;

namespace Tarnhook.App.Gallery;

/// <summary>What the pages share that show a whole screen of the game.</summary>
static class LookPages
{
    /// <summary>The whole window, above the list of pages; Escape or Page Down leads back to it.</summary>
    public static Node Screen(Node page)
    {
        page.Place(Fill);
        page.Add(new Canvas { Own = true, Order = 10 });
        return page.Child("Screen");
    }

    /// <summary>Above the canvases of a scene.</summary>
    public static Node Above(Node screen)
    {
        var above = screen.Child("Above");
        above.Add(new Canvas { Own = true, Order = 20 });
        return above;
    }
}
