using Tarnhook.Assets;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Events;

/// <summary>Part of what was won: as much as one reward along the bar takes.</summary>
/// <param name="Icon">Of the reward that comes next; none beyond the last one.</param>
/// <param name="From">Where the bar begins, from 0 to 1.</param>
public readonly record struct ThresholdProgressPart(ILoadEntry? Icon, float From, float To)
{
    public bool IsLastThreshold { get; init; }
}

/// <summary>Points that have just been won. Those of one event are told together.</summary>
/// <param name="model">Before it hears of them.</param>
public sealed class EventProgressToastModel(ShortEventModel model, int newPoints)
    : IToastModel,
        IIdentifiable,
        IMergeable<EventProgressToastModel>
{
    readonly int oldPoints = model.Progress;
    IReadOnlyList<ThresholdProgressPart>? parts;

    public ShortEventModel Event => model;
    public int NewPointsValue { get; private set; } = newPoints;

    /// <summary>All of them, also where they fill the bar more than once.</summary>
    public int Won => NewPointsValue - oldPoints;
    public string Id => model.Id;
    public bool ForceShow => false;
    public bool IsNews => true;

    /// <summary>None when nothing was won.</summary>
    public IReadOnlyList<ThresholdProgressPart> ProgressParts =>
        parts ??= [.. Split([.. model.Thresholds.Select(each => (each.GoalPoints, each.Icon))])];

    public void Merge(EventProgressToastModel other) => NewPointsValue = other.NewPointsValue;

    IEnumerable<ThresholdProgressPart> Split(IReadOnlyList<(int Goal, ILoadEntry? Icon)> thresholds)
    {
        int points = oldPoints;
        int before = 0;
        foreach (var (goal, icon) in thresholds)
        {
            if (points >= NewPointsValue)
                yield break;
            if (goal > points)
            {
                int more = Math.Min(NewPointsValue, goal) - points;
                yield return new(icon, Share(points), Share(points + more));
                points += more;
            }
            before = goal;

            float Share(int at) => Math.Clamp((at - before) / (float)(goal - before), 0, 1);
        }
        if (points < NewPointsValue)
            yield return new(null, 1, 1) { IsLastThreshold = true };
    }
}

/// <inheritdoc cref="EventProgressToastModel"/>
public sealed class EventProgressToast : Component, IToastElement<EventProgressToastModel>
{
    /// <summary>Seconds for the last part; those before it share as much.</summary>
    const float LastPart = 1.8f;
    const float FillsIn = .6f;

    public required LoadableImage icon;
    public required Label title;
    public required Label won;
    public required Bar bar;
    public required LoadableImage thresholdIcon;
    public required Sequence showAnimation;
    public required Sequence pointsAnimation;
    public required Sequence hideAnimation;

    EventProgressToastModel model = null!;

    public void Setup(EventProgressToastModel model)
    {
        this.model = model;
        icon.Setup(model.Event.Icon?.ToDefaultEntry());
        title.Text = model.Event.Title;
        won.Text = "";
        bar.Value = model.ProgressParts.FirstOrDefault().From;
        thresholdIcon.Setup(model.ProgressParts.FirstOrDefault().Icon);
    }

    public async Task Show()
    {
        await showAnimation.PlayAsync();
        won.Text = Phrasel.GetPhrasel("events.won", model.Won);
        pointsAnimation.Play();
        var parts = model.ProgressParts;
        for (int i = 0; i < parts.Count && !IsDestroyed; i++)
            await Show(parts[i], i == parts.Count - 1 ? LastPart : LastPart / (parts.Count - 1));
        if (!IsDestroyed)
            await hideAnimation.PlayAsync();
    }

    async Task Show(ThresholdProgressPart part, float seconds)
    {
        thresholdIcon.Setup(part.Icon);
        float fills = Math.Min(FillsIn, seconds * .7f);
        for (float time = 0; time < fills && !IsDestroyed; time += Clock.Delta)
        {
            bar.Value = part.From + (part.To - part.From) * time / fills;
            await Frames.Next();
        }
        if (IsDestroyed)
            return;
        bar.Value = part.To;
        if (part is { To: >= 1, IsLastThreshold: false })
            Sound.PlaySmall("threshold");
        await Frames.Seconds(seconds - fills);
    }

    public static readonly Template<EventProgressToast> Toast = new(
        "toasts/event-progress",
        ui =>
        {
            ui.Place(Toasts.Place(720, 120));
            var plate = ui.Panel(Fill, Skin.Small);
            plate.Node.Add(new CanvasGroup { Alpha = 0, BlocksPointer = false });
            var won = plate.Text(Right(160).Along(-20), Skin.Text.Heading.In(Skin.Sun));
            var bar = plate.Bar(Bottom(32).Inset(124, 0, 246, 0).Up(18), Skin.Gold);
            return new()
            {
                icon = plate.Image(Left(84).High(84).Along(24)),
                title = plate.Text(Top(44).Inset(124, 0, 190, 0).Up(-16), Skin.Text.Value.Sized(30).ToLeft),
                won = won,
                bar = bar,
                thresholdIcon = plate.Image(Spot(1, 0, 52, 52).Inset(0, 0, 186, 10)),
                showAnimation = ui.Sequence(
                    Step.Fade(plate, 0, 0),
                    Step.Anchored(plate, new(0, 24), 0),
                    Step.Fade(plate, 1, .15f),
                    Step.Join(Step.Anchored(plate, default, .25f, Curve.OutBack))
                ),
                pointsAnimation = ui.Sequence(Step.Punch(won, .3f, .3f)),
                hideAnimation = ui.Sequence(Step.Fade(plate, 0, .25f)),
            };
        }
    );
}
