using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Debug;

/// <summary>Shows where the finger of a record is, and where it was a moment ago. It goes when the record is over.</summary>
sealed class TouchMarks : Component
{
    const float Stays = 1,
        Width = 44;

    static readonly Colour colour = Skin.Hot with { A = .55f };

    public static void Show() => DiagnosticManager.Layer("Touches").Add(new TouchMarks());

    protected override void EachFrame()
    {
        if (!InputRecord.IsPlaying && Pointer.Replay is not { IsReplaying: true })
        {
            Node.Destroy();
            return;
        }
        foreach (var touch in Pointer.Touches)
        {
            if (!touch.Down && touch.Delta == default)
                continue;
            var mark = Node.Child(Centre(Width, Width), "Touch");
            mark.Add(new Box { Tint = colour, Radius = Width / 2 });
            mark.AnchoredPosition = Node.FromScreen(touch.Position);
            mark.Sequence(Step.Fade(mark, 0, Stays, Curve.EaseIn), Step.Call(mark.Destroy)).Play();
        }
    }
}

/// <summary>Keeps touches frame by frame, or lets them happen in the same frames again.</summary>
sealed class TouchRecorder(Replay replay) : Component
{
    /// <summary>Until <see cref="Finish"/>.</summary>
    public static void Record()
    {
        var replay = new Replay();
        replay.InitRecording("touches", "");
        Start(replay);
    }

    /// <summary>Keeps what has been recorded, if anything is.</summary>
    public static void Finish(string path)
    {
        if (Pointer.Replay is not { IsRecording: true } replay)
            return;
        replay.FinishRecording();
        Pointer.Replay = null;
        using var file = File.Create(path);
        replay.Save(file);
    }

    public static void Play(string path)
    {
        var replay = new Replay();
        using (var file = File.OpenRead(path))
            replay.Load(file);
        replay.InitReplaying();
        Start(replay);
    }

    static void Start(Replay replay)
    {
        Pointer.Replay = replay;
        replay.BeginFrame();
        SceneTree.Top.Child("Touches").Add(new TouchRecorder(replay));
    }

    protected override void AfterFrames()
    {
        if (Pointer.Replay == replay)
        {
            replay.EndFrame();
            if (!replay.IsReplaying || replay.CurrentFrame < replay.FrameCount)
            {
                replay.BeginFrame();
                return;
            }
            Pointer.Replay = null;
        }
        Node.Destroy();
    }
}
