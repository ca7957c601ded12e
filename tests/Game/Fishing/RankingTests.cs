using Tarnhook.Features.Profile;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Gear;
using Tarnhook.Protocol;
using Tarnhook.Tests.Gear;

namespace Tarnhook.Tests.Fishing;

/// <summary>What others have caught, what a lure may bring, and what a boat is worth.</summary>
public sealed class RankingTests : IDisposable
{
    readonly PlayedGame played = new(change: design =>
    {
        design.gearManagerSettings!.fishAlbumScoreEnabled = true;
        design.gearManagerSettings.fishAlbumScoreSettingsId = "album";
        design.gearManagerScoreSettingsTable.Add(new() { id = "album" });
        design.starMeterTable.Find(stars => stars.id == "lake")!.id = "first stars";
        design.fisheryTable.Find(water => water.id == "lake")!.starMeterId = "first stars";
    });

    public void Dispose() => played.Dispose();

    static WorldFishRecordEntry Record(string fish, string player, int points) =>
        new()
        {
            fishId = fish,
            worldRecord = new()
            {
                player = new() { name = player },
                fish = new()
                {
                    fishId = fish,
                    stats = new() { points = points, fishSizeId = "SMALL" },
                },
            },
        };

    [Fact]
    public void Equal_points_share_a_place_and_other_waters_keep_their_lines()
    {
        var waters = played.Game.FisheryManager.AllFisheries;
        var ranking = new FishRankingModel(null);
        var lake = new WorldFishRecordReply();
        lake.entries.AddRange([Record("perch", "Ann", 300), Record("roach", "Bo", 500), Record("pike", "Cy", 500)]);
        lake.entries.AddRange([Record("clownfish", "Di", 900), Record("no such fish", "Ed", 900)]);
        ranking.Update(lake, "lake", waters);
        Assert.Equal(
            [("Bo", 1), ("Cy", 1), ("Ann", 3)],
            ranking.GetRankingForFishery("lake").Select(line => (line.Player.Name, line.Place))
        );
        Assert.False(ranking.IsFisheryPopulated("reef"));
        ranking.Update(new(), "reef", waters);
        Assert.True(ranking.IsFisheryPopulated("lake"));
    }

    [Fact]
    public void A_newcomer_sees_what_others_have_caught_in_his_water()
    {
        FishRankingModel? told = null;
        played.Game.FishRankingManager.GetRecords("lake", model => told = model);
        played.Until(() => told is not null);
        Assert.All(told!.GetRankingForFishery("lake"), record => Assert.False(record.Player.IsCurrentPlayer));
        Assert.True(told.IsFisheryPopulated("lake"));
        Assert.Same(played.Game.FisheryManager.CurrentFisheryModel, told.CurrentFishery);
    }

    [Fact]
    public void The_ranking_of_a_fish_leads_to_the_rod_that_a_rival_has_used()
    {
        var windows = played.Game.GameStateMachine;
        played.Game.FishRankingManager.OpenRanking("perch");
        played.Until(() => windows.CurrentState is FishDetailedRankWindowState { IsActive: true });
        var first = played.View<FishDetailedRankWindow>().Node.Below<FishDetailedRankElement>()!;
        first.newRodThumbnail.thumbnailButton!.OnClick.Invoke();
        played.Until(() => windows.CurrentState is RodInfoWindowState { IsActive: true });
        Assert.Equal(first.Model.Rod!.Level, played.View<RodInfoMainView>().Model.Rod.Level);
    }

    [Fact]
    public void A_rival_has_stars_in_his_profile()
    {
        SingleFishRankingModel? perch = null;
        played.Game.FishRankingManager.GetRecordsForSingleFish("perch", model => perch = model);
        played.Until(() => perch is not null);
        played.Game.PlayerManager.OpenPlayerProfile(perch!.Best!.Player.Id);
        played.Until(() => played.Game.GameStateMachine.CurrentState is ProfileWindowState { IsActive: true });
        var lake = played.View<ProfileMainView>().Model.FisheriesModels.Single(water => water.Id == "lake");
        Assert.True(lake.StarMeter is { Points: > 0, Enabled: true });
    }

    [Fact]
    public void One_answer_serves_all_who_wait_for_a_lure_but_not_those_who_have_gone()
    {
        var scores = played.Game.FishScoreManager;
        var lure = played.Player.Backpack.Lures.First(each => each is { IsFishery: false, IsAvailable: true });
        List<int?> heard = [];
        void Hear(FishScoreUIData? data) => heard.Add(data?.GetPossibleScore()?.CurrentValue);
        void Gone(FishScoreUIData? data) => heard.Add(-1);

        scores.GetFishScoreData(played.Lure("lake.lure"), FishScoreTargetWindow.FishAlbum, Hear);
        Assert.Equal([null], heard);
        // What all fish of the water have in common is asked for once.
        scores.GetFishScoreData(lure, FishScoreTargetWindow.FishAlbum, Hear);
        played.Until(() => heard.Count == 2);
        heard.Clear();

        scores.GetFishScoreData(lure, FishScoreTargetWindow.FishAlbum, Hear);
        scores.GetFishScoreData(lure, FishScoreTargetWindow.FishAlbum, Hear);
        scores.GetFishScoreData(lure, FishScoreTargetWindow.FishAlbum, Gone);
        scores.DisconnectFromFishScoreEvent(Gone);
        var answer = new FishingGearManagerPossibleScoreNotification { lureId = lure.Id };
        answer.possibleScores.Add(new() { currentValue = 70 });
        played.Hear(answer);
        played.Hear(answer);
        Assert.Equal([70, 70], heard);
    }

    [Fact]
    public void A_fishery_has_power_once_the_server_tells_of_it()
    {
        var powers = played.Game.FisheryPowerManager;
        Assert.False(powers.TryGetModel("lake", out _));
        played.Hear(
            new FisheryPowerNotification
            {
                scores = new() { fisheryId = "lake", total = 12 },
            }
        );
        Assert.True(powers.TryGetModel("lake", out var model));
        Assert.Equal(12, model.Status.CurrentScore);
    }
}
