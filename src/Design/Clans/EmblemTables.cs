using Tarnhook.Design.Content;

namespace Tarnhook.Design.Clans;

/// <summary>Writes the signs that a clan can take. Its number stays with the clan, so new ones come last.</summary>
sealed class EmblemTables : IContentPart
{
    static readonly string[] emblems =
    [
        .. "heron hook otter float pike".Split(' '),
        .. "reeds tarn anchor moon spoon stones compass lantern".Split(' '),
        .. "crab turtle whale lighthouse wheel starfish trident".Split(' '),
    ];

    public void Write(ContentDraft draft)
    {
        foreach (var (index, name) in emblems.Index())
            draft.Root.clanAvatarTable.Add(new() { id = index + 1, icon = ContentDraft.Asset("clans", name) });
    }
}
