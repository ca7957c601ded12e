using System.Diagnostics;
using Tarnhook.Content;
using Tarnhook.Features.Clans;
using Tarnhook.Features.Contests;
using Tarnhook.Features.Duels;
using Tarnhook.Features.Events;
using Tarnhook.Features.Homecoming;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Rewards;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Localization;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public HomecomingManager HomecomingManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Homecoming
{
    /// <summary>A record of the player that somebody else has beaten.</summary>
    /// <param name="Others">How many more were beaten.</param>
    public sealed record TakenRecord(FishContentModel Fish, string By, float Weight, float Own, int Others);

    /// <summary>What has become of the player's things while he was away.</summary>
    /// <param name="Lines">Of his derby, his league, the record that is still his.</param>
    /// <param name="Taken">None when all his records stand.</param>
    /// <param name="WasAway">For some days: then he is told, also when nothing waits for him.</param>
    public sealed record Homecoming(IReadOnlyList<string> Lines, TakenRecord? Taken, bool WasAway);

    /// <summary>Hears from the server whether the player has been away for some days, and who has beaten him meanwhile.</summary>
    public sealed class HomecomingManager : AbstractRequestGameManager
    {
        /// <summary>A start waits so long for the news; later they come on the main screen.</summary>
        public static TimeSpan Patience { get; set; } = TimeSpan.FromSeconds(5);

        List<WorldFishRecordEntry> records = [];
        Task asking = Task.CompletedTask;

        /// <summary>Of his clan, until he hears of it.</summary>
        ClanSeasonEndedNotificationModel? season;

        /// <summary>He has been told of it.</summary>
        TakenRecord? lost;

        bool wasGreeted;

        /// <summary>He has just come back, and nobody has welcomed him yet.</summary>
        public bool IsBack => records.Count > 0;

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Game.MainScreenWindowManager.AddTip(TipOfRecord);
            Game.PlayerManager.initData += _ => MainThread.Forget(asking = Ask());
        }

        /// <summary>Until he has caught a greater one.</summary>
        Tip? TipOfRecord() =>
            lost is { } record && OwnWeight(record.Fish.Id) <= record.Weight
                ? new(
                    Pull.Stronger,
                    "fish",
                    Phrasel.GetPhrasel("welcomeBack.taken", record.By, record.Fish.NameText),
                    Phrasel.GetPhrasel("welcomeBack.tip", Phrasel.Values.SimpleWeightConverter.Convert(record.Weight)),
                    () => Game.FishFor(record.Fish)
                )
                {
                    Picture = record.Fish.AssetModel?.ToDefaultEntry(),
                }
                : null;

        float OwnWeight(string fish) => Game.PlayerManager.Player.Profile.GetFishRecord(fish)?.Weight ?? 0;

        /// <summary>Answers when they are here, or when they take too long.</summary>
        public async Task HearNews()
        {
            // The server answers in real time, however fast the frames go by.
            for (var since = Stopwatch.StartNew(); !asking.IsCompleted && since.Elapsed < Patience; )
                await Frames.Next();
        }

        async Task Ask()
        {
            var reply = await AskUntilAnswered<WorldFishRecordReply>(new WorldFishRecordRequest());
            records = reply.entries.FindAll(entry =>
                entry.worldRecord is { player: not null, fish.stats: not null }
                && LiveContent.GetFish(entry.fishId, canBeNull: true) is not null
            );
            if (IsBack && Game?.GameStateMachine.CurrentState is MainScreenWindowState { IsActive: true })
                Game.MainScreenWindowManager.OpenWhatWaits();
        }

        /// <summary>What his clan has won in the league that he was in when he left; else it has a window of its own.</summary>
        public ClaimableRewardModel? TakeSeason()
        {
            if (IsBack)
                season = Game.ClanSeasonNotificationManager.TakeEnded();
            return season?.Reward;
        }

        /// <summary>It is told once; none when he has been greeted in this run and only has won something since.</summary>
        public Homecoming? Take()
        {
            if (wasGreeted && !IsBack)
                return null;
            wasGreeted = true;
            var me = Game.PlayerManager.Player.Profile;
            var lines = new List<string>();
            // An event that has brought nothing is a line here, not a window of its own.
            while (
                IsBack
                && Game.MessagesManager.DequeueMessage(each =>
                    each is FlashEventRankRewardMessage { StateModel.RankingReward: null }
                )
                    is FlashEventRankRewardMessage { StateModel: var over }
            )
                lines.Add(Phrasel.GetPhrasel("welcomeBack.event", over.EventName, over.Place));
            if (season is { Clan: var clan, NextLeague: { } nextLeague })
                lines.Add(
                    Phrasel.GetPhrasel(
                        "welcomeBack.clan",
                        Label.Escape(clan.ClanName),
                        clan.Rank,
                        Phrasel.GetPhrasel(nextLeague.LeagueNameId)
                    )
                );
            season = null;
            var place = IsBack
                ? (Game.MessagesManager.DequeueMessage(each => each is DuelSeasonMessage) as DuelSeasonMessage)?.Place
                : null;
            if (me is { DuelsPlayed: > 0, League: { } league })
                lines.Add(
                    Phrasel.GetPhrasel(
                        place > 0 ? "welcomeBack.season" : "welcomeBack.league",
                        Phrasel.GetPhrasel(league.TranslationId),
                        place
                    )
                );
            var taken = records.FindAll(each => each.worldRecord!.player!.playerId != me.PlayerId);
            var stands =
                records.Find(each => !taken.Contains(each)) is { } best
                    ? (LiveContent.GetFish(best.fishId), best.worldRecord!.fish!.stats!.weight)
                : IsBack ? default
                : (me.BestFish.Fish, me.BestFish.Weight);
            if (stands is ({ } fish, var weight))
                lines.Add(
                    Phrasel.GetPhrasel(
                        "welcomeBack.record",
                        fish.NameText,
                        Phrasel.Values.SimpleWeightConverter.Convert(weight)
                    )
                );
            var wasAway = IsBack;
            records = [];
            lost = taken is [var first, ..] ? Of(first, taken.Count - 1) : null;
            return new(lines, lost, wasAway);
        }

        TakenRecord Of(WorldFishRecordEntry entry, int others) =>
            new(
                LiveContent.GetFish(entry.fishId)!,
                entry.worldRecord!.player!.name!,
                entry.worldRecord.fish!.stats!.weight,
                OwnWeight(entry.fishId!),
                others
            );
    }
}
