using Tarnhook.Framework.Root;

namespace Tarnhook;

/// <summary>
/// On a key of <see cref="Prefs"/>, or the beginning of several, under which this machine keeps what a player has seen.
/// Whoever begins anew here has seen nothing yet.
/// </summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class OfPlayerAttribute : Attribute
{
    public static void Forget()
    {
        foreach (var key in Marked.Fields<OfPlayerAttribute>(typeof(Game).Assembly))
            Prefs.DeleteAll((string)key.GetRawConstantValue()!);
    }
}
