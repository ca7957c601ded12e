using Tarnhook.Engine;
using Tarnhook.Framework.Common;
using Tarnhook.Framework.Lists;
using Tarnhook.Framework.Mvc;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using Tarnhook.Ui.Toolkit;
using static Tarnhook.Engine.At;

namespace Tarnhook.App.Gallery;

static class BarElements
{
    static readonly PanelLook round = Skin.Tile with { Radius = 999 };
    static readonly Template<Box> line = new(
        "gallery/line",
        ui =>
        {
            ui.Place(Centre(3, 36));
            return ui.Add(new Box { Tint = Colour.White with { A = .4f } });
        }
    );

    public static void Build(Node sheet)
    {
        float down = 0;
        Tabs(sheet.Strip(ref down, 80, "Tabs: plain, with a picture, with a time, not open yet"));
        Badges(sheet.Strip(ref down, 50, "Badges and times"));
        Bars(sheet.Strip(ref down, 170, "Bars; the last one runs"));
        Steps(
            sheet.Strip(ref down, 90, "In steps: filled one after another, one of them lit; marks that stand evenly")
        );
        Stars(sheet.Strip(ref down, 70, "Stars: there, coming, missing, beyond the usual number"));
        Pictures(sheet.Strip(ref down, 110, "Something is under way; a picture that moves, owned and not; a toast"));
    }

    static void Tabs(Node row)
    {
        var selected = new UpdatableModel<int>(1);
        string[] keys = ["claim", "album.upgrade", "ok"];
        row.Put(TabButtons.Row, Spot(0, .5f, 600, 76).Turn(0, .5f))
            .Setup(
                new TkUniformListAdapter<TabButtonModel>(
                    TabButtons.Tab,
                    keys.Select(
                        (key, i) =>
                            new TabButtonModel<int>(i, selected, Phrasel.GetPhrasel(key)).WithNotification(
                                i == 2 ? new SimpleAmountNotification(120) : null
                            )
                    )
                )
            );
        var water = new UpdatableModel<string>("lake");
        var lure = Stage.Player.Backpack.Lures.First().LargeIcon!.ToDefaultEntry();
        row.Put(TabButtons.IconTab, Spot(0, .5f, 210, 66).Along(660))
            .Setup(new(lure, "lake", water, Phrasel.GetPhrasel("claim")));
        row.Put(TabButtons.TimerTab, Spot(0, .5f, 190, 66).Along(900))
            .Setup(new(TimeModel.FromSecondsFromNow(5400), "reef", water, Phrasel.GetPhrasel("ok")));
        row.Put(TabButtons.TimerTab, Spot(0, .5f, 190, 66).Along(1110))
            .Setup(new("fjord", water, Phrasel.GetPhrasel("ok")) { IsLockedByTime = true });
    }

    static void Badges(Node row)
    {
        var badges = row.Child(Left(400));
        badges.Add(
            new AdvancedHorizontalLayout
            {
                Spacing = 46,
                Align = new(0, .5f),
                separator = line,
            }
        );
        foreach (int amount in (int[])[1, 12, 99, 250])
            badges.Put(TabButtons.Badge, Centre(40, 40)).Setup(new SimpleAmountNotification(amount));
        float[] seconds = [86400 * 1.2f, 5400, 42];
        for (int i = 0; i < seconds.Length; i++)
            row.Put(Countdowns.Text, Spot(0, .5f, 220, 40).Along(480 + i * 240))
                .Setup(TimeModel.FromSecondsFromNow(seconds[i]));
    }

    static void Bars(Node area)
    {
        Tone[] tones = [Skin.Blue, Skin.Green, Skin.Gold, Skin.Red];
        float[] heights = [22, 28, 34, 38];
        for (int i = 0; i < tones.Length; i++)
        {
            var bar = area.Bar(Spot(0, 1, 460, heights[i]).Up(-i * 44), tones[i]);
            bar.Node.Add(new SkinProgressBar(bar)).Setup((i + 1) / 4f);
        }
        var running = area.Bar(Spot(0, 1, 460, 34).Along(520), Skin.Green);
        var runner = running.Node.Add(
            new SkinProgressBar(running)
            {
                animated = true,
                fillDuration = 1,
                ease = Curve.EaseOut,
            }
        );
        runner.Setup(.2f);
        var again = area.Button(Spot(0, 1, 220, 80).Along(520).Up(-60), Skin.Blue, "Run");
        again.OnClick += () => runner.Setup(runner.Value >= 1 ? 0 : runner.Value + .4f);

        var lamp = area.Panel(Dial(0), round).Box(Centre(72, 72), Colour.White);
        lamp.Radius = 36;
        lamp.Node.Add(new GradientProgressBar(lamp, new((0, Skin.Cold), (1, Skin.Hot)))).Setup(.7f);
        var hand = area.Panel(Dial(1), round).Icon(Centre(72, 72), "up");
        hand.Node.Add(new RotationProgressBar(hand.Node)).Setup(.25f);
        area.Icon(Dial(2), "star").Effect = PaintEffect.Silhouette(Skin.Ink);
        var uncovered = area.Icon(Dial(2), "star");
        uncovered.Way = FillWay.Clockwise;
        uncovered.Node.Add(new ImageProgressBar(uncovered)).Setup(.7f);

        static At Dial(int i) => Spot(0, 1, 120, 120).Along(1040 + i * 160).Up(-6);
    }

    static void Steps(Node row)
    {
        var steps = row.StepBar(Spot(0, .5f, 460, 28).Up(24), 5);
        steps.gradient = (Skin.Green.Body, Skin.Red.Body);
        steps.Setup(.5f);
        var lit = row.StepBar(Spot(0, .5f, 460, 28).Up(-24), 5);
        lit.singleElementMode = true;
        lit.Setup(.5f);
        var split = row.SplitBar(Spot(0, .5f, 900, 36).Along(520), Skin.Gold);
        int[] thresholds = [10, 50, 250, 1000];
        split.SetPositions(thresholds.Select((needed, i) => new SplitProgressBarParam((i + 1) / 4f, needed)));
        split.CurrentValue = 150;
        for (int i = 0; i < thresholds.Length; i++)
            split.Text(
                Spot(0, 0, 90, 30).Along(900 * (i + 1) / 4f - 100).Up(-34),
                Skin.Text.Small.ToRight,
                $"{thresholds[i]}"
            );
    }

    static void Stars(Node row)
    {
        var stars = row.Put(StarElements.Row, Spot(0, .5f, 460, 44));
        stars.Setup(new StarsModel(10, 5) { UpgradableStarsCount = 2, StarsToAnimateCount = 2 });
        var many = row.Put(StarElements.Row, Spot(0, .5f, 560, 44).Along(520));
        many.Setup(new StarsModel(12, 11) { StarsToAnimateCount = 3 });
        row.Button(Spot(0, .5f, 220, 76).Along(1140), Skin.Blue, "New stars").OnClick += () =>
        {
            MainThread.Forget(stars.AnimateStars());
            MainThread.Forget(many.AnimateStars());
        };
    }

    static void Pictures(Node row)
    {
        ThrobberCanvasView.Build(row.Child(Spot(0, .5f, 110, 110)), 110).Show();
        for (int i = 0; i < 2; i++)
        {
            var icon = row.IconElement(Spot(0, .5f, 100, 100).Along(180 + i * 140));
            icon.iconImage.Node.Active = false;
            icon.prefabImageImage.Setup(Moving);
            if (i == 1)
                icon.prefabImageImage.Component!.Effect = PaintEffect.Grey;
        }
        row.Put(Toasts.Text, Spot(0, .5f, 1000, 110).Along(500)).Preview("connection.lost");
    }

    static readonly Template<Picture> Moving = new(
        "gallery/moving-icon",
        ui =>
        {
            ui.Place(Centre(100, 100));
            var fish = ui.Icon(Fill.Inset(10, 10, 10, 10), "trophy");
            ui.Add(
                new Sequence(Step.Scale(fish, 1.15f, .6f, Curve.EaseInOut), Step.Scale(fish, 1, .6f, Curve.EaseInOut))
                {
                    Loops = -1,
                    Auto = true,
                }
            );
            return new() { CatchesPointer = false };
        }
    );

    /// <summary>The toast as it is while it can be read.</summary>
    static void Preview(this ToastElement toast, string key)
    {
        toast.Setup(new TextToastModel(key));
        toast.hideAnimation.Time = 1;
    }
}
