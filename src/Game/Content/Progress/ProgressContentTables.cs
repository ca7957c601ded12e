/*
 * Holds the design tables for levels, experience animations, feature locks, countries and clan
 * avatars, and the lookups over them. Each table is told which list of the data to read, what keys
 * a record and how to wrap it in a content model. Lookups by key go through Get, while a lock
 * type, a country code or an amount of experience is not the key, so those lookups scan the
 * records instead.
 */
using Tarnhook.Protocol;

namespace Tarnhook.Content;

// Levels, what they open, and where players come from.
public static partial class LiveContent
{
    static readonly LazyContentTable<int, LevelProto, LevelContentModel> levels = new(
        20,
        "levels",
        c => c.LevelTable,
        r => r.order,
        r => new(r)
    );

    /// <summary>
    /// GetExpAnimationOptions walks it whole, since a gain rarely equals a threshold: with MinExp
    /// 0, 50 and 200, a gain of 120 keeps 0 and 50 and takes 50.
    /// </summary>
    static readonly LazyContentTable<string, ExpAnimationProto, ExpAnimationContentModel> expAnimations = new(
        44,
        "expAnimations",
        c => c.ExpAnimations,
        r => r.id,
        r => new(r)
    );

    static readonly ContentTable<string, LockFeatureProto, LockFeatureContentModel> lockFeatures = new(
        45,
        "lockFeatures",
        c => c.lockFeatureTable,
        r => r.id,
        r => new(r)
    );

    static readonly ContentTable<int, CountryProto, CountryContentModel> countries = new(
        46,
        "countries",
        c => c.countryTable,
        r => r.id,
        r => new(r)
    );

    static readonly ContentTable<int, ClanAvatarProto, ClanAvatarContentModel> clanAvatars = new(
        47,
        "clanAvatars",
        c => c.clanAvatarTable,
        r => r.id,
        r => new(r)
    );

    public static IReadOnlyCollection<CountryContentModel> AllCountries => countries.All;
    public static IReadOnlyCollection<ClanAvatarContentModel> AllClanAvatars => clanAvatars.All;

    /// <summary>None past the last level.</summary>
    public static LevelContentModel? GetLevel(int index) => levels.Get(index, canBeNull: true);

    /// <summary>How a gain of experience looks: the greatest one that it reaches.</summary>
    /// <exception cref="ContentLookupException">The design data has nothing for so little.</exception>
    public static ExpAnimationContentModel GetExpAnimationOptions(int exp) =>
        expAnimations
            .Ids.Select(id => expAnimations.Get(id))
            .Where(animation => animation.MinExp <= exp)
            .OrderBy(animation => animation.MinExp)
            .LastOrDefault()
        ?? throw new ContentLookupException($"Value {exp} not found in {expAnimations.Name}");

    /// <summary>
    /// Type is parsed from the record's id, so an id that names no LockFeatureType throws as its
    /// model is made. The first match wins, and null means that the data has no lock for the
    /// feature.
    /// </summary>
    public static LockFeatureContentModel? GetLockedFeature(LockFeatureType type) =>
        lockFeatures.All.FirstOrDefault(feature => feature.Type == type);

    public static CountryContentModel? GetCountry(int id) => countries.Get(id, canBeNull: true);

    /// <summary>
    /// Lowers the argument alone, so "DE" finds a country whose CountryCode is "de". A null code
    /// matches no country that has one.
    /// </summary>
    public static CountryContentModel? GetCountry(string? countryCode) =>
        countries.All.FirstOrDefault(country => country.CountryCode == countryCode?.ToLowerInvariant());

    public static ClanAvatarContentModel GetClanAvatar(int id) => clanAvatars.Get(id);

    /// <summary>None for an unknown one, as a message of a server may name it.</summary>
    public static ClanAvatarContentModel? FindClanAvatar(int id) => clanAvatars.Get(id, canBeNull: true);
}
