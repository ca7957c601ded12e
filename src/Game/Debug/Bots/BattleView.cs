/*
 * Shows one bot's fortunes in a small panel: name, battle royale, standing, time left and its
 * latest words. Create builds the labels and the hidden DEAD mark inside one box, then hands them
 * to the component. After that the owner pushes news in through the setters, Stand and Say. Only
 * the countdown moves by itself: Stand sets timeLeft and EachFrame runs it down.
 */
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Debug;

/// <summary>How one bot fares, over the running game.</summary>
public sealed class BattleView : Component
{
    internal const float Width = 420,
        Height = 330;
    const int LinesShown = 9;

    public required Label name;
    public required Label battleRoyale;
    public required Label standing;
    public required Label time;
    public required Label log;
    public required Node dead;

    readonly List<string> logHistory = [];
    float timeLeft;

    public string Name
    {
        set => name.Text = Label.Escape(value);
    }

    public string Game
    {
        set => battleRoyale.Text = value;
    }

    public bool IsDead
    {
        get => dead.Active;
        set => dead.Active = value;
    }

    public static BattleView Create(Node layer, At at)
    {
        var box = layer.Box(at, ReportLook.Ground).Node.Child(Fill.Inset(16, 10, 16, 10), "Bot");
        var dead = box.Child(Top(34), "Out");
        dead.Text(Fill, ReportLook.Heading with { Align = new(1, .5f) }).Text = "DEAD";
        dead.Active = false;
        return box.Add(
            new BattleView
            {
                name = box.Text(Top(34), ReportLook.Heading),
                battleRoyale = box.Text(Top(30).Up(-34), ReportLook.Quiet.ToLeft),
                standing = box.Text(Top(30).Up(-64), ReportLook.Text.ToLeft),
                time = box.Text(Top(30).Up(-64), ReportLook.Text.ToRight),
                log = box.Text(Fill.Inset(0, 100, 0, 0), ReportLook.Quiet.ToLeft with { Align = new(0, 1) }),
                dead = dead,
            }
        );
    }

    public void Stand(int round, int place, int points, int seconds)
    {
        standing.Text = $"Round {round}, place {place}, {points} points";
        timeLeft = seconds;
    }

    public void Say(string authId, string text)
    {
        Log.Info($"[{authId}] {text}", "Bots");
        logHistory.Add(text);
        // The history keeps every text, but only the last nine entries reach the label, oldest on
        // top: after twelve calls it shows the fourth to the twelfth.
        log.Text = Label.Escape(string.Join('\n', logHistory.TakeLast(LinesShown)));
    }

    protected override void EachFrame()
    {
        if (timeLeft <= 0)
            return;
        // Held at zero, so the last write shows 0 and the check above then rests until Stand sets
        // a new time. The cast drops the fraction: 12.9 shows as 12.
        timeLeft = Math.Max(0, timeLeft - Clock.Delta);
        time.Text = $"{(int)timeLeft}";
    }
}
