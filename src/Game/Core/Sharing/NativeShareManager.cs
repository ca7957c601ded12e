using System.Globalization;
using Tarnhook.Core.Sharing;

namespace Tarnhook
{
    public partial class Game
    {
        public NativeShareManager NativeShareManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Core.Sharing
{
    /// <summary>Takes pictures out of the game, to where the player can show them to others.</summary>
    public sealed class NativeShareManager : AbstractGameManager
    {
        /// <summary>To the clipboard: it can be pasted into any chat or letter.</summary>
        public bool Share(Art picture) => Desktop.CopyPicture(picture.ToPng());

        /// <summary>Among the player's own pictures.</summary>
        /// <returns>Where it is; none when nothing can be written there.</returns>
        public string? Save(Art picture) =>
            Save(picture, Environment.GetFolderPath(Environment.SpecialFolder.MyPictures));

        internal static string? Save(Art picture, string pictures)
        {
            var folder = Path.Combine(pictures.Length > 0 ? pictures : Files.Persistent, "Tarnhook");
            var name = DateTime.Now.ToString("yyyy-MM-dd HH.mm.ss.fff", CultureInfo.InvariantCulture);
            var path = Path.Combine(folder, $"{name}.png");
            try
            {
                Directory.CreateDirectory(folder);
                File.WriteAllBytes(path, picture.ToPng());
                return path;
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                Log.Warning($"No picture at {path}: {e.Message}");
                return null;
            }
        }
    }
}
