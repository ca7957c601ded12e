using Tarnhook.Protocol;

namespace Tarnhook.Server;

/// <summary>
/// What a design can say and this server leaves undone. Whoever starts it with such a design reads so in its log, before a
/// player misses anything. Found by itself: each feature has its own.
/// </summary>
abstract class NotDone
{
    /// <returns>For each thing that is set one sentence of what happens in its place; none for ours.</returns>
    public abstract IEnumerable<string> In(GameModelProto design);
}
