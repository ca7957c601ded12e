using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>What lies beyond the last entry of a stepper.</summary>
public enum ComboBoxType
{
    Limited = 0,
    Circular = 1,
}

/// <summary>One entry of a stepper; its text is shown as it is.</summary>
public sealed record ComboBoxItem<T>(string Text, T Data);

/// <summary>Entries for steppers.</summary>
public static class ComboBoxItems
{
    /// <summary>Numbers at even distances: 5, 10, 15 … They read as the player writes them.</summary>
    public static IReadOnlyList<ComboBoxItem<T>> Numbers<T>(T minValue, T delta, int elementsCount)
        where T : System.Numerics.INumber<T>
    {
        var items = new List<ComboBoxItem<T>>(elementsCount);
        for (var (i, value) = (0, minValue); i < elementsCount; i++, value += delta)
            items.Add(new(value.ToString("N0", System.Globalization.CultureInfo.CurrentCulture), value));
        return items;
    }
}

public sealed class ComboBoxViewModel : IModel
{
    public UpdatableModel<string> SelectedText { get; } = new("");
    public UpdatableModel<bool> NextInteractable { get; } = new(true);
    public UpdatableModel<bool> PreviousInteractable { get; } = new(true);
}

/// <summary>One entry of a list at a time, with a button to each side.</summary>
public sealed class ComboBoxView : BaseView<ComboBoxViewModel>
{
    public ComboBoxType type;
    public required TkButton previousButton;
    public required TkButton nextButton;
    public required Label text;

    public OrderedDelegate PreviousClicked { get; } = new();
    public OrderedDelegate NextClicked { get; } = new();

    /// <summary><c>comboBox = panel.Put(ComboBoxView.Element, Top(76))</c></summary>
    public static readonly Template<ComboBoxView> Element = new(
        "shared/stepper",
        ui =>
        {
            ui.Place(Centre(440, 76));
            ui.Panel(Fill.Inset(30, 8, 30, 8), Skin.Well);
            var previous = ui.RoundButton(Left(76), "back");
            var next = ui.RoundButton(Right(76), "back");
            next.Below<Picture>()!.FlipX = true;
            return new()
            {
                previousButton = previous,
                nextButton = next,
                text = ui.Text(Fill.Inset(88, 0, 88, 0), Skin.Text.Value.Sized(34)),
            };
        }
    )
    {
        Example = view => view.Setup(new() { SelectedText = { Value = "English" } }),
    };

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(previousButton.OnClick, PreviousClicked.Invoke);
        Listen(nextButton.OnClick, NextClicked.Invoke);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.SelectedText, value => text.Text = value);
        ModelObserver.Observe(Model.NextInteractable, value => nextButton.Interactable = value);
        ModelObserver.Observe(Model.PreviousInteractable, value => previousButton.Interactable = value);
    }
}

/// <summary>Steps through a list. Nothing is selected until <see cref="Select"/>, or a press.</summary>
public sealed class ComboBoxController<T>
    : BaseViewModelController<ComboBoxView, IReadOnlyList<ComboBoxItem<T>>, ComboBoxViewModel, TarnhookContext>
{
    int selectedIndex = -1;

    public T? Selected => selectedIndex < 0 ? default : Model[selectedIndex].Data;
    public OrderedDelegate<T> SelectionChanged { get; } = new();

    protected override ComboBoxViewModel CreateViewModel()
    {
        // Other entries, and nothing of them is seen yet.
        selectedIndex = -1;
        return base.CreateViewModel();
    }

    public void Select(T value) =>
        SetSelectedIndex(Model.ToList().FindIndex(item => EqualityComparer<T>.Default.Equals(item.Data, value)));

    public void SelectNext() => Step(1);

    public void SelectPrevious() => Step(-1);

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.NextClicked, SelectNext);
        Dispatcher.RegisterEvent(View.PreviousClicked, SelectPrevious);
    }

    void Step(int by)
    {
        var next = selectedIndex < 0 && by < 0 ? Model.Count - 1 : selectedIndex + by;
        SetSelectedIndex(View.type == ComboBoxType.Circular ? (next + Model.Count) % Model.Count : next);
    }

    void SetSelectedIndex(int index)
    {
        if (index < 0 || index >= Model.Count)
            throw new ArgumentException("Combo box, selected not existing element");
        if (index == selectedIndex)
            return;
        selectedIndex = index;
        ViewModel.SelectedText.Value = Model[index].Text;
        if (View.type == ComboBoxType.Limited)
        {
            ViewModel.PreviousInteractable.Value = index > 0;
            ViewModel.NextInteractable.Value = index < Model.Count - 1;
        }
        SelectionChanged.Invoke(Model[index].Data);
    }
}
