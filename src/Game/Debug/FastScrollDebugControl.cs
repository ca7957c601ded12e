namespace Tarnhook.Debug;

/// <summary>How far the wheel goes in lists: more brings a maker to the end of long ones sooner.</summary>
public static class FastScrollDebugControl
{
    /// <summary>Units for each notch.</summary>
    public static float FastScrollSpeed { get; set; } = 80;

    /// <summary>Also in windows that come.</summary>
    public static bool IsFastScrollEnabledOnWindowEnter { get; set; }

    /// <summary>In all lists that are there now.</summary>
    public static void UpdateScrollRects()
    {
        var lists = new List<ScrollArea>();
        SceneTree.Top.All(lists, inactive: true);
        foreach (var list in lists)
            list.WheelStep = FastScrollSpeed;
        if (lists.Count == 0)
            Log.Warning("No ScrollRects found in the current scene.", "Reporter");
        else
            Log.Info($"{lists.Count} ScrollRects updated with FastScrollSpeed: {FastScrollSpeed}", "Reporter");
    }

    internal static void OnWindowEnter()
    {
        if (IsFastScrollEnabledOnWindowEnter)
            UpdateScrollRects();
    }
}
