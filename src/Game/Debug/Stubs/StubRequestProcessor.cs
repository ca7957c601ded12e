using Tarnhook.Net;
using Tarnhook.Protocol;

namespace Tarnhook.Debug;

/// <summary>
/// Stands between the game and its server: answers chosen requests itself, sends what the server never says, and sees, changes
/// or stops what it does say. Handlers are given in the constructor, one for each type of message.
/// </summary>
public class StubRequestProcessor : RequestProcessor
{
    const float DefaultRequestTime = .1f;

    readonly Dictionary<
        Type,
        (AcceptRequestMode Mode, float Time, Func<ProtoMessage, IEnumerable<ProtoMessage>> Answer)
    > requests = [];
    readonly Dictionary<Type, Func<ProtoMessage, bool>> responses = [];

    /// <summary>The server gets all requests.</summary>
    public bool DisableRequests { get; set; }

    /// <summary>The game gets what the server says, and nothing else.</summary>
    public bool DisableResponses { get; set; }

    public override AcceptRequestMode AcceptRequest(ProtoMessage request) =>
        !DisableRequests && requests.TryGetValue(request.GetType(), out var handler)
            ? handler.Mode
            : AcceptRequestMode.NoAccept;

    public override AcceptResponseMode AcceptResponse(ProtoMessage response) =>
        !DisableResponses && responses.ContainsKey(response.GetType())
            ? AcceptResponseMode.Accept
            : AcceptResponseMode.NoAccept;

    /// <summary>All replies come together, after the longest time that one of them takes.</summary>
    public override void ProcessRequests(int serialNumber, List<ProtoMessage> batch) =>
        MainThread.Forget(Answer(serialNumber, batch));

    public override bool ProcessResponse(ProtoMessage response) => responses[response.GetType()](response);

    /// <summary>The game hears it as though the server had sent it.</summary>
    public void GenerateAsynchronousResponse(ProtoMessage message)
    {
        if (!DisableResponses)
            OnResponse?.Invoke(this, ConnectionManager.ASYNCHRONOUS_MESSAGE_SERIAL_NUMBER, message);
    }

    /// <param name="mode">By default the server does not hear of it.</param>
    protected void Answer<T>(
        Func<T, IEnumerable<ProtoMessage>> answer,
        AcceptRequestMode mode = AcceptRequestMode.AcceptAndBlock,
        float seconds = DefaultRequestTime
    )
        where T : ProtoMessage => requests.Add(typeof(T), (mode, seconds, request => answer((T)request)));

    /// <param name="look">May change the message; false keeps it from the game.</param>
    protected void Inspect<T>(Func<T, bool> look)
        where T : ProtoMessage => responses.Add(typeof(T), response => look((T)response));

    async Task Answer(int serialNumber, List<ProtoMessage> batch)
    {
        List<ProtoMessage> replies = [];
        float time = 0;
        foreach (var request in batch)
        {
            var handler = requests[request.GetType()];
            time = Math.Max(time, handler.Time);
            replies.AddRange(handler.Answer(request));
        }
        await Frames.Seconds(time);
        foreach (var reply in replies)
            OnResponse?.Invoke(this, serialNumber, reply);
    }
}
