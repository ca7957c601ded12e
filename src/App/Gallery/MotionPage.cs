/*
 * Shows the engine's animation steps, a cell for each kind. Most cells make a ball with Ball and
 * pass its steps to Loop, which adds a sequence that starts by itself and repeats. AddInterrupted
 * and AddAnimator answer a press instead, one by playing a single sequence forwards or backwards,
 * the other by moving between named states. AddParallel places its steps at set times so that they
 * overlap.
 */
using System.Numerics;
using Tarnhook.Engine;
using static Tarnhook.Engine.At;

namespace Tarnhook.App.Gallery;

static class MotionPage
{
    [GalleryPage("Motion", 40)]
    static void Build(Node page)
    {
        var grid = page.Grid(Fill, 290, 220);
        foreach (
            var (name, curve) in new[]
            {
                ("Line", Curve.Line),
                ("EaseIn", Curve.EaseIn),
                ("EaseOut", Curve.EaseOut),
                ("EaseInOut", Curve.EaseInOut),
                ("OutBack", Curve.OutBack),
                ("OutExpo", Curve.OutExpo),
            }
        )
        {
            var ball = Ball(grid, name, Spot(0, 0.5f, 50, 50));
            Loop(ball, Step.Anchored(ball, new Vector2(170, 0), 0.8f, curve), Step.Wait(0.5f));
        }

        var scaled = Ball(grid, "Scale", Centre(70, 70));
        // The first step takes no time: it sets the scale to 0 so that each round has something to
        // grow from.
        Loop(scaled, Step.Scale(scaled, 0, 0), Step.Scale(scaled, 1, 0.3f, Curve.OutBack), Step.Wait(1));
        var turned = Ball(grid, "Turn", Centre(90, 90), 20);
        // A full 360 degrees at even speed ends looking as it began, so the restart does not show.
        Loop(turned, Step.Turn(turned, new Vector3(0, 0, 360), 2, Curve.Line));
        var faded = Ball(grid, "Fade", Centre(90, 90));
        Loop(faded, Step.Fade(faded, 0, 0.6f), Step.Fade(faded, 1, 0.6f));
        var tinted = Ball(grid, "Tint", Centre(90, 90));
        // Ends on Gold, the colour Ball gave it, so one round runs into the next without a jump in
        // colour.
        Loop(tinted, Step.Tint(tinted, Look.Red, 0.7f), Step.Tint(tinted, Look.Gold, 0.7f));
        var sized = Ball(grid, "Resize", Centre(60, 60), 14);
        Loop(sized, Step.Resize(sized, new Vector2(200, 90), 0.6f), Step.Resize(sized, new Vector2(60, 60), 0.6f));
        var jumping = Ball(grid, "Jump", Spot(0, 0, 50, 50));
        Loop(jumping, Step.Jump(jumping, new Vector2(170, 0), 80, 0.7f), Step.Jump(jumping, Vector2.Zero, 80, 0.7f));
        var punched = Ball(grid, "Punch", Centre(90, 90));
        Loop(punched, Step.Punch(punched, 0.3f, 0.5f), Step.Wait(0.8f));
        var guided = Ball(grid, "Path", Spot(0, 0, 40, 40));
        Loop(
            guided,
            Step.Path(guided, [new(60, 90), new(120, 10), new(190, 80), new(90, 50), new(0, 0)], 3, Curve.Line)
        );

        var number = grid.Cell("Value").Text(Fill, Look.Text with { Size = 54, Bold = true, EvenDigits = true });
        // The step animates no node; it hands the running number to the lambda, which writes it
        // without decimals.
        Loop(number, Step.Value(0, 1250, 0.7f, v => number.Text = $"{v:0}", Curve.OutExpo), Step.Wait(1));

        AddInterrupted(grid);
        AddAnimator(grid);
        AddParallel(grid);
    }

    // Pressed at any moment it turns round where it is.
    static void AddInterrupted(Node grid)
    {
        var cell = grid.Cell("Press at any moment");
        cell.Add(new HitBox());
        var ball = cell.Box(Spot(0, 0.5f, 60, 60), Look.Blue);
        ball.Radius = 30;
        var there = cell.Sequence(Step.Anchored(ball, new Vector2(170, 0), 1.2f, Curve.EaseInOut));
        bool back = false;
        cell.Add(
            new Press
            {
                Pressed = () =>
                {
                    // The flag is read before it is flipped: the first press plays forwards to
                    // 170, the second backwards, and so on. Both presses use the one sequence made
                    // above.
                    there.Play(backwards: back);
                    back = !back;
                },
            }
        );
    }

    static void AddAnimator(Node grid)
    {
        var cell = grid.Cell("Animator: press");
        cell.Add(new HitBox());
        var fish = cell.Box(Centre(90, 50), Look.Green);
        fish.Radius = 25;
        var name = cell.Text(Top(34), Look.Note with { Align = new(0.5f, 0.5f) });
        // A press sends "touched", which has a link from "swim" alone, so it starts no second leap
        // during "leap" or "rest". The links without a trigger lead the fish back to swimming.
        // "leap" leaves it turned by 180 degrees, and "rest" turns it back to zero before "swim"
        // begins again.
        var animator = cell.Add(new Animator())
            .State(
                "swim",
                [
                    Step.Anchored(fish, new Vector2(0, 8), 0.5f, Curve.EaseInOut),
                    Step.Anchored(fish, new Vector2(0, -8), 0.5f, Curve.EaseInOut),
                ],
                loop: true
            )
            .State(
                "leap",
                [Step.Jump(fish, new Vector2(0, 0), 50, 0.5f), Step.Join(Step.Turn(fish, new(0, 0, 180), 0.5f))]
            )
            .State("rest", [Step.Turn(fish, Vector3.Zero, 0.4f)])
            .Go("swim", "leap", "touched")
            .Go("leap", "rest")
            .Go("rest", "swim", blend: 0.3f);
        animator.Entered += state => name.Text = state;
        cell.Add(new Press { Pressed = () => animator.Trigger("touched") });
    }

    static void AddParallel(Node grid)
    {
        var cell = grid.Cell("Join and Insert");
        var steps = new List<Step>();
        for (int i = 0; i < 5; i++)
        {
            var bar = cell.Box(Spot(0, 0, 30, 10).Turn(0.5f, 0).Along(i * 44), Look.Gold);
            bar.Radius = 8;
            // Insert gives a start time, so bars overlap instead of queuing. Bar 4 grows from .48
            // to .88 and shrinks from 1.68 to 1.98, which ends the round. The shrinking must start
            // later than the growth ends, as both resize the same bar.
            steps.Add(Step.Insert(i * 0.12f, Step.Resize(bar, new Vector2(30, 110), 0.4f, Curve.OutBack)));
            steps.Add(Step.Insert(1.2f + i * 0.12f, Step.Resize(bar, new Vector2(30, 10), 0.3f)));
        }
        Loop(cell, [.. steps]);
    }

    /// <summary>
    /// The default radius is far above half of any ball's size, for a round shape. "Turn" and
    /// "Resize" pass small ones, since a turning circle would look still.
    /// </summary>
    static Box Ball(Node grid, string caption, At at, float radius = 999)
    {
        var ball = grid.Cell(caption).Box(at, Look.Gold);
        ball.Radius = radius;
        return ball;
    }

    /// <summary>
    /// Steps follow one another unless wrapped in Join or Insert. Auto spares the caller a Play.
    /// </summary>
    static void Loop(INode owner, params Step[] steps) => owner.Add(new Sequence(steps) { Loops = -1, Auto = true });
}
