using System.Text.Json.Serialization;
using Tarnhook.Protocol;
using Tarnhook.Rules.Time;
using Tarnhook.Server.Account;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Gifts
{
    /// <summary>
    /// A gift for each day of play. The next one opens on the morning after the last was taken, so whoever stays away
    /// finds it when he is back.
    /// </summary>
    public sealed class GiftCalendar : PlayerPart
    {
        /// <summary>A clock that was further ahead than this was wrong, and must not keep the gifts closed.</summary>
        const int FarAhead = 35;

        /// <summary>How many gifts of this week have been taken.</summary>
        public int Taken { get; set; }

        /// <summary>The next one waits to be taken.</summary>
        public bool IsOpen { get; set; }

        /// <summary>The latest day on which a gift was opened or taken: a clock that is set back brings none again.</summary>
        public int LastDay { get; set; } = -1;

        RetentionCalendarProto Week => World.Content.Root.retentionCalendarsTable[0];

        int Today => World.Days.Day(World.Now);

        /// <summary>The first gift comes on the day after the calendar has opened.</summary>
        [JsonIgnore]
        public override DateTimeOffset? Due =>
            IsOpen || !Player.Has(LockedFeatureType.RETENTION_CALENDAR)
                ? null
                : World.Days.StartOf(
                    1
                        + Math.Max(
                            Known(LastDay),
                            Known(
                                Player.Profile.DayOf(FeatureLocks.LevelOf(World, LockedFeatureType.RETENTION_CALENDAR))
                            )
                        )
                );

        int Known(int day) => day > Today + FarAhead ? -1 : Math.Max(day, -1);

        public override void Mend() => Taken = Math.Min(Taken, Week.rewards.Count);

        public override void Beat()
        {
            (IsOpen, LastDay) = (true, Today);
            if (Taken == Week.rewards.Count)
                Taken = 0;
        }

        public ClaimableReward Claim(string? calendar, string? id)
        {
            RefusedException.Unless(
                IsOpen && calendar == Week.id && id == Week.rewards[Taken].id,
                $"\"{id}\" cannot be taken now"
            );
            var gift = Week.rewards[Taken++].packElement!;
            (IsOpen, LastDay) = (false, Math.Max(Known(LastDay), Today));
            Greet();
            return Player.RewardBook.Make([gift], "RetentionCalendar");
        }

        public RetentionCalendar Describe()
        {
            var told = new RetentionCalendar { id = Week.id! };
            foreach (var (index, gift) in Week.rewards.Index())
            {
                var reward = new RetentionCalendarReward
                {
                    id = gift.id!,
                    claimed = index < Taken,
                    unlocked = index < Taken || (IsOpen && index == Taken),
                };
                if (index == Taken && Due is { } next)
                    reward.timeToUnlock = Run.Seconds(next - World.Now);
                told.rewards.Add(reward);
            }
            return told;
        }

        public override void Greet() => Player.Send(new RetentionCalendarsNotification { calendars = { Describe() } });
    }

    /// <summary>Shows the gifts and hands them over.</summary>
    public sealed class GiftHandler : Handler
    {
        public RetentionCalendarsReply Show(Player player, RetentionCalendarsRequest request) =>
            new() { calendars = { player.GiftCalendar.Describe() } };

        public RetentionCalendarClaimReply Claim(Player player, RetentionCalendarClaimRequest request) =>
            new()
            {
                calendarId = request.calendarId,
                rewardId = request.rewardId,
                reward = player.GiftCalendar.Claim(request.calendarId, request.rewardId),
            };
    }
}

namespace Tarnhook.Server.State
{
    public partial class Player
    {
        public Gifts.GiftCalendar GiftCalendar => Part<Gifts.GiftCalendar>();
    }
}
