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
        const string DefaultSkinId = "default",
            Lanterns = "lanterns";

        /// <summary>What hangs along the upper edge of the main screen.</summary>
        public const string TopEdge = "top";

        /// <summary>The styles that are drawn. What has none looks as usual.</summary>
        public SkinContainer SkinContainer { get; set; } = new([], []);

        public override void OnGameModelAvailable()
        {
            base.OnGameModelAvailable();
            var style = LiveContent.GetAbOption("mainscreenStyle", StyleOn(DateTime.Now));
            if (style == Lanterns && SkinContainer.Find(TopEdge) is null)
                SkinContainer = Draw();
            SkinContainer.Reset();
            SkinContainer.UpdateSkins(style);
        }

        /// <summary>When the nights are longest, lanterns hang over the water.</summary>
        internal static string StyleOn(DateTime day) =>
            day is { Month: 12 } or { Month: 1, Day: <= 6 } ? Lanterns : DefaultSkinId;

        /// <summary>Its pictures stay for as long as the game runs.</summary>
        static SkinContainer Draw() =>
            new(
                [new(Lanterns, [Lanterns])],
                [
                    new(
                        TopEdge,
                        new(DefaultSkinId, null),
                        new Dictionary<string, SkinEntry>
                        {
                            [Lanterns] = new(Lanterns, AssetFiles.Load<Art>("ui/lights")),
                        }
                    ),
                ]
            );
    }
}
