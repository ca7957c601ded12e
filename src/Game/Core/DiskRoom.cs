using Tarnhook.Features.MainScreen;

namespace Tarnhook
{
    public partial class Game
    {
        public DiskRoom DiskRoom { get; private set; } = null!;
    }

    /// <summary>Warns a player whose catches cannot be kept, because there is no room left for them.</summary>
    public sealed class DiskRoom : AbstractGameManager
    {
        /// <summary>Less than this is as good as nothing.</summary>
        const long Needed = 1 << 20;

        bool hasWarned;

        public static bool IsFull => Files.RoomAt(Files.Private) < Needed;

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Game.MainScreenWindowManager.AddCheck(MainScreenCheck.DiskRoom, Warn);
        }

        /// <summary>Once, until there has been room again.</summary>
        bool Warn()
        {
            var isNew = !hasWarned;
            hasWarned = IsFull;
            if (!hasWarned || !isNew)
                return false;
            Game.PopupsManager.OpenOkPopup("disk.full.title", "disk.full.description");
            return true;
        }
    }
}
