using Tarnhook.Assets;
using Tarnhook.Localization;
using Tarnhook.Rendering;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Events;

/// <param name="Fish">The one that is asked for.</param>
/// <param name="Clock">What is left of an event that is short; none for others.</param>
/// <param name="Above">Room for what stands just above the pages.</param>
public sealed record EventScene(
    WindowFrame Frame,
    EventHeaderView Header,
    EventStandingView Standing,
    SwimmingFish Fish,
    TabPages Panels,
    TimerTextCanvas? Clock,
    Node Above
);

/// <summary>The scene of such an event, for its layout: what is asked for swims above, what can be done lies below.</summary>
public static class EventScenes
{
    /// <summary>From above, where the pages begin.</summary>
    const float Pages = 506;

    extension(INode ui)
    {
        /// <inheritdoc cref="EventScenes"/>
        /// <param name="isShort">It is over within an hour: a large clock hangs over the water.</param>
        public EventScene EventScene(bool isShort)
        {
            var frame = ui.FullWindow("", isShort ? Ground.CutWater : Ground.Deck);
            var stage = frame.Stage;
            var fish = SwimmingFish.Build(
                stage,
                isShort ? Top(290).Inset(500, 0, 540, 0).Up(-224) : Top(280).Inset(520, 0, 500, 0).Up(-140)
            );
            TimerTextCanvas? clock = null;
            if (isShort)
            {
                var place = stage.Child(Top(104).Wide(480).Up(-108), "Clock");
                var figures = place.Text(Fill, Skin.Text.Hero.Sized(92).In(Skin.Cream).Edged());
                clock = place.Add(new TimerTextCanvas { TextComponent = figures, isClock = true });
            }
            var room = stage.Child(Fill.Inset(36, Pages, 36, 0), "Page");
            var header = EventHeaderView.OnWater(stage, frame.Title, clock);
            var standing = EventStandingView.Build(stage, isShort ? 272 : 190);
            // They lie on the rail, or hang below the title.
            var tabs = isShort
                ? stage.Put(TabButtons.Row, Spot(0, 1, 600, 76).Turn(0, .5f).Inset(36, 182, 0, 0))
                : stage.Put(TabButtons.PaperRows, Tabs());
            var above = stage.Child(Fill, "Above");
            float raised = 0;
            if (!isShort)
                tabs.Node.Add(new TabRows { Changed = PlacePages });
            stage.Add(
                new Waterline
                {
                    Ground = frame.Ground,
                    Height = isShort ? 216 : 484,
                    Share = isShort ? 0 : .7f,
                    Raised = isShort ? null : Raise,
                }
            );
            return new(
                frame,
                header,
                standing,
                fish,
                stage.Add(
                    new TabPages
                    {
                        Room = room,
                        AreOfPaper = !isShort,
                        Tabs = tabs,
                    }
                ),
                clock,
                above
            );

            static At Tabs(float more = 0) =>
                Top(TabButtons.TabHeight).Turn(.5f, 1).Inset(60, 0, 470, 0).Up(-402 - more);

            // On a high screen there is more of the water, and the fish is larger.
            void Raise(float more)
            {
                fish.Node.Place(Top(280 + more).Inset(520, 0, 500, 0).Up(-140));
                standing.Node.Place(Top(220).Inset(48, 0, 48, 0).Up(-190 - more / 2));
                tabs.Node.Place(Tabs(more));
                above.Place(Fill.Inset(0, more, 0, -more));
                raised = more;
                PlacePages();
            }

            void PlacePages() =>
                room.Place(Fill.Inset(36, Pages + raised + tabs.Node.Size.Y - TabButtons.TabHeight, 36, 0));
        }
    }
}

/// <summary>An event of many days has more than one row of tabs, and its pages begin below the last.</summary>
sealed class TabRows : Component
{
    public required Action Changed { get; init; }

    protected override void WhenResized() => Changed();
}

/// <summary>A fish that stays where it is, and swims.</summary>
public sealed class SwimmingFish : Component
{
    public required ModelDisplay model;

    string? shown;

    public static SwimmingFish Build(INode ui, At at)
    {
        var place = ui.Child(at, "Fish");
        var model = place.Model(Fill);
        model.CanTurn = false;
        // Around a fish there is much water: what lies there can be pressed.
        place.Add(new CanvasGroup { BlocksPointer = false });
        return place.Add(new SwimmingFish { model = model });
    }

    /// <param name="isShape">Nobody has seen it yet.</param>
    public void Show(AssetBundleEntryModel? picture, bool isShape = false)
    {
        model.Look = isShape ? ModelLook.NotCaught : ModelLook.Shown;
        var entry = picture?.ToDefaultEntry();
        Node.Active = entry is not null;
        if (entry is null || entry.Path == shown)
            return;
        shown = entry.Path;
        MainThread.Forget(Load());

        async Task Load()
        {
            if (await model.Show(entry))
                model.Play("idle");
        }
    }
}

/// <summary>How the player stands in an event: his points and his place at the left, at the right what comes next.</summary>
public sealed class EventStandingView : BaseUpdatableView<ShortEventModel>
{
    public required Label points;
    public required Label placeText;
    public required Bar bar;
    public required Label barText;
    public required Label next;
    public required CompositeRewardElement nextReward;

    /// <summary>He wins more here than others.</summary>
    public required Node vip;

    public override void OnModelUpdated()
    {
        vip.Active = Model.IsVip;
        points.Text = Phrasel.GetPhrasel("events.points", Model.Progress);
        // Nothing can be won any more.
        bool isOver = Model.Status.State == EventState.Finished;
        placeText.Node.Active = Model.ShowRanking && (Model.MyPlace > 0 || !isOver);
        int shown = Model.Content.Ranking?.TopSize ?? 0;
        placeText.Text =
            Model.MyPlace > shown
                ? Phrasel.GetPhrasel("events.place", Model.MyPlace)
                : Phrasel.GetPhrasel(Model.MyPlace > 0 ? "events.among" : "events.unplaced", shown, Model.MyPlace);
        bar.Value = Model.ShareOfNextThreshold;
        var threshold = isOver ? null : Model.NextThreshold;
        bar.Node.Active = threshold is not null;
        barText.Text = $"{Model.Progress} / {threshold?.GoalPoints}";
        next.Node.Active = Model.Thresholds.Count > 0 && (!isOver || Model.NextThreshold is null);
        next.Text = threshold is null
            ? Phrasel.GetPhrasel("events.allWon")
            : Phrasel.GetPhrasel("events.next", threshold.GoalPoints - Model.Progress);
        nextReward.Show(threshold?.Reward.FirstOrDefault());
    }

    /// <param name="top">Where it begins, from above.</param>
    public static EventStandingView Build(INode stage, float top)
    {
        var ui = stage.Child(Top(220).Inset(48, 0, 48, 0).Up(-top), "Standing");
        var small = Skin.Text.Value.Sized(32).Edged();
        var reward = ui.Put(RewardElements.Bare, Spot(1, 1, 180, 200).Inset(0, 28, -16, 0));
        reward.Node.Scale = new(.8f, .8f, 1);
        var bar = ui.Bar(Spot(1, 1, 290, 36).Inset(0, 112, 152, 0), Skin.Gold);
        return ui.Add(
            new EventStandingView
            {
                points = ui.Text(Spot(0, 1, 380, 70).Inset(0, 40, 0, 0), Skin.Text.Title.ToLeft.Edged()),
                placeText = ui.Text(Spot(0, 1, 380, 76).Inset(0, 108, 0, 0), (small with { Wrap = true }).ToLeft),
                bar = bar,
                barText = bar.Text(Fill, Skin.Text.Small.Edged()),
                next = ui.Text(Spot(1, 1, 440, 44).Inset(0, 4, 0, 0), small.ToRight),
                nextReward = reward,
                vip = ui.Icon(Spot(0, 1, 48, 48), "crown").Node,
            }
        );
    }
}
