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
        foreach (var group in Looks.Groups)
        {
            foreach (var look in group.All)
                Add(draft, group.Kind, look);
            var free = new VanityFreeItemProto { id = group.Kind };
            if (group.Standard is not null)
                free.defaultItem = group.Standard;
            free.items.AddRange(group.All.Where(look => look.IsFree).Select(look => look.Id));
            root.vanityFreeItems.Add(free);
            root.vanityTypeDescriptions.Add(
                new()
                {
                    id = group.Kind,
                    translation = draft.Text(group.Key, group.Name),
                    icon = ContentDraft.Asset("icons", group.Icon),
                    visibilityInVanityWindow = VanityItemTypeVisibilityEnumProto.VISIBLE,
                }
            );
        }
        foreach (var (id, text) in Looks.Sayings)
            root.vanityEmoteTable.Add(new() { id = id, translationId = draft.Text(id, text) });
        root.vanityFreeItems.Single(each => each.id == Kind.EMOTE).items.AddRange(Looks.Sayings.Select(s => s.Id));
        foreach (var (look, reason) in Looks.Badges)
            root.vanityBadgeRankTable.Single(each => each.id == look.Id).description = draft.Text(
                $"{look.Id}.for",
                reason
            );
    }

    /// <summary>Each kind has a table of its own, with records that differ in little but their type.</summary>
    static void Add(ContentDraft draft, Kind kind, Look look)
    {
        var (root, id, rarity) = (draft.Root, look.Id, look.Rarity);
        var title = look.NameKey ?? draft.Text($"look.{look.Id}", look.Name);
        var graphic = Picture(look);
        // To wear nothing is a choice, too.
        var icon = graphic ?? ContentDraft.Asset("icons", "minus");
        switch (kind)
        {
            case Kind.AVATAR:
                root.vanityAvatarTable.Add(
                    new()
                    {
                        id = id,
                        rarity = rarity,
                        title = title,
                        graphic = graphic,
                        icon = icon,
                    }
                );
                break;
            case Kind.AVATAR_FRAME:
                root.vanityAvatarFrameTable.Add(
                    new()
                    {
                        id = id,
                        rarity = rarity,
                        title = title,
                        graphic = graphic,
                        icon = icon,
                        isAnimated = look.IsLiving,
                    }
                );
                break;
            case Kind.CARD_BACKGROUND:
                root.vanityCardBackgroundTable.Add(
                    new()
                    {
                        id = id,
                        rarity = rarity,
                        title = title,
                        graphic = graphic,
                        icon = icon,
                    }
                );
                break;
            case Kind.CARD_FRAME:
                root.vanityCardFrameTable.Add(
                    new()
                    {
                        id = id,
                        rarity = rarity,
                        title = title,
                        graphic = graphic,
                        icon = icon,
                    }
                );
                break;
            case Kind.EMOTE:
                root.vanityEmoteTable.Add(
                    new()
                    {
                        id = id,
                        rarity = rarity,
                        title = title,
                        translationId = title,
                        iconAssetBundleEntry = graphic,
                    }
                );
                break;
            case Kind.BADGE:
                root.vanityBadgeRankTable.Add(
                    new()
                    {
                        id = id,
                        rarity = rarity,
                        title = title,
                        name = title,
                        iconAssetBundleEntry = graphic,
                    }
                );
                break;
            default:
                throw new ArgumentException($"{kind} has no table here.");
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
