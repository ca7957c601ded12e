namespace Tarnhook.Rules.Fight;

/// <summary>A new player learns to steer on fish that forgive nearly everything. He is told when that is over.</summary>
public static class TameFish
{
    public static bool Is(int caughtBefore) => caughtBefore < 5;
}
