using System.Numerics;
using Tarnhook.Engine;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Profile;
using Tarnhook.Features.Rewards;
using Tarnhook.Fishing.Fight;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Framework.Root;
using Tarnhook.Gear;
using Tarnhook.Gear.Packs;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Tests.Play.Fishing;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play;

/// <summary>
/// The first minutes of a new player, pressed through the real windows: fish, the cards they bring, the first upgrade, a
/// name, packs, levels, and the first new water. Pictures of the way lie in "out/film/session" afterwards.
/// </summary>
[Trait("Speed", "Slow")]
public sealed class FirstSessionTest : IDisposable
{
    readonly PlayedGame played = new();
    readonly List<string> seen = [];

    public void Dispose() => played.Dispose();

    PlayerModel Player => played.Game.PlayerManager.Player;

    [Fact]
    public void Fish_bring_cards_cards_make_lures_better_and_that_leads_to_a_new_water()
    {
        played.ReachMainScreen();
        var player = new Newcomer(played) { Meets = Look, IsCurious = true };
        var next = played.Game.FisheryManager.GetFishery("reef")!;
        for (var fish = 0; fish < 80 && !next.IsUnlocked; fish++)
        {
            player.Fish();
            CompareWithServer();
            if (fish == 0)
                UpgradeInTheAlbum();
            player.Upgrade();
            player.TakeAll();
            CompareWithServer();
            player.TakeWhatIsReady();
            CompareWithServer();
        }
        Assert.Equal((true, next.Id), (next.IsUnlocked, Player.CurrentFisheryId));
        player.Fish();
        CompareWithServer();
        Assert.Single(next.CaughtFish);
        Assert.Superset(
            new HashSet<string>
            {
                "MinigameOutcomeState",
                "LevelUpWindowState",
                "BoosterCardsState",
                "SetPlayerNameState",
                "StarMeterWindowState",
                "FisheryUnlockedPopupState",
            },
            seen.ToHashSet()
        );
    }

    void Look(IState window)
    {
        seen.Add(window.Name);
        played.Engine.Run(80);
        Thread.Sleep(150);
        played.Engine.Run(20);
        played.Shoot($"session/{seen.Count:00}-{window.Name}");
    }

    /// <summary>As the hints say: the album, a card with enough copies, the button.</summary>
    void UpgradeInTheAlbum()
    {
        played.Engine.Tap(played.Find<LuresAlbumButtonView>().LureCardMainView.button);
        played.UntilOpen<LuresAlbumWindowState>();
        var album = played.Find<LuresAlbumMainView>();
        var cards = new List<LureCardMainView>();
        album.All(cards);
        var card = cards.Find(each => each.Model.LureModel!.UpgradeableStatus == UpgradeableStatus.UPGRADEABLE)!;
        played.Engine.Tap(card.button);
        played.Until(() => album.controlPanelView.upgradeLureButton.Node.ActiveInTree);
        played.Engine.Run(30);
        var lure = card.Model.LureModel!;
        var level = lure.Level;
        // The space bar presses what the hint points at, and a price that is pressed is paid.
        played.Until(() =>
        {
            if (played.Window is LuresAlbumWindowState { IsActive: true } && !played.Game.GameStateMachine.IsChanging)
                played.Engine.Tap(KeyCode.Space);
            return played.Window is not LuresAlbumWindowState;
        });
        played.Until(() => lure.Level > level);
        CompareWithServer();
        played.Until(() =>
        {
            if (played.Window is CardUpgradeWindowState or LuresAlbumWindowState)
                played.Engine.Tap(KeyCode.Escape);
            return played.Window is not (CardUpgradeWindowState or LuresAlbumWindowState);
        });
    }

    /// <summary>What the windows show is what the server has written down.</summary>
    void CompareWithServer()
    {
        var asked = played.Game.ConnectionManager.SendDataAndRegister<MyProfileReply>(new MyProfileRequest());
        played.Until(() => asked.IsCompleted);
        var record = asked.Result.playerInfo!;
        Assert.Equal(Amount(record, "SOFT_CURRENCY"), Player.Resources.SoftCurrency.Amount);
        Assert.Equal(Amount(record, "HARD_CURRENCY"), Player.Resources.HardCurrency.Amount);
        Assert.Equal(
            record.backpack!.lures.Select(lure => $"{lure.id} {lure.amount} {lure.level}"),
            record
                .backpack.lures.Select(lure => Player.Backpack.GetLure(lure.id!))
                .Select(l => $"{l.Id} {l.Amount} {l.Level}")
        );
    }

    static int Amount(PlayerInfo info, string resource) =>
        (int)info.resources.Single(each => each.type!.id == resource).value;
}
