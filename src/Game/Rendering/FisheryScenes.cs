namespace Tarnhook.Rendering;

/// <summary>The scenes of all fisheries, which the content names by their address.</summary>
public static class FisheryScenes
{
    public static readonly Template<FisheryScene> Lake = Scene("lake"),
        Reef = Scene("reef"),
        Fjord = Scene("fjord"),
        River = Scene("river"),
        Jungle = Scene("jungle"),
        Ocean = Scene("ocean"),
        Tarn = Scene("tarn");

    /// <summary>By the bundle of the fishery's model, such as "fishery-lake"; an unknown one looks like the lake.</summary>
    public static Template<FisheryScene> Of(string bundle) =>
        ((Template<FisheryScene>[])[Lake, Reef, Fjord, River, Jungle, Ocean, Tarn]).FirstOrDefault(scene =>
            scene.Address == $"{bundle}/scene"
        ) ?? Lake;

    /// <summary>
    /// Reads all pictures of a scene, side by side, and makes them as large as the window shows them. A scene made then
    /// finds them ready.
    /// </summary>
    public static Task<Art?[]> Read(string bundle)
    {
        var address = Of(bundle).Address;
        var folder = address[..(address.IndexOf('/') + 1)];
        return Task.WhenAll(
            FisheryScene
                .Pictures.Select(name => (folder + name, FisheryScene.Moving.Contains(name)))
                .Append((BoatView.Bow, false))
                .Where(picture => AssetFiles.Exists(picture.Item1))
                .Select(picture => Task.Run(() => Read(picture.Item1, picture.Item2)))
        );
    }

    static async Task<Art?> Read(string path, bool moves)
    {
        if (await AssetFiles.LoadAsync<Art>(path) is not { } art)
            return null;
        float scale = FisheryScene.Scale * (path == BoatView.Bow ? BoatView.ScaleOf(art) : 1);
        if (moves && !Screen.HasCard)
            art.Fitted(scale);
        else
            art.Prepare(scale);
        return art;
    }

    public static async Task Release(Task<Art?[]> pictures)
    {
        foreach (var picture in await pictures)
            if (picture is not null)
                AssetFiles.Release(picture);
    }

    static Template<FisheryScene> Scene(string fishery) =>
        new(
            $"fishery-{fishery}/scene",
            ui =>
            {
                ui.Place(At.Fill);
                return new FisheryScene { Bundle = $"fishery-{fishery}" };
            }
        );
}
