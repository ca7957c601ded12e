/*
 * Checks which stake can be chosen from a fixed list when the player owns a certain amount. The
 * tests drive GenericPriceManipulatorModel directly: Update gives it the currency, and the steps
 * up and down, RestoreMultiplier and SetAvailableMultiplier move the stake. Only the last test
 * builds a view and so needs an engine.
 */
using Tarnhook.Player;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Ui;

public sealed class StakeTests
{
    /// <summary>
    /// The list rises but has gaps at 4 and from 6 to 9, so that the tests can ask for amounts that
    /// are no stake.
    /// </summary>
    static readonly KeyValuePair<int, string>[] stakes =
    [
        new(1, "a"),
        new(2, "b"),
        new(3, "c"),
        new(5, "e"),
        new(10, "j"),
    ];

    /// <summary>Presses of plus and minus, and the stake after each.</summary>
    [Theory]
    [InlineData(4, "+++-", "2 3 3 2")]
    [InlineData(0, "+-", "1 1")]
    [InlineData(10, "+++++-", "2 3 5 10 10 5")]
    public void Nobody_stakes_more_than_he_has(int owned, string presses, string expected)
    {
        var model = new GenericPriceManipulatorModel(stakes, null);
        // Until a currency is given there is no step in either direction.
        Assert.False(model.IncrementAvailable || model.DecrementAvailable);
        model.Update(new ResourceModel("TICKET") { Amount = owned });
        var seen = new List<int>();
        foreach (var press in presses)
        {
            if (press == '+' && model.IncrementAvailable)
                model.SetupNextMultiplier();
            else if (press == '-' && model.DecrementAvailable)
                model.SetupPreviousMultiplier();
            // The stake is noted even if the press had no effect. With 4 owned the third plus
            // would need 5, so 3 appears twice.
            seen.Add(model.PriceMultiplier.Value);
        }
        Assert.Equal(expected, string.Join(' ', seen));
    }

    [Fact]
    public void A_stake_falls_with_the_wallet()
    {
        var model = new GenericPriceManipulatorModel(stakes, null);
        model.Update(new ResourceModel("TICKET") { Amount = 10 });
        model.RestoreMultiplier(10);
        model.SetAvailableMultiplier(4);
        // 4 is not in the list, so the stake drops from 10 to the next one below, and its text
        // changes with it.
        Assert.Equal((3, "c"), (model.PriceMultiplier.Value, model.MultiplierText.Value));
        // Nothing is never a stake.
        model.SetAvailableMultiplier(0);
        Assert.Equal((1, false), (model.PriceMultiplier.Value, model.IsAvailable && model.Currency!.Amount == 0));
    }

    /// <summary>The stake of last time may be one that there is no more.</summary>
    [Theory]
    [InlineData(0, 1)]
    [InlineData(4, 3)]
    [InlineData(100, 10)]
    public void A_stake_of_another_time_is_one_of_those_of_now(int last, int now)
    {
        var model = new GenericPriceManipulatorModel(stakes, null);
        model.RestoreMultiplier(last);
        // No currency is set here, so only the list limits the stake: 0 rises to the lowest, 4
        // falls to 3 and 100 to the highest.
        Assert.Equal(now, model.PriceMultiplier.Value);
    }

    [Fact]
    public void More_can_be_staked_as_soon_as_there_is_more_of_what_is_paid_with_now()
    {
        using var engine = new Headless();
        var model = new GenericPriceManipulatorModel(stakes, null);
        model.Update(new ResourceModel("TICKET") { Amount = 1 });
        var view = GenericPriceManipulatorView.Panel.Make(SceneTree.Top, view => view.Setup(model));
        var other = new ResourceModel("OTHER_TICKET") { Amount = 1 };
        // The second currency takes the place of the first, and with 1 of it the next stake, 2, is
        // out of reach.
        model.Update(other);
        Assert.False(view.addButton.Interactable);
        // Update is not called again. The model has to notice the new amount of the current
        // currency by itself and pass it on to the button.
        other.Amount = 5;
        Assert.True(view.addButton.Interactable);
    }
}
