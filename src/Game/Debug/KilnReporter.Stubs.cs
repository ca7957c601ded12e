using Tarnhook.Fishing.Fight;
using Tarnhook.Protocol;

namespace Tarnhook.Debug;

// Stands in for the server, and for the hand.
public sealed partial class KilnReporter
{
    readonly StubMinigameReplyProcessor fights = new();
    readonly LastHeard heard = new();
    bool isBetween;

    /// <summary>The game hears it as though the server had sent it: for what no rule of the server ever brings about.</summary>
    public void Pretend(ProtoMessage message)
    {
        StandBetween();
        Show(false);
        fights.GenerateAsynchronousResponse(message);
    }

    static IEnumerable<string> Messages => MadeUpMessage.All;

    /// <summary>Opens a page on which the message can be filled in.</summary>
    [Cheat(CheatTab.MISC, 18, "SPEAK FOR THE SERVER")]
    void SpeakForServer([From(nameof(Messages))] string message = nameof(StartFishingReply)) =>
        Show<KilnReporterStateViewDebug>().ShowMessage(new(Game, message, heard));

    [Cheat(CheatTab.MINIGAME, 2, "ANSWERS OF THE SERVER")]
    string SetFightAnswers(FightAnswers answers = FightAnswers.Record)
    {
        // Else the next cast would wait for an answer that nobody has.
        if (answers == FightAnswers.Reply && !StubMinigameReplyProcessor.HasKept)
            throw new CheatException("No fight has been kept yet: choose Record, and fight");
        StandBetween();
        fights.Mode = answers;
        return answers switch
        {
            FightAnswers.Record => "The next fight is kept",
            FightAnswers.Reply => "Each fight is the kept one now; the server hears of none",
            _ => "Fights are the server's again",
        };
    }

    /// <summary>With the same fish, the same dice and the same hand: at a quarter of the speed one sees where it was lost.</summary>
    [Cheat(CheatTab.MINIGAME, 4, "WATCH THE KEPT FIGHT")]
    void WatchKeptFight()
    {
        if (KeptFight.Load() is not { } kept)
            throw new CheatException("No fight has been kept yet: choose Record, and fight");
        if (Game.FisheryManager.CurrentFisheryModel is not { } fishery || fishery.Id != kept.FisheryId)
            throw new CheatException($"It was fought at {kept.FisheryId}: go there first");
        SetFightAnswers(FightAnswers.Reply);
        Show(false);
        Game.FishingManager.StartMinigame(MinigameInitModel.FromMainScreen(fishery), new KeptFightProtocol(Game, kept));
    }

    void KeepFight()
    {
        if (Game.FishingManager is { CurrentManager: DefaultMinigameManager manager, CurrentMinigame: { } minigame })
            KeptFight.Keep(minigame.Fishery.Id, manager.Recording);
    }

    /// <param name="exact">Touches alone, each in its frame, until F2; else all input, at its time.</param>
    [Cheat(CheatTab.MISC, 14, "RECORD INPUT")]
    bool RecordInput(bool exact = false)
    {
        if (exact)
        {
            Show(false);
            TouchRecorder.Record();
            return false;
        }
        if (InputRecord.IsRecording)
        {
            InputRecord.Stop(InputPath, KeyCode.F2);
            return false;
        }
        Show(false);
        InputRecord.Start();
        return true;
    }

    /// <summary>Escape ends it.</summary>
    [Cheat(CheatTab.MISC, 15, "PLAY INPUT")]
    void PlayInput(bool exact = false)
    {
        if (!File.Exists(exact ? TouchPath : InputPath))
            throw new CheatException("Nothing has been recorded yet");
        Show(false);
        if (exact)
            TouchRecorder.Play(TouchPath);
        else
            InputRecord.Play(InputPath);
        TouchMarks.Show();
    }

    static string InputPath => Path.Combine(Files.Notes, "input.txt");
    static string TouchPath => Path.Combine(Files.Notes, "touches.replay");

    void StandBetween()
    {
        if (isBetween)
            return;
        isBetween = true;
        fights.Decided += KeepFight;
        Game.ConnectionManager.Add(fights);
    }
}
