using Tarnhook.Protocol;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.PowerScore;
using Tarnhook.Server.State;
using static Tarnhook.Protocol.VanityStatType;

namespace Tarnhook.Server.Badges;

/// <summary>Something that can be counted about a player.</summary>
/// <param name="Kind">Of the deeds that change it.</param>
/// <param name="After">What it is after such a deed, from what it was.</param>
/// <param name="Standing">
/// Reads it off what is known anyway, for who is older than the badge; none for what is counted deed by deed.
/// </param>
sealed record Statistic(DeedKind Kind, Func<Player, Deed, long, long> After, Func<Player, long>? Standing = null)
{
    public static Statistic Of(VanityStatType type) => all[type];

    static readonly Dictionary<VanityStatType, Statistic> all = new()
    {
        [CAUGHT_FISH_COUNT] = Read(DeedKind.FishCaught, player => player.Profile.CaughtFish),
        [BIGGEST_FISH_COMMON] = Biggest("COMMON"),
        [BIGGEST_FISH_RARE] = Biggest("RARE"),
        [BIGGEST_FISH_EPIC] = Biggest("EPIC"),
        [BIGGEST_FISH_MYTHICAL] = Biggest("MYTHICAL"),
        [BIGGEST_FISH_LEGENDARY] = Biggest("LEGENDARY"),
        [BIGGEST_FISH_SPECIAL] = Biggest("SPECIAL"),
        [BIGGEST_FISH_MYSTERIOUS] = Biggest("MYSTERIOUS"),
        [ELEVEN_STAR_FISH_CAUGHT_COUNT] = Starred(11),
        [TWELVE_STAR_FISH_CAUGHT_COUNT] = Starred(12),
        [THIRTEEN_STAR_FISH_CAUGHT_COUNT] = Starred(13),
        [FOURTEEN_STAR_FISH_CAUGHT_COUNT] = Starred(14),
        [FISH_VARIANTS_CAUGHT_COUNT] = Read(
            DeedKind.FishCaught,
            player => player.Catches.Fish.Values.Sum(best => best.Variants.Count)
        ),
        [BEST_FISH_RANKING_PLACE] = Read(
            DeedKind.FishRanked,
            player => player.Part<FishRanks>().Places.Values.DefaultIfEmpty().Min()
        ),
        [FISH_WORLD_RECORD_COUNT] = Read(
            DeedKind.FishRanked,
            player => player.Part<FishRanks>().Places.Values.Count(place => place == 1)
        ),
        [UNIQUE_BOSS_CAUGHT_COUNT] = Read(DeedKind.BossCaught, player => player.BossAlbum.Caught.Count),
        [WON_DUELS_COUNT] = Read(DeedKind.DuelEnded, player => player.DuelBook.Wins),
        // A season takes trophies away again.
        [HIGHEST_ELO] = new(
            DeedKind.DuelEnded,
            (player, _, most) => Math.Max(most, player.DuelBook.Trophies),
            player => player.DuelBook.Trophies
        ),
        [WON_ELO_RANKING_COUNT] = Times(DeedKind.DuelSeasonEnded, deed => deed.Won),
        [BEST_ELO_RANKING_PLACE] = Place(DeedKind.DuelSeasonEnded),
        [WON_CHAMPIONSHIPS_COUNT] = Times(DeedKind.ChampionshipEnded, deed => deed.Won),
        [WON_CHALLENGES_COUNT] = Times(DeedKind.ChallengeEnded, deed => deed.Won),
        [EVENT_LAST_THRESHOLD_REACHED_COUNT] = Times(DeedKind.EventReached, deed => deed.Won),
        [WON_EVENT_RANKING_COUNT] = Times(DeedKind.EventEnded, deed => deed.Won),
        [TOP_THREE_EVENT_RANKING_COUNT] = Times(DeedKind.EventEnded, deed => deed.Place <= 3),
        [BEST_EVENT_RANKING_PLACE] = Place(DeedKind.EventEnded),
        [CLAN_HOOKS_COLLECTED] = Read(DeedKind.ClanHooksGained, player => player.HookPack.Lifetime),
        [CLAN_GIVEN_LURES_COUNT] = new(DeedKind.LureDonated, (_, deed, before) => before + deed.Amount),
    };

    static Statistic Read(DeedKind kind, Func<Player, long> standing) =>
        new(kind, (player, _, _) => standing(player), standing);

    static Statistic Times(DeedKind kind, Func<Deed, bool> counts) =>
        new(kind, (_, deed, before) => counts(deed) ? before + 1 : before);

    /// <summary>The best one; 0 until there is one.</summary>
    static Statistic Place(DeedKind kind) =>
        new(kind, (_, deed, best) => best == 0 ? deed.Place : Math.Min(best, deed.Place));

    static Statistic Starred(int stars) =>
        Read(DeedKind.FishCaught, player => player.Catches.Fish.Values.Count(best => best.Size + 1 >= stars));

    static Statistic Biggest(string rarity) =>
        Read(
            DeedKind.FishCaught,
            player =>
                player
                    .Catches.Fish.Where(each => player.World.Content.Fish.Find(each.Key)?.rank == rarity)
                    .Select(each => each.Value.Points)
                    .DefaultIfEmpty()
                    .Max()
        );
}
