using Tarnhook.Engine;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Profile;
using Tarnhook.Features.Tutorials;
using Tarnhook.Gear;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook.Tests.Play;

/// <summary>What a new player is taught, when he does it otherwise.</summary>
public sealed class LessonTests : IDisposable
{
    readonly PlayedGame played = new();

    public LessonTests() => played.ReachMainScreen();

    public void Dispose() => played.Dispose();

    /// <summary>Else he is promised coins that nobody gives him.</summary>
    [Fact]
    public void Who_has_named_himself_is_not_asked_for_a_name()
    {
        var isNamed = false;
        played.Game.PlayerManager.ChangeName("Ada", NameChangeRequest.Source.SETTINGS, () => isNamed = true, null);
        played.Until(() => isNamed);
        var player = new Newcomer(played) { Meets = window => Assert.IsNotType<SetPlayerNameState>(window) };
        player.Fish();
        player.Upgrade();
        player.TakeAll();
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_has_put_his_better_lure_on_the_line_is_asked_for_his_name_after_the_cast(bool endsBefore)
    {
        var isAsked = false;
        var player = new Newcomer(played) { Meets = window => isAsked |= window is SetPlayerNameState };
        player.Fish();
        played.Engine.Tap(played.Find<LuresAlbumButtonView>().LureCardMainView.button);
        played.UntilOpen<LuresAlbumWindowState>();
        player.Upgrade();
        var lure = played.Game.PlayerManager.Player.Backpack.Lures.First(each => each.Level > 0);
        played.Game.LureManager.GoFishing(lure);
        played.UntilOpen<MainScreenWindowState>();
        played.Engine.Run(120);
        Assert.IsType<MainScreenWindowState>(played.Window);
        if (endsBefore)
        {
            played.Restart();
            played.UntilOpen<SetPlayerNameState>();
            return;
        }
        player.Fish();
        Assert.True(isAsked);
    }

    [Fact]
    public void Who_turns_back_before_his_first_upgrade_is_still_led_to_it()
    {
        new Newcomer(played).Fish();
        var lure = played.Game.PlayerManager.Player.Backpack.Lures.First(each =>
            each.UpgradeableStatus == UpgradeableStatus.UPGRADEABLE
        );
        played.Game.GameStateMachine.ChangeState<LuresAlbumWindowState, LuresAlbumWindowModel>(new(lure, false));
        played.UntilOpen<LuresAlbumWindowState>();
        played.Game.GameStateMachine.ChangeState<CardUpgradeWindowState, CardUpgradeWindowModel>(new(lure));
        played.UntilOpen<CardUpgradeWindowState>();
        played.Until(() => IsLed);
        played.Engine.Tap(KeyCode.Escape);
        played.UntilOpen<LuresAlbumWindowState>();
        played.Until(() => IsLed);
    }

    /// <summary>Else it stands beside lures that have never been made better, too.</summary>
    [Fact]
    public void Only_an_improved_lure_is_said_to_bring_heavier_fish_now()
    {
        new Newcomer(played).Fish();
        var lures = played.Game.PlayerManager.Player.Backpack.Lures;
        var better = lures.First(each => each.UpgradeableStatus == UpgradeableStatus.UPGRADEABLE);
        var other = lures.First(each => each.IsEquipped);
        played.Game.GameStateMachine.ChangeState<LuresAlbumWindowState, LuresAlbumWindowModel>(new(better, false));
        played.UntilOpen<LuresAlbumWindowState>();
        var album = played.Find<LuresAlbumMainView>();
        played.Press(() => album.controlPanelView.upgradeLureButton, () => better.Level > 0);
        played.Until(() =>
        {
            if (played.Window is CardUpgradeWindowState)
                played.Engine.Tap(KeyCode.Escape);
            return played.Window is LuresAlbumWindowState { IsActive: true };
        });
        played.Until(() => IsLed);

        played.Game.LureManager.EquipLure(better.Id, waitForResponse: false);
        played.Until(() => !other.IsEquipped && !IsLed);
        played.Engine.Tap(album.luresListView.CardWhere(lure => lure == other)!.Get<LureCardMainView>()!.button);
        played.Until(() => album.luresListView.Chosen == other);
        played.Engine.Run(60);
        Assert.False(IsLed);
    }

    /// <summary>The hint above a card stands where the note of the fish is.</summary>
    [Fact]
    public void The_note_in_the_album_gives_way_to_a_hint_and_comes_back()
    {
        new Newcomer(played).Fish();
        played.Engine.Tap(played.Find<LuresAlbumButtonView>().LureCardMainView.button);
        played.UntilOpen<LuresAlbumWindowState>();
        var note = played.Find<LuresAlbumMainView>().fishInfoView.rankingButton.Node.Parent!;
        played.Until(() => IsLed && !IsSeen(note));
        played.Engine.Tap(played.Find<GuideView>().skipButton);
        played.Until(() => !IsLed && IsSeen(note));
    }

    static bool IsSeen(Node part)
    {
        for (var node = part; node is not null; node = node.Parent)
            if (node.Get<CanvasGroup>() is { Alpha: 0 })
                return false;
        return part.ActiveInTree;
    }

    static bool IsLed => SceneTree.Top.Below<GuideView>() is not null;

    /// <summary>Were the whole screen still his button, nothing could be pressed any more.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_speaker_who_is_interrupted_while_he_leaves_is_gone_afterwards(bool isByWindow)
    {
        played.Game.GameStateMachine.ChangeState<TutorWindowState, TutorModel>(
            new(Assets.AssetBundleEntryModel.Create("ui", "captain"), ["intro.championship"])
        );
        played.UntilOpen<TutorWindowState>();
        played.Engine.Run(60);
        played.Engine.Tap(KeyCode.Space);
        if (isByWindow)
            played.Game.PlayerManager.OpenMyProfile();
        else
            played.Game.PopupsManager.OpenOkPopup("clanMessage", "removedFromClan", null);
        played.Until(() => played.Window is { IsActive: true } and not TutorWindowState);
        played.Engine.Run(60);
        played.Engine.Tap(KeyCode.Escape);
        played.UntilOpen<MainScreenWindowState>();
    }
}
