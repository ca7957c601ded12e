using Tarnhook.Framework.Mvc;

namespace Tarnhook.Framework.Common;

/// <summary>The features that can be locked until the player has come far enough.</summary>
public enum LockFeatureType
{
    NONE = 0,
    CHAMPIONSHIP = 1,
    GEAR = 2,
    RANKING = 3,
    MAP = 4,
    PROFILE = 5,
    QUESTS = 6,
    SHOP = 7,
    SHORT_EVENTS = 8,
    PVP = 9,
    CLAN = 10,
    OFFER_PACK = 11,
    BUFF_SONAR = 12,
    CUSTOM = 13,
    BUFF_MULTI_HOOK = 14,
    BUFF_LUCK = 15,
    BUFF_WEIGHT = 16,
    BUFF_PROBABILITY = 17,
    BUFF_SPEED = 18,
    BUFF_FISHING_LINE = 19,
    VILLAGE_LOCK = 20,
    PRO_BAITS = 21,
    LICENCE_LOCK = 22,
    SKILL_TREE_LOCK = 23,
    POWER_SCORE = 24,
    CHALLENGE = 25,
    FISH_COLLECTION = 26,
    BOSS_COLLECTION = 27,
    RETENTION_CALENDAR = 28,
    FISHING_PASS = 29,
    ACHIEVEMENTS = 30,
    VIP_POINTS = 31,
    MULTIFISHING = 32,
    PVP_BOOSTERS = 33,
}

/// <summary>Whether one feature is locked, and the hint that says until when.</summary>
public interface ILockFeatureModel : IUpdatableModel
{
    LockFeatureType Type { get; }
    bool Locked { get; }
    bool HideWhenLocked { get; }
    string Hint { get; }
    string Id { get; }

    /// <summary>What opens it, such as a level; the hint may name it.</summary>
    int UnlockValue => 0;

    /// <summary>In some places the design explains the lock in words of its own.</summary>
    string HintFor(string place) => Hint;
}

/// <summary>The locks of all features; the game sets where they come from.</summary>
public static class LockFeature
{
    sealed class Unlocked : UpdatableModel, ILockFeatureModel
    {
        public LockFeatureType Type => LockFeatureType.NONE;
        public bool Locked => false;
        public bool HideWhenLocked => false;
        public string Hint => "";
        public string Id => "";
    }

    public static Func<LockFeatureType, ILockFeatureModel>? Source { get; set; }

    /// <summary>Without a source nothing is locked.</summary>
    public static ILockFeatureModel GetLockModel(LockFeatureType type) => Source?.Invoke(type) ?? new Unlocked();
}
