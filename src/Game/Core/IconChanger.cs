using Tarnhook.Content;

namespace Tarnhook
{
    public partial class Game
    {
        public IconChangerManager IconChangerManager { get; private set; } = null!;
    }

    /// <summary>The picture by which the system shows the game, in its bar and when one goes from window to window.</summary>
    public static class IconChanger
    {
        const string Usual = "icons/fish";

        static string[] icons = [];

        public static void Initialize(string[] names) => icons = names;

        /// <param name="name">One of those that there are; the game's own when empty.</param>
        public static void ChangeIcon(string? name)
        {
            if (!string.IsNullOrEmpty(name) && !icons.Contains(name))
                Log.Error($"There is no icon \"{name}\" among {string.Join(", ", icons)}.", "IconChanger");
            else
                Screen.SetIcon(AssetFiles.Load<Art>(string.IsNullOrEmpty(name) ? Usual : name));
        }
    }

    /// <summary>The design can give the game another icon for a season.</summary>
    public sealed class IconChangerManager : AbstractGameManager
    {
        public override void OnGameModelAvailable()
        {
            base.OnGameModelAvailable();
            var wanted = LiveContent.CustomIconSettings;
            IconChanger.Initialize(wanted.Icons);
            IconChanger.ChangeIcon(wanted.Enabled ? wanted.CustomIcon : null);
        }
    }
}
