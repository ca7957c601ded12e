namespace Tarnhook.Rendering;

/// <summary>The scenes of all fisheries, which the content names by their address.</summary>
public static class FisheryScenes
{
    const string Prefix = "fishery-";

    public static readonly Template<FisheryScene> Lake = Scene("lake"),
        Reef = Scene("reef"),
        Fjord = Scene("fjord"),
        River = Scene("river"),
        Jungle = Scene("jungle"),
        Ocean = Scene("ocean"),
        Tarn = Scene("tarn");

    /// <summary>Those that have come after the release.</summary>
    static readonly Dictionary<string, Template<FisheryScene>> later = [];

    /// <summary>By the bundle of the fishery's model, such as "fishery-lake"; one without pictures looks like the lake.</summary>
    public static Template<FisheryScene> Of(string bundle)
    {
        foreach (var scene in (Template<FisheryScene>[])[Lake, Reef, Fjord, River, Jungle, Ocean, Tarn])
            if (scene.Address == $"{bundle}/scene")
                return scene;
        if (!bundle.StartsWith(Prefix) || !AssetFiles.Exists($"{bundle}/water"))
            return Lake;
        lock (later)
            return later.TryGetValue(bundle, out var known) ? known : later[bundle] = Scene(bundle[Prefix.Length..]);
    }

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
                ui.KeepsSides = true;
                ui.Place(At.Fill);
                // The rod stands where the hand that casts is.
                if (Layouts.RightToLeft)
                    ui.Scale = new(-1, 1, 1);
                return new FisheryScene { Bundle = $"fishery-{fishery}" };
            }
        );
}
