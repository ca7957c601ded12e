using Tarnhook.Protocol;
using Tarnhook.Rules;
using Tarnhook.Server.People;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Boats;

/// <summary>
/// The boats that others see. Somebody from the crowd has one as strong as his level, with parts, paint and name that are
/// always the same.
/// </summary>
static class BoatShow
{
    /// <summary>Measured with simulated players: so many points, and so many more for each level.</summary>
    const int FirstPoints = 380,
        PointsOfLevel = 24;

    /// <summary>Nobody can have more.</summary>
    const int MostPoints = 3400;

    /// <summary>Each player reads them in his own language.</summary>
    static readonly string[] names =
    [
        "@boats.name.marta",
        "@boats.name.otter",
        "@boats.name.seagull",
        "@boats.name.luckyHook",
        "@boats.name.luna",
        "@boats.name.aurora",
        "@boats.name.nautilus",
        "@boats.name.wanda",
        "@boats.name.albatross",
        "@boats.name.rosalie",
        "@boats.name.freya",
        "@boats.name.tortuga",
        "@boats.name.belle",
        "@boats.name.pelican",
        "@boats.name.gudrun",
        "@boats.name.stella",
        "@boats.name.moby",
        "@boats.name.ladyPerch",
        "@boats.name.carmen",
        "@boats.name.nessie",
        "@boats.name.sirena",
        "@boats.name.odin",
        "@boats.name.flotsam",
        "@boats.name.amalia",
    ];

    /// <summary>One of those that others have, too.</summary>
    public static string NameAt(int index) => names[index % names.Length];

    /// <param name="here">Where the one who looks is fishing. Who has no boat there shows that of his last water.</param>
    public static BoatGeneralInfo? Of(Player other, string? here)
    {
        var waters = other.Boats.Fleet.Keys.ToList();
        return waters.Count == 0 ? null : other.Boats.Describe(waters.Find(water => water == here) ?? waters[^1]);
    }

    /// <inheritdoc cref="Of(Player, string?)"/>
    public static BoatGeneralInfo? Of(World world, Angler angler, string? here)
    {
        var open = world.Content.Fisheries.Where(water => Fishes(world, angler, water.id!)).ToList();
        return open.Count == 0
            ? null
            : Describe(
                world,
                angler,
                (open.Find(water => water.id == here) ?? open.MaxBy(water => water.minimalLevel!.level)!).id!
            );
    }

    public static bool Fishes(World world, Angler angler, string water) =>
        angler.Level >= Boats.FirstLevel
        && world.Content.Fisheries.Find(water) is { } fishery
        && fishery.minimalLevel!.level <= angler.Level;

    public static int PointsOf(Angler angler, string water) =>
        Math.Min(
            MostPoints,
            (int)((FirstPoints + PointsOfLevel * angler.Level) * angler.Dice($"boat {water}").Between(.8f, 1.2f))
        );

    /// <summary>Of the player with this number or somebody from the crowd; none for who has no boat there.</summary>
    public static long? PowerOf(World world, int number, string water) =>
        world.PlayerWith(number) is { } player ? player.Boats.Fleet.GetValueOrDefault(water)?.Points.Values.Sum()
        : world.Crowd.Find(number) is { } angler && Fishes(world, angler, water) ? PointsOf(angler, water)
        : null;

    /// <summary>None where the upgrade offers none.</summary>
    public static string? AnyPart(BoatUpgradeProto upgrade, SeededDice dice) =>
        upgrade.parts.Count == 0 ? null : upgrade.parts[dice.Below(upgrade.parts.Count)].id;

    static BoatGeneralInfo? Describe(World world, Angler angler, string water)
    {
        var settings = world.Content.Root.fisheryPowerSettingsTable.Find(each => each.fisheryId == water);
        if (world.Content.Root.boatTable.Find(each => each.id == settings?.boatId) is not { } boat)
            return null;
        int power = WaterPower.LevelAt(settings!, PointsOf(angler, water));
        var dice = angler.Dice($"looks of boat {water}");
        var told = new BoatGeneralInfo
        {
            fisheryId = water,
            skinId = boat.defaultSkinId,
            name = names[dice.Below(names.Length)],
        };
        var built = boat.upgrades.FindAll(each => each.requiredFisheryPowerLevel <= power);
        told.level = built.Count;
        told.parts.AddRange(built.Select(upgrade => AnyPart(upgrade, dice)).OfType<string>());
        // What his steps have brought him, he shows as often as not.
        foreach (var reward in settings!.levels.Where(each => each.level <= power).SelectMany(each => each.rewards))
        foreach (var present in world.Content.Packs.Find(reward.rewardId)?.packElements ?? [])
            if (dice.Fraction() < .5f)
                if (present.packElementType == PackElementTypeEnumProto.VANITY_BOAT_SKIN_PE)
                    told.skinId = present.id;
                else if (present.packElementType == PackElementTypeEnumProto.VANITY_BOAT_STICKER_PE)
                    told.stickers.Add(new() { stickerId = present.id, index = told.stickers.Count });
        return told;
    }
}
