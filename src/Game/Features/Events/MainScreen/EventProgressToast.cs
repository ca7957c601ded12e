using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Events;

/// <summary>Points that have just been won. Those of one event are told together.</summary>
public sealed class EventProgressToastModel(ShortEventModel model, int won) : IMergeableToast
{
    public ShortEventModel Event => model;
    public int Won { get; private set; } = won;
    public string Id => model.Id;
    public bool ForceShow => false;

    public void Merge(IToastModel other) => Won += ((EventProgressToastModel)other).Won;
}

/// <inheritdoc cref="EventProgressToastModel"/>
public sealed class EventProgressToast : Component, IToastElement<EventProgressToastModel>
{
    public required LoadableImage icon;
    public required Label title;
    public required Label won;
    public required Bar bar;
    public required Label points;
    public required Sequence animation;

    public void Setup(EventProgressToastModel model)
    {
        icon.Setup(model.Event.Icon?.ToDefaultEntry());
        title.Text = model.Event.Title;
        won.Text = Phrasel.GetPhrasel("events.won", model.Won);
        bar.Value = model.Event.ShareOfNextThreshold;
        points.Text = model.Event.NextThreshold is { } next
            ? $"{model.Event.Progress} / {next.GoalPoints}"
            : $"{model.Event.Progress}";
    }

    public async Task Show() => await animation.PlayAsync();

    public static readonly Template<EventProgressToast> Toast = new(
        "toasts/event-progress",
        ui =>
        {
            ui.Place(Toasts.Place(720, 120));
            var plate = ui.Panel(Fill, Skin.Small);
            plate.Node.Add(new CanvasGroup { Alpha = 0, BlocksPointer = false });
            var bar = plate.Bar(Bottom(32).Inset(124, 0, 190, 0).Up(18), Skin.Gold);
            return new()
            {
                icon = plate.Image(Left(84).High(84).Along(24)),
                title = plate.Text(Top(44).Inset(124, 0, 190, 0).Up(-16), Skin.Text.Value.Sized(30).ToLeft),
                won = plate.Text(Right(160).Along(-20), Skin.Text.Heading.In(Skin.Sun)),
                bar = bar,
                points = bar.Text(Fill, Skin.Text.Small.Sized(22).Edged()),
                animation = ui.Sequence(Toasts.ComesAndGoes(plate, 1.8f)),
            };
        }
    );
}
