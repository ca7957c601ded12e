using Tarnhook.Features.Village;
using Tarnhook.Protocol;
using Tarnhook.Tests.Gear;

namespace Tarnhook.Tests.Village;

/// <summary>The village of another server, or of another design than the one in which somebody has built.</summary>
public sealed class ForeignVillageTests : IDisposable
{
    readonly ConfigFile before = Config.File;
    readonly PlayedGame played;

    public ForeignVillageTests()
    {
        Config.File = new("debugControlsEnabled = true\nserverName = local\nserverIndex = 0\nversionCode = 100");
        played = new(change: design =>
        {
            // Nothing can be built of it, and nobody can read about that.
            design.houseTable.Insert(0, new() { id = "castle", type = HouseTypeProto.MAIN_HOUSE });
            design.researchTree!.levels[0].researchFieldIds.Insert(0, "alchemy");
            // Known, but with nothing to read yet, and a farm that does not say what it makes.
            design.researchFieldTable.Insert(0, new() { id = "astronomy", bonusDescriptionId = "library" });
            design.researchTree.levels[0].researchFieldIds.Insert(0, "astronomy");
            design.farmTable.Find(farm => farm.id == "ropewalk")!.stats.Clear();
            design.houseTable.Find(house => house.id == "sawmill")!.placementId = "place.hill";
            design.houseTable.Find(house => house.id == "library")!.placementId = null;
        });
    }

    VillageManager Village => played.Game.VillageManager;

    public void Dispose()
    {
        played.Dispose();
        Config.File = before;
    }

    HouseModel House(string id) => Village.Model.AllHouses.Single(house => house.Id == id);

    [Fact]
    public void A_house_or_an_order_that_the_design_does_not_know_keeps_nothing_else_from_the_player()
    {
        var library = played.Game.LibraryManager.Model!;
        Assert.Equal(library.Fields.Count, library.Tree.Sum(column => column.Fields.Count));
        var read = new LibraryDetails();
        read.fields.AddRange(library.Fields.Select(field => new ResearchField { id = field.Id, level = 99 }));
        Village.Model.Update(
            new VillageOverviewReply
            {
                availableHouses = { "castle", "workshop", "library", "sawmill", "ropewalk" },
                houses =
                {
                    new() { id = "castle", level = 1 },
                    new()
                    {
                        id = "workshop",
                        level = 1,
                        workshopDetails = new()
                        {
                            nextStats = new() { itemIds = { "elixir" } },
                            queue =
                            {
                                new()
                                {
                                    itemId = "elixir",
                                    itemSerial = 1,
                                    remainingSeconds = 60,
                                    speedUpPrice = new()
                                    {
                                        price = 1,
                                        resource = new() { id = "HARD_CURRENCY" },
                                    },
                                },
                            },
                        },
                    },
                    new()
                    {
                        id = "library",
                        level = 1,
                        libraryDetails = read,
                    },
                    new()
                    {
                        id = "sawmill",
                        level = 99,
                        farmDetails = new() { producedResources = 7 },
                    },
                    new()
                    {
                        id = "ropewalk",
                        level = 1,
                        farmDetails = new() { producedResources = 8 },
                    },
                },
            }
        );
        Assert.Equal(7, ((FarmModel)House("sawmill")).ProducedResources);
        Assert.False(House("sawmill").IsUpgradable);
        Assert.NotEmpty(House("ropewalk").BonusModel!.CurrentBonuses);
        Assert.All(library.Fields, field => Assert.True(field.MaxLevel));
        Assert.Equal("elixir", played.Game.WorkshopManager.WorkshopModel!.CurrentlyCraftedItem!.ItemId);
    }

    /// <summary>How many builders there are, what a farm makes, what it costs to be ready at once, and that a house stays.</summary>
    [Fact]
    public void What_a_server_does_not_say_is_taken_from_the_design()
    {
        var (forge, library) = ((FarmModel)House("forge"), played.Game.LibraryManager.Model!);
        Village.Model.Update(new GetHouseBonusesReply());
        library.Update(new LibraryDetails());
        Assert.True(Village.Model.IsParallelHouseUpgradeAvailable && library.IsParallelResearchAvailable);
        Village.Model.Update(
            new HouseDetails
            {
                id = "forge",
                level = 1,
                pendingUpgradeInSeconds = 60,
                farmDetails = new() { producedResources = 3 },
            }
        );
        Assert.False(forge.IsStorageFull);
        Assert.True(forge.SpeedUpUpgradePrice is { IsValid: true, IsFree: false });
    }

    /// <summary>Its clock may go a little slower than ours.</summary>
    [Fact]
    public void A_house_is_celebrated_once_it_is_ready()
    {
        var game = played.Game;
        game.Command("Maker.Become", ("level", 13));
        game.Command("Wallet.Add", ("resource", "timber"), ("amount", 1000));
        Assert.NotNull(played.Ask<HouseUpgradeReply>(new HouseUpgradeRequest { houseId = "sawmill" }).house);
        List<int> celebrated = [];
        Village.HouseBuiltAnimation.Add(house => celebrated.Add(house.Level));
        var sawmill = House("sawmill");
        sawmill.Upgraded.Invoke();
        played.Until(() => sawmill.DuringUpgrade);
        Assert.Empty(celebrated);
        played.ServerClock.Pass(TimeSpan.FromSeconds(30));
        sawmill.Upgraded.Invoke();
        played.Until(() => celebrated.Count > 0);
        Assert.Equal([1], celebrated);
    }

    [Fact]
    public void A_house_without_a_place_that_this_game_knows_stands_on_the_shore_too()
    {
        Village.Model.UpdateActiveHouses(["sawmill", "library", "workshop"]);
        played.Game.GameStateMachine.ChangeState<VillageHubState, VillageModel>(Village.Model, ChangeStateFlag.Add);
        played.UntilCalm();
        Assert.Equal(
            Village.Model.ActiveHouses.Order(),
            played
                .View<VillageHubView>()
                .villageScene.Houses.Where(view => view.Node.Active)
                .Select(view => view.Model.Id)
                .Order()
        );
    }

    [Fact]
    public void What_is_ready_on_the_bench_is_asked_for_until_the_server_is_ready_too()
    {
        var workshop = played.Game.WorkshopManager.WorkshopModel!;
        void Tell(int seconds) =>
            workshop.Update(
                new WorkshopDetails
                {
                    queue =
                    {
                        new()
                        {
                            itemId = "worm_tin",
                            remainingSeconds = seconds,
                            claimable = seconds == 0,
                        },
                    },
                }
            );
        var asked = played.Refuse<ClaimWorkshopItemsRequest>();
        Tell(60);
        played.Game.GameStateMachine.ChangeState<WorkshopState, WorkshopModel>(workshop, ChangeStateFlag.Add);
        played.UntilCalm();
        Assert.Equal(0, asked());
        Tell(0);
        played.Until(() => asked() == 2);
    }
}
