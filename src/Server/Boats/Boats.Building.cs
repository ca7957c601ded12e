using Tarnhook.Protocol;
using Tarnhook.Server.Account;
using Tarnhook.Server.Vanity;

namespace Tarnhook.Server.Boats;

// What the player makes of her.
public sealed partial class Boats
{
    const int StickerPlaces = 3,
        LongestName = 12;

    public override void Mend()
    {
        foreach (var (water, boat) in Fleet)
        {
            if (DesignOf(water) is null)
                continue;
            if (!IsLook(VanityItemType.BOAT_SKIN, water, boat.Paint))
                boat.Paint = "";
            if (!IsLook(VanityItemType.BOAT_MONSTER_TROPHY, water, boat.Trophy))
                boat.Trophy = "";
            foreach (int place in boat.Stickers.Keys.ToList())
                if (!IsLook(VanityItemType.BOAT_STICKER, water, boat.Stickers[place]))
                    boat.Stickers.Remove(place);
        }
    }

    bool IsLook(VanityItemType kind, string water, string id) => LooksOf(kind, water).Contains(id);

    /// <summary>Those that are made for the boat of this water.</summary>
    IEnumerable<string> LooksOf(VanityItemType kind, string? water)
    {
        var root = World.Content.Root;
        return kind switch
        {
            VanityItemType.BOAT_SKIN => root
                .vanityBoatSkinTable.Where(each => each.fisheryId == water)
                .Select(each => each.id),
            VanityItemType.BOAT_STICKER => root
                .vanityBoatStickerTable.Where(each => each.fisheryId == water)
                .Select(each => each.id),
            _ => root.vanityBoatMonsterTrophyTable.Where(each => each.fisheryId == water).Select(each => each.id),
        };
    }

    public IEnumerable<SingleVanityItemInfo> List(VanityItemType kind, string? water)
    {
        Of(water);
        return LooksOf(kind, water).Select(id => Player.Looks.Describe(kind, id));
    }

    /// <summary>Upgrades that the power of the water allows and that are not built yet, the next one first.</summary>
    internal List<BoatUpgradeProto> UpgradesFor(string water)
    {
        int power = PowerIn(water),
            built = Fleet[water].Parts.Count;
        return
        [
            .. DesignOf(water)!
                .upgrades.Where(each => each.upgradeIndex > built && each.requiredFisheryPowerLevel <= power)
                .OrderBy(each => each.upgradeIndex),
        ];
    }

    /// <summary>One after the other, and each with one of its own parts, if it offers any.</summary>
    public void Build(string? water, int index, string? part)
    {
        var boat = Of(water);
        RefusedException.Unless(
            UpgradesFor(water!) is [var next, ..] && next.upgradeIndex == index,
            $"upgrade {index} is not the next one"
        );
        var parts = UpgradesFor(water!)[0].parts;
        RefusedException.Unless(
            parts.Count == 0 || parts.Exists(each => each.id == part),
            $"no part \"{part}\" for it"
        );
        boat.Parts.Add(parts.Count == 0 ? "" : part!);
    }

    public void WearPaint(string? water, string? id)
    {
        var boat = Of(water);
        boat.Paint = Owned(VanityItemType.BOAT_SKIN, water!, id);
    }

    public void HangTrophy(string? water, string? id)
    {
        var boat = Of(water);
        boat.Trophy = Owned(VanityItemType.BOAT_MONSTER_TROPHY, water!, id);
    }

    /// <summary>All of them at once: what is not named comes off.</summary>
    public void PlaceStickers(string? water, IReadOnlyCollection<StickerPlacement> placements)
    {
        var boat = Of(water);
        var placed = new Dictionary<int, string>();
        foreach (var each in placements)
        {
            RefusedException.Unless(each.index is >= 0 and < StickerPlaces, $"no place {each.index}");
            placed[each.index] = Owned(VanityItemType.BOAT_STICKER, water!, each.stickerId);
        }
        RefusedException.Unless(placed.Values.Distinct().Count() == placed.Count, "there is one of each");
        boat.Stickers = placed;
    }

    string Owned(VanityItemType kind, string water, string? id)
    {
        RefusedException.Unless(
            id != null && IsLook(kind, water, id) && Player.Looks.Has(kind, id),
            $"no {kind} \"{id}\" for this boat"
        );
        Player.Looks.See(kind, id);
        return id!;
    }

    /// <summary>Everybody reads it on the hull.</summary>
    /// <returns>False for a name that no boat can have.</returns>
    public bool Call(string? water, string? name)
    {
        var boat = Of(water);
        name = name?.Trim() ?? "";
        if (name.Length is 0 or > LongestName || name.Any(char.IsControl) || !Manners.IsAcceptable(name))
            return false;
        boat.Name = name;
        return true;
    }
}
