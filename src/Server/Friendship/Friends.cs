using System.Text.Json.Serialization;
using Tarnhook.Protocol;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Developers;
using Tarnhook.Server.Friendship;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Friendship
{
    /// <summary>Players who have found each other by an invitation.</summary>
    public sealed class Friends : PlayerPart
    {
        /// <summary>Since when, in seconds since 1970, by their numbers.</summary>
        public Dictionary<int, long> Since { get; set; } = [];

        /// <summary>Who would like to be one, since when.</summary>
        public Dictionary<int, long> Asking { get; set; } = [];

        /// <summary>Whom the player has asked, and when he will say yes: the crowd likes company.</summary>
        public Dictionary<int, long> Asked { get; set; } = [];

        const int TimeToThink = 60;

        [JsonIgnore]
        public override DateTimeOffset? Due =>
            Asked.Count > 0 ? DateTimeOffset.FromUnixTimeSeconds(Asked.Values.Min()) : null;

        public override void Beat()
        {
            foreach (
                int number in Asked
                    .Where(each => each.Value <= World.Now.ToUnixTimeSeconds())
                    .Select(each => each.Key)
                    .ToList()
            )
            {
                Asked.Remove(number);
                Add(number);
                TellAll();
            }
        }

        /// <summary>Now and then somebody of the player's stage has heard of him.</summary>
        public override void Hear(Deed deed)
        {
            if (deed.Kind == DeedKind.LevelReached && deed.Level % 6 == 0)
                foreach (int number in World.Crowd.Near(deed.Level, 1, $"friends/{deed.Level}"))
                    BeAsked(number);
        }

        /// <summary>Nobody has ever asked, on either side.</summary>
        internal bool IsAlone => Since.Count + Asking.Count + Asked.Count == 0;

        [Command("Somebody asks to be a friend, by his number")]
        public void BeAsked(int number)
        {
            if (
                number != Player.Profile.Number
                && !Since.ContainsKey(number)
                && Find(number) is not null
                && Asking.TryAdd(number, World.Now.ToUnixTimeSeconds())
            )
                Player.FriendPost.Tell();
        }

        /// <summary>The client learns who is a friend before it reads what he writes.</summary>
        internal void TellAll()
        {
            Player.Send(Rank());
            Player.FriendPost.Tell();
        }

        /// <summary>Who has asked himself already says yes by it.</summary>
        public void Ask(int number)
        {
            RefusedException.Unless(number != Player.Profile.Number && !Since.ContainsKey(number), "a friend already");
            if (Asking.ContainsKey(number))
                Accept(number);
            else if (World.PlayerWith(number) is { } other)
            {
                other.Friends.BeAsked(Player.Profile.Number);
                World.Keep(other);
            }
            else
            {
                RefusedException.Unless(World.Crowd.Find(number) is not null, "nobody has this number");
                Asked.TryAdd(number, World.Now.ToUnixTimeSeconds() + TimeToThink);
            }
        }

        public void Accept(int number)
        {
            Add(number);
            if (World.PlayerWith(number) is not { } other)
                return;
            other.Friends.Add(Player.Profile.Number);
            World.Keep(other);
        }

        public override void Mend()
        {
            foreach (var known in new[] { Since, Asking, Asked })
            foreach (int gone in known.Keys.Where(number => Find(number) is null).ToList())
                known.Remove(gone);
        }

        [Command("Makes a friend of somebody, by his number")]
        public void Add(int number)
        {
            Asking.Remove(number);
            if (
                number != Player.Profile.Number
                && Find(number) is not null
                && Since.TryAdd(number, World.Now.ToUnixTimeSeconds())
            )
                Player.FriendPost.Welcome(number);
        }

        /// <summary>None for who has left.</summary>
        internal (PlayerGeneralInfo Who, int Trophies)? Find(int number) =>
            World.PlayerWith(number) is { } player ? (player.Profile.Describe(), player.DuelBook.Trophies)
            : World.Crowd.Find(number) is { } angler ? (angler.Describe(), angler.Trophies)
            : null;

        public GetDuelFriendsRankingReply Rank()
        {
            int own = Player.DuelBook.Trophies;
            List<(PlayerGeneralInfo Who, int Trophies)> all =
            [
                .. Since.Keys.Select(Find).OfType<(PlayerGeneralInfo, int)>().OrderByDescending(each => each.Item2),
            ];
            var reply = new GetDuelFriendsRankingReply
            {
                myPlace = 1 + all.Count(each => each.Trophies > own),
                points = own,
            };
            foreach (var (who, trophies) in all)
                reply.friends.Add(
                    new()
                    {
                        place = 1 + all.Count(each => each.Trophies > trophies) + (own > trophies ? 1 : 0),
                        playerInfo = who,
                        points = trophies,
                    }
                );
            return reply;
        }
    }

    sealed class FriendHandler : Handler
    {
        public GetDuelFriendsRankingReply Rank(Player player, GetDuelFriendsRankingRequest request) =>
            player.Friends.Rank();

        public GetFriendsMessagesReply Read(Player player, GetFriendsMessagesRequest request) =>
            player.FriendPost.Describe();

        /// <summary>
        /// Who is asked says yes, or has been invited by a link; whoever is no receiver asks. Somebody of the crowd has
        /// laid his link out for everybody.
        /// </summary>
        public MakeFriendsReply Meet(Player player, MakeFriendsRequest request)
        {
            var own = $"{player.Profile.Number}";
            var friends = player.Friends;
            if (request.SenderPlatformId == own && int.TryParse(request.ReceiverPlatformId, out int receiver))
                friends.Ask(receiver);
            else if (
                request.ReceiverPlatformId == own
                && int.TryParse(request.SenderPlatformId, out int sender)
                && sender != player.Profile.Number
                && friends.Find(sender) is not null
            )
            {
                friends.Accept(sender);
                if (long.TryParse(request.SenderClanId, out long clan))
                    player.Part<Clans.Invitations>().Come(sender, clan);
            }
            else
                throw new RefusedException("nobody has invited this player");
            return new();
        }
    }
}

namespace Tarnhook.Server.State
{
    public partial class Player
    {
        public Friends Friends => Part<Friends>();
        public FriendPost FriendPost => Part<FriendPost>();
    }
}
