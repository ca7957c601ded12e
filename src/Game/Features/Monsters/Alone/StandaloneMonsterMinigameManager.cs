/*
 * Opens the bet window from a shortcut, remembers the last stakes and carries a fight for one
 * wanted monster from the start reply to the outcome window. StartMinigame builds a
 * StandaloneMonsterMinigameFlow and hands it to the MonstersManager; the flow comes back to
 * StartFishing and FinishFishing for its requests. The hunt model is the shared state: the flow
 * writes both replies into it and reads its success to choose a window. Start must run before
 * Finish, because Finish compares the owned trophies with the set whose fetch Start began.
 */
using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Monsters;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public StandaloneMonsterMinigameManager StandaloneMonsterMinigameManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Monsters
{
    /// <summary>One monster that is looked for, on any day: a shortcut leads to it.</summary>
    public sealed class StandaloneMonsterMinigameManager : AbstractRequestGameManager
    {
        /// <summary>What was bet last on each of them, until the game is closed.</summary>
        readonly Dictionary<string, int> betMultiplierPerMinigame = [];

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Game.ShortcutManager.AddOpener(ShortcutType.STANDALONE_MINIGAME, Open);
        }

        bool Open(ShortcutContentModel shortcut)
        {
            // A shortcut without a minigame id opens nothing and answers false. Otherwise the one
            // id finds both halves of the window's model, the monster content and the general
            // content.
            if (shortcut.GetParameter(ShortcutParameterType.STANDALONE_MINIGAME_ID) is not { } id)
                return false;
            Game.GameStateMachine.ChangeState<
                StandaloneMonsterMinigameBetWindowState,
                StandaloneMonsterMinigameBetModel
            >(
                new(
                    LiveContent.GetMonsterStandaloneMinigameContentModel(id),
                    LiveContent.GetStandaloneMinigameContentModel(id)
                ),
                ChangeStateFlag.Add
            );
            return true;
        }

        /// <summary>
        /// False when no stake has been saved for this minigame; multiplier is then 0 and not a
        /// stake to restore.
        /// </summary>
        public bool TryGetBetMultiplier(string minigameId, out int multiplier) =>
            betMultiplierPerMinigame.TryGetValue(minigameId, out multiplier);

        public void SaveMultiplier(string minigameId, int multiplier) =>
            betMultiplierPerMinigame[minigameId] = multiplier;

        /// <summary>
        /// The same hunt goes to the manager and to the flow, which later updates it from the
        /// replies.
        /// </summary>
        public void StartMinigame(string minigameId, MonstersMinigameModel hunt) =>
            Game.MonstersManager.RunMinigame(hunt, new StandaloneMonsterMinigameFlow(Game, minigameId, hunt));

        internal Task<MonsterStandaloneMinigameStartReply> StartFishing(string minigameId, int vouchers) =>
            SendRequest<MonsterStandaloneMinigameStartReply>(
                new MonsterStandaloneMinigameStartRequest { minigameId = minigameId, voucherAmount = vouchers },
                blockInput: false
            );

        internal Task<MonsterStandaloneMinigameFinishReply> FinishFishing(string minigameId, bool lineBreak) =>
            SendRequest<MonsterStandaloneMinigameFinishReply>(
                new MonsterStandaloneMinigameFinishRequest { minigameId = minigameId, lineBreak = lineBreak },
                blockInput: false
            );
    }

    /// <summary>The fight with it is like any other. Only whether it was caught is counted, not how well.</summary>
    public sealed class StandaloneMonsterMinigameFlow(Game game, string minigameId, MonstersMinigameModel hunt)
        : MonsterMinigameFlow(game, hunt)
    {
        /// <summary>Seconds for which a monster that has been caught waits for its trophy.</summary>
        const float LongestWait = 2;

        /// <summary>Those that the player had before. Nobody waits for them: a server need not know any.</summary>
        Task<HashSet<string>> trophies = null!;

        StandaloneMonsterMinigameManager Searches => Game.StandaloneMonsterMinigameManager;

        protected override AssetBundleEntryModel Rod => LiveContent.GetStandaloneMinigameContentModel(minigameId).Rod;

        protected override async Task<MonsterRod> Start()
        {
            // Begun before the start request and not awaited, so the fight is not held up by it.
            // Finish needs the set as it was before the catch: fetched later, it could already
            // hold the new trophy and hide it.
            MainThread.Forget(trophies = FetchTrophies());
            var reply = await Searches.StartFishing(minigameId, Hunt.VouchersAmount);
            Hunt.Update(reply);
            // The damage values and charges come from the reply; only the time to load a charge is
            // read from the content.
            return new(
                reply.dps,
                reply.initialDamage,
                reply.critStrikeDmg,
                Multipliers(reply.critCharges),
                LiveContent.GetMonsterStandaloneMinigameContentModel(minigameId).ChargeLoadDuration
            );
        }

        protected override async Task Finish(MonsterStats stats)
        {
            Hunt.Update(await Searches.FinishFishing(minigameId, stats.LineBreak));
            // Without a catch no trophy is looked for. If the first fetch failed or still runs,
            // there is nothing to compare with, and reading its Result would throw or block.
            if (!Hunt.Success || !trophies.IsCompletedSuccessfully)
                return;
            var now = FetchTrophies();
            MainThread.Forget(now);
            // Ends with whichever comes first, the new list or the two seconds, and does not throw
            // when the fetch fails.
            await Task.WhenAny(now, Frames.Seconds(LongestWait, real: true));
            // With a and b owned before and a, b and c now, Except leaves c, and the hunt wins c.
            // With no difference it leaves null and Win is not called. If several are new, just
            // one is taken.
            if (now.IsCompletedSuccessfully && now.Result.Except(trophies.Result).FirstOrDefault() is { } won)
                Hunt.Win(won);
        }

        /// <summary>The answer to the fight does not say whether it was the first of its kind, but that brings a trophy.</summary>
        async Task<HashSet<string>> FetchTrophies()
        {
            var boats = Game.BoatManager;
            // Without a boat in this fishery nothing is fetched, and the set is empty.
            if (!boats.HasBoat(Hunt.FisheryId))
                return [];
            await boats.FetchTrophies(Hunt.FisheryId);
            // The ids are copied into a new set after the fetch, so the set from before the fight
            // stays as it was when the second one is built.
            return
            [
                .. boats
                    .Trophies.GetForFishery(Hunt.FisheryId)
                    .Items.Where(item => item.IsOwned)
                    .Select(item => item.Id),
            ];
        }

        /// <summary>
        /// Success here means that something was caught, even if it was another monster than the
        /// wanted one. The result model tells the two apart.
        /// </summary>
        public override void OnMinigameFinished()
        {
            if (Hunt.Success)
                Show<StandaloneMonsterMinigameSuccessWindowState, StandaloneMonsterMinigameResultModel>(
                    new(Hunt, minigameId)
                );
            else
                Show<StandaloneMonsterMinigameFailWindowState, MonstersMinigameModel>(Hunt);
        }
    }
}
