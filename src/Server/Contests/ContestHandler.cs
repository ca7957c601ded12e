using System.Globalization;
using Tarnhook.Protocol;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Contests
{
    /// <summary>Championships and challenges: who takes part, who leads, and what has been won.</summary>
    public sealed class ContestHandler : Handler
    {
        public ChampionshipRankingReply Championships(Player player, ChampionshipRankingRequest request) =>
            player.Part<Championship>().Describe();

        public ChallengeRankingReply Rank(Player player, ChallengeRankingRequest request) =>
            new() { ranking = player.Challenge(request.challengeId).Ranking(request.challengeId) };

        public ChallengeRewardClaimReply Claim(Player player, ChallengeRewardClaimRequest request)
        {
            player.Part<ChallengePrizes>().Claim(request.challengeId);
            return new();
        }

        /// <summary>How things stand comes as a message of its own.</summary>
        public ChallengeRefreshReply Refresh(Player player, ChallengeRefreshRequest request)
        {
            player.Part<Challenge>().Greet();
            return new();
        }

        [ForDevelopers]
        public GetChallengesOnDayReply On(Player player, GetChallengesOnDayRequest request)
        {
            RefusedException.Unless(
                DateTime.TryParse(request.day, CultureInfo.InvariantCulture, out var day),
                $"\"{request.day}\" is no day, such as {World.Now:yyyy-MM-dd}"
            );
            var noon = new DateTimeOffset(day.Date.AddHours(12), World.Now.Offset);
            var reply = new GetChallengesOnDayReply();
            reply.challenges.AddRange(player.Challenges.SelectMany(each => each.DescribeOn(noon)));
            return reply;
        }

        public void See(Player player, ChallengeWindowEnterRequest request) =>
            player.Challenge(request.challengeId).See(request.challengeId);
    }
}

namespace Tarnhook.Server.State
{
    using Tarnhook.Server.Contests;

    public partial class Player
    {
        public IEnumerable<Challenge> Challenges => [Part<Challenge>(), Part<VipChallenge>(), Part<ClanChallenge>()];

        /// <summary>The one with this id that is on, or has a prize that waits.</summary>
        public Challenge Challenge(string? id) =>
            Challenges.FirstOrDefault(each => each.Has(id))
            ?? throw new RefusedException($"no challenge \"{id}\" is on");
    }
}
