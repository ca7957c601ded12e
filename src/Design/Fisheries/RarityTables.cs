using Tarnhook.Design.Content;

namespace Tarnhook.Design.Fisheries;

/// <summary>Writes the rarities with their names and colours.</summary>
sealed class RarityTables : IContentPart
{
    /// <summary>Light on dark backgrounds, the body colour, and the deep one behind a name.</summary>
    static readonly (string Id, string Name, string Light, string Body, string Deep)[] rarities =
    [
        ("BASIC", "Basic", "#C3D0CE", "#82989B", "#3A4E54"),
        ("COMMON", "Common", "#B4E072", "#5FA838", "#1F5426"),
        ("RARE", "Rare", "#84D4FF", "#2B8FE0", "#0E3F7E"),
        ("EPIC", "Epic", "#C9A0FF", "#8A4CE8", "#3C1C80"),
        ("MYTHICAL", "Mythical", "#FFA6C8", "#E83E86", "#7E1448"),
        ("LEGENDARY", "Legendary", "#FFEC9A", "#F7A51A", "#8A4306"),
        ("SPECIAL", "Special", "#8CF4DC", "#14B89C", "#06564E"),
        ("MYSTERIOUS", "Mysterious", "#8C98DC", "#3A4488", "#141A44"),
        ("LEGACY", "Versatile", "#FFF6E0", "#A9CBD0", "#12394A"),
    ];

    public void Write(ContentDraft draft)
    {
        foreach (var (order, (id, name, light, body, deep)) in rarities.Index())
        {
            draft.Root.fishRaritiesTable.Add(
                new()
                {
                    id = id,
                    orderInAlbum = order,
                    rarityNamePhrasel = draft.Text("rarity." + id, name),
                    rarityColorsId = id,
                }
            );
            draft.Root.fishRarityColorsTable.Add(
                new()
                {
                    id = id,
                    fishColor = body,
                    lureColor = body,
                    rodColor = body,
                    skillColor = body,
                    skillFrameColor = light,
                    rarityBackgroundColor = deep,
                    rarityNameBackgroundColor = body,
                }
            );
        }
    }
}
