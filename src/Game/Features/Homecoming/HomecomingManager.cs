using Tarnhook.Content;
using Tarnhook.Features.Events;
using Tarnhook.Features.Homecoming;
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
    public sealed record Homecoming(IReadOnlyList<string> Lines, TakenRecord? Taken);

    /// <summary>Hears from the server whether the player has been away for some days, and who has beaten him meanwhile.</summary>
    public sealed class HomecomingManager : AbstractRequestGameManager
    {
        List<WorldFishRecordEntry> records = [];

        /// <summary>He has just come back, and nobody has welcomed him yet.</summary>
        public bool IsBack => records.Count > 0;

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Game.PlayerManager.initData += _ => MainThread.Forget(Ask());
        }

        async Task Ask()
        {
            records = (await AskUntilAnswered<WorldFishRecordReply>(new WorldFishRecordRequest())).entries;
            if (IsBack && Game?.GameStateMachine.CurrentState is MainScreen.MainScreenWindowState { IsActive: true })
                Game.MainScreenWindowManager.OpenWhatWaits();
        }

        /// <summary>It is told once.</summary>
        public Homecoming Take()
        {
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
            if (me is { DuelsPlayed: > 0, League: { } league })
                lines.Add(Phrasel.GetPhrasel("welcomeBack.league", Phrasel.GetPhrasel(league.TranslationId)));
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
            records = [];
            return new(lines, taken is [var first, ..] ? Of(first, taken.Count - 1) : null);
        }

        TakenRecord Of(WorldFishRecordEntry entry, int others) =>
            new(
                LiveContent.GetFish(entry.fishId)!,
                entry.worldRecord!.player!.name!,
                entry.worldRecord.fish!.stats!.weight,
                Game.PlayerManager.Player.Profile.GetFishRecord(entry.fishId!)?.Weight ?? 0,
                others
            );
    }
}
