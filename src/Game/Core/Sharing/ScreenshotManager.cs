using Tarnhook.Core.Sharing;

namespace Tarnhook
{
    public partial class Game
    {
        public ScreenshotManager ScreenshotManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Core.Sharing
{
    /// <summary>Takes pictures of what the player sees.</summary>
    public sealed class ScreenshotManager : AbstractGameManager
    {
        /// <param name="onTaken">Owns the picture.</param>
        public void Take(Action<Art> onTaken) => MainThread.Forget(TakeSoon(onTaken));

        static async Task TakeSoon(Action<Art> onTaken)
        {
            // What was pressed for it has come up again.
            await Frames.Next();
            await Frames.Next();
            onTaken(OffScreen.DrawWindow());
        }
    }
}
