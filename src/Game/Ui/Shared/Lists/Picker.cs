using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>One of several things that a window is about, and those that it can turn to.</summary>
public sealed record PickerModel<TModel>(IReadOnlyList<TModel> Models, UpdatableModel<TModel> Selected) : IModel;

/// <summary>What one entry shows.</summary>
public interface IPickerElementModel : IModel
{
    /// <summary>Its text as it is shown, and whether it is selected.</summary>
    TabButtonModel Tab { get; }
    ILoadEntry? Icon { get; }
    TimeCounterModel? TimeCounterModel { get; }

    /// <summary>Below its name, such as how far the player has come with it; at the right edge where the time stands there.</summary>
    UpdatableModel<string> AdditionalText { get; }
}

/// <inheritdoc/>
public sealed record PickerElementModel(
    TabButtonModel Tab,
    ILoadEntry? Icon = null,
    TimeCounterModel? TimeCounterModel = null
) : IPickerElementModel
{
    public UpdatableModel<string> AdditionalText { get; } = new("");
}

public sealed class PickerViewModel : IModel
{
    public Adapter? Elements { get; set; }

    /// <summary>What is seen of the selected entry while the list is folded.</summary>
    public UpdatableModel<string> SelectedName { get; } = new("");
    public UpdatableModel<ILoadEntry?> SelectedIcon { get; } = new(null);
    public UpdatableModel<TimeCounterModel?> SelectedTimeCounter { get; } = new(null);
    public UpdatableModel<string> SelectedText { get; } = new("");

    /// <summary>What waits behind all entries; it is seen while the list is folded.</summary>
    public IAmountNotification? NotificationCounter { get; init; }
    public UpdatableModel<string> ExpandedState { get; } = new(TarnhookStateSwitch.Off);
}

/// <summary>An entry of the list.</summary>
public sealed class PickerElement : BaseElement<IPickerElementModel>
{
    public required NotificationTabButtonElement tabButton;
    public required LoadableImage icon;
    public required TimeCounterView timeCounterView;
    public required Label additionalText;

    /// <summary>Behind the additional text: only the folded list has an arrow there.</summary>
    internal float end = 18;
    internal const float Height = 84;

    public static readonly Template<PickerElement> Entry = new(
        "shared/picker-entry",
        ui =>
        {
            ui.Place(Centre(440, Height));
            var tab = ui.Put(TabButtons.Tab, Fill);
            tab.text!.Style = Skin.Text.Value.Sized(32).ToLeft;
            tab.text.Node.Place(Fill.Inset(88, 4, 14, 34));
            return new()
            {
                tabButton = tab,
                icon = ui.Image(Left(60).High(60).Along(14)),
                timeCounterView = ui.Put(TimeCounterView.Text, Spot(0, 0, 170, 34).Inset(80, 0, 0, 6)),
                additionalText = ui.Text(Spot(1, 0, 150, 34), Skin.Text.Small.ToRight),
            };
        }
    );

    protected override void OnModelChanged(IPickerElementModel? oldModel, IPickerElementModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        tabButton.Setup(newModel.Tab);
        icon.Setup(newModel.Icon);
        ShowTime(newModel.TimeCounterModel);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.AdditionalText, text => additionalText.Text = text);
    }

    internal void ShowTime(TimeCounterModel? time)
    {
        additionalText.Style = time is null ? Skin.Text.Small.ToLeft : Skin.Text.Small.ToRight;
        additionalText.Node.Place(time is null ? Fill.Inset(88, 44, end, 6) : Spot(1, 0, 150, 34).Inset(0, 0, end, 6));
        timeCounterView.Node.Active = time is not null;
        if (time is not null)
            timeCounterView.Setup(time);
    }
}

/// <summary>Pulls a list up out of the window that it is seen through: 0 is open, 1 is away.</summary>
public sealed class PickerContainerFoldExtension : ViewContainerExtension, ISetupable<float>
{
    /// <summary>The list with what is around it; its place when it is open is the origin.</summary>
    public required Node moved;

    /// <summary>Scrolls only while the list is quite open.</summary>
    public ScrollArea? scroll;

    /// <summary>Goes up by so much more than its height.</summary>
    public float offset;

    public float Value { get; private set; }

    public void Setup(float value)
    {
        Value = value;
        scroll.Live?.On = value == 0;
        Pull(value);
    }

    /// <summary>After the list has got another height.</summary>
    public void Refresh()
    {
        if (Container?.Adapter is not null)
            Container.FlushChanges();
        Pull(Value);
    }

    public override void OnAttach(ViewContainer container)
    {
        base.OnAttach(container);
        Refresh();
    }

    public override void OnDetach(ViewContainer container)
    {
        base.OnDetach(container);
        Pull(0);
    }

    void Pull(float value)
    {
        if (moved.Live is { } list)
            list.AnchoredPosition = new(0, (list.Size.Y + offset) * Math.Clamp(value, 0, 1));
    }
}

/// <summary>The selected entry; a press on it unfolds the others below.</summary>
public sealed class PickerView : BaseView<PickerViewModel>
{
    const float Edge = 10,
        Gap = 8,
        Shadow = 16,
        MostOfList = 420;

    /// <summary>Looks like the entries, and is one that is always chosen.</summary>
    public required PickerElement selected;
    public required ViewContainer elements;

    /// <summary>Moves the list, which is as high as its entries as long as there is room.</summary>
    public required PickerContainerFoldExtension fold;
    public required NotificationElement notification;

    [States("on", "off")]
    public required TarnhookStateSwitch expandedStateSwitch;

    public OrderedDelegate ExpandClicked { get; } = new();

    public static readonly Template<PickerView> Element = new(
        "shared/picker",
        ui =>
        {
            ui.Place(Centre(440, 84));
            ui.Panel(Fill, Skin.Tile);
            var selected = ui.Put(PickerElement.Entry, Fill);
            // Beside the arrow.
            selected.end = 60;
            selected.tabButton.text!.Node.Place(Fill.Inset(88, 4, 58, 34));
            var arrow = selected.Icon(Spot(1, .5f, 36, 36).Along(-18), "down");
            var below = ui.Clip(Top(MostOfList + Shadow).Turn(.5f, 1).Inset(-Shadow, 0, -Shadow, 0).Up(-88));
            var list = below.Panel(Top(MostOfList).Turn(.5f, 1).Inset(Shadow, 0, Shadow, 0), Skin.Panel);
            var entries = list.List(Fill.Inset(Edge, Edge, Edge, Edge), Flow.Down(Gap));
            entries.AddExtension(new ExpandElementsToLayout());
            var fold = entries.Add(
                new PickerContainerFoldExtension
                {
                    moved = list.Node,
                    scroll = entries.Above<ScrollArea>(),
                    offset = Shadow,
                    Container = entries,
                }
            );
            var badge = ui.Put(TabButtons.Badge, Spot(1, 1, 40, 40).Inset(0, -12, -10, 0));
            return new()
            {
                selected = selected,
                elements = entries,
                fold = fold,
                notification = badge,
                expandedStateSwitch = ui.Switch("on", "off")
                    .Show(list, "on")
                    .Change(fold, f => f.Value, (f, away) => f.Setup(away), Blends.Number, 1f, ("on", 0f))
                    .Change(
                        arrow.Node,
                        a => a.Euler.Z,
                        (a, turn) => a.Euler = new(0, 0, turn),
                        Blends.Number,
                        0f,
                        ("on", 180f)
                    )
                    .Blend(.14f, Curve.EaseOut),
            };
        }
    )
    {
        Example = view =>
        {
            var selected = new UpdatableModel<string>("fire");
            PickerElementModel Entry(string id, string text) =>
                new(
                    new TabButtonModel<string>(id, selected, text),
                    LoadEntry.CreateFromResource("icons/star"),
                    new(5000)
                )
                {
                    AdditionalText = { Value = "4/7" },
                };
            view.Setup(
                new()
                {
                    SelectedName = { Value = "Fire pike" },
                    SelectedIcon = { Value = LoadEntry.CreateFromResource("icons/star") },
                    SelectedTimeCounter = { Value = new(5000) },
                    Elements = new TkUniformListAdapter<IPickerElementModel>(
                        PickerElement.Entry,
                        [Entry("fire", "Fire pike"), Entry("ice", "Ice carp")]
                    ),
                    ExpandedState = { Value = TarnhookStateSwitch.On },
                }
            );
        },
    };

    protected override void WhenCreated()
    {
        base.WhenCreated();
        selected.tabButton.button.IsToggled = true;
        // The picker has one of its own.
        selected.tabButton.notification?.Node.Active = false;
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(selected.tabButton.button.OnClick, ExpandClicked.Invoke);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.ExpandedState, expandedStateSwitch.ChangeState);
        ModelObserver.Observe(Model.SelectedName, text => selected.tabButton.text!.Text = text);
        ModelObserver.Observe(Model.SelectedIcon, selected.icon.Setup);
        ModelObserver.Observe(Model.SelectedTimeCounter, selected.ShowTime);
        ModelObserver.Observe(Model.SelectedText, text => selected.additionalText.Text = text);
    }

    protected override void OnModelChanged(PickerViewModel? oldModel, PickerViewModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        elements.Setup(newModel.Elements);
        var entries = newModel.Elements?.Count ?? 0;
        fold.moved.SetSize(null, Math.Min(MostOfList, 2 * Edge + entries * (PickerElement.Height + Gap) - Gap));
        fold.Refresh();
        notification.Node.Active = newModel.NotificationCounter is not null;
        if (newModel.NotificationCounter is { } waiting)
            notification.Setup(waiting);
    }
}

/// <summary>A feature says what an entry shows; who wants to know what is chosen observes <c>Selected</c> of the model.</summary>
public abstract class BasePickerController<TModel>
    : BaseController<PickerView, PickerModel<TModel>, PickerViewModel, TarnhookContext>
{
    List<(TModel Model, PickerElementModel Entry)> entries = [];

    protected abstract PickerElementModel Describe(TModel model, UpdatableModel<TModel> selected);

    /// <summary>For below its name, such as how far the player has come with it; asked again after each change.</summary>
    protected virtual string TextOf(TModel model) => "";

    /// <summary>The same while the list is folded.</summary>
    protected virtual string SelectedTextOf(TModel model) => TextOf(model);

    protected override PickerViewModel CreateViewModel()
    {
        if (Model is null)
            return new();
        entries = [.. Model.Models.Select(model => (model, Describe(model, Model.Selected)))];
        foreach (var (model, entry) in entries)
            entry.AdditionalText.Value = TextOf(model);
        return new()
        {
            NotificationCounter = new AmountNotificationCounter(
                entries.Select(each => each.Entry.Tab.NotificationCounter.Value).OfType<IAmountNotification>()
            ),
            // Who stays with the one that he has is done with the list as well.
            Elements = new TkUniformListAdapter<IPickerElementModel>(
                PickerElement.Entry,
                entries.Select(each => each.Entry)
            ).WithAction(
                entry => ((PickerElement)entry).tabButton.button.OnClick.AddListener(Fold),
                entry => ((PickerElement)entry).tabButton.button.OnClick.RemoveListener(Fold)
            ),
        };
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.Selected, OnSelectedChanged);
        foreach (var (model, entry) in entries)
            ModelObserver.Observe(model as IUpdatableModel, () => ShowText(model, entry));
    }

    void ShowText(TModel model, PickerElementModel entry)
    {
        entry.AdditionalText.Value = TextOf(model);
        if (entry.Tab.IsSelected)
            ViewModel.SelectedText.Value = SelectedTextOf(model);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.ExpandClicked, ToggleExpandedState);
    }

    protected virtual void OnSelectedChanged(TModel model)
    {
        var entry = Describe(model, Model.Selected);
        ViewModel.SelectedName.Value = entry.Tab.Text ?? "";
        ViewModel.SelectedIcon.Value = entry.Icon;
        ViewModel.SelectedTimeCounter.Value = entry.TimeCounterModel;
        ViewModel.SelectedText.Value = SelectedTextOf(model);
        Fold();
    }

    void Fold() => ViewModel.ExpandedState.Value = TarnhookStateSwitch.Off;

    protected void ToggleExpandedState() =>
        ViewModel.ExpandedState.Value = TarnhookStateSwitch.ToggleState(ViewModel.ExpandedState.Value);
}
