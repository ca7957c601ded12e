using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Events;

/// <summary>An event of any kind, as a poster.</summary>
public sealed class EventElement : BaseElement<EventModel>
{
    public required TkButton button;

    /// <summary>What it is about, before its view.</summary>
    public required LoadableImage figure;

    /// <summary>Where it is.</summary>
    public required LoadableImage thumbnail;
    public required Label eventTitleText;
    public required Label eventDescriptionText;
    public required TimerTextCanvas timer;
    public required NotificationElement notificationElement;
    public required EventSneakPeekUIElement sneakPeekElement;

    /// <summary>For what the time before them is.</summary>
    public required IReadOnlyList<PhraselText> afterTime;
    string? placedAfter;

    /// <summary>Of its kind, on the first one of them.</summary>
    public PhraselText? kind;

    /// <summary>What to do next, where there is room for it.</summary>
    public Label? nextAim;
    public Bar? bar;
    public TkButton? goButton;

    /// <summary>The same, where it leads to the rod.</summary>
    public TkButton? fishButton;
    public required CompositeRewardElement nextReward;

    /// <summary>Where the next reward is known by its picture alone.</summary>
    public LoadableImage? prize;

    [States("Active", "Finished", "Approaching", "Locked")]
    public required TarnhookStateSwitch stateSwitch;

    /// <summary>In place of its figure.</summary>
    public bool ShowsIcon
    {
        get;
        set
        {
            field = value;
            ShowFigure();
        }
    }

    public Action<EventModel>? Clicked { get; set; }
    public Action<ShortEventGoalModel>? GoClicked { get; set; }

    internal const float Large = 724;

    static readonly PanelLook Tape = new(Colour.Hex("#F3E7B8E6"), Colour.Hex("#E5D394E6"))
    {
        Radius = 3,
        Edge = 0,
        Shadow = 3,
        Rim = Colour.White with { A = 0 },
        RimBelow = Colour.White with { A = 0 },
        Nets = false,
    };

    static readonly TextStyle quiet = Skin.Text.Label.ToLeft.In(Skin.OnPaper with { A = .75f });

    public static readonly Template<EventElement> Poster = new(
        "events/poster",
        ui =>
        {
            ui.Place(Centre(366, 322));
            var sheet = Sheet(ui, Fill.Inset(14, 26, 14, 8));
            var thumbnail = sheet.FramedPicture(Top(136).Inset(12, 14, 12, 0), radius: 4, hasRim: false);
            var timer = Timer(sheet, Spot(0, 0, 200, 30).Inset(14, 0, 0, 10), 25);
            var reward = sheet.Put(RewardElements.Bare, Spot(1, 0, 180, 200).Turn(1, 0).Inset(0, 0, 8, 8));
            reward.Node.Scale = new(.34f);
            // Written on the tape that holds the first one of a kind.
            var tape = sheet.Panel(Spot(0, 1, 210, 40).Inset(-14, 0, 0, 0).Up(14), Tape);
            tape.Node.Euler = new(0, 0, 2);
            var kind = tape.Text(Fill.Inset(12, 0, 12, 0), Skin.Text.Value.Sized(24).In(Skin.OnPaper));
            PhraselText Word(string key) => sheet.Phrase(Bottom(30).Inset(14, 0, 12, 0).Up(10), quiet.Sized(21), key);
            var (soon, waits, over) = (Word("events.soon"), Word("events.waits"), Word("events.over"));
            return new()
            {
                button = sheet,
                thumbnail = thumbnail,
                figure = Figure(sheet, Top(132).Inset(-6, 0, -6, 0).Up(-16)),
                eventTitleText = sheet.Text(
                    Top(36).Inset(16, 0, 16, 0).Up(-152),
                    Skin.Text.Heading.Sized(31).ToLeft.In(Skin.OnPaper)
                ),
                eventDescriptionText = sheet.Text(
                    Top(54).Inset(16, 0, 58, 0).Up(-188),
                    quiet.Sized(22) with
                    {
                        Wrap = true,
                        Align = new(0, 1),
                    }
                ),
                timer = timer,
                afterTime = [soon, waits],
                kind = kind.Node.Add(new PhraselText()),
                nextReward = reward,
                bar = sheet.Bar(Bottom(14).Inset(14, 0, 72, 0).Up(44), Skin.Green, isOnPaper: true),
                notificationElement = sheet.Put(TabButtons.Badge, Spot(1, 1, 36, 36).Up(12).Along(10)),
                sneakPeekElement = sheet.Put(EventSneakPeekUIElement.Mark, Spot(1, 1, 130, 52).Inset(0, 110, 14, 0)),
                stateSwitch = States(ui, timer, soon, waits, over),
            };
        }
    );

    /// <summary>The one that matters most, with what to do next and what that brings.</summary>
    public static readonly Template<EventElement> Featured = new(
        "events/featured",
        ui =>
        {
            ui.Place(Centre(Large, 928));
            var sheet = Sheet(ui, Fill.Inset(12, 24, 12, 16));
            var thumbnail = sheet.FramedPicture(Fill.Inset(14, 14, 14, 376), radius: 4, hasRim: false);
            var timer = Timer(sheet, Spot(0, 0, 300, 44).Inset(28, 0, 0, 36), 34);
            var reward = sheet.Put(RewardElements.Bare, Spot(1, 0, 180, 200).Turn(1, 0).Inset(0, 0, 34, 142));
            reward.Node.Scale = new(.72f);
            var foot = Spot(1, 0, 280, 92).Inset(0, 0, 28, 32);
            PhraselText Word(string key) => sheet.Phrase(Bottom(44).Inset(28, 0, 320, 0).Up(36), quiet, key);
            var (soon, waits, over) = (Word("events.soon"), Word("events.waits"), Word("events.over"));
            var bar = sheet.Bar(Bottom(30).Inset(28, 0, 200, 0).Up(198), Skin.Green, isOnPaper: true);
            return new()
            {
                button = sheet,
                thumbnail = thumbnail,
                figure = Figure(sheet, Fill.Inset(-10, 60, -60, 420)),
                eventTitleText = sheet.Text(
                    Bottom(70).Inset(28, 0, 28, 0).Up(296),
                    Skin.Text.Title.ToLeft.In(Skin.OnPaper)
                ),
                eventDescriptionText = sheet.Text(Bottom(66).Inset(28, 0, 170, 0).Up(234), quiet.Sized(28)),
                timer = timer,
                afterTime = [soon, waits],
                nextAim = sheet.Text(
                    Bottom(42).Inset(28, 0, 200, 0).Up(142),
                    Skin.Text.Value.Sized(30).ToLeft.In(Skin.OnPaper)
                ),
                bar = bar,
                goButton = sheet.Button(foot, Skin.Red, "events.go").AsMain(),
                fishButton = sheet.Button(foot, Skin.Red, "events.fish", "cast").AsMain(),
                nextReward = reward,
                prize = sheet.Image(Spot(1, 0, 130, 130).Inset(0, 0, 36, 150), "Prize"),
                notificationElement = sheet.Put(TabButtons.Badge, Spot(1, 1, 38, 38).Up(14).Along(10)),
                sneakPeekElement = sheet.Put(EventSneakPeekUIElement.Mark, Spot(1, 0, 130, 52).Inset(0, 0, 28, 380)),
                stateSwitch = States(ui, timer, soon, waits, over),
            };
        }
    );

    static TkButton Sheet(Node ui, At at)
    {
        var sheet = ui.Tile(at.Turn(.5f, 1), Skin.Sheet);
        sheet.Held(By.Pin);
        return sheet;
    }

    static LoadableImage Figure(INode sheet, At at)
    {
        var figure = sheet.Image(at, "Figure");
        figure.Component!.Effect = PaintEffect.Raised;
        figure.Component.Keep = true;
        return figure;
    }

    static TimerTextCanvas Timer(INode sheet, At at, float size)
    {
        var timer = sheet.Put(Countdowns.Text, at);
        timer.TextComponent!.Style = Skin.Text.Value.Sized(size).ToLeft.In(Skin.OnPaper);
        return timer;
    }

    static TarnhookStateSwitch States(
        Node ui,
        TimerTextCanvas timer,
        PhraselText soon,
        PhraselText waits,
        PhraselText over
    ) =>
        ui.Switch("Active", "Finished", "Approaching", "Locked")
            .Show(timer, "Active", "Approaching", "Locked")
            .Show(soon, "Approaching")
            .Show(waits, "Locked")
            .Show(over, "Finished");

    /// <param name="key">None for all but the first one of a kind.</param>
    public void ShowTitle(string? key)
    {
        kind?.Node.Parent!.Active = key is not null;
        kind?.Setup(key ?? "");
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, () => Clicked?.Invoke(Model));
        Listen(goButton?.OnClick, Go);
        Listen(fishButton?.OnClick, Go);
    }

    void Go()
    {
        if ((Model as ShortEventModel)?.NextGoal is { } goal)
            GoClicked?.Invoke(goal);
        else
            Clicked?.Invoke(Model);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        // Nobody pins a poster quite straight, and a new one still swings.
        var tilt = (Model.Id.Sum(letter => letter) % 5 - 2) * .55f;
        button.Node.Euler = new(0, 0, tilt);
        if (Model is { HasBeenSeen: false, HasBeenSeenInCurrentSession: false })
            Sequence.Run(
                button,
                Step.Turn(button, new(0, 0, tilt + 6), 0),
                Step.Turn(button, new(0, 0, tilt - 3), .4f, Curve.EaseInOut),
                Step.Turn(button, new(0, 0, tilt), .35f, Curve.EaseInOut)
            );
        ModelObserver.Observe(Model, UpdateElement);
    }

    IEnumerable<string> Words
    {
        get
        {
            var hasBegun = Model.Status.State is EventState.Active or EventState.Finished;
            // "Challenge" alone says not where.
            if (Model.PlankName != Model.Title)
                yield return Model.Title;
            if (hasBegun && Model.DayNumber > 0)
                yield return Phrasel.GetPhrasel("events.day", Model.DayNumber);
            if (hasBegun && Model.HasPlace)
                yield return Phrasel.GetPhrasel("events.place", Model.MyPlace);
            yield return Model.Description;
        }
    }

    /// <summary>A dot at the end of a line would join nothing: there the next one does.</summary>
    string Join(string line, string next)
    {
        const string Dot = "  ·  ";
        // What is hardly longer than a line becomes a little smaller.
        const float Squeeze = 1.15f;
        float room = eventDescriptionText.Node.Size.X;
        return Width(line) <= room * Squeeze && Width($"{line}{Dot}{next.Split(' ')[0]}") > room
            ? $"{line}\n{next}"
            : $"{line}{Dot}{next}";

        float Width(string text) => eventDescriptionText.Measure(text: text).X;
    }

    void ShowFigure() => figure.Setup((ShowsIcon ? Model.Icon : Model.Figure)?.ToDefaultEntry());

    /// <summary>"3 h 59 min" takes more room than "4 h".</summary>
    protected override void EachFrame()
    {
        base.EachFrame();
        if (placedAfter != timer.Text)
            PlaceWords();
    }

    void PlaceWords()
    {
        placedAfter = timer.Text;
        foreach (var word in afterTime)
            word.Node.RoomBefore = timer.Node.RoomBefore + Countdowns.Before + timer.TextComponent!.Measure().X + 10;
    }

    void UpdateElement()
    {
        ShowFigure();
        // What has no place of its own happens where he is.
        var picture = Model.Thumbnail ?? Game.Instance.FisheryManager.CurrentFisheryModel?.SmallIcon;
        thumbnail.Setup(picture?.ToDefaultEntry());
        eventTitleText.Text = Model.PlankName;
        eventTitleText.Style = eventTitleText.Style.In(
            Model.Difficulty switch
            {
                1 => Skin.Green.Deep,
                2 => Skin.Gold.Deep,
                3 => Skin.Red.Body,
                4 => Skin.Red.Deep,
                _ => Skin.OnPaper,
            }
        );
        notificationElement.Setup(Model);
        sneakPeekElement.Setup(Model.SneakPeek);
        stateSwitch.ChangeState(Model.Status.State.ToString());
        timer.Node.Active = Model.Status.State switch
        {
            EventState.Active => Model is { HideTimers: false, Status.IsInfiniteEvent: false },
            EventState.Finished => false,
            _ => true,
        };
        timer.Setup(Model.Status.State == EventState.Approaching ? Model.Status.StartTime : Model.Status.EndTime);
        PlaceWords();
        nextAim?.Text = Model.NextAim ?? "";
        var shortEvent = Model as ShortEventModel;
        var isOn = shortEvent is { Status.State: EventState.Active };
        var next = Model.Goal;
        // The line below the bar tells of a task: then it is the task that fills it.
        if (next is not null && nextAim is not null && shortEvent is null)
            next = Model.Task ?? next;
        // The prize of the whole trip isn't that of one task: without it words and bar have the room beside them.
        if (nextAim is not null)
        {
            var isBare = shortEvent is null && next?.Prize is null;
            eventDescriptionText.Node.RoomBehind = isBare ? 28 : 170;
            bar?.Node.RoomBehind = isBare ? 28 : 200;
        }
        // On a small poster the bar takes the room of a second line, and no description fits into one.
        var isShort = nextAim is null && next is not null;
        eventDescriptionText.Text =
            !isShort ? Words.Where(word => word.Length > 0).DefaultIfEmpty("").Aggregate(Join)
            : Words.Count() > 1 ? Words.First()
            : $"{next!.Points:N0} / {next.Of:N0}";
        eventDescriptionText.Style = eventDescriptionText.Style with { Wrap = !isShort };
        bar?.Node.Active = next is not null;
        bar?.Value = shortEvent?.ShareOfNextThreshold ?? next?.Points / (float)Math.Max(1, next?.Of ?? 1) ?? 0;
        prize?.Node.Active = shortEvent is null && next?.Prize is not null;
        prize?.Setup(next?.Prize);
        var goal = isOn ? shortEvent?.NextGoal : null;
        goButton?.Node.Active = goal is { Content.IsFishing: false } || shortEvent is null;
        fishButton?.Node.Active = goal is { Content.IsFishing: true };
        nextReward.Show(isOn ? shortEvent?.NextThreshold?.Reward.FirstOrDefault() : null);
    }
}
