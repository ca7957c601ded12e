using System.Numerics;

namespace Tarnhook.Engine.Tests;

public class ReplayTests
{
    readonly List<string> happened = [];

    /// <summary>Three frames after the first: a touch and a request, its answer with a signal, and a note.</summary>
    static Replay Record(Stream file, List<string> happened)
    {
        var replay = new Replay();
        replay.SetSlotDelegate(7, data => happened.Add($"signal {data!.ReadInt32()}"));
        replay.InitRecording("first", "lake");
        replay.BeginFrame();
        replay.RecordTouchEvent(TouchPhase.Begin, 0, new(400, 300));
        var request = replay.InitAsyncCallRecording(() => happened.Add("answer"));
        replay.EndFrame();
        request.Call();
        replay.EmitSignal(7, to => to.Write(42));
        replay.BeginFrame();
        replay.EndFrame();
        replay.BeginFrame();
        replay.RecordSemanticEvent("the end");
        replay.EndFrame();
        replay.FinishRecording();
        replay.Save(file);
        file.Position = 0;
        return replay;
    }

    [Fact]
    public void The_same_frames_see_the_same_touches_and_none_of_the_hand()
    {
        using var file = new MemoryStream();
        using (var host = new Headless(800, 600))
        {
            var record = new Replay();
            Pointer.Replay = record;
            record.InitRecording("touches", "");
            Play(host, record, () => host.Drag(new(100, 100), new(200, 300), .1f));
            record.FinishRecording();
            record.Save(file);
        }
        var before = happened.ToArray();
        Assert.Contains("200 300 up", before);
        happened.Clear();
        file.Position = 0;
        using var larger = new Headless(1600, 1200);
        var replay = new Replay();
        replay.Load(file);
        Pointer.Replay = replay;
        replay.InitReplaying();
        Play(larger, replay, () => larger.Drag(new(7, 7), new(9, 9), .1f));
        Assert.Equal(before, happened);

        void Play(Headless host, Replay played, Action hand)
        {
            played.BeginFrame();
            SceneTree.Top.Add(
                new EachFrameEnds(() =>
                {
                    foreach (var touch in Pointer.Touches)
                    {
                        var at = touch.Position * 800 / Screen.Width;
                        happened.Add($"{at.X:0} {at.Y:0}{(touch.Down ? " down" : "")}{(touch.Up ? " up" : "")}");
                    }
                    played.EndFrame();
                    played.BeginFrame();
                })
            );
            hand();
            host.Run(3);
        }
    }

    sealed class EachFrameEnds(Action end) : Component
    {
        protected override void AfterFrames() => end();
    }

    [Fact]
    public void Everything_happens_again_in_its_frame_and_a_frame_waits_for_what_takes_longer()
    {
        using var host = new Headless(800, 600);
        using var file = new MemoryStream();
        Record(file, happened);
        Assert.Equal(["answer", "signal 42"], happened);

        happened.Clear();
        using var larger = new Headless(1600, 1200);
        var replay = new Replay();
        replay.Load(file);
        replay.SetSlotDelegate(7, data => happened.Add($"again {data!.ReadInt32()}"));
        replay.InitReplaying();
        Assert.Equal(("first", "lake", 5), (replay.ReplayId, replay.UserData, replay.FrameCount));

        replay.BeginFrame();
        var touch = Assert.Single(replay.GetTouchEventsForCurrentFrame());
        Assert.Equal((TouchPhase.Begin, new Vector2(800, 600)), (touch.Phase, touch.Position));
        Assert.Empty(replay.GetTouchEventsForCurrentFrame());
        var request = replay.InitAsyncCallRecording(() => happened.Add("answer"));
        // Nothing new is heard.
        replay.EmitSignal(7, to => to.Write(1));
        replay.EndFrame();

        for (int waits = 0; waits < 3; waits++)
        {
            replay.BeginFrame();
            Assert.True(replay.IsFrameStalled);
            replay.EndFrame();
            Assert.Equal(2, replay.CurrentFrame);
        }
        Assert.Empty(happened);
        request.Call();
        replay.BeginFrame();
        replay.EndFrame();
        Assert.Equal(["answer", "again 42"], happened);
        replay.BeginFrame();
        replay.EndFrame();
        Assert.Equal(4, replay.CurrentFrame);
    }

    [Fact]
    public void What_no_program_knows_is_refused() =>
        Assert.Throws<InvalidDataException>(() => new Replay().Load(new MemoryStream([1, 0, 0, 0, 99, 0, 0, 0])));

    [Fact]
    public void What_was_just_recorded_can_be_played()
    {
        var replay = new Replay();
        var answers = 0;
        void Play()
        {
            replay.InitAsyncCallRecording(() => answers++).Call();
            replay.BeginFrame();
            replay.EndFrame();
        }
        replay.InitRecording("fight", "");
        Play();
        replay.FinishRecording();
        replay.InitReplaying();
        Play();
        Assert.Equal((2, false), (answers, replay.IsFrameStalled));
    }
}
