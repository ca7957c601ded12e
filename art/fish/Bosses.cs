namespace Tarnhook.Tools.Art.Fish;

/// <summary>Everybody knows somebody who has lost a rod to them.</summary>
static class Bosses
{
    public static readonly FishSpec[] All = [.. ColdBosses.All, .. WarmBosses.All, .. SeaBosses.All];
}
