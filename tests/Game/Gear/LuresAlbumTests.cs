using Tarnhook.Features.LuresAlbum;
using Tarnhook.Gear;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Gear;

/// <summary>The album as it is played: every press goes through the real windows to the real server.</summary>
public sealed class LuresAlbumTests : IDisposable
{
    readonly PlayedGame played = new();

    public void Dispose() => played.Dispose();

    LuresAlbumMainView Open(LuresAlbumWindowModel? model = null)
    {
        var album = played.Game.GameStateMachine.ChangeState<LuresAlbumWindowState, LuresAlbumWindowModel>(
            model ?? new()
        );
        played.Until(() => album.IsActive);
        played.UntilCalm();
        return played.View<LuresAlbumMainView>();
    }

    LureCardMainView Card(LuresAlbumMainView album, string lureId)
    {
        var cards = new List<LureCardMainView>();
        album.All(cards);
        return cards.Find(card => card.Model?.LureModel?.Id == lureId)!;
    }

    void PressTwice(TkButton button)
    {
        played.Engine.Tap(button);
        played.Engine.Tap(button);
    }

    [Fact]
    public void A_lure_is_chosen_made_better_and_taken_fishing()
    {
        var album = Open();
        Assert.True(played.Lure("lake.lure").IsEquipped);
        played.Engine.Tap(Card(album, "roach.lure"));
        played.Until(() => !played.Lure("roach.lure").IsNew);
        Assert.Equal("Roach", album.fishInfoView.fishName.Get<Label>()!.Text);

        PressTwice(album.controlPanelView.upgradeLureButton);
        played.UntilCalm();
        var upgrade = played.View<CardUpgradeWindowMainView>();
        var coins = played.Coins;
        PressTwice(upgrade.upgradeButton);
        played.Until(() => played.Lure("roach.lure").Level == 1);
        played.Until(() => upgrade.closeButton.Node.Active);
        var next = played.Lure("roach.lure");
        Assert.Equal((coins - 80, 10, 1), (played.Coins, next.Amount, next.Level));

        played.Engine.Tap(KeyCode.Escape);
        played.Until(() => played.View<LuresAlbumMainView>() == album);
        played.UntilCalm();
        PressTwice(album.controlPanelView.equipButton);
        played.Until(() => played.Shore.IsActive);
        Assert.True(played.Lure("roach.lure").IsEquipped);
        Assert.Empty(played.ServerLog);
    }
}
