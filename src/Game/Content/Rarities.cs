namespace Tarnhook.Content;

/// <summary>How seldom a fish bites.</summary>
public enum FishRarity
{
    COMMON = 0,
    RARE = 1,
    EPIC = 2,
    MYTHICAL = 3,
    LEGENDARY = 4,
    BOSS = 5,
    SPECIAL = 6,
    MYSTERIOUS = 7,
}

/// <summary>The rarity of the fish that a lure brings; a water's own lure is basic.</summary>
public enum LureRarity
{
    BASIC = 0,
    COMMON = 1,
    RARE = 2,
    EPIC = 3,
    MYTHICAL = 4,
    LEGENDARY = 5,
    SPECIAL = 6,
    MYSTERIOUS = 7,
}

/// <summary>The rarity of fish that a rod is made for.</summary>
public enum RodRarity
{
    /// <summary>More than one.</summary>
    LEGACY = 0,
    BASIC = 1,
    COMMON = 2,
    RARE = 3,
    EPIC = 4,
    MYTHICAL = 5,
    LEGENDARY = 6,
    SPECIAL = 7,
    NONE = 8,
    MYSTERIOUS = 9,
}

/// <summary>The rarity that skills and vouchers ask for.</summary>
public enum RarityEnum
{
    COMMON = 0,
    RARE = 1,
    EPIC = 2,
    MYTHICAL = 3,
    LEGENDARY = 4,
    SPECIAL = 5,
    MYSTERIOUS = 6,

    /// <summary>Any will do.</summary>
    NONE = 7,
}

/// <summary>The size classes of fish, each a star more than the one before.</summary>
public enum FishSize
{
    SMALL = 0,
    REGULAR = 1,
    AVERAGE = 2,
    MEDIUM = 3,
    SIZABLE = 4,
    BIG = 5,
    GREAT = 6,
    HUGE = 7,
    GIGANTIC = 8,
    ENORMOUS = 9,
    LEGENDARY = 10,
    LEGENDARY_2 = 11,
    LEGENDARY_3 = 12,
    LEGENDARY_4 = 13,
    LEGENDARY_5 = 14,
}

/// <summary>The ids under which the design data keeps names and colours of the rarities.</summary>
public static class RarityIds
{
    extension(FishRarity rarity)
    {
        /// <exception cref="ArgumentException">Bosses have none.</exception>
        public RarityEnum ToRarityEnum() =>
            Enum.TryParse<RarityEnum>(rarity.ToString(), out var same)
                ? same
                : throw new ArgumentException($"Wrong rarity enum {rarity}");

        public string ToRarityId() =>
            rarity is FishRarity.BOSS || !Enum.IsDefined(rarity) ? "BASIC" : rarity.ToString();

        public RodRarity ToRodRarity() =>
            ((LureRarity)Enum.Parse(typeof(LureRarity), rarity.ToRarityId())).ToRodRarity();
    }

    extension(LureRarity rarity)
    {
        public RarityEnum ToRarityEnum() =>
            rarity == LureRarity.BASIC ? RarityEnum.NONE : (RarityEnum)((int)rarity - 1);

        public string ToRarityId() => Enum.IsDefined(rarity) ? rarity.ToString() : "COMMON";

        public RodRarity ToRodRarity() =>
            rarity == LureRarity.MYSTERIOUS ? RodRarity.MYSTERIOUS : (RodRarity)((int)rarity + 1);
    }

    extension(RodRarity rarity)
    {
        public string ToRarityId() => rarity is RodRarity.NONE || !Enum.IsDefined(rarity) ? "BASIC" : rarity.ToString();
    }
}
