using Tarnhook.Net;
using Tarnhook.Protocol;

namespace Tarnhook.Debug;

/// <summary>What becomes of the server's answers in a fight.</summary>
public enum FightAnswers
{
    /// <summary>They come from the server.</summary>
    Live,

    /// <summary>They are kept, too.</summary>
    Record,

    /// <summary>The kept ones come again and again, and the server hears nothing.</summary>
    Reply,
}

/// <summary>Keeps what the server says of one fight, and says it again in the next ones: the same fish, as often as one likes.</summary>
public sealed class StubMinigameReplyProcessor : StubRequestProcessor
{
    const string InputName = "minigame";

    public FightAnswers Mode { get; set; }

    /// <summary>A fight that is kept is over but for the server's last word.</summary>
    public event Action? Decided;

    public StubMinigameReplyProcessor()
    {
        Answer<StartFishingRequest>(_ => Kept<StartFishingReply>());
        Answer<FinishFishingRequest>(_ =>
        {
            if (Mode == FightAnswers.Record)
            {
                InputRecord.Stop(PathOf(InputName));
                Decided?.Invoke();
            }
            return Kept<FinishFishingReply>();
        });
        Inspect<StartFishingReply>(reply => Keep(reply));
        Inspect<FinishFishingReply>(reply => Keep(reply));
    }

    public override AcceptRequestMode AcceptRequest(ProtoMessage request) =>
        base.AcceptRequest(request) == AcceptRequestMode.NoAccept ? AcceptRequestMode.NoAccept
        : Mode == FightAnswers.Live ? AcceptRequestMode.NoAccept
        : Mode == FightAnswers.Record ? AcceptRequestMode.Accept
        : AcceptRequestMode.AcceptAndBlock;

    public static bool HasKept =>
        File.Exists(PathOf(nameof(StartFishingReply))) && File.Exists(PathOf(nameof(FinishFishingReply)));

    /// <summary>Beside the log, so that it is there in the next run, too.</summary>
    static string PathOf(string name) => Path.Combine(Files.Notes, name + ".bytes");

    /// <returns>the game gets it, also when it can't be kept</returns>
    bool Keep(ProtoMessage reply)
    {
        if (Mode != FightAnswers.Record)
            return true;
        if (reply is StartFishingReply)
            InputRecord.Start();
        try
        {
            File.WriteAllBytes(PathOf(reply.GetType().Name), reply.ToBytes());
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"{reply.GetType().Name} can't be kept: {e.Message}");
        }
        return true;
    }

    IEnumerable<ProtoMessage> Kept<T>()
        where T : ProtoMessage, new() =>
        Mode == FightAnswers.Reply ? [ProtoMessage.Parse<T>(File.ReadAllBytes(PathOf(typeof(T).Name)))] : [];
}
