using Tarnhook.Features.Village;
using Tarnhook.Protocol;

namespace Tarnhook.Tests.Village;

/// <summary>What the design of a village may say without harm.</summary>
public sealed class VillageContentTests
{
    [Fact]
    public void Of_two_quests_with_one_id_the_first_counts_and_one_without_is_left_out()
    {
        VillageQuestProto Quest(string? id, int value) =>
            new()
            {
                id = id,
                value = value,
                type = VillageQuestTypeEnumProto.BUILD_HOUSE,
                description = "",
            };
        var group = new VillageQuestGroupContentModel(
            new() { id = "settle", quests = { Quest("a", 1), Quest("a", 2), Quest(null, 4), Quest("b", 3) } }
        );
        Assert.Equal([1, 3], group.Quests.Values.Select(quest => quest.Value));
    }

    [Fact]
    public void A_design_without_pictures_of_its_own_shows_the_usual_ones()
    {
        Assert.Equal("village/scaffold", new VillageSettingsContentModel(new()).ScaffoldingLoadEntry.Path);
        var level = new HouseLevelContentModel(
            new()
            {
                upgradeSpeedUpPrice = new() { resource = "HARD_CURRENCY" },
                style = new()
                {
                    preview = new() { bundleName = "village", assetName = "library" },
                },
            }
        );
        Assert.Equal("village/library", level.Thumbnail.Path);
    }

    [Fact]
    public void A_shelf_shows_what_can_be_made_some_day_and_hides_what_is_a_secret()
    {
        WorkshopItemModel Item(string kind, bool isSecret) =>
            new(
                new(
                    new()
                    {
                        id = kind,
                        categoryId = "baits",
                        subcategoryId = kind,
                        visibleWhenLocked = !isSecret,
                        speedUpPrice = new() { resource = "HARD_CURRENCY" },
                    }
                )
            );
        WorkshopItemModel[] items = [Item("worms", isSecret: false), Item("squids", isSecret: true)];
        var shelf = new WorkshopCategoryModel(
            new(
                new()
                {
                    id = "baits",
                    subcategories =
                    {
                        new() { id = "worms" },
                        new() { id = "squids" },
                    },
                }
            ),
            items
        );
        shelf.UpdateVisibility();
        Assert.True(shelf.IsVisible);
        Assert.Equal(["worms"], shelf.Subcategories.Where(kind => kind.IsVisible).Select(kind => kind.Id));
        Assert.All(shelf.Subcategories, kind => Assert.True(kind.IsItemLocked));
        items[1].UpdateLocked(false);
        shelf.UpdateVisibility();
        Assert.Equal([true, false], shelf.Subcategories.Select(kind => kind.IsItemLocked));
        Assert.All(shelf.Subcategories, kind => Assert.True(kind.IsVisible));
    }

    [Theory]
    [InlineData(0, 1)]
    [InlineData(-50, .75f)]
    [InlineData(150, .5f)]
    public void What_lies_far_from_the_line_of_a_drum_is_smaller(float height, float size)
    {
        var drum = new Node();
        var modifier = drum.Add(new LotteryModifier { maxDistance = 100, targetSize = .5f });
        var element = drum.Child(At.Centre(10, 10), "Element");
        element.AnchoredPosition = new(0, height);
        modifier.OnElementUpdate(0, element);
        Assert.Equal(size, element.Scale.X, .001f);
        modifier.OnElementDisabled(0, element);
        Assert.Equal(1, element.Scale.X);
    }
}
