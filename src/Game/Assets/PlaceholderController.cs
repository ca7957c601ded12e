namespace Tarnhook.Assets;

/// <summary>For makers: a picture that is missing is seen as such, where players see nothing.</summary>
public sealed class PlaceholderController : IAssetResultProcessor
{
    const int Size = 64;

    static readonly Lazy<Art> mark = new(Draw);

    /// <summary>None has to be drawn for players.</summary>
    public static PlaceholderController? ForMakers => Config.DebugControlsEnabled ? new() : null;

    public bool SkipErrorLog => false;

    public ILoadResult<T> ProcessResult<T>(ILoadResult<T> result) =>
        !result.Success && mark.Value is T picture ? new LoadResult<T>(picture, result.LoadEntry) : result;

    /// <summary>Squares of a colour that nothing in the game has.</summary>
    static Art Draw()
    {
        var pixels = new byte[Size * Size * 4];
        for (int i = 0; i < Size * Size; i++)
        {
            bool isDark = (i % Size / 8 + i / Size / 8) % 2 == 0;
            (pixels[4 * i], pixels[4 * i + 1], pixels[4 * i + 2], pixels[4 * i + 3]) = isDark
                ? ((byte)40, (byte)0, (byte)40, (byte)255)
                : ((byte)255, (byte)0, (byte)220, (byte)255);
        }
        return Art.FromPixels(Size, Size, pixels);
    }
}
