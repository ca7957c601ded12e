namespace Tarnhook.Ui.Shared;

/// <summary>How a part looks in one style of the game, such as a festive one.</summary>
public sealed record SkinEntry(string SkinId, Art? Image)
{
    public Colour Color { get; init; } = Colour.White;
}

/// <summary>A part with a look for each style. What it has none for looks as usual.</summary>
public sealed class SkinVariants(string id, SkinEntry defaultSkinEntry, IReadOnlyDictionary<string, SkinEntry> skins)
{
    string currentSkinId = "";
    SkinEntry? currentSkinEntry;

    public event Action<SkinEntry>? SkinUpdated;

    public string Id => id;
    public SkinEntry GetCurrentSkin => currentSkinEntry ?? defaultSkinEntry;

    public void Reset() => (currentSkinId, currentSkinEntry) = ("", null);

    public void ChangeSkin(string skinId) => ChangeSkinByFirstOrDefault([skinId]);

    /// <summary>The first that it knows; one that it has already keeps it.</summary>
    public void ChangeSkinByFirstOrDefault(IEnumerable<string> skinIds)
    {
        foreach (var skinId in skinIds)
        {
            if (skinId == currentSkinId)
                return;
            if (!skins.TryGetValue(skinId, out var entry))
                continue;
            Change(skinId, entry);
            return;
        }
        Change(defaultSkinEntry.SkinId, defaultSkinEntry);
    }

    void Change(string skinId, SkinEntry entry)
    {
        (currentSkinId, currentSkinEntry) = (skinId, entry);
        SkinUpdated?.Invoke(entry);
    }
}

/// <summary>A style: the looks that it wants, the best first.</summary>
public sealed record SkinComposite(string Id, IReadOnlyList<string> SkinVariantIds);

/// <summary>All parts that change with the style.</summary>
public sealed class SkinContainer(IReadOnlyList<SkinComposite> skinComposites, IReadOnlyList<SkinVariants> skins)
{
    const string Usual = "default";

    public SkinVariants? Find(string id) => skins.FirstOrDefault(skin => skin.Id == id);

    public void Reset()
    {
        foreach (var skin in skins)
            skin.Reset();
    }

    /// <param name="skinId">The style; an unknown one is the usual one.</param>
    public void UpdateSkins(string skinId)
    {
        var wanted = skinComposites.FirstOrDefault(style => style.Id == skinId)?.SkinVariantIds ?? [Usual];
        foreach (var skin in skins)
            skin.ChangeSkinByFirstOrDefault(wanted);
    }
}
