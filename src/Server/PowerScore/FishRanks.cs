using Tarnhook.Protocol;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Fishing;
using Tarnhook.Server.People;
using Tarnhook.Server.State;

namespace Tarnhook.Server.PowerScore;

/// <summary>
/// How high the player's best fish stood among those of his acquaintances. A place once reached stays: nobody grows weaker
/// because others have a good week.
/// </summary>
public sealed class FishRanks : PlayerPart, IPower
{
    /// <summary>The best place of each species.</summary>
    public Dictionary<string, int> Places { get; set; } = [];

    public PowerScoreFactor Factor => PowerScoreFactor.FISH_RANK;

    public double Power =>
        Formula.SettingsOf(World.Content).fishRankSettings is { enabled: true } settings
            ? settings.pointWeight * Places.Sum(each => Worth(settings, each.Key, each.Value))
            : 0;

    /// <summary>What a place among those who have caught this fish brings.</summary>
    public double WorthOf(string fish, int place) =>
        Formula.SettingsOf(World.Content).fishRankSettings is { enabled: true } settings
            ? settings.pointWeight * Worth(settings, fish, place)
            : 0;

    double Worth(PowerScoreFishRankSettingsProto settings, string id, int place) =>
        World.Content.Fish.Find(id) is { } fish && World.Content.FisheryOf(fish).countFishRankToPowerScore
            ? (settings.rankWeights.Find(each => place <= each.maxRank)?.weight ?? 0)
                * (settings.rarityWeights.Find(each => each.rarity.ToString() == fish.rank)?.weight ?? 1)
            : 0;

    public override void Hear(Deed deed)
    {
        if (deed.Kind != DeedKind.FishCaught)
            return;
        bool hasRisen = false;
        foreach (var (id, best) in Player.Catches.Fish)
            if (!Places.TryGetValue(id, out int known) || id == deed.Id && known > 1 && best.Points == deed.Points)
                if (World.Content.Fish.Find(id) is { } fish)
                {
                    var others = BestOfOthers(fish);
                    int place = 1 + others.Count(points => points > best.Points);
                    Places[id] = Math.Min(Places.GetValueOrDefault(id, int.MaxValue), place);
                    hasRisen = true;
                    if ((known == 0 || place < known) && id == deed.Id && others.Count > 0)
                        Player.ClanWall.Praise(
                            ClanMembersAchievements.Type.FISH_IN_TOP,
                            id,
                            place,
                            best.Points,
                            last: 1
                        );
                }
        // Nobody else asks for it, so not all have to hear of it with each record.
        if (hasRisen)
            Player.BadgeBook.Hear(new(DeedKind.FishRanked, deed.Id));
    }

    /// <summary>Of those who have caught one.</summary>
    List<int> BestOfOthers(FishProto fish) =>
        [
            .. RankingHandler
                .Near(Player)
                .Select(World.Crowd.Find)
                .OfType<Angler>()
                .Select(other => OthersBest.Of(World, other, fish)?.points)
                .OfType<int>(),
        ];
}
