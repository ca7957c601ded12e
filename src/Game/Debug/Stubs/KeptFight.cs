using System.Globalization;
using Tarnhook.Fishing.Fight;
using Tarnhook.Fishing.Fight.Simulation;

namespace Tarnhook.Debug;

/// <summary>The dice of one fight, and what the hand at the reel did in each of its steps: enough to see it again.</summary>
/// <param name="FisheryId">Where it was fought.</param>
sealed record KeptFight(string FisheryId, ulong Seed, IReadOnlyList<TimedOrder> Orders)
{
    const int ReelMoved = 1;

    /// <summary>Beside the log, so that it is there in the next run, too.</summary>
    static string FilePath => Path.Combine(Files.Notes, "minigame.replay");

    public static void Keep(string fisheryId, FightRecording fight)
    {
        var replay = new Replay();
        replay.SetSlotDelegate(ReelMoved, static _ => { });
        replay.InitRecording(fisheryId, fight.Setup.Seed.ToString(CultureInfo.InvariantCulture));
        foreach (var (step, order) in fight.Orders)
        {
            if (order is not FightOrder.Reel reel)
                continue;
            while (replay.CurrentFrame < step)
                Pass(replay);
            replay.EmitSignal(ReelMoved, to => to.Write(reel.Target));
        }
        Pass(replay);
        replay.FinishRecording();
        using var file = File.Create(FilePath);
        replay.Save(file);
    }

    /// <returns>none when no fight was ever kept</returns>
    public static KeptFight? Load()
    {
        if (!File.Exists(FilePath))
            return null;
        var replay = new Replay();
        using (var file = File.OpenRead(FilePath))
            replay.Load(file);
        var orders = new List<TimedOrder>();
        replay.SetSlotDelegate(
            ReelMoved,
            from => orders.Add(new(replay.CurrentFrame, new FightOrder.Reel(from!.ReadSingle())))
        );
        replay.InitReplaying();
        while (replay.CurrentFrame < replay.FrameCount)
            Pass(replay);
        return new(replay.ReplayId, ulong.Parse(replay.UserData, CultureInfo.InvariantCulture), orders);
    }

    /// <summary>A step of the fight is a frame of the replay.</summary>
    static void Pass(Replay replay)
    {
        replay.BeginFrame();
        replay.EndFrame();
    }
}

/// <summary>A usual fight in which a kept hand reels, and the player only watches.</summary>
sealed class KeptFightProtocol(Game game, KeptFight kept) : DefaultMinigameProtocol(game)
{
    public override IMinigameManager CreateMinigameManager(MinigameModel minigame, FightStaging staging) =>
        new DefaultMinigameManager(minigame, staging, kept.Seed, kept.Orders);
}
