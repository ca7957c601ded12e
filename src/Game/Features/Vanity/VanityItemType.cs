namespace Tarnhook.Features.Vanity;

/// <summary>The kinds of things that a player wears and shows, and that give him nothing else.</summary>
public enum VanityItemType
{
    Avatar = 1,
    AvatarFrame = 2,
    Emote = 3,
    GearSkin = 4,
    CardBackground = 5,
    CardFrame = 6,
    Badge = 7,
    BoatSkin = 8,
    BoatSticker = 9,
    BoatMonsterTrophy = 10,
}

/// <summary>Whether the player sees a kind among his looks.</summary>
public enum VanityItemTypeVisibility
{
    Invisible = 1,
    Blocked = 2,
    Visible = 3,
}
