using Tarnhook.Engine;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Shop;
using Tarnhook.Framework.Common;
using Tarnhook.Framework.Root;
using Tarnhook.Loading;
using Tarnhook.Localization;
using Tarnhook.Options;
using Tarnhook.Server.Developers;

namespace Tarnhook.App;

static class Program
{
    static int Main(string[] args) =>
        args switch
        {
            [] => Play(),
            [var link] when DeeplinkManager.IsLink(link) => Follow(link),
            ["--level" or "--day", ..] when Trial.Read(args) is { } trial => Try(trial),
            ["gallery", .. var page] => new Host("Tarnhook gallery").Run(() =>
                Gallery.Gallery.Open(string.Join(' ', page))
            ),
            ["shots", var folder, .. var words] when !folder.StartsWith('-') => Quietly(() =>
                Shots.Draw(folder, Sight.Read(words))
            ),
            ["check", .. var words] => Quietly(() => Checks.Run(Sight.Read(words))),
            _ => Explain(),
        };

    /// <summary>The system hands over what was pressed on a page or in a mail. A game that runs already follows it.</summary>
    static int Follow(string link)
    {
        if (Links.HandOver(link))
            return 0;
        DeeplinkManager.Open(link);
        return Play();
    }

    /// <summary>In a folder of its own, so that nobody's own player is touched. Log and diary stay when it goes.</summary>
    static int Try(Trial trial)
    {
        var folder = Directory.CreateTempSubdirectory("tarnhook-trial-").FullName;
        Files.Use(folder, leaveNotes: true);
        Config.File.Modify("debugControlsEnabled", true);
        try
        {
            return Play(trial);
        }
        finally
        {
            Files.Abandon(folder);
        }
    }

    /// <summary>In bytes; a start makes half of that until the main screen is there.</summary>
    const long StartMemory = 32 << 20;

    static int Play(Trial? trial = null)
    {
        // Nothing is cleared away while the player waits: TidyUp ends that.
        GC.TryStartNoGCRegion(StartMemory);
        UsedMethods.PrepareStart();
        Game.ReadAhead();
        EngineLog.IsQuiet = true;
        FileLogProcessor.Begin();
        // Whatever runs beside the game and is awaited by nobody.
        TaskScheduler.UnobservedTaskException += static (_, e) =>
            EngineLog.Write(LogKind.Warning, $"Failed in the background: {e.Exception.InnerException}");
        Log.Logger.Initialize(LogLevel.Info);
        using var watch = RunWatch.Begin();
        try
        {
            return new Host("Tarnhook", gpu: Config.GraphicsCard).Run(() => Begin(trial));
        }
        finally
        {
            OwnServer.Close();
            Links.StopListening();
        }
    }

    /// <summary>While the window opens: first what others need until the game wants it.</summary>
    static void Begin(Trial? trial)
    {
        if (Config.HasTrialStore)
            PaymentManager.Configured = static () => new TrialStore();
        OwnServer.Offer(trial);
        LoadingScreenLayout.ReadAhead();
        GameWindows.ReadAhead();
        PlayerPreferencesManager.ReadAhead();
        PhraselManager.ReadAhead();
        Links.Listen(DeeplinkManager.Open);
        Display.Restore();
        GameScenes.Play();
        MainThread.Forget(TidyUp());
        MainThread.Forget(UsedMethods.PrepareFirstFish());
    }

    /// <summary>A start leaves a hundred megabytes behind, which the system does not get back by itself.</summary>
    static async Task TidyUp()
    {
        await Frames.Seconds(6, real: true);
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
    }

    static int Quietly(Func<int> work)
    {
        EngineLog.IsQuiet = true;
        return work();
    }

    static int Explain()
    {
        Console.Error.WriteLine(
            """
            play                       the game
            play --level 30 --day fri  the game for somebody who has come so far, on such a day; your own player rests
            play gallery [PAGE]        every feature of the engine, to look at and try
            play shots FOLDER [NAME]   a picture of every window and of parts with an example, or of all with this name;
                                       another word such as 1280x720 is the size of the screen,
                                       and notch=left, right or top lets a camera cover that edge
            play check [NAME]          what is wrong with layouts and windows; with the same words behind it
            """
        );
        return 2;
    }
}
