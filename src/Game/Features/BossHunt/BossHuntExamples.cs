using Tarnhook.Content;
using Tarnhook.Fishing.Fight;

namespace Tarnhook.Features.BossHunt;

/// <summary>Brings the windows of a hunt onto the screen, for their pictures: there need not be one on that day.</summary>
static class BossHuntExamples
{
    static async Task<BossHuntModel> Hunt(Game game)
    {
        game.Command("BossHunts.Call");
        await Frames.Until(() =>
            game.IsDestroyed || game.BossHuntManager.AllEvents.Any(each => each.BossHuntModel.IsValid)
        );
        return game.BossHuntManager.AllEvents.First(each => each.BossHuntModel.IsValid).BossHuntModel;
    }

    static void In(Game game, Action<BossHuntModel> open) => MainThread.Forget(Then(game, open));

    static async Task Then(Game game, Action<BossHuntModel> open) => open(await Hunt(game));

    public static void Introduce(Game game) =>
        In(
            game,
            hunt =>
            {
                hunt.BossHuntEventModel!.ShouldShowIntroductionPopup = true;
                game.BossHuntManager.OpenMainWindow(hunt, ChangeStateFlag.Add);
            }
        );

    public static void Open(Game game) =>
        In(
            game,
            hunt =>
            {
                hunt.BossHuntEventModel!.ShouldShowIntroductionPopup = false;
                game.BossHuntManager.OpenMainWindow(hunt, ChangeStateFlag.Add);
            }
        );

    /// <summary>After some hours, when others have points.</summary>
    public static void Rank(Game game) =>
        In(
            game,
            hunt =>
            {
                game.Command("Maker.Wait", ("hours", 20));
                game.BossHuntRankingsManager.OpenRankingsWindow(hunt);
            }
        );

    public static void OpenTickets(Game game) =>
        In(game, hunt => game.BossHuntManager.OpenTicketsPurchaseWindow(hunt.TicketResourceModel));

    public static void OpenPass(Game game) =>
        In(
            game,
            hunt =>
                game.GameStateMachine.ChangeState<BossHuntBossPassWindowState, BossHuntBossPassModel>(
                    hunt.BossHuntBossPassModel!
                )
        );

    public static void OpenRare(Game game) =>
        game.GameStateMachine.ChangeState<
            BossHuntRareEncounterChancePopupWindowState,
            BossHuntRareEncounterChancePopupWindowModel
        >(
            new()
            {
                Bosses =
                {
                    new(LiveContent.GetBossHuntBoss("frostfang"), false),
                    new(LiveContent.GetBossHuntBoss("nightwhale"), true),
                },
                TicketResourceModel = game.PlayerManager.Player.Resources.GetOrCreateResource("TICKET"),
            }
        );

    static async Task<BossCollectionModel> Collect(Game game)
    {
        var album = game.BossCollectionManager;
        album.SendDebugAddEntryRequest("cold", "mossback");
        album.SendDebugAddEntryRequest("cold", "lanternjaw");
        await Frames.Until(() => game.IsDestroyed || album.BossCollectionProfileModel?.Contains("lanternjaw") == true);
        album.BossCollectionProfileModel!.TryGetCollection("cold", out var collection);
        return collection!;
    }

    public static void OpenAlbum(Game game)
    {
        MainThread.Forget(Open());

        async Task Open() => game.BossCollectionManager.OpenBossCollectionWindow(null, true, await Collect(game));
    }

    public static void OpenBoss(Game game)
    {
        MainThread.Forget(Open());

        async Task Open()
        {
            var entry = (await Collect(game)).Entries[0];
            game.GameStateMachine.ChangeState<
                BossCollectionsBossDetailsWindowState,
                BossCollectionsBossDetailsWindowModel
            >(new(LiveContent.GetBossHuntBoss(entry.Id), entry));
        }
    }

    public static void CatchNew(Game game)
    {
        MainThread.Forget(Open());

        async Task Open() =>
            game.GameStateMachine.ChangeState<
                BossCollectionsNewBossCaughtWindowState,
                BossCollectionsNewBossCaughtWindowModel
            >(new(await Collect(game), LiveContent.GetBossHuntBoss("lanternjaw")));
    }

    /// <summary>Fights a boss to its end: well, or by holding the button.</summary>
    public static Action Fight(bool wins) =>
        Examples.In(game => In(game, hunt => MainThread.Forget(Fight(game, hunt, wins))));

    static async Task Fight(Game game, BossHuntModel hunt, bool wins)
    {
        game.BossHuntManager.SendDebugAddResourceRequest(hunt.TicketResourceModel.Id, 10);
        await Frames.Until(() => game.IsDestroyed || hunt.TicketResourceModel.Amount > 0);
        var fishing = game.FishingManager;
        game.BossHuntManager.StartMinigame(new(hunt, game.BossCollectionManager.BossCollectionProfileModel));
        for (bool? isCaught = null; isCaught is null && !game.IsDestroyed; await Frames.Next())
        {
            if (fishing is not { CurrentMinigame: { } fight, CurrentManager.Frame: var frame })
                continue;
            bool pulls = !wins || fight.Status != MinigameStatus.FIGHTING || frame.LineTension < frame.ComboCenter;
            fishing.TensionChanged(new(pulls ? 1 : 0, .5f));
            isCaught = frame.Caught;
        }
    }
}
