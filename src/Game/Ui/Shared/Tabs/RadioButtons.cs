namespace Tarnhook.Ui.Shared;

/// <summary>Buttons of a layout of which one is on. For tabs that have pages there is <see cref="TabPages"/>.</summary>
public sealed class RadioButtonsNew : Component
{
    public required IReadOnlyList<ToggleButton> buttons;

    public OrderedDelegate<ToggleButton> selected { get; } = new();

    /// <summary>None until <see cref="Select"/>, or a press.</summary>
    public ToggleButton? selectedButton { get; private set; }

    /// <exception cref="ArgumentException">The button is none of these.</exception>
    public void Select(ToggleButton button)
    {
        if (!buttons.Contains(button))
            throw new ArgumentException($"Button {button.Node.Name} does not belong to radio buttons @{Node.Name}");
        selectedButton = button;
        foreach (var one in buttons)
            one.IsToggled = one == button;
        selected.Invoke(button);
    }

    protected override void WhenCreated()
    {
        foreach (var button in buttons)
        {
            button.IsLocked = true;
            button.OnClick.AddListener(() => Select(button));
        }
    }
}

/// <summary>One button of a <see cref="DynamicRadioButtons"/>.</summary>
/// <param name="data">What the button stands for.</param>
public sealed record DynamicRadioButtonDefinition<T>(T data)
{
    /// <summary>Seen while this one is selected.</summary>
    public Node? gameObject { get; init; }

    /// <summary>A key.</summary>
    public string? text { get; init; }
    public Action<Node, T>? onSetup { get; init; }

    /// <summary>A press tells of it and selects nothing.</summary>
    public bool isExternalLink { get; init; }
    public ILoadEntry? icon { get; init; }
    public IAmountNotification? notification { get; set; }
}

/// <summary>
/// Buttons that are made for things, one of which is selected, and perhaps a part of the window for each:
/// <c>row.Add(new DynamicRadioButtons&lt;ShopTab&gt; { container = row.Put(TabButtons.Row, Fill) })</c>.
/// </summary>
public class DynamicRadioButtons<T> : Component
    where T : notnull
{
    static readonly Dictionary<int, ITemplate> templates = new() { [0] = TabButtons.Tab, [1] = TabButtons.IconTab };

    readonly UpdatableModel<string> tab = new("");
    List<DynamicRadioButtonDefinition<T>> dataInOrder = [];
    DynamicRadioButtonDefinition<T>? chosen;

    public required ViewContainer container;

    /// <summary>Selects the first one after each set-up.</summary>
    public bool autoInit = true;

    /// <summary>Whoever listens to <see cref="OnOverridenSelectionChange"/> shows and hides the parts.</summary>
    public bool OverrideSelectionBehaviour { get; set; }

    public OrderedDelegate<T> OnSelectionChanged { get; } = new();
    public OrderedDelegate<T> OnImmediateSelection { get; } = new();
    public OrderedDelegate<T> OnExternalLinkClicked { get; } = new();
    public OrderedDelegate<Node, bool> OnOverridenSelectionChange { get; } = new();

    public void SetupWithData(IEnumerable<T> items, bool forceAutoInit = false) =>
        SetupWithDataDefinition(items.Select(item => new DynamicRadioButtonDefinition<T>(item)), forceAutoInit);

    public void SetupWithDataDefinition(
        IEnumerable<DynamicRadioButtonDefinition<T>> definitions,
        bool forceAutoInit = false
    )
    {
        Show(chosen, false);
        chosen = null;
        tab.Value = "";
        dataInOrder = [.. definitions];
        dataInOrder.ForEach(one => Show(one, false));
        container.Setup(
            new DifferentPrefabsListAdapter<DynamicRadioButtonDefinition<T>>(
                templates,
                dataInOrder,
                Setup,
                one => one.icon is null ? 0 : 1
            )
        );
        if ((autoInit || forceAutoInit) && dataInOrder.Count > 0)
            Select(dataInOrder[0].data);
    }

    public void Select(T item)
    {
        if (Choose(item))
            OnSelectionChanged.Invoke(item);
    }

    /// <summary>Nothing moves, and nobody is told of a change that the player has made.</summary>
    public void SilentSelect(T item)
    {
        if (Choose(item))
            OnImmediateSelection.Invoke(item);
    }

    public T? GetSelected() => chosen is null ? default : chosen.data;

    /// <summary>-1 when it has no button.</summary>
    public int GetOrder(T item) => dataInOrder.FindIndex(one => one.data.Equals(item));

    public DynamicRadioButtonDefinition<T>? GetButtonDefinition(int index) => dataInOrder.ElementAtOrDefault(index);

    public ToggleButton? GetButton(T item) =>
        container.TryGetCreateElement(GetOrder(item), out var made) ? made.Element.Below<ToggleButton>() : null;

    public void EnumerateButtons(Action<ToggleButton, T> each)
    {
        foreach (var one in dataInOrder)
            if (GetButton(one.data) is { } button)
                each(button, one.data);
    }

    void Setup(Node element, DynamicRadioButtonDefinition<T> one)
    {
        var text = one.text is null ? null : Localization.Phrasel.GetPhrasel(one.text);
        var id = $"{GetOrder(one.data)}";
        if (one.icon is { } icon)
        {
            var model = new IconTab(icon, id, tab, text, Press(one));
            model.WithNotification(one.notification);
            element.Get<IconTabButtonElement>()!.Setup(model);
        }
        else
            element
                .Get<NotificationTabButtonElement>()!
                .Setup(new Tab(id, tab, text, Press(one)).WithNotification(one.notification));
        one.onSetup?.Invoke(element, one.data);
    }

    Action Press(DynamicRadioButtonDefinition<T> one) =>
        () =>
        {
            if (one.isExternalLink)
                OnExternalLinkClicked.Invoke(one.data);
            else
                Select(one.data);
        };

    bool Choose(T item)
    {
        if (dataInOrder.Find(one => one.data.Equals(item)) is not { } next || next == chosen)
            return false;
        Show(chosen, false);
        chosen = next;
        tab.Value = $"{GetOrder(item)}";
        Show(next, true);
        return true;
    }

    void Show(DynamicRadioButtonDefinition<T>? one, bool isShown)
    {
        if (one?.gameObject.Live is not { } part)
            return;
        if (OverrideSelectionBehaviour)
            OnOverridenSelectionChange.Invoke(part, isShown);
        else
            part.Active = isShown;
    }

    sealed class Tab(string id, UpdatableModel<string> selected, string? text, Action press)
        : TabButtonModel<string>(id, selected, text)
    {
        public override void Select() => press();
    }

    sealed class IconTab(ILoadEntry icon, string id, UpdatableModel<string> selected, string? text, Action press)
        : IconTabButtonModel<string>(icon, id, selected, text)
    {
        public override void Select() => press();
    }
}
