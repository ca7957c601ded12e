using Tarnhook.Engine;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using Tarnhook.Ui.Tweens;
using static Tarnhook.Engine.At;

namespace Tarnhook.App.Gallery;

/// <summary>Animations that stand in layouts and are played by whoever finds them.</summary>
static class GainElements
{
    public static void Build(Node sheet)
    {
        float down = 0;
        Hooks(
            sheet.Strip(ref down, 200, "Hooks come one after another, each with a thud; then the bar beside them fills")
        );
        Pearls(sheet.Strip(ref down, 200, "Pearls go over two places to where they are counted"));
        Winner(sheet.Strip(ref down, 320, "The winner grows, gets his hooks, and moves to his place"));
    }

    static void Hooks(Node area)
    {
        var target = area.Panel(Spot(0, .5f, 140, 140).Along(560), Skin.Tile);
        target.Icon(Centre(100, 100), "trophy");
        var bar = area.Bar(Spot(0, .5f, 420, 44).Along(760), Skin.Gold);
        var fill = bar.Node.Add(
            new StepsAnimation(_ => [Step.Value(0, .8f, .6f, value => bar.Value = value, Curve.EaseOut)])
            {
                OnlyOnce = false,
            }
        );
        var hooks = area.Child(Spot(0, .5f, 90, 90).Along(100), "Hooks");
        var gain = hooks.Add(
            new GainAnchorsTween(Flying("hook", new ObjectPicker(target)), Thud(target))
            {
                OnlyOnce = false,
                InitDelay = 0,
                TimeBetweenAnimations = .25f,
            }
        );
        Again(area, () => gain.Run(new Dictionary<string, object> { ["count"] = 4, ["progressBarAnim"] = fill }));
    }

    static void Pearls(Node area)
    {
        var target = area.Panel(Spot(0, .5f, 260, 76).Along(760), Skin.Small);
        var pearl = area.Icon(Spot(0, .5f, 90, 90).Along(100), "pearl");
        var home = pearl.Node.Position;
        var flight = area.Add(
            new PositionAnimation(
                new(pearl),
                new(new(home), 0),
                new(new(home + new System.Numerics.Vector3(300, 60, 0)), .35f, Curve.EaseOut),
                new(new(new ObjectPicker(target)), .35f, Curve.EaseIn) { PositionMode = TweenPositionMode.Global }
            )
            {
                OnlyOnce = false,
            }
        );
        var gain = area.Add(new GainHCAnimation(flight, Thud(target)) { OnlyOnce = false });
        Again(area, () => gain.Run());
    }

    static void Winner(Node area)
    {
        var place = area.Panel(Spot(0, .5f, 560, 130).Along(720), Skin.Well);
        var slot = area.Panel(Spot(0, .5f, 560, 130).Along(40), Skin.Well);
        Again(area, Show);

        Task Show()
        {
            var root = area.Child(Fill, "Winner");
            var shade = root.Box(Fill, Skin.Ink).Node.Add(new CanvasGroup { Alpha = 0, BlocksPointer = false });
            var plate = root.Panel(Spot(0, .5f, 560, 130).Along(40), Skin.Tile);
            PlayerProfileView.Row.MakeExample(plate).Node.Place(Left(340).High(84).Along(16));
            var hooks = Enumerable.Range(0, 3).Select(i => Hook(plate, i)).ToArray();
            var animation = root.Add(
                new DuelWinLooseWinnerAnimation
                {
                    objToMove = plate,
                    blende = shade,
                    hooks = hooks,
                }
            );
            return animation.StartAnimation(Stage.Player.Profile, slot, hooks.Length, place, slot);
        }

        static Sequence Hook(Node plate, int i)
        {
            var hook = plate.Icon(Right(56).High(56).Along(-16 - 60 * i), "hook");
            hook.Node.Scale = default;
            return hook.Node.Add(new Sequence(Step.Scale(hook, 1, .25f, Curve.OutBack)));
        }
    }

    static ShakeAnimation Thud(Node part) =>
        part.Add(new ShakeAnimation(new(new ObjectPicker(part)), new ObjectPicker(part)) { OnlyOnce = false });

    static Template<PositionAnimation> Flying(string icon, ObjectPicker target) =>
        new(
            "gallery/flying",
            ui =>
            {
                ui.Place(Centre(90, 90));
                ui.Icon(Fill, icon);
                return new(
                    new(),
                    new PositionTweenData(new(target), .45f, Curve.EaseIn) { PositionMode = TweenPositionMode.Global }
                );
            }
        );

    static void Again(Node area, Func<Task> play)
    {
        area.Button(Spot(1, .5f, 170, 80), Skin.Blue, Phrasel.GetPhrasel("ok")).OnClick += () =>
            MainThread.Forget(play());
        MainThread.Forget(play());
    }
}
