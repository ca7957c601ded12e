using Tarnhook.Design.Content;
using Tarnhook.Design.Fisheries;
using Tarnhook.Protocol;

namespace Tarnhook.Design.Vanity;

/// <summary>Something to wear or to show. What is not free is won: a reward names it.</summary>
/// <param name="Picture">In the folder of pictures of players, unless it names another one.</param>
public sealed record Look(string Id, string Name, RarityEnumProto Rarity, string Picture, bool IsFree = false)
{
    /// <summary>The text that names it already; without one it brings its own.</summary>
    public string? NameKey { get; init; }

    /// <summary>The game knows how something in it moves.</summary>
    public bool IsLiving { get; init; }
}

/// <summary>Looks of one kind, as the player finds them side by side.</summary>
/// <param name="Name">English, under the key.</param>
/// <param name="Standard">What everybody wears at first.</param>
public sealed record LookGroup(
    VanityItemTypeEnumProto Kind,
    PackElementTypeEnumProto Reward,
    string Key,
    string Name,
    string Icon,
    IReadOnlyList<Look> All,
    string? Standard = null
);

/// <summary>All looks of the game.</summary>
public static class Looks
{
    public const string NoFrame = "frame-none";
    public const string NoBorder = "border-none";
    public const string Club = "frame-anchors";

    public static readonly IReadOnlyList<Look> Faces =
    [
        Free("mira", "Mira"),
        Free("jonas", "Jonas"),
        Free("yuki", "Yuki"),
        Free("noor", "Noor"),
        Free("emil", "Emil"),
        Free("ines", "Ines"),
        Free("karl", "Karl"),
        Free("greta", "Greta"),
        Free("mateo", "Mateo"),
        Free("ada", "Ada"),
        Free("piet", "Piet"),
        Free("rosa", "Rosa"),
        Won("finn", "Finn"),
        Won("tara", "Tara"),
        Won("salma", "Salma"),
        Won("bruno", "Bruno"),
        Won("lena", "Lena"),
        Won("ivo", "Ivo"),
        Won("nils", "Nils", RarityEnumProto.RARE),
        Won("old-tom", "Old Tom", RarityEnumProto.EPIC),
        Won("otter", "Otter"),
        Won("frog", "Frog"),
        Won("cat", "Harbour cat", RarityEnumProto.RARE),
        Won("bear", "Bear", RarityEnumProto.RARE),
        Won("crab", "Crab", RarityEnumProto.RARE),
        Won("heron", "Heron", RarityEnumProto.EPIC),
        Won("owl", "Owl", RarityEnumProto.EPIC),
        Won("seal", "Seal", RarityEnumProto.EPIC),
        Won("penguin", "Penguin", RarityEnumProto.MYTHICAL),
        Won("octopus", "Octopus", RarityEnumProto.LEGENDARY),
        // The shop alone has these, and whatever else is named so below.
        Won("duck", "Duck", RarityEnumProto.RARE),
        Won("turtle", "Turtle", RarityEnumProto.EPIC),
        Won("sea-dragon", "Sea dragon", RarityEnumProto.LEGENDARY),
    ];

    public static readonly IReadOnlyList<Look> Frames =
    [
        new(NoFrame, "No frame", RarityEnumProto.COMMON, "", IsFree: true),
        Won("frame-rope", "Rope"),
        Won("frame-float", "Lifebuoy"),
        Won("frame-reed", "Reeds", RarityEnumProto.RARE),
        Won("frame-coral", "Coral", RarityEnumProto.EPIC),
        Won("frame-ice", "Ice", RarityEnumProto.EPIC),
        Won("frame-silver", "Silver", RarityEnumProto.MYTHICAL),
        Won("frame-pearls", "Pearls", RarityEnumProto.MYTHICAL),
        Won("frame-crown", "Crown", RarityEnumProto.LEGENDARY) with
        {
            IsLiving = true,
        },
        // Only guests bring these.
        Won("frame-compass", "Compass", RarityEnumProto.MYTHICAL),
        Won("frame-lantern", "Lanterns", RarityEnumProto.MYTHICAL),
        Won("frame-shells", "Shells", RarityEnumProto.MYTHICAL),
        Won("frame-buoys", "Buoys", RarityEnumProto.MYTHICAL),
        // Each from a trip.
        Won("frame-palms", "Palms", RarityEnumProto.MYTHICAL),
        Won("frame-floes", "Floes", RarityEnumProto.MYTHICAL),
        // Lent to the members of the anglers' club.
        Won(Club, "Anchors", RarityEnumProto.MYTHICAL),
        // The shop.
        Won("frame-net", "Net", RarityEnumProto.RARE),
        Won("frame-scales", "Scales", RarityEnumProto.EPIC),
        Won("frame-stars", "Starlight", RarityEnumProto.LEGENDARY) with
        {
            IsLiving = true,
        },
    ];

    /// <summary>A view of each water, from the day on which it opens.</summary>
    public static readonly IReadOnlyList<Look> Backgrounds =
    [
        .. World.Fisheries.Select(
            (water, place) =>
                new Look(
                    $"view-{water.Id}",
                    water.Name,
                    (RarityEnumProto)Math.Min(place, (int)RarityEnumProto.LEGENDARY),
                    $"fishery-{water.Id}/card",
                    IsFree: place == 0
                )
                {
                    NameKey = water.Id,
                }
        ),
    ];

    public static readonly IReadOnlyList<Look> Borders =
    [
        new(NoBorder, "No border", RarityEnumProto.COMMON, "", IsFree: true),
        Won("border-rope", "Rope"),
        Won("border-reed", "Reeds", RarityEnumProto.RARE),
        Won("border-brass", "Brass", RarityEnumProto.EPIC),
        Won("border-coral", "Coral", RarityEnumProto.MYTHICAL),
        Won("border-royal", "Royal", RarityEnumProto.LEGENDARY),
        // The shop.
        Won("border-planks", "Planks", RarityEnumProto.RARE),
        Won("border-waves", "Waves", RarityEnumProto.EPIC),
        Won("border-stars", "Starlight", RarityEnumProto.LEGENDARY),
    ];

    public static readonly IReadOnlyList<Look> Emotes =
    [
        Free("emote-smile", "Smile"),
        Free("emote-laugh", "Laugh"),
        Free("emote-wow", "Wow"),
        Free("emote-sad", "Sad"),
        Free("emote-wink", "Wink"),
        Won("emote-think", "Hm"),
        Won("emote-angry", "Grr"),
        Won("emote-cool", "Cool", RarityEnumProto.RARE),
        Won("emote-sleepy", "Sleepy", RarityEnumProto.RARE),
        Won("emote-love", "Love", RarityEnumProto.RARE),
        Won("emote-cry", "Waah", RarityEnumProto.EPIC),
        Won("emote-party", "Hooray", RarityEnumProto.EPIC),
    ];

    /// <summary>Things to say, for everybody.</summary>
    public static readonly IReadOnlyList<(string Id, string Text)> Sayings =
    [
        ("say-hello", "Hello!"),
        ("say-luck", "Good luck!"),
        ("say-nice", "Nice fish!"),
        ("say-close", "That was close!"),
        ("say-thanks", "Thank you!"),
        ("say-oops", "Oops!"),
        ("say-again", "Again?"),
        ("say-bye", "Tight lines!"),
    ];

    /// <summary>Won once, and pinned on the card. The text says what for.</summary>
    public static readonly IReadOnlyList<(Look Look, string For)> Badges =
    [
        (Won("badge-first-fish", "First fish"), "For the first three fish."),
        (Won("badge-traveller", "Traveller", RarityEnumProto.RARE), "For seeing every water."),
        (Won("badge-star-gazer", "Stargazer", RarityEnumProto.RARE), "For a fish of eleven stars."),
        (Won("badge-collector", "Collector", RarityEnumProto.EPIC), "For catching every species."),
        (Won("badge-master-smith", "Lure maker", RarityEnumProto.EPIC), "For upgrading lures five hundred times."),
        (Won("badge-keen-angler", "Keen angler", RarityEnumProto.MYTHICAL), "For six thousand fish."),
        (Won("badge-record", "Heavy line", RarityEnumProto.MYTHICAL), "For six hundred giants."),
        (Won("badge-legend", "Legend", RarityEnumProto.LEGENDARY), "For a hundred legendary fish."),
    ];

    public static readonly IReadOnlyList<LookGroup> Groups =
    [
        new(
            VanityItemTypeEnumProto.AVATAR,
            PackElementTypeEnumProto.VANITY_AVATAR_PE,
            "looks.faces",
            "Faces",
            "friends",
            Faces,
            Standard: "mira"
        ),
        new(
            VanityItemTypeEnumProto.AVATAR_FRAME,
            PackElementTypeEnumProto.VANITY_AVATAR_FRAME_PE,
            "looks.frames",
            "Frames",
            "eye",
            Frames,
            Standard: NoFrame
        ),
        new(
            VanityItemTypeEnumProto.CARD_BACKGROUND,
            PackElementTypeEnumProto.VANITY_CARD_BACKGROUND_PE,
            "looks.views",
            "Views",
            "map",
            Backgrounds,
            Standard: Backgrounds[0].Id
        ),
        new(
            VanityItemTypeEnumProto.CARD_FRAME,
            PackElementTypeEnumProto.VANITY_CARD_FRAME_PE,
            "looks.borders",
            "Borders",
            "album",
            Borders,
            Standard: NoBorder
        ),
        new(
            VanityItemTypeEnumProto.EMOTE,
            PackElementTypeEnumProto.VANITY_EMOTE_PE,
            "looks.emotes",
            "Emotes",
            "like",
            Emotes,
            Standard: "emote-smile"
        ),
        new(
            VanityItemTypeEnumProto.BADGE,
            PackElementTypeEnumProto.VANITY_BADGE_PE,
            "looks.badges",
            "Ribbons",
            "medal",
            [.. Badges.Select(badge => badge.Look)]
        ),
    ];

    public static PackElementProto Reward(string id) =>
        Groups.FirstOrDefault(group => group.All.Any(look => look.Id == id)) is { } group
            ? ContentDraft.Reward(group.Reward, id, 1)
            : throw new ArgumentException($"There is no look {id}");

    static Look Free(string id, string name) => new(id, name, RarityEnumProto.COMMON, id, IsFree: true);

    static Look Won(string id, string name, RarityEnumProto rarity = RarityEnumProto.COMMON) =>
        new(id, name, rarity, id);
}
