using Tarnhook.Engine;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.MainScreen;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Player;

namespace Tarnhook.Tests.Play;

public sealed class AlbumTests : IDisposable
{
    readonly PlayedGame played = new(new(Level: 30));

    public AlbumTests() => played.ReachMainScreen();

    public void Dispose() => played.Dispose();

    LuresAlbumMainView Open(LureModel? lure)
    {
        var before = played.Window;
        played.Game.LureManager.OpenInAlbum(lure);
        played.Until(() => played.Window != before);
        played.UntilOpen<LuresAlbumWindowState>();
        return ((Component)played.Game.LegacyWindowManager.TopWindow!).Below<LuresAlbumMainView>()!;
    }

    /// <summary>A fish in somebody's profile leads from one album to another.</summary>
    [Fact]
    public void The_map_leads_back_to_the_album_that_it_was_opened_from()
    {
        var waters = played.Game.FisheryManager.AllFisheries.Where(water => water.IsUnlocked).Take(3).ToList();
        Open(waters[0].BasicLure);
        var album = Open(waters[1].BasicLure);
        played.Engine.Tap(album.collectionButton);
        played.UntilOpen<FisheryCollectionWindowState>();
        played.Find<FisheryCollectionWindow>().FisherySelected.Invoke(waters[2]);
        played.UntilOpen<LuresAlbumWindowState>();
        List<FisheryThumbnailView> shown = [];
        album.All(shown);
        Assert.Equal(waters[2], shown.Find(each => each.Model.Selected)!.Model.Fishery);
    }

    /// <summary>Who looks at the water where he is keeps the lure that he has chosen there.</summary>
    [Fact]
    public void The_harbour_has_a_map_that_leads_to_every_open_water()
    {
        var waters = played.Game.FisheryManager;
        var (here, there) = (waters.CurrentFisheryModel!, waters.AllFisheries.First(water => water.IsUnlocked));
        there = there == here ? waters.AllFisheries.Last(water => water.IsUnlocked) : there;
        var own = played.Game.PlayerManager.Player.Equipment.LureModel;

        var album = Choose(here);
        Assert.Equal("Fish with it", album.controlPanelView.equipButton.Node.Below<Label>()!.Text);
        Assert.Equal(own, album.luresListView.Chosen);

        played.Game.GameStateMachine.BackToMainscreen();
        played.UntilOpen<MainScreenWindowState>();
        album = Choose(there);
        Assert.Equal("Fish there", album.controlPanelView.equipButton.Node.Below<Label>()!.Text);
        played.Engine.Tap(album.controlPanelView.equipButton);
        played.UntilOpen<MainScreenWindowState>();
        Assert.Equal(there, waters.CurrentFisheryModel);

        LuresAlbumMainView Choose(FisheryModel water)
        {
            played
                .Game.MainScreenWindowManager.GetPlanks()
                .Single(plank => plank.Key == "fishery_collection_title")
                .Open();
            played.UntilOpen<FisheryCollectionWindowState>();
            played.Find<FisheryCollectionWindow>().FisherySelected.Invoke(water);
            played.UntilOpen<LuresAlbumWindowState>();
            played.Engine.Run(30);
            return played.Find<LuresAlbumMainView>();
        }
    }
}
