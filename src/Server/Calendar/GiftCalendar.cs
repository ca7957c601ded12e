using System.Text.Json.Serialization;
using Tarnhook.Protocol;
using Tarnhook.Rules.Time;
using Tarnhook.Server.Account;
using Tarnhook.Server.Developers;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Gifts
{
    /// <summary>How far a player has come with the gifts of one calendar.</summary>
    public sealed class GiftRow
    {
        /// <summary>How many gifts of this round have been taken.</summary>
        public int Taken { get; set; }

        /// <summary>The next one waits to be taken.</summary>
        public bool IsOpen { get; set; }

        /// <summary>The latest day on which a gift was opened or taken: a clock that is set back brings none again.</summary>
        public int LastDay { get; set; } = -1;

        /// <summary>All its gifts have been taken once.</summary>
        public bool IsKnown { get; set; }
    }

    /// <summary>
    /// A gift for each day of play. The next one opens on the morning after the last was taken, so whoever stays away
    /// finds it when he is back. When a calendar has been emptied the next one takes its place; the last begins anew.
    /// </summary>
    public sealed class GiftCalendar : PlayerPart
    {
        /// <summary>A clock that was further ahead than this was wrong, and must not keep the gifts closed.</summary>
        const int FarAhead = 35;

        public Dictionary<string, GiftRow> Rows { get; set; } = [];

        /// <summary>The week, from when it was the only calendar. Read once, and then among the others.</summary>
        public int Taken { get; set; }

        /// <inheritdoc cref="Taken"/>
        public bool IsOpen { get; set; }

        /// <inheritdoc cref="Taken"/>
        public int LastDay { get; set; } = -1;

        List<RetentionCalendarProto> All => World.Content.Root.retentionCalendarsTable;

        /// <summary>Each comes after the one before; what the design has off is passed over.</summary>
        List<RetentionCalendarProto> On => All.FindAll(each => each.enabled);

        /// <summary>The only one that opens gifts.</summary>
        RetentionCalendarProto Present => Begun(On).Last();

        IEnumerable<RetentionCalendarProto> Begun(List<RetentionCalendarProto> on) =>
            on.Where((_, place) => place == 0 || Rows.GetValueOrDefault(on[place - 1].id!) is { IsKnown: true });

        int Today => World.Days.Day(World.Now);

        [JsonIgnore]
        public override DateTimeOffset? Due =>
            IsOn && Player.Has(LockedFeatureType.RETENTION_CALENDAR) ? Next(RowOf(Present)) : null;

        bool IsOn =>
            World.Content.Root.retentionCalendarSettings is not { enabled: false } && All.Exists(each => each.enabled);

        /// <summary>The first gift comes on the day after the calendar has opened; none while one waits.</summary>
        DateTimeOffset? Next(GiftRow row) =>
            row.IsOpen
                ? null
                : World.Days.StartOf(
                    1
                        + Math.Max(
                            Known(row.LastDay),
                            Known(
                                Player.Profile.DayOf(FeatureLocks.LevelOf(World, LockedFeatureType.RETENTION_CALENDAR))
                            )
                        )
                );

        int Known(int day) => day > Today + FarAhead ? -1 : Math.Max(day, -1);

        GiftRow RowOf(RetentionCalendarProto calendar) => Rows.GetValueOrDefault(calendar.id!) ?? new();

        public override void Mend()
        {
            if (LastDay >= 0 && Rows.Count == 0)
                Rows[All[0].id!] = new()
                {
                    Taken = Taken,
                    IsOpen = IsOpen,
                    LastDay = LastDay,
                };
            (Taken, IsOpen, LastDay) = (0, false, -1);
            foreach (var calendar in All)
                if (Rows.TryGetValue(calendar.id!, out var row))
                    row.Taken = Math.Min(row.Taken, calendar.rewards.Count);
        }

        public override void Beat()
        {
            var calendar = Present;
            var row = Rows[calendar.id!] = RowOf(calendar);
            if (Next(row) is not { } morning || morning > World.Now)
                return;
            (row.IsOpen, row.LastDay) = (true, Today);
            if (row.Taken == calendar.rewards.Count)
                row.Taken = 0;
        }

        public ClaimableReward Claim(string? calendar, string? id)
        {
            var asked = All.Find(each => each.id == calendar);
            RefusedException.Unless(
                asked != null && RowOf(asked) is { IsOpen: true } open && id == asked.rewards[open.Taken].id,
                $"\"{id}\" cannot be taken now"
            );
            var row = Rows[asked!.id!];
            var gift = asked.rewards[row.Taken++].packElement!;
            (row.IsOpen, row.LastDay) = (false, Math.Max(Known(row.LastDay), Today));
            if (row.Taken == asked.rewards.Count && !row.IsKnown)
                BeginNext(asked, row);
            Greet();
            return Player.RewardBook.Make([gift], "RetentionCalendar");
        }

        /// <summary>Its first gift comes with the next morning.</summary>
        void BeginNext(RetentionCalendarProto emptied, GiftRow row)
        {
            row.IsKnown = true;
            if (On.ElementAtOrDefault(On.IndexOf(emptied) + 1) is { } next)
                Rows.TryAdd(next.id!, new() { LastDay = Today });
        }

        [Command("Ends the first calendar once, so that the next begins")]
        public void BeginNext() => Rows[All[0].id!] = new() { Taken = All[0].rewards.Count, IsKnown = true };

        /// <summary>A gift that waits can be taken also when its calendar is off since.</summary>
        public IEnumerable<RetentionCalendar> Describe() =>
            IsOn ? All.Where(each => Begun(On).Contains(each) || RowOf(each).IsOpen).Select(Describe) : [];

        RetentionCalendar Describe(RetentionCalendarProto calendar)
        {
            var row = RowOf(calendar);
            bool isOver = calendar != Present;
            var told = new RetentionCalendar { id = calendar.id! };
            foreach (var (index, gift) in calendar.rewards.Index())
            {
                // What has opened before the next calendar came is still the player's.
                bool isOpen = row.IsOpen && index == row.Taken,
                    isTaken = index < row.Taken || (isOver && !isOpen);
                var reward = new RetentionCalendarReward
                {
                    id = gift.id!,
                    claimed = isTaken,
                    unlocked = isTaken || isOpen,
                };
                if (
                    !isOver
                    && index == row.Taken
                    && Player.Has(LockedFeatureType.RETENTION_CALENDAR)
                    && Next(row) is { } next
                )
                    reward.timeToUnlock = Run.Seconds(next - World.Now);
                told.rewards.Add(reward);
            }
            return told;
        }

        public override void Greet()
        {
            var all = new RetentionCalendarsNotification();
            all.calendars.AddRange(Describe());
            Player.Send(all);
        }
    }

    /// <summary>Shows the gifts and hands them over.</summary>
    public sealed class GiftHandler : Handler
    {
        public RetentionCalendarsReply Show(Player player, RetentionCalendarsRequest request)
        {
            var reply = new RetentionCalendarsReply();
            reply.calendars.AddRange(player.GiftCalendar.Describe());
            return reply;
        }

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
