namespace Tarnhook.Content;

/// <summary>Where the player was when he bought something.</summary>
public enum PurchaseSourceType
{
    MAIN_SCREEN = 0,
    SHOP_DIRECT = 1,
    EVENT_GOALS = 2,
    SKILL_TREE = 3,
    BATTLE_PASS = 4,
}

public static class PurchaseSourceTypeExtension
{
    /// <summary>As the server is told: "shop_direct".</summary>
    public static string Convert(this PurchaseSourceType source) => source.ToString().ToLowerInvariant();
}

/// <summary>What becomes of a wish to join a clan.</summary>
public enum ApplyToClanResult
{
    Ok = 1,
    Joined = 2,
    ErrorClanFull = 3,
    ErrornotEnoughPoints = 4,
    ErrornotEnoughPowerScorePoints = 5,
    ErrorClanDoesntExist = 6,
    ErrorAlreadyInClan = 7,
    ErrorClanClosed = 8,
    ErrorRequestAlreadySend = 9,
}
