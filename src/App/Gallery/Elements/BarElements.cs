using Tarnhook.Engine;
using Tarnhook.Framework.Common;
using Tarnhook.Framework.Lists;
using Tarnhook.Framework.Mvc;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.App.Gallery;

static class BarElements
{
    public static void Build(Node area)
    {
        Tabs(area.Child(Top(90)));
        Badges(area.Child(Top(60).Up(-110)));
        OtherTabs(area.Child(Top(90).Up(-95)));
        Progress(area.Child(Top(240).Up(-200)));
        Stars(area.Child(Top(60).Up(-470)));
        area.Put(Toasts.Text, Top(110).Wide(1060).Up(-570)).Preview("connection.lost");
    }

    static void Tabs(Node row)
    {
        var selected = new UpdatableModel<int>(1);
        string[] keys = ["claim", "goToShopTitle", "ok", "session.superseded.restart"];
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
    }

    static void OtherTabs(Node row)
    {
        var selected = new UpdatableModel<string>("lake");
        var lure = Stage.Player.Backpack.Lures.First().LargeIcon!.ToDefaultEntry();
        row.Put(TabButtons.IconTab, Spot(0, .5f, 190, 66).Along(520))
            .Setup(new(lure, "lake", selected, Phrasel.GetPhrasel("claim")));
        row.Put(TabButtons.TimerTab, Spot(0, .5f, 190, 66).Along(720))
            .Setup(new(TimeModel.FromSecondsFromNow(5400), "reef", selected, Phrasel.GetPhrasel("ok")));
        row.Put(TabButtons.TimerTab, Spot(0, .5f, 190, 66).Along(920))
            .Setup(new("fjord", selected, Phrasel.GetPhrasel("ok")) { IsLockedByTime = true });
        row.Put(Countdowns.Text, Spot(0, .5f, 220, 40).Along(1140)).Setup(TimeModel.FromSecondsFromNow(86400 * 1.2f));
    }

    static void Badges(Node row)
    {
        int[] amounts = [1, 12, 99, 250];
        for (int i = 0; i < amounts.Length; i++)
            row.Put(TabButtons.Badge, Spot(0, .5f, 40, 40).Along(i * 90))
                .Setup(new SimpleAmountNotification(amounts[i]));
    }

    static void Progress(Node area)
    {
        Tone[] tones = [Skin.Blue, Skin.Green, Skin.Gold, Skin.Red];
        for (int i = 0; i < tones.Length; i++)
        {
            var bar = area.Bar(Spot(0, 1, 460, 34).Up(-i * 56), tones[i]);
            bar.Node.Add(new SkinProgressBar(bar)).Setup((i + 1) / 4f);
        }
        var again = area.Button(Spot(0, 1, 220, 80).Along(520), Skin.Blue, "Again");
        var running = area.Bar(Spot(0, 1, 460, 34).Along(520).Up(-110), Skin.Green);
        var runner = running.Node.Add(
            new SkinProgressBar(running)
            {
                animated = true,
                fillDuration = 1,
                ease = Curve.EaseOut,
            }
        );
        runner.Setup(.2f);
        again.OnClick += () => runner.Setup(runner.Value >= 1 ? 0 : runner.Value + .4f);
    }

    static void Stars(Node row)
    {
        var stars = row.Put(StarElements.Row, Spot(0, .5f, 460, 44));
        stars.Setup(new StarsModel(10, 5) { UpgradableStarsCount = 2, StarsToAnimateCount = 2 });
        row.Button(Spot(0, .5f, 220, 80).Along(520), Skin.Blue, "New stars").OnClick += () =>
            MainThread.Forget(stars.AnimateStars());
    }

    /// <summary>The toast as it is while it can be read.</summary>
    static void Preview(this ToastElement toast, string key)
    {
        toast.Setup(new TextToastModel(key));
        toast.hideAnimation.Time = 1;
    }
}
