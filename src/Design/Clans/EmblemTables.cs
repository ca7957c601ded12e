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
        // The same in this order, each on the cloth of another.
        .. "heron-wheel hook-compass otter-float float-anchor pike-moon".Split(' '),
        .. "reeds-float tarn-whale anchor-hook moon-pike spoon-reeds stones-moon compass-hook lantern-anchor".Split(
            ' '
        ),
        .. "crab-reeds turtle-whale whale-tarn lighthouse-whale wheel-turtle starfish-moon trident-anchor".Split(' '),
    ];

    public void Write(ContentDraft draft)
    {
        foreach (var (index, name) in emblems.Index())
            draft.Root.clanAvatarTable.Add(new() { id = index + 1, icon = ContentDraft.Asset("clans", name) });
    }
}
