/*
 * Runs the game against a local server in a temporary folder, plays a script and prints a table of
 * frame times for its stretches. Each Measure method hands its script to Run, which sets up server
 * and host and clears both away afterwards. The scripts reach the main screen through ComeHome or
 * Begin, which also prints the heads of the table, then alternate steps of play with calls of
 * Watch and end with Desktop.Quit. Watch follows every frame of its stretch, feeds Hitches and
 * ChangeCount, and prints a row with details below it.
 */
using System.Diagnostics;
using SkiaSharp;
using Tarnhook.App;
using Tarnhook.Engine;
using Tarnhook.Features.Arena;
using Tarnhook.Features.BattlePass;
using Tarnhook.Features.Clans;
using Tarnhook.Features.Guests;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Village;
using Tarnhook.Fishing.Fight;
using Tarnhook.Loading;
using Tarnhook.Net;
using Tarnhook.Rules.Content;
using Tarnhook.Server;

namespace Tarnhook.Benchmarks.Play;

/// <summary>
/// Plays in a real window that the processor paints: on the main screen, while the player waits for a bite, and in a
/// fight. It should keep to 60 frames a second, with most of a frame's 16.7 ms to spare. What changes most is named. The
/// first run after a build is the first start of a player, with much to compile; those after it are like all others.
/// </summary>
static class FrameTimes
{
    /// <summary>
    /// Seconds to wait once a scene is open, so that its opening does not count in the stretch
    /// watched next.
    /// </summary>
    const float Settling = 3;
    /// <summary>
    /// Seconds that Watch measures if no end is given. The long scrolls get the same number, so
    /// that they fill their stretch.
    /// </summary>
    const float Length = 6;

    public static int Measure(int width, int height) => Run(width, height, Play);

    /// <summary>The main screen alone, on which nothing is done: of somebody new, or of a level.</summary>
    public static int MeasureRest(int width, int height, int level) =>
        Run(width, height, PlayRest, level > 1 ? new Tarnhook.Server.Developers.Trial(level) : null);

    /// <summary>What turns at the guests': 60 frames a second there, too.</summary>
    public static int MeasureGuests(int width, int height) =>
        Run(width, height, PlayGuests, new Tarnhook.Server.Developers.Trial(30));

    /// <summary>The bar of a pass moves while rewards are claimed on it.</summary>
    public static int MeasurePasses(int width, int height) =>
        Run(width, height, PlayPasses, new Tarnhook.Server.Developers.Trial(30));

    /// <summary>The arena: its rivals under water, and others on it.</summary>
    public static int MeasureArena(int width, int height) =>
        Run(width, height, PlayArena, new Tarnhook.Server.Developers.Trial(30));

    /// <summary>The wall of a clan with all that it can hold: it scrolls, and somebody writes meanwhile.</summary>
    public static int MeasureClans(int width, int height) =>
        Run(width, height, PlayClans, new Tarnhook.Server.Developers.Trial(30));

    /// <summary>The whole village, with all its houses grown, dragged from one end to the other.</summary>
    public static int MeasureVillage(int width, int height) =>
        Run(width, height, PlayVillage, new Tarnhook.Server.Developers.Trial(30));

    /// <summary>
    /// With a trial the server also obeys developers' commands. Scripts that call Game.Command
    /// depend on it, so their Measure methods have to pass one.
    /// </summary>
    static int Run(int width, int height, Func<Task> play, Tarnhook.Server.Developers.Trial? trial = null)
    {
        UsedMethods.PrepareStart();
        // A new folder for each run keeps its data apart from those of other runs.
        var folder = Directory.CreateTempSubdirectory("tarnhook-frames-").FullName;
        Files.Use(folder);
        var content = GameContent.Load(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"));
        var server = LocalServer.Start(
            Path.Combine(folder, "server"),
            content,
            obeysDevelopers: trial is not null,
            trial: trial
        );
        // The server runs already, so the game only gets its port when it asks for a local server.
        // This has to be set before the host starts.
        ConfigManager.StartLocalServer = () => server.Port;
        try
        {
            return new Host("Tarnhook", width, height, gpu: false).Run(() =>
            {
                GameScenes.Play();
                MainThread.Forget(UsedMethods.PrepareFirstFish());
                // Not awaited: the script goes on from frame to frame while the host runs them,
                // and ends the run itself.
                MainThread.Forget(play());
            });
        }
        finally
        {
            // The server goes first, as its data lie in the folder that is deleted next.
            server.Dispose();
            Directory.Delete(folder, recursive: true);
        }
    }

    static FishingManager Fishing => Game.Instance.FishingManager;
    /// <summary>
    /// Null while there is no minigame, which Fish and Steer take as the end of the fight.
    /// </summary>
    static MinigameStatus? Status => Fishing.CurrentMinigame?.Status;

    static async Task Begin()
    {
        // While there is no game yet, the state is null, the pattern fails and the waiting goes
        // on. The loading screen has to be gone as well, not just the state active.
        await Frames.Until(() =>
            Game.Instance?.GameStateMachine.CurrentState is MainScreenWindowState { IsActive: true }
            && SceneTree.Top.Below<LoadingScreenView>() is null
        );
        await Frames.Seconds(Settling);
        // The heads stand over the column widths that Watch uses; change both together.
        Console.WriteLine(
            $"{Screen.Width} x {Screen.Height}      frames/s   work ms: usual  99 of 100  slowest   processor ms   painted"
        );
    }

    static async Task PlayRest()
    {
        await ComeHome();
        await Begin();
        await Rest();
        await Watch("main screen");
        var heap = GC.GetGCMemoryInfo();
        // A shift by 20 turns bytes into megabytes.
        Console.WriteLine(
            $"    memory: {Environment.WorkingSet >> 20} MB, {heap.HeapSizeBytes >> 20} of them for objects, of {heap.TotalCommittedBytes >> 20} that are set aside; {SKGraphics.GetResourceCacheTotalBytesUsed() >> 20} for pictures in other sizes"
        );
        Desktop.Quit();
    }

    /// <summary>Of all threads and of the window, before anybody looks at single frames, which costs more than the game.</summary>
    static async Task Rest()
    {
        using var own = Process.GetCurrentProcess();
        var processor = own.TotalProcessorTime;
        long began = Stopwatch.GetTimestamp();
        await Frames.Seconds(Length, real: true);
        // Drops what the object may have kept from the first reading, so that the second one is
        // fresh.
        own.Refresh();
        // Processor time of all threads over the time gone by: 3 s of work in 6 s give 0.50, and
        // several busy threads can give more than 1.
        var share = (own.TotalProcessorTime - processor) / Stopwatch.GetElapsedTime(began);
        Console.WriteLine($"at rest: {share:0.00} of a core");
    }

    static async Task PlayArena()
    {
        await ComeHome();
        var game = Game.Instance;
        Prefs.Set("arenaOpenedTutorialOnFirstEnter", 1);
        game.Command("Arenas.Call", ("hours", 30), ("gone", 40));
        await Begin();
        await Watch("main screen");
        game.ArenaManager.OpenCurrentArena();
        // The call above does not tell when the dashboard is there, so the state is watched before
        // the settling time begins.
        await Frames.Until(() => game.GameStateMachine.CurrentState is ArenaDashboardState { IsActive: true });
        await Frames.Seconds(Settling);
        await Watch("rivals");
        game.GameStateMachine.ChangeState<ArenaFisheryState, ArenaFishingSpotModel>(game.ArenaManager.FishingSpotModel);
        await Frames.Until(() => game.GameStateMachine.CurrentState is ArenaFisheryState { IsActive: true });
        await Frames.Seconds(Settling);
        await Watch("water");
        Desktop.Quit();
    }

    static async Task PlayPasses()
    {
        await ComeHome();
        var game = Game.Instance;
        await Begin();
        await Watch("main screen");
        game.BattlePassManager.Open();
        await Frames.Until(() => SceneTree.Top.Below<BattlePassProgressbarView>() is { Running: true });
        await Frames.Seconds(Settling);
        // It explains itself the first time.
        if (game.GameStateMachine.CurrentState is BattlePassInfoWindowState)
            game.GameStateMachine.RemoveLastState();
        await Watch("pass, still");
        for (int step = 0; step < 4; step++)
        {
            game.Command("SeasonPasses.AddEnergy", ("energy", 40));
            await Frames.Seconds(.5f);
        }
        // Runs at once up to its first wait, so the first reward is pressed before the 400 are
        // added. The others fall into the stretch that is watched, which ends with this task; the
        // await below then only fetches the number.
        var claims = ClaimSteps(SceneTree.Top.Below<BattlePassProgressbarView>()!);
        game.Command("SeasonPasses.AddEnergy", ("energy", 400));
        await Watch("pass, claiming", () => claims.IsCompleted);
        Console.WriteLine($"    {await claims} rewards were claimed meanwhile");
        Desktop.Quit();
    }

    /// <summary>One reward after another, while the bar still fills.</summary>
    static async Task<int> ClaimSteps(BattlePassProgressbarView bar)
    {
        int claimed = 0;
        for (int claims = 0; claims < 4; claims++)
        {
            var controls = new List<BattlePassRewardControl>();
            // Collected anew in each round, as the rewards that can be claimed change with the
            // energy and with each claim.
            bar.All(controls, inactive: false);
            var ready = controls.Find(each => each.claimButton.Node.ActiveInTree);
            // Kept from before the press, to see afterwards whether the claim went through.
            var step = ready?.Model.Threshold;
            ready?.claimButton.Press();
            await Frames.Seconds(.6f);
            // Counts only if the threshold no longer needs a claim after the wait. If nothing was
            // ready, step is null and the round adds 0, so the result lies between 0 and 4.
            claimed += step is { NeedClaim: false } ? 1 : 0;
        }
        return claimed;
    }

    static async Task PlayClans()
    {
        await ComeHome();
        var game = Game.Instance;
        await Begin();
        game.Command("Membership.Join", ("clan", 2));
        game.Command("ClanWall.Fill", ("lines", 500));
        await game.ClanManager.Open();
        await Frames.Until(() => SceneTree.Top.Below<ClanWallPanel>() is { Running: true });
        await Frames.Seconds(Settling);
        var posts = game.ClanManager.WallModel;
        // Asks for one chunk after another, with a pause for the answer, until the model has the
        // full history. Only then does the wall have its whole length for scrolling.
        while (!posts.HasFullHistory)
        {
            game.ClanManager.GetNextClanWallChunk();
            await Frames.Seconds(.2f);
        }
        await Frames.Seconds(Settling);
        Console.WriteLine($"{posts.Messages.Count()} posts");
        await Watch("wall, still");
        var scroll = SceneTree.Top.Below<ClanWallPanel>()!.wall.Above<ScrollArea>()!;
        scroll.MoveTo(new(0, 1), Length);
        await Watch("wall, scrolling");
        scroll.MoveTo(new(0, 0), 1);
        // Not awaited, so that sending the line and moving back both fall into the stretch watched
        // next.
        MainThread.Forget(game.ClanManager.SendChatMessage("Who is still awake?"));
        await Watch("wall, a new line");
        Desktop.Quit();
    }

    static async Task PlayVillage()
    {
        await ComeHome();
        var game = Game.Instance;
        await Begin();
        // Each house is set to the number of its levels, so that all are drawn fully grown.
        foreach (var house in game.VillageManager.Model.AllHouses)
            game.Command("Village.SetHouse", ("house", house.Id), ("level", house.Levels.Count));
        game.VillageManager.NotifyEntranceWindowShown();
        await game.VillageManager.Open();
        await Frames.Until(() => SceneTree.Top.Below<VillageScene>() is { Running: true });
        await Frames.Seconds(Settling);
        await Watch("village, still");
        var shore = SceneTree.Top.Below<VillageScene>()!.Node.Below<ScrollArea>()!;
        shore.MoveTo(new(1, 0), Length);
        await Watch("village, dragged");
        // The way back in a quarter of the time, 1.5 s. The watch still lasts 6 s, so it also
        // takes in the village after the move.
        shore.MoveTo(new(0, 0), Length / 4);
        await Watch("village, quickly");
        Desktop.Quit();
    }

    /// <summary>Gifts and welcomes may lie over the main screen, one after another.</summary>
    static async Task ComeHome()
    {
        // Any active state will do here, unlike in Begin, because a gift may lie over the main
        // screen and would keep that one from becoming active.
        await Frames.Until(() =>
            Game.Instance?.GameStateMachine.CurrentState is { IsActive: true }
            && SceneTree.Top.Below<LoadingScreenView>() is null
            && Game.Instance.PlayerManager.Player is not null
        );
        var windows = Game.Instance.GameStateMachine;
        // Ends only after a run of about 90 frames without another window, 1.5 s at 60 a second.
        // Each window found is sent away and starts the count again, so one that follows it is
        // caught too. Frames in which the state is changing are left alone but still count.
        for (int calm = 0; calm < 90; calm++)
        {
            if (!windows.IsChanging && windows.CurrentState is not MainScreenWindowState)
            {
                windows.BackToMainscreen(allowContestMainscreen: false);
                calm = 0;
            }
            await Frames.Next();
        }
    }

    static async Task PlayGuests()
    {
        await ComeHome();
        var game = Game.Instance;
        await Begin();
        game.Command("Welcome.Call", ("guest", "wheel"));
        // The window is opened only once the visit that the command asks for has begun.
        await Frames.Until(() => game.WheelOfFortuneManager.Visit.IsOn);
        game.WheelOfFortuneManager.OpenWheelOfFortuneWindow();
        await Frames.Until(() => SceneTree.Top.Below<WheelOfFortuneMainView>() is { Running: true });
        await Frames.Seconds(Settling);
        var wheel = SceneTree.Top.Below<WheelOfFortuneMainView>()!;
        await Watch("wheel, still");
        wheel.spinButton.button.Press();
        // Over when the button can be pressed again, however long the wheel turns.
        await Watch("wheel, turning", () => wheel.spinButton.button.Interactable);
        game.GameStateMachine.BackToMainscreen();
        game.Command("Welcome.Call", ("guest", "slots"));
        await Frames.Until(() => game.SlotMachineManager.Visit.IsOn);
        game.SlotMachineManager.OpenSlotMachineWindow();
        await Frames.Until(() => SceneTree.Top.Below<SlotMachineWindowView>() is { Running: true });
        await Frames.Seconds(Settling);
        var slots = SceneTree.Top.Below<SlotMachineWindowView>()!;
        slots.lever.Press();
        await Watch("reels, turning");
        Desktop.Quit();
    }

    /// <summary>The first fish of somebody new, and the one after it.</summary>
    static async Task Play()
    {
        await Begin();
        await Watch("main screen");
        await Fish();
        await ComeHome();
        await Fish();
        Desktop.Quit();
    }

    static async Task Fish()
    {
        Fishing.StartMinigame(MinigameInitModel.FromMainScreen(Game.Instance.FisheryManager.CurrentFisheryModel!));
        await Watch("cast and bite", () => Status == MinigameStatus.WAIT_FOR_ACTION);
        // Starts once the wait for the bite is over and steers while Watch measures, both going on
        // frame by frame. It is awaited before the catch, so that the key is up by then.
        var hand = Steer();
        await Watch("fight", () => Status is not (MinigameStatus.WAIT_FOR_ACTION or MinigameStatus.FIGHTING));
        await hand;
        await Watch("catch");
    }

    /// <summary>With the key, as the first steps of a new player wait for a real press.</summary>
    static async Task Steer()
    {
        // Nobody strikes sooner.
        await Frames.Seconds(.25f);
        var holds = false;
        while (Status is MinigameStatus.WAIT_FOR_ACTION or MinigameStatus.FIGHTING)
        {
            // Holding the key strikes first, then pulls while the tension is below .5: at .48 it
            // is held, at .52 let go, so the line stays around the middle.
            var pulls = Status == MinigameStatus.WAIT_FOR_ACTION || Fishing.CurrentManager!.Frame.LineTension < .5f;
            // Only a change is sent, so each press is followed by one release.
            if (pulls != holds)
                InputQueue.Add(new InputEvent(pulls ? InputKind.KeyDown : InputKind.KeyUp, Key: KeyCode.Space));
            holds = pulls;
            await Frames.Next();
        }
        // The fight can end while the key is down; without this it would still be held when the
        // next fish is played.
        if (holds)
            InputQueue.Add(new InputEvent(InputKind.KeyUp, Key: KeyCode.Space));
    }

    /// <param name="isOver">without it, some seconds will do</param>
    static async Task Watch(string what, Func<bool>? isOver = null)
    {
        var work = new List<double>();
        var hitches = new Hitches();
        var changes = new ChangeCount();
        var processor = Process.GetCurrentProcess().TotalProcessorTime;
        long began = Stopwatch.GetTimestamp();
        // Without isOver the left side is null and the time decides. The condition is asked before
        // the first frame too, and the figures below need at least one frame, so it must not hold
        // from the start.
        while (!(isOver?.Invoke() ?? Stopwatch.GetElapsedTime(began).TotalSeconds > Length))
        {
            // The time runs from the start of a frame to its end, so waiting for the next one is
            // no work. The point between them parts moving from layout and painting. The three
            // have to be awaited in this order.
            await Frames.Next(FramePoint.Frame);
            long frame = Stopwatch.GetTimestamp();
            hitches.Begin();
            await Frames.Next(FramePoint.AfterLate);
            hitches.Moved();
            await Frames.Next(FramePoint.End);
            work.Add(Stopwatch.GetElapsedTime(frame).TotalMilliseconds);
            // Recorded after the time is taken, so that this does not count as work of the frame.
            // It does count in the processor time and in the frames per second.
            hitches.End(Stopwatch.GetElapsedTime(began).TotalSeconds, Status);
            changes.Add(FrameLoop.Shown);
        }
        double seconds = Stopwatch.GetElapsedTime(began).TotalSeconds;
        double busy = (Process.GetCurrentProcess().TotalProcessorTime - processor).TotalMilliseconds;
        int count = work.Count;
        // Sorted, so that places can be read as shares: of 360 frames, number 180 is the usual
        // one, 356 has three slower ones after it, and the last is the slowest.
        work.Sort();
        Console.WriteLine(
            $"{what, -16} {count / seconds, 11:0.0} {work[count / 2], 16:0.0} {work[count * 99 / 100], 11:0.0} {work[^1], 8:0.0} {busy / count, 14:0.0} {changes.Painted, 9:0} %"
        );
        Console.WriteLine(
            $"    the slowest frame has {hitches.Slowest:0.0} times the work of a usual one; {hitches.Garbage:0} KB of memory used up in a frame"
        );
        // The last frame is painted again piece by piece only here, after all figures are taken.
        // At most 27 lines follow: 6 frames, 8 visuals, and 12 costs with their total.
        foreach (var line in hitches.Worst(6).Concat(changes.Most(8)).Concat(PaintCost.Dearest(FrameLoop.Shown, 12)))
            Console.WriteLine("    " + line);
    }
}
