using Tarnhook.Content;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.Rewards;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Tests.Content;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Ui;

public sealed class LureCardTests : IDisposable
{
    readonly Headless engine = new();
    readonly PlayerModel player = new();
    readonly LureCardController controller = new();
    readonly LureCardMainView card;

    public LureCardTests()
    {
        LiveContent.Init(ShippedContent.Read());
        player.Setup();
        var screen = SceneTree.Top.Child("Screen");
        screen.Add(new Canvas());
        card = screen.Put(LureCards.Card, At.Centre(260, 372));
        controller.Initialize(new());
    }

    public void Dispose()
    {
        engine.Dispose();
        LiveContent.Reset();
    }

    LureModel Show(int level, int copies, LureRarity rarity = LureRarity.COMMON)
    {
        var lure = player.Backpack.Lures.First(l => l.Rarity == rarity);
        lure.Update(copies, level < 0 ? lure.MaxLevel : level);
        controller.Setup(card, lure);
        controller.ResumeState();
        engine.Run(1);
        return lure;
    }

    [Theory]
    [InlineData(0, 0, "Hidden")]
    [InlineData(0, 1, "Basic")]
    [InlineData(0, 500, "ReadyToFuse")]
    [InlineData(2, 1, "Basic")]
    [InlineData(-1, 500, "AllStars")]
    [InlineData(-1, 1, "AllStars")]
    public void A_card_tells_what_can_be_done_with_its_lure(int level, int copies, string expected)
    {
        var lure = Show(level, copies);
        Assert.Equal(expected, card.cardStatusStateSwitch.CurrentState);
        // The first copy is the lure itself, and counts until it is used.
        var goal = lure.NextUpgrade is { } next ? $"/{next.FusionQuantity + (lure.Level == 0 ? 1 : 0)}" : "";
        Assert.Equal(
            copies == 1 && goal == "" ? "" : $"{(lure.Level == 0 ? copies : copies - 1)}{goal}",
            card.Card.CopiesText.Text
        );
    }

    [Theory]
    [InlineData(LureRarity.COMMON, true, "Hidden")]
    [InlineData(LureRarity.MYSTERIOUS, false, "Covered")]
    public void A_lure_for_a_while_says_how_long_and_how_often(LureRarity rarity, bool saysUses, string over)
    {
        var design = ShippedContent.Read();
        var record = design.lureTable.Find(each => each.rank == rarity.ToString())!;
        record.isConsumable = record.isTimeLimited = true;
        LiveContent.Init(design);
        player.Setup();
        var lure = Show(0, 1, rarity);
        lure.Limit.UpdateUses(3);
        lure.Limit.Update(
            new()
            {
                isVisible = true,
                isUsable = true,
                usabilityChangeIn = 3600,
            }
        );
        engine.Run(1);
        Assert.Equal(("#lure_limit_time_usable", "3x"), (card.LimitTitle.Text, card.LimitUses.Text));
        Assert.Equal((true, saysUses), (card.Limit.Active, card.LimitUses.Node.Active));
        lure.Limit.Update(new() { isVisible = true, isUsable = false });
        engine.Run(1);
        Assert.Equal(
            ("#lure_limit_time_will_was_usable", over),
            (card.LimitTitle.Text, card.cardStatusStateSwitch.CurrentState)
        );
    }

    [Theory]
    [InlineData(1, false)]
    [InlineData(3, true)]
    public void A_lure_in_the_dark_says_so_and_when_it_can_be_uncovered(int copies, bool canBeUncovered)
    {
        Show(0, copies, LureRarity.MYSTERIOUS);
        Assert.True(card.Card.Title.Node.ActiveInTree);
        Assert.Equal(("#card.secret", canBeUncovered), (card.Card.Title.Text, card.Card.Ready.ActiveInTree));
    }

    [Fact]
    public void A_reward_does_not_show_a_lure_that_is_still_in_the_dark()
    {
        var lure = player.Backpack.Lures.First(each => each.IsMysteriousLure);
        var reward = card.Node.Parent!.Put(RewardElements.Named, At.Centre(180, 246));
        foreach (var level in (int[])[0, 1])
        {
            lure.Update(1, level);
            reward.ForceSetup(
                new PackAmountElementWrapper(
                    new RewardContentModel(
                        new PackElementProto
                        {
                            packElementType = PackElementTypeEnumProto.LURE_PE,
                            id = lure.Id,
                            amount = 2,
                        }
                    ).FirstPackElement!,
                    player.Backpack
                )
            );
            var preview = new List<LurePreviewElement>();
            reward.Node.All(preview);
            Assert.Equal(
                level > 0 ? (true, lure.NameText) : (false, Phrasel.GetPhrasel("card.secret")),
                (Assert.Single(preview).lure.Node.Active, reward.nameText!.Node.Below<Label>()!.Text)
            );
        }
    }

    /// <summary>Its cards are no step to a next level any more.</summary>
    [Fact]
    public void Cards_of_an_uncovered_lure_from_the_dark_count_as_uses_on_top_of_those_it_has()
    {
        var design = ShippedContent.Read();
        var steps = design.lureTable.Find(each => each.rank == "MYSTERIOUS")!.listOfUpgrades;
        design.lureUpgradeTable.Find(each => each.id == steps[1])!.usesGain = 9;
        LiveContent.Init(design);
        player.Setup();
        var lure = player.Backpack.Lures.First(each => each.IsMysteriousLure);
        lure.Update(1, 1);
        lure.Limit.UpdateUses(10);
        controller.Setup(card, lure);
        controller.ResumeState();
        engine.Run(1);
        engine.Await(card.ForceProgressAmountWithAnimation(3));
        // Each of two cards is good for three fish.
        Assert.Equal("16x", card.LimitUses.Text);
    }

    [Fact]
    public void A_card_that_is_away_shows_the_change_when_it_is_back()
    {
        var lure = Show(0, 1);
        card.Node.Active = false;
        lure.Update(500, 0);
        Assert.Equal("Basic", card.cardStatusStateSwitch.CurrentState);
        card.Node.Active = true;
        Assert.Equal("ReadyToFuse", card.cardStatusStateSwitch.CurrentState);
    }

    [Fact]
    public void The_effect_ends_for_whoever_waits_also_when_the_card_goes()
    {
        Show(1, 5);
        var effect = controller.ShowFuseAnimation();
        engine.Run(5);
        Assert.False(effect.IsCompleted);
        card.Node.Active = false;
        engine.Await(effect);
        card.Node.Active = true;
        engine.Run(1);
        Assert.Equal(1, card.Card.Node.Scale.X);

        var count = card.ForceProgressAmountWithAnimation(3);
        engine.Run(5);
        var next = card.ForceProgressAmountWithAnimation(4);
        engine.Await(Task.WhenAll(count, next));
        Assert.Equal(3f / card.Model.Goal, card.Card.Copies.Value, 3);
    }
}
