using Tarnhook.Protocol;
using Tarnhook.Server.Account;
using Tarnhook.Server.Developers;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Account
{
    /// <summary>Players who have found each other by an invitation.</summary>
    public sealed class Friends : PlayerPart
    {
        /// <summary>Since when, in seconds since 1970, by their numbers.</summary>
        public Dictionary<int, long> Since { get; set; } = [];

        public override void Mend()
        {
            foreach (int gone in Since.Keys.Where(number => Find(number) is null).ToList())
                Since.Remove(gone);
        }

        [Command("Makes a friend of somebody, by his number")]
        public void Add(int number)
        {
            if (number != Player.Profile.Number && Find(number) is not null)
                Since.TryAdd(number, World.Now.ToUnixTimeSeconds());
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

        public IEnumerable<FriendMessageInfo> Messages() =>
            from friend in Since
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

        /// <summary>Who has been invited says by whom; for others he cannot speak.</summary>
        public MakeFriendsReply Meet(Player player, MakeFriendsRequest request)
        {
            if (
                request.ReceiverPlatformId != $"{player.Profile.Number}"
                || !int.TryParse(request.SenderPlatformId, out int sender)
                || World.PlayerWith(sender) is not { } host
                || host == player
            )
                throw new RefusedException("nobody has invited this player");
            player.Part<Friends>().Add(host.Profile.Number);
            host.Part<Friends>().Add(player.Profile.Number);
            World.Keep(host);
            return new();
        }
    }
}
