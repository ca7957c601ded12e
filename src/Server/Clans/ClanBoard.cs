/*
 * Keeps and shows the board of a clan, and sends offers to players who have none. In a clan of the
 * player's own (Membership.Own) the board consists of Notes, which Pin and Unpin change; in
 * another clan Describe makes two messages up from the leader's lines and stores nothing.
 * ClanOffers works apart from that: Due names the time, Beat sends the offer and sets Next, from
 * which the following Due is reckoned.
 */
using Tarnhook.Protocol;
using Tarnhook.Rules.Clans;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.People;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Clans
{
    /// <summary>Something that is pinned to the board.</summary>
    public sealed class Note
    {
        public int Id { get; set; }
        public DateTimeOffset At { get; set; }
        public string Text { get; set; } = "";
    }

    /// <summary>What those who lead a clan want everybody to know. In the player's own clan that is his own word.</summary>
    public sealed class ClanBoard : PlayerPart
    {
        const int MostLetters = 200;

        /// <summary>
        /// Oldest first, since Pin appends; Describe hands them out in this order.
        /// </summary>
        public List<Note> Notes { get; set; } = [];
        /// <summary>
        /// The id given last. Neither Unpin nor Clear sets it back, so a number that a client still
        /// remembers cannot hit a later note.
        /// </summary>
        public int LastId { get; set; }

        /// <summary>
        /// Checked only when a note is added: if the design lowers it, notes that hang already
        /// stay.
        /// </summary>
        int Most => World.Content.Root.clanSettings!.clanBoardMessageLimit;

        internal void Clear() => Notes.Clear();

        /// <summary>
        /// Without a clan, or in one whose mates include no leader, the reply is empty but not
        /// null.
        /// </summary>
        public ClanBoardReply Describe()
        {
            var reply = new ClanBoardReply();
            if (Player.Membership.Current is not { } clan)
                return reply;
            if (Player.Membership.Own != null)
                reply.messages.AddRange(
                    Notes.Select(note =>
                        Describe(note.Id, note.Text, Player.Profile.Describe(), IsChampion(0), World.Now - note.At)
                    )
                );
            else if (Player.Membership.MatesIn(clan).FirstOrDefault(mate => mate.Role == ClanRole.LEADER) is { } leader)
            {
                // Each leader has his own way to say it, for as long as he leads.
                int count = ClanLines.All[ClanLines.Board].Length,
                    first = leader.Who.Dice("board").Below(count);
                // The second line lies a little over half the list further on, so the two differ
                // once there are three to choose from: with 10 lines and first = 7 they are 7 and
                // (7 + 6) % 10 = 3. Their ages are 6 and 3 days, so the older comes first here
                // too.
                for (int i = 0; i < 2; i++)
                    reply.messages.Add(
                        Describe(
                            i + 1,
                            "@" + ClanLines.Key(ClanLines.Board, (first + i * (1 + count / 2)) % count),
                            leader.Who.Describe(),
                            IsChampion(leader.Who.Number),
                            TimeSpan.FromDays(3 * (2 - i))
                        )
                    );
            }
            return reply;
        }

        /// <summary>
        /// Describe passes 0 for the player himself, and the leader's own number for a mate.
        /// </summary>
        bool IsChampion(int number) => Player.ClanLeague.IsChampion(number, World.Days.Day(World.Now));

        /// <summary>
        /// The role is fixed because both callers describe the one who leads. An age below zero,
        /// from a clock set back after the note was pinned, becomes 0.
        /// </summary>
        static ClanBoardMsg Describe(int id, string text, PlayerGeneralInfo author, bool isChampion, TimeSpan age) =>
            new()
            {
                id = id,
                secondsSinceCreation = (int)Math.Max(0, age.TotalSeconds),
                author = author,
                message = text,
                authorRole = ClanRole.LEADER,
                isChampion = isChampion,
            };

        public ClanBoardAddMessageReply Pin(string? said)
        {
            string text = Words.Of(said);
            // The first case that fits decides: 300 letters on a full board give LIMIT_EXCEEDED,
            // not TOO_LONG. Length is taken after Words.Of; exactly 200 passes, and TOO_LONG also
            // answers a text of which nothing is left.
            var result =
                Player.Membership.Own == null ? ClanBoardAddMessageReply.AddMessageResult.NOT_AUTHORIZED
                : Notes.Count >= Most ? ClanBoardAddMessageReply.AddMessageResult.LIMIT_EXCEEDED
                : text.Length is 0 or > MostLetters ? ClanBoardAddMessageReply.AddMessageResult.TOO_LONG
                : !Account.Manners.IsAcceptable(text) ? ClanBoardAddMessageReply.AddMessageResult.CENSORED
                : ClanBoardAddMessageReply.AddMessageResult.SUCCESS;
            if (result != ClanBoardAddMessageReply.AddMessageResult.SUCCESS)
                return new() { success = false, result = result };
            // Reached only on success, so a refused text uses up no id.
            Notes.Add(
                new()
                {
                    Id = ++LastId,
                    At = World.Now,
                    Text = text,
                }
            );
            return new()
            {
                success = true,
                result = result,
                id = LastId,
            };
        }

        public ClanBoardDeleteMessageReply Unpin(int id)
        {
            // The note is removed while the result is being found. The question of Own must stay
            // first, or the notes would be touched before NOT_AUTHORIZED is answered.
            var result =
                Player.Membership.Own == null ? ClanBoardDeleteMessageReply.DeleteMessageResult.NOT_AUTHORIZED
                : Notes.RemoveAll(note => note.Id == id) == 0 ? ClanBoardDeleteMessageReply.DeleteMessageResult.WRONG_ID
                : ClanBoardDeleteMessageReply.DeleteMessageResult.SUCCESS;
            return new()
            {
                success = result == ClanBoardDeleteMessageReply.DeleteMessageResult.SUCCESS,
                result = result,
            };
        }
    }

    /// <summary>Whoever has no clan is asked by some that have room, now and then.</summary>
    public sealed class ClanOffers : PlayerPart
    {
        static readonly TimeSpan first = TimeSpan.FromHours(20),
            every = TimeSpan.FromDays(3);
        const int Offered = 3;

        /// <summary>None until he could have had a clan for the first time.</summary>
        public DateTimeOffset? Next { get; set; }

        public override DateTimeOffset? Due =>
            Player.Membership.Clan == 0
            && Player.Has(LockedFeatureType.CLAN)
            && World.Content.Root.clanAutoInviteSettings != null
                ? Planned(Next ?? World.Now, every)
                : null;

        /// <summary>
        /// The first beat sends nothing and only sets Next. If it comes on Monday at 12:00, the
        /// first offer is planned for Tuesday at 08:00, and the one after that for Friday at 08:00.
        /// </summary>
        public override void Beat()
        {
            if (Next != null)
            {
                // Only clans with a free place, open to all and within the player's strength are
                // drawn; a random key shuffles them before three are taken.
                var offer = new ClanAutoInviteNotification();
                offer.clans.AddRange(
                    Clan.All.Where(clan =>
                            clan.Limit > Clan.Size && !clan.IsByInvitation && clan.Needs <= Player.Strength.Score
                        )
                        .OrderBy(_ => World.Dice.Fraction())
                        .Take(Offered)
                        .Select(Player.Membership.Outline)
                );
                Player.Send(offer);
            }
            // Counted from now and not from the old Next, so a beat that comes late does not bring
            // several offers in a row.
            Next = World.Now + (Next == null ? first : every);
        }
    }
}

namespace Tarnhook.Server.State
{
    public partial class Player
    {
        public Clans.ClanBoard ClanBoard => Part<Clans.ClanBoard>();
    }
}
