/*
 * Keeps what a player has won, wears and shows, and describes it for himself and for others. Won
 * holds what counts now and Away what the design does not list at present; Mend sorts between the
 * two and then calls TakeOff, so that nothing lost stays in Worn, Emotes or Badges. Has is the
 * question to ask before wearing or showing, while Owns leaves out what is only lent. New looks
 * come in through Add, be it from a reward, a command or an opened water.
 */
using Tarnhook.Protocol;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Developers;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Vanity;

/// <summary>A look that the player has won.</summary>
public sealed class WonLook
{
    /// <summary>In seconds since 1970.</summary>
    public int At { get; set; }
    public bool IsNew { get; set; } = true;
}

/// <summary>What the player can wear and show, and what of it he does.</summary>
public sealed class Looks : PlayerPart
{
    /// <summary>
    /// Also the limit for the badges that a player sorts and for those of the crowd.
    /// </summary>
    public const int BadgesOnCard = 3;

    public Dictionary<VanityItemType, Dictionary<string, WonLook>> Won { get; set; } = [];

    /// <summary>What belongs to waters that are away for now.</summary>
    public Dictionary<VanityItemType, Dictionary<string, WonLook>> Away { get; set; } = [];
    /// <summary>
    /// Holds only what he chose himself; for a kind without an entry Wears falls back on the
    /// standard look.
    /// </summary>
    public Dictionary<VanityItemType, string> Worn { get; set; } = [];

    /// <summary>In the order that the player wants; those that he has not sorted stand behind.</summary>
    public List<string> Emotes { get; set; } = [];
    public List<string> Badges { get; set; } = [];

    GameModelProto Design => World.Content.Root;

    public override void Begin()
    {
        // Old players know some waters already.
        foreach (var water in Player.Travels.Fisheries.Keys)
            AddView(water);
        // Everything won so far is marked as seen, so that the views just added do not show up as
        // new.
        foreach (var won in Won.Values.SelectMany(kind => kind.Values))
            won.IsNew = false;
    }

    public override void Mend()
    {
        // The keys are copied first, because the loop adds entries to both dictionaries.
        foreach (var kind in Won.Keys.Union(Away.Keys).ToList())
        {
            var known = LookList.Of(Design, kind).ToHashSet();
            // Both sides are poured together and split by whether the design knows the id, so a
            // look returns from Away with its time and its mark. An id must not stand in both, or
            // ToDictionary throws.
            var all = Won.GetValueOrDefault(kind, [])
                .Concat(Away.GetValueOrDefault(kind, []))
                .ToLookup(look => known.Contains(look.Key));
            Won[kind] = all[true].ToDictionary();
            Away[kind] = all[false].ToDictionary();
        }
        // Only now, since Has must see the looks that have just moved to Away as gone.
        TakeOff();
    }

    /// <summary>What the player wears and shows, and has no more.</summary>
    internal void TakeOff()
    {
        foreach (var (kind, id) in Worn.ToList())
            if (!Has(kind, id))
                Worn.Remove(kind);
        Emotes.RemoveAll(id => !Has(VanityItemType.EMOTE, id));
        Badges.RemoveAll(id => !Has(VanityItemType.BADGE, id));
    }

    /// <summary>His own, or lent to him for now.</summary>
    public bool Has(VanityItemType kind, string id) => Owns(kind, id) || Player.Subscriptions.Lends(kind, id);

    bool Owns(VanityItemType kind, string id) =>
        LookList.Free(Design, kind).Contains(id) || Won.GetValueOrDefault(kind)?.ContainsKey(id) == true;

    public string Wears(VanityItemType kind) => Worn.GetValueOrDefault(kind) ?? LookList.Standard(Design, kind);

    public IEnumerable<string> All(VanityItemType kind) => LookList.Of(Design, kind).Where(id => Has(kind, id));

    /// <summary>A second time nothing happens.</summary>
    public void Add(VanityItemType kind, string id)
    {
        // Asks Owns and not Has, so that a look which is merely lent can still be won for good.
        // Ids unknown to the design are dropped, which lets AddView try any water, even one
        // without a view.
        if (Owns(kind, id) || !LookList.Of(Design, kind).Contains(id))
            return;
        if (!Won.TryGetValue(kind, out var looks))
            Won[kind] = looks = [];
        looks[id] = new() { At = (int)World.Now.ToUnixTimeSeconds() };
        // The card has room for three; afterwards the player exchanges them.
        if (kind == VanityItemType.BADGE && Badges.Count < BadgesOnCard)
            Badges.Add(id);
    }

    [Command("Gives some badges that the player does not have yet")]
    public void AddBadges(int count = 1)
    {
        // What is missing is reckoned anew in each round, so no badge comes twice; a null pick
        // adds nothing.
        for (int i = 0; i < count; i++)
            if (World.Dice.Pick(Missing(VanityItemType.BADGE), _ => 1) is { } badge)
                Add(VanityItemType.BADGE, badge);
    }

    List<string> Missing(VanityItemType kind) => [.. LookList.Of(Design, kind).Where(id => !Has(kind, id))];

    [Command("Gives every look of the design")]
    public void AddAll()
    {
        foreach (var kind in Enum.GetValues<VanityItemType>())
        foreach (var id in LookList.Of(Design, kind))
            Add(kind, id);
    }

    public void Wear(VanityItemType kind, string? id)
    {
        // Refuses before anything changes. Wearing a look also counts as having seen it.
        RefusedException.Unless(id != null && Has(kind, id), $"no {kind} \"{id}\"");
        Worn[kind] = id!;
        See(kind, id);
    }

    public void See(VanityItemType kind, string? id)
    {
        // Free and lent looks have no entry in Won, so there is no mark to clear.
        if (id != null && Won.GetValueOrDefault(kind)?.GetValueOrDefault(id) is { } look)
            look.IsNew = false;
    }

    /// <summary>
    /// What he does not have is visible only in its season, and for that the id must be in the
    /// design. Looks that are free or lent have a grant time of 0.
    /// </summary>
    public SingleVanityItemInfo Describe(VanityItemType kind, string id)
    {
        var won = Won.GetValueOrDefault(kind)?.GetValueOrDefault(id);
        bool has = Has(kind, id);
        return new()
        {
            id = id,
            isUnlocked = has,
            isNew = won is { IsNew: true },
            isVisible = has || LookList.IsInSeason(Design, kind, id, World.Now),
            grantTime = won?.At ?? 0,
        };
    }

    public override void Hear(Deed deed)
    {
        if (deed.Kind == DeedKind.WaterOpened)
            AddView(deed.Id);
    }

    /// <summary>Whoever has seen a water can show it.</summary>
    void AddView(string water) => Add(VanityItemType.CARD_BACKGROUND, $"view-{water}");

    public override void Describe(PlayerGeneralInfo info) =>
        (info.avatarId, info.avatarFrameId) = (Wears(VanityItemType.AVATAR), Wears(VanityItemType.AVATAR_FRAME));

    /// <summary>What everybody sees on his card.</summary>
    public VanityItemsPublicInfo DescribeCard()
    {
        var info = new VanityItemsPublicInfo
        {
            avatarId = Wears(VanityItemType.AVATAR),
            avatarFrameId = Wears(VanityItemType.AVATAR_FRAME),
            cardBackgroundId = Wears(VanityItemType.CARD_BACKGROUND),
            cardFrameId = Wears(VanityItemType.CARD_FRAME),
        };
        info.badges.AddRange(Badges.Select((id, place) => new OrderedBadgeInfo { id = id, order = place }));
        info.stats.AddRange(Player.BadgeBook.DescribeStatistics());
        return info;
    }

    public override void Tell(PlayerInfo info)
    {
        // What an earlier part has filled in stays.
        info.generalInfo ??= Player.Profile.Describe();
        info.vanityItemsPublicInfo ??= DescribeCard();
        info.activeEmotes = new();
        var sayings = Design.vanityEmoteTable.Where(each => each.iconAssetBundleEntry == null).Select(each => each.id);
        // The sort is stable, so unsorted emotes follow in design order. Each list counts its own
        // places: with Emotes "b, a" and an unsorted "c" without an icon, the graphical list has b
        // at 0 and a at 1, the textual one c at 0.
        foreach (var (id, list) in All(VanityItemType.EMOTE).OrderBy(Place).Select(id => (id, sayings.Contains(id))))
        {
            var emotes = list ? info.activeEmotes.textualEmotes : info.activeEmotes.graphicalEmotes;
            emotes.Add(new() { id = id, order = emotes.Count });
        }

        int Place(string id) => Emotes.IndexOf(id) is >= 0 and var place ? place : int.MaxValue;
    }
}
