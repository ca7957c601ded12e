using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Ui;

public sealed class ComboBoxTests : IDisposable
{
    readonly Headless engine = new();

    public void Dispose() => engine.Dispose();

    [Fact]
    public void A_stepper_that_gets_other_entries_shows_what_is_selected_then()
    {
        var view = ComboBoxView.Element.Make(SceneTree.Top);
        var stepper = new ComboBoxController<int>();
        stepper.Setup(view, ComboBoxItems.Numbers(10, 10, 3));
        stepper.ResumeState();
        stepper.Select(30);
        Assert.Equal(("30", false), (view.text.Text, view.nextButton.Interactable));
        stepper.Setup(ComboBoxItems.Numbers(1, 1, 2));
        Assert.Equal(0, stepper.Selected);
        stepper.Select(1);
        Assert.Equal(("1", false), (view.text.Text, view.previousButton.Interactable));
        stepper.Setup(ComboBoxItems.Numbers(5, 1, 2));
        stepper.Select(5);
        Assert.Equal(("5", false), (view.text.Text, view.previousButton.Interactable));
    }
}
