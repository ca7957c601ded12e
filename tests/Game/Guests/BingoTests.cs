using Tarnhook.Features.Guests;
using Tarnhook.Protocol;
using Tarnhook.Tests.Gear;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Guests;

/// <summary>A card as a server tells it.</summary>
public sealed class BingoTests : IDisposable
{
    readonly PlayedGame played = new();

    public void Dispose() => played.Dispose();

    [Theory]
    [InlineData("row2", "d e f")]
    [InlineData("column3", "c f i")]
    [InlineData("up", "g e c")]
    [InlineData("down", "a e i")]
    public void A_line_is_full_with_the_fields_before_its_reward(string line, string fields)
    {
        var card = new BingoCardModel(Told());
        Assert.Equal(fields, string.Join(' ', card.FieldsOf(card.GetField(line)).Select(field => field.FieldId)));
        Assert.Null(card.Odds);
    }

    [Fact]
    public void A_card_need_not_have_draws_of_several_fields()
    {
        var told = Told();
        (told.multiDrawPrice, told.disableMultiSpinWhenNotEnoughFields) = (null, true);
        var card = new BingoCardModel(told);
        Assert.Null(card.MultiDrawPrice);
        Assert.False(card.IsMultiDrawUnlocked);
    }

    [Fact]
    public void A_bingo_may_have_neither_pictures_nor_rewards_for_diagonals()
    {
        var plain = Told();
        plain.ascendingDiagonalRewardField = plain.descendingDiagonalRewardField = null;
        var told = new BingoListNotification();
        told.bingoList.Add(Bingo(1, plain));
        told.bingoList.Add(Bingo(2, card: null));
        var model = new BingoModelList();
        model.Update(told);
        Assert.Equal([1UL], model.AvailableModels.Select(bingo => bingo.InstanceId));
        var card = model.AvailableModels[0].CurrentCardModel;
        Assert.Equal(15, card.AllFields.Count);
        plain.matrixFields[4].rewardGiven = true;
        model.Update(told);
        Assert.Equal(1, card.Marked);
    }

    /// <summary>Else whoever is there already can't go to it.</summary>
    [Fact]
    public void One_that_comes_while_he_plays_another_can_be_chosen_there()
    {
        var told = new BingoListNotification();
        told.bingoList.Add(Bingo(1, Told()));
        played.Hear(told);
        played.Game.BingoManager.OpenBingoWindow();
        played.Until(() => played.Game.GameStateMachine.CurrentState is BingoWindowState { IsActive: true });
        var picker = played.View<BingoMainView>().selection;
        Assert.False(picker.Node.Active);

        told.bingoList.Add(Bingo(2, Told()));
        played.Hear(told);
        Assert.True(picker.Node.Active);
        picker.Model.ExpandedState.Value = TarnhookStateSwitch.On;
        played.Engine.Run(30);
        played.Engine.Tap(picker.elements.CreatedElements[^1].Element.Get<PickerElement>()!.tabButton.button);
        played.Until(() => played.View<BingoMainView>() is { Model.InstanceId: 2 });
    }

    static Bingo Bingo(ulong instance, BingoCard? card) =>
        new()
        {
            id = $"bingo{instance}",
            instanceId = instance,
            status = FeatureCommons.Status.ACTIVE,
            currentCard = card,
        };

    static BingoCard Told()
    {
        var told = new BingoCard
        {
            bingoCardId = "unknown to the design",
            ascendingDiagonalRewardField = Field("up"),
            descendingDiagonalRewardField = Field("down"),
            singleDrawPrice = new() { resource = new() { id = "default" } },
            multiDrawPrice = new() { resource = new() { id = "default" } },
        };
        told.matrixFields.AddRange("abcdefghi".Select(id => Field($"{id}")));
        told.rowRewardFields.AddRange(Enumerable.Range(1, 3).Select(row => Field($"row{row}")));
        told.columnRewardFields.AddRange(Enumerable.Range(1, 3).Select(column => Field($"column{column}")));
        return told;

        static BingoCardField Field(string id) => new() { fieldId = id };
    }
}
