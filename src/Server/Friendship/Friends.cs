using System.Text.Json.Serialization;
using Tarnhook.Protocol;
using Tarnhook.Server.Account;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Developers;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Account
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
                Player.Send(Rank());
            }
        }

        /// <summary>Now and then somebody of the player's stage has heard of him.</summary>
        public override void Hear(Deed deed)
        {
            if (deed.Kind == DeedKind.LevelReached && deed.Level % 3 == 0)
                foreach (int number in World.Crowd.Near(deed.Level, 1, $"friends/{deed.Level}"))
                    BeAsked(number);
        }

        [Command("Somebody asks to be a friend, by his number")]
        public void BeAsked(int number)
        {
            if (number != Player.Profile.Number && !Since.ContainsKey(number) && Find(number) is not null)
                Asking.TryAdd(number, World.Now.ToUnixTimeSeconds());
        }

        /// <summary>Who has asked himself already says yes by it.</summary>
        public void Ask(int number)
        {
            RefusedException.Unless(number != Player.Profile.Number && !Since.ContainsKey(number), "a friend already");
            if (Asking.ContainsKey(number))
                Accept(number);
            else if (World.PlayerWith(number) is { } other)
            {
                other.Part<Friends>().BeAsked(Player.Profile.Number);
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
            other.Part<Friends>().Add(Player.Profile.Number);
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
            if (number != Player.Profile.Number && Find(number) is not null)
                Since.TryAdd(number, World.Now.ToUnixTimeSeconds());
            Asking.Remove(number);
        }

        /// <summary>None for who has left.</summary>
        (PlayerGeneralInfo Who, int Trophies)? Find(int number) =>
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

        /// <summary>Who is no friend yet asks to be one.</summary>
        public IEnumerable<FriendMessageInfo> Messages() =>
            from friend in Asking.Concat(Since)
            let who = Find(friend.Key)
            where who is not null
            select new FriendMessageInfo
            {
                friendInfo = who.Value.Who,
                secondsSinceCreation = (int)(World.Now.ToUnixTimeSeconds() - friend.Value),
            };
    }

    sealed class FriendHandler : Handler
    {
        public GetDuelFriendsRankingReply Rank(Player player, GetDuelFriendsRankingRequest request) =>
            player.Part<Friends>().Rank();

        public GetFriendsMessagesReply Read(Player player, GetFriendsMessagesRequest request)
        {
            var reply = new GetFriendsMessagesReply();
            reply.messages.AddRange(player.Part<Friends>().Messages());
            return reply;
        }

        /// <summary>Who is asked says yes, or has been invited; whoever is no receiver asks.</summary>
        public MakeFriendsReply Meet(Player player, MakeFriendsRequest request)
        {
            var own = $"{player.Profile.Number}";
            var friends = player.Part<Friends>();
            if (request.SenderPlatformId == own && int.TryParse(request.ReceiverPlatformId, out int receiver))
                friends.Ask(receiver);
            else if (
                request.ReceiverPlatformId == own
                && int.TryParse(request.SenderPlatformId, out int sender)
                && (friends.Asking.ContainsKey(sender) || World.PlayerWith(sender) is { } host && host != player)
            )
                friends.Accept(sender);
            else
                throw new RefusedException("nobody has invited this player");
            return new();
        }
    }
}
