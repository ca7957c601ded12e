using System.Runtime.CompilerServices;
using Tarnhook.Engine;

namespace Tarnhook.Tests.Play;

/// <summary>
/// Hardly a test looks at the game, and none hears it: a picture is read when it is painted, and music is a minute of
/// silence. Each start of a game would else spend most of its time on them.
/// </summary>
static class Unseen
{
    [ModuleInitializer]
    public static void Begin()
    {
        Art.ReadsAhead = false;
        AssetFiles.Handle(".ogg", static _ => new SoundClip(new short[60], channels: 1, rate: 1));
    }
}
