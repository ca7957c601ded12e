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
        /// <param name="without">Is not seen on it.</param>
        public void Take(Action<Art> onTaken, params IReadOnlyList<INode> without) =>
            MainThread.Forget(TakeSoon(onTaken, without));

        static async Task TakeSoon(Action<Art> onTaken, IReadOnlyList<INode> without)
        {
            // What was pressed for it has come up again.
            await Frames.Next();
            await Frames.Next();
            var sizes = without.Select(each => each.Node.Scale).ToList();
            foreach (var each in without)
                each.Node.Scale = default;
            var picture = OffScreen.DrawWindow();
            foreach (var (each, size) in without.Zip(sizes))
                each.Node.Scale = size;
            onTaken(picture);
        }
    }
}
