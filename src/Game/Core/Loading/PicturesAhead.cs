using System.Runtime.CompilerServices;

namespace Tarnhook.Loading;

/// <summary>
/// The pictures that the last start ended with are read on other cores while this one begins: the main screen would else
/// wait for each of them.
/// </summary>
static class PicturesAhead
{
    const string Last = "loading.pictures";

    static readonly List<Task<Art?>> read = [];

    public static void Read()
    {
        // Rods are remembered in their colours, which nobody else has named yet.
        RuntimeHelpers.RunClassConstructor(typeof(Gear.RodColours).TypeHandle);
        foreach (var path in Prefs.Text(Last).Split('\n', StringSplitOptions.RemoveEmptyEntries))
            if (AssetFiles.Exists(path))
                read.Add(AssetFiles.LoadAsync<Art>(path));
    }

    /// <summary>The main screen comes, and will hold what it shows.</summary>
    public static async Task Remember()
    {
        await Frames.Seconds(1, real: true);
        Prefs.Set(Last, string.Join('\n', AssetFiles.PathsOf<Art>()));
        foreach (var picture in await Task.WhenAll(read))
            if (picture is not null)
                AssetFiles.Release(picture);
        read.Clear();
    }
}
