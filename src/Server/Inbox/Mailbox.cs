using Tarnhook.Protocol;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Developers;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Inbox;

/// <summary>The player's letters. Each comes once, when he has reached its level.</summary>
public sealed class Mailbox : PlayerPart
{
    /// <summary>When a letter came, in seconds since 1970.</summary>
    public Dictionary<string, int> Posted { get; set; } = [];

    /// <summary>Letters that he has seen.</summary>
    public HashSet<string> Read { get; set; } = [];

    /// <summary>Letters whose gift he has taken. They are gone.</summary>
    public HashSet<string> Emptied { get; set; } = [];

    /// <summary>Those of makers are there as long as the server runs.</summary>
    readonly List<InboxMessageProto> written = [];

    List<InboxMessageProto> Letters => [.. World.Content.Root.inboxMessageTable, .. written];

    /// <summary>What lies in the box, the newest on top.</summary>
    IEnumerable<InboxMessageProto> Waiting =>
        Letters.Where(IsThere).OrderByDescending(letter => Posted[letter.id]).ThenByDescending(Letters.IndexOf);

    bool IsThere(InboxMessageProto letter) =>
        Posted.TryGetValue(letter.id, out int came)
        && !Emptied.Contains(letter.id)
        && (!letter.ttlSpecified || World.Now.ToUnixTimeSeconds() < came + letter.ttl);

    /// <summary>For everybody, or for the player's level; none in one that is only to read.</summary>
    internal string? GiftIn(InboxMessageProto letter) =>
        letter.packIdSpecified
            ? letter.packId
            : letter
                .rewardsPerLevel.Find(each =>
                    each.levelRange is { } levels
                    && Player.Profile.Level >= levels.min
                    && Player.Profile.Level <= levels.max
                )
                ?.packId;

    public override void Begin() => Deliver();

    public override void Mend() => Deliver();

    public override void Hear(Deed deed)
    {
        if (deed.Kind is DeedKind.LevelReached or DeedKind.FishCaught)
            Deliver();
    }

    /// <summary>Nobody writes to people who have not caught a fish yet: they have enough to learn.</summary>
    void Deliver()
    {
        if (Player.Profile.CaughtFish == 0)
            return;
        int level = Player.Profile.Level;
        foreach (var letter in Letters)
            if (letter.playerLevelRange is { } levels && level >= levels.min && level <= levels.max)
                Posted.TryAdd(letter.id, (int)World.Now.ToUnixTimeSeconds());
    }

    [Command("Writes the player a letter, with a pack in it if one is named")]
    public void Write(string title, string text, string pack = "")
    {
        RefusedException.Unless(pack is "" || World.Content.Packs.Has(pack), $"no pack \"{pack}\"");
        // On the same paper as the others.
        var letter = ProtoMessage.Parse<InboxMessageProto>(World.Content.Root.inboxMessageTable[0].ToBytes());
        (letter.id, letter.title, letter.text) = ($"written/{World.Now.Ticks}", title, text);
        (letter.packId, letter.packIdSpecified, letter.ttlSpecified) = (pack, pack is not "", false);
        letter.rewardsPerLevel.Clear();
        written.Add(letter);
        Posted[letter.id] = letter.postTime = (int)World.Now.ToUnixTimeSeconds();
    }

    public InboxOpenedReply Open()
    {
        var reply = new InboxOpenedReply();
        foreach (var letter in Waiting)
        {
            Read.Add(letter.id);
            if (written.Contains(letter))
            {
                reply.additionalMessages.Add(letter.ToBytes());
                continue;
            }
            reply.messagesToShow.Add(letter.id);
            reply.inboxOpenedTimes.Add(new() { inboxId = letter.id, openedTime = Posted[letter.id] });
        }
        return reply;
    }

    /// <summary>A gift that nobody has looked for since yesterday comes to the player once; none when there is no such.</summary>
    public InboxMessageProto? Remind()
    {
        const int Patience = 12 * 3600;
        long now = World.Now.ToUnixTimeSeconds();
        var letter = Waiting.FirstOrDefault(each =>
            GiftIn(each) is not null && !Read.Contains(each.id) && now >= Posted[each.id] + Patience
        );
        if (letter is not null)
            Read.Add(letter.id);
        return letter;
    }

    public ClaimableReward Claim(string? id)
    {
        var letter = Letters.Find(each => each.id == id);
        RefusedException.Unless(letter is not null && IsThere(letter), $"no letter \"{id}\"");
        var gift = Player.RewardBook.Make(GiftIn(letter!), "Inbox");
        RefusedException.Unless(gift is not null, "nothing is in it");
        Emptied.Add(letter!.id);
        return gift!;
    }

    /// <summary>Only gifts count: who has nothing to take misses nothing.</summary>
    public override void Tell(MyProfileReply profile) =>
        profile.unreadInboxMessagesCount = (uint)Waiting.Count(letter => GiftIn(letter) is not null);
}

/// <summary>Opens the mailbox.</summary>
public sealed class MailHandler : Handler
{
    public InboxOpenedReply Open(Player player, InboxOpenedRequest request) => player.Part<Mailbox>().Open();

    public GetMainscreenMessageReply Remind(Player player, GetMainscreenMessageRequest request) =>
        player.Part<Mailbox>().Remind() is { } letter
            ? new()
            {
                message = new MainscreenMessageProto
                {
                    id = letter.id,
                    title = letter.title,
                    description = letter.text,
                    packId = player.Part<Mailbox>().GiftIn(letter),
                    banner = letter.tutor,
                }.ToBytes(),
            }
            : new();

    public ClaimInboxRewardReply Claim(Player player, ClaimInboxRewardRequest request) =>
        new() { reward = player.Part<Mailbox>().Claim(request.messageId) };
}
