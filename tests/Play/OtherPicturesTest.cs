/*
 * Compares what OtherDesign says about waters, library fields and fish tags with what the windows
 * draw. The constructor starts the game with that design and keeps a shortcut to it in a field.
 * Each test opens its window, lets the engine run so that the layout settles, takes a picture and
 * then reads the views.
 */
using Tarnhook.Content;
using Tarnhook.Engine;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.Village;
using Tarnhook.Fishing.Fight;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Server.Developers;
using Tarnhook.Tests.Play.Fishing;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play;

/// <summary>
/// What another design puts on the chart, into the library and on its fish. Pictures lie in "out/film/other" afterwards.
/// </summary>
[Trait("Speed", "Slow")]
public sealed class OtherPicturesTest : IDisposable
{
    readonly PlayedGame played;
    readonly Game game;

    public OtherPicturesTest()
    {
        ContentManager.PrepareAhead(Task.FromResult(OtherDesign.Content));
        played = new(new Trial(Level: 30), design: OtherDesign.Content);
        played.ReachMainScreen();
        game = played.Game;
    }

    public void Dispose() => played.Dispose();

    [Fact]
    public void A_water_has_its_own_picture_on_the_chart_while_its_season_is_on()
    {
        Assert.Equal("fishery-reef", PictureOnTheChart());
        played.Shoot("other/chart");
        // Tells the game that the season is nearly over. The picture is read again only after the
        // fishery has left its season, and must then have changed from the reef to the tarn.
        var season = new SeasonsInfoNotification();
        season.seasons.Add(new() { id = OtherFisheries.Seasonal, timeToEnd = 1 });
        played.Server.Tell(season);
        played.Until(() => !game.FisheryManager.GetFishery(OtherFisheries.Seasonal)!.IsPartOfSeason);
        Assert.Equal("fishery-tarn", PictureOnTheChart());
    }

    /// <summary>
    /// Goes back to the main screen first, so that a second call opens the chart afresh with the
    /// fisheries active by then. Single makes the test fail if the seasonal water is missing or
    /// shown twice.
    /// </summary>
    string PictureOnTheChart()
    {
        game.GameStateMachine.BackToMainscreen();
        game.GameStateMachine.ChangeState<FisheryCollectionWindowState, FisheryCollectionModel>(
            new([.. game.FisheryManager.ActiveFisheries], game.FisheryManager.CurrentFisheryModel)
        );
        played.UntilOpen<FisheryCollectionWindowState>();
        played.Engine.Run(60);
        List<FisheryThumbnailView> waters = [];
        played.Find<FisheryCollectionWindow>().Node.All(waters);
        return waters
            .Single(water => water.Model.Fishery?.Id == OtherFisheries.Seasonal)
            .Model.Icon!.DefaultModel.BundleName!;
    }

    [Fact]
    public void Fields_in_one_column_stand_below_each_other_and_are_joined()
    {
        game.GameStateMachine.ChangeState<LibraryState, LibraryModel>(game.LibraryManager.Model!);
        played.UntilOpen<LibraryState>();
        played.Engine.Run(60);
        played.Shoot("other/library");
        List<ResearchFieldView> fields = [];
        played.Find<LibraryView>().Node.All(fields);
        ResearchFieldView Find(string id) => fields.Find(field => field.Model.Id == id)!;
        // Parent minus field: X may differ by at most 1 for the two to share a column, and a
        // positive Y means that the parent has the greater Y of the two.
        var apart = Find(OtherVillage.Parent).incoming.Position - Find(OtherVillage.Field).incoming.Position;
        Assert.Equal(0, apart.X, tolerance: 1);
        Assert.True(apart.Y > 0);
        // Skipping up to index + 1 gives each pair once and none with itself: three fields make
        // (0,1), (0,2) and (1,2). RectIn brings the first rectangle into the space of the second,
        // as they can only be compared there.
        Assert.All(
            fields.SelectMany((field, index) => fields.Skip(index + 1).Select(other => (field, other))),
            pair => Assert.False(pair.field.Node.RectIn(pair.other.Node).Overlaps(pair.other.Node.Rect))
        );
        // One line for each parent, so a field without parents must have none.
        Assert.All(fields, field => Assert.Equal(field.Model.ParentIds.Count, field.lines.Lines.Count));
    }

    [Fact]
    public void A_fish_has_the_same_tags_on_its_card_as_in_the_album()
    {
        var angler = new Angler(played);
        angler.Catch();
        var card = played.Find<MinigameOutcomeWindow>();
        played.Until(() => card.IsRevealed);
        played.Engine.Run(30);
        played.Shoot("other/tags");
        var keys = angler.Fight!.MainFish.Fish!.TagKeys;
        // Also ensures that there is at least one key, since the check of all keys below would
        // pass on an empty list.
        Assert.Contains("tag." + OtherFisheries.Tag, keys);
        Assert.All(keys, key => Assert.Contains(Phrasel.GetPhrasel(key), card.fishTags.Text));
    }
}
