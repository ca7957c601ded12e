using Tarnhook.Content;
using Tarnhook.Features.Vanity;
using Tarnhook.Ui.Shared;

namespace Tarnhook
{
    public partial class Game
    {
        public SkinsManager SkinsManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Vanity
{
    /// <summary>Dresses the game in the style that the design asks for.</summary>
    public sealed class SkinsManager : AbstractGameManager
    {
        const string DefaultSkinId = "default";

        /// <summary>The styles that are drawn. Without any, everything looks as usual.</summary>
        public SkinContainer SkinContainer { get; set; } = new([], []);

        public override void OnGameModelAvailable()
        {
            base.OnGameModelAvailable();
            SkinContainer.Reset();
            SkinContainer.UpdateSkins(LiveContent.GetAbOption("mainscreenStyle", DefaultSkinId));
        }
    }
}
