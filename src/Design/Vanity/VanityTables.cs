using Tarnhook.Design.Content;
using Tarnhook.Protocol;
using Kind = Tarnhook.Protocol.VanityItemTypeEnumProto;

namespace Tarnhook.Design.Vanity;

/// <summary>Writes what players wear and show, and what everybody has of it from the beginning.</summary>
sealed class VanityTables : IContentPart
{
    public void Write(ContentDraft draft)
    {
        var root = draft.Root;
        foreach (var look in Looks.Faces)
            root.vanityAvatarTable.Add(
                new()
                {
                    id = look.Id,
                    rarity = look.Rarity,
                    title = Title(look),
                    graphic = Picture(look),
                    icon = Picture(look),
                }
            );
        foreach (var look in Looks.Frames)
            root.vanityAvatarFrameTable.Add(
                new()
                {
                    id = look.Id,
                    rarity = look.Rarity,
                    title = Title(look),
                    graphic = Picture(look),
                    icon = Picture(look) ?? ContentDraft.Asset("icons", "minus"),
                }
            );
        foreach (var look in Looks.Backgrounds)
            root.vanityCardBackgroundTable.Add(
                new()
                {
                    id = look.Id,
                    rarity = look.Rarity,
                    title = Title(look),
                    graphic = Picture(look),
                    icon = Picture(look),
                }
            );
        foreach (var look in Looks.Borders)
            root.vanityCardFrameTable.Add(
                new()
                {
                    id = look.Id,
                    rarity = look.Rarity,
                    title = Title(look),
                    graphic = Picture(look),
                    icon = Picture(look) ?? ContentDraft.Asset("icons", "minus"),
                }
            );
        foreach (var look in Looks.Emotes)
            root.vanityEmoteTable.Add(
                new()
                {
                    id = look.Id,
                    rarity = look.Rarity,
                    title = Title(look),
                    translationId = $"look.{look.Id}",
                    iconAssetBundleEntry = Picture(look),
                }
            );
        foreach (var (id, text) in Looks.Sayings)
            root.vanityEmoteTable.Add(new() { id = id, translationId = draft.Text(id, text) });
        foreach (var (look, reason) in Looks.Badges)
            root.vanityBadgeRankTable.Add(
                new()
                {
                    id = look.Id,
                    rarity = look.Rarity,
                    title = Title(look),
                    name = $"look.{look.Id}",
                    description = draft.Text($"{look.Id}.for", reason),
                    iconAssetBundleEntry = Picture(look),
                }
            );

        Describe(Kind.AVATAR, "looks.faces", "Faces", "friends", Looks.Faces, "mira");
        Describe(Kind.AVATAR_FRAME, "looks.frames", "Frames", "eye", Looks.Frames, Looks.NoFrame);
        Describe(Kind.CARD_BACKGROUND, "looks.views", "Views", "map", Looks.Backgrounds, Looks.Backgrounds[0].Id);
        Describe(Kind.CARD_FRAME, "looks.borders", "Borders", "album", Looks.Borders, Looks.NoBorder);
        Describe(Kind.EMOTE, "looks.emotes", "Emotes", "like", Looks.Emotes, "emote-smile");
        Describe(Kind.BADGE, "looks.badges", "Badges", "medal", [], null);
        root.vanityFreeItems.Single(each => each.id == Kind.EMOTE).items.AddRange(Looks.Sayings.Select(s => s.Id));

        string Title(Look look) => look.NameKey ?? draft.Text($"look.{look.Id}", look.Name);

        void Describe(Kind kind, string key, string name, string icon, IEnumerable<Look> looks, string? standard)
        {
            var free = new VanityFreeItemProto { id = kind };
            if (standard is not null)
                free.defaultItem = standard;
            free.items.AddRange(looks.Where(look => look.IsFree).Select(look => look.Id));
            root.vanityFreeItems.Add(free);
            root.vanityTypeDescriptions.Add(
                new()
                {
                    id = kind,
                    translation = draft.Text(key, name),
                    icon = ContentDraft.Asset("icons", icon),
                    visibilityInVanityWindow = VanityItemTypeVisibilityEnumProto.VISIBLE,
                }
            );
        }
    }

    static AssetBundleEntryProto? Picture(Look look) =>
        look.Picture.Split('/') switch
        {
            [""] => null,
            [var asset] => ContentDraft.Asset("players", asset),
            [var bundle, var asset] => ContentDraft.Asset(bundle, asset),
            _ => throw new ArgumentException(look.Picture),
        };
}
