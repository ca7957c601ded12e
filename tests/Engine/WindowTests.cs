using System.Diagnostics;
using System.Numerics;
using Tarnhook.Engine;

namespace Tarnhook.Engine.Tests;

[Trait("Needs", "Display")]
public sealed class WindowTests : IDisposable
{
    const string Title = "Tarnhook window test";

    readonly string home = Directory.CreateTempSubdirectory("tarnhook-window").FullName;

    public WindowTests() => Files.Use(home);

    public void Dispose() => Directory.Delete(home, recursive: true);

    sealed class Ear(List<string> heard) : Component, IPointerClick, IScroll
    {
        public void PointerClick(PointerEvent e) => heard.Add($"click {e.In(Node)}");

        public void Scroll(PointerEvent e) => heard.Add($"wheel {e.Wheel.Y}");

        protected override void EachFrame()
        {
            if (Keyboard.Down(KeyCode.A))
                heard.Add("key a");
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    [InlineData(null)]
    public void A_real_window_hears_mouse_and_keys_and_can_be_resized(bool? gpu)
    {
        List<string> heard = [],
            faults = [];
        void Listen(LogKind kind, string text, string from)
        {
            if (kind == LogKind.Exception)
                faults.Add(text);
        }
        EngineLog.Line += Listen;
        int result = new Host(Title, 400, 300, gpu: gpu).Run(() =>
        {
            var screen = SceneTree.Top.Child();
            screen.Add(new Canvas());
            screen.Add(new Box { Tint = new Colour(1, 0, 0) });
            screen.Add(new Ear(heard));
            Assert.Equal(new Vector2(400, 300), screen.Size);
            MainThread.Forget(Play(screen));
        });
        EngineLog.Line -= Listen;
        Assert.Equal(0, result);
        Assert.Empty(faults);
        Assert.Equal(["click <100, 50>", "wheel 1", "key a", "640 x 480"], heard);

        async Task Play(Node screen)
        {
            // What is not seen yet cannot be clicked, and the first frames come before the window.
            await Frames.Until(() => Screen.IsOpen);
            await Frames.Next(FramePoint.End);
            await Frames.Next(FramePoint.End);
            // From the middle of the window right and up; the system counts from its upper left corner.
            // The press that brings it to the front counts, too.
            await Do("mousemove --window %1 300 100 windowunmap --sync %1 windowmap --sync %1 windowfocus %1 click 1");
            await Until(1);
            await Do("click 4");
            await Until(2);
            await Do("windowfocus --sync %1 key a");
            await Until(3);
            await Do("windowsize %1 640 480");
            await Frames.Until(() => screen.Size.X > 400 || Clock.Now > 20);
            heard.Add($"{screen.Size.X} x {screen.Size.Y}");
            Desktop.Quit();
        }

        Task Until(int count) => Frames.Until(() => heard.Count >= count || Clock.Now > 20);
    }

    /// <summary>The file that says so is there while the first pictures are shown, and stays when the program is gone.</summary>
    [Fact]
    public void After_a_card_has_ended_the_program_the_processor_paints_for_a_week()
    {
        Assert.Equal((true, true), Start());
        Assert.False(CardTrial.HasFailed);
        Files.Write(CardTrial.FileName, []);
        Assert.Equal((false, true), Start());
        Assert.Equal((false, true), Start());
        File.SetLastWriteTimeUtc(Path.Combine(Files.Persistent, CardTrial.FileName), DateTime.UtcNow.AddDays(-8));
        Assert.Equal((true, true), Start());

        (bool HasCard, bool IsOnTrial) Start()
        {
            var seen = (false, false);
            new Host(Title, 400, 300, gpu: true).Run(() => MainThread.Forget(Look()));
            return seen;

            async Task Look()
            {
                await Frames.Until(() => Screen.IsOpen);
                await Frames.Next(FramePoint.End);
                seen = (Screen.HasCard, CardTrial.HasFailed);
                Desktop.Quit();
            }
        }
    }

    [Fact]
    public void It_comes_back_as_large_as_it_was_left_but_never_larger_than_the_screen()
    {
        Assert.Equal((400, 300), Start());
        Assert.Equal((400, 300), Start("windowsize %1 640 480"));
        Assert.Equal((640, 480), Start("windowsize %1 9000 6000"));
        var (width, height) = Start();
        Assert.InRange(width, 641, 8000);
        Assert.InRange(height, 481, 5000);
        // A smaller screen: there it has no room any more.
        Prefs.Set("window.width", 9000);
        Assert.InRange(Start().Width, 641, 8000);

        static (int Width, int Height) Start(string? events = null)
        {
            var seen = (0, 0);
            new Host(Title, 400, 300, gpu: false).Run(() => MainThread.Forget(Look()));
            return seen;

            async Task Look()
            {
                await Frames.Until(() => Screen.IsOpen);
                await Frames.Next(FramePoint.End);
                seen = (Screen.Width, Screen.Height);
                if (events is not null)
                {
                    await Do(events);
                    await Frames.Until(() => (Screen.Width, Screen.Height) != seen || Clock.Now > 20);
                }
                Desktop.Quit();
            }
        }
    }

    /// <summary>Lets the system itself make an event.</summary>
    static async Task Do(string events)
    {
        string[] words = ["search", "--sync", "--name", Title, .. events.Split(' ')];
        using var tool = Process.Start("xdotool", words);
        await tool.WaitForExitAsync();
    }
}
