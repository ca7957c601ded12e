using Tarnhook.Net;
using Tarnhook.Protocol;

namespace Tarnhook;

/// <summary>
/// The base of managers that ask the server. It remembers who waits for which reply; requests of one reply type are
/// completed oldest first, as the server answers them.
/// </summary>
public abstract class AbstractRequestGameManager : AbstractGameManager
{
    /// <summary>Seconds. Each is twice as long as the one before, so the last question comes after some minutes.</summary>
    protected const float FirstPause = 1,
        LongestPause = 300;

    readonly Dictionary<Type, LinkedList<RequestData>> requestsCallbacks = [];

    sealed class RequestData(RequestCallbacks callback, bool blockInput)
    {
        // A field, as signalling clears it.
        public RequestCallbacks callback = callback;
        public readonly bool blockInput = blockInput;
    }

    protected void SendGeneralRequest<Request, Reply>(Request message, Action<Reply> responseHandler)
        where Request : ProtoMessage
        where Reply : ProtoMessage => SendGeneralRequest(message, true, responseHandler, null, null);

    protected void SendGeneralRequest<Request, Reply>(Request message, bool blockInput, Action<Reply> responseHandler)
        where Request : ProtoMessage
        where Reply : ProtoMessage => SendGeneralRequest(message, blockInput, responseHandler, null, null);

    protected void SendGeneralRequest<Request, Reply>(
        Request message,
        Action<Reply> responseHandler,
        Action? onOk,
        Action? onFail
    )
        where Request : ProtoMessage
        where Reply : ProtoMessage => SendGeneralRequest(message, true, responseHandler, onOk, onFail);

    /// <summary>For a reply that says no more than that it is done.</summary>
    protected void SendGeneralRequest<Request, Reply>(Request message, Action? onOk, Action? onFail)
        where Request : ProtoMessage
        where Reply : ProtoMessage =>
        SendGeneralRequest<Request, Reply>(message, _ => OnGeneralReply<Reply>(), onOk, onFail);

    /// <summary>
    /// The handler takes the reply into the models and then calls <see cref="OnGeneralReply{Reply}(bool)"/>. When the
    /// server refuses, the request has failed, and a player who had to wait for it is told.
    /// </summary>
    protected void SendGeneralRequest<Request, Reply>(
        Request message,
        bool blockInput,
        Action<Reply> responseHandler,
        Action? onOk,
        Action? onFail
    )
        where Request : ProtoMessage
        where Reply : ProtoMessage
    {
        var pending = Remember<Reply>(new(onOk, onFail), blockInput);
        Game.ConnectionManager.SendDataAndRegister(
            message,
            (Reply reply) =>
            {
                try
                {
                    responseHandler(reply);
                }
                catch
                {
                    Complete<Reply>(pending, false);
                    throw;
                }
                Complete<Reply>(pending, true);
            },
            () =>
            {
                Complete<Reply>(pending, false);
                // Who asks beside other things, and is called back, has words of his own.
                if (blockInput || onFail is null)
                    new UnansweredException(typeof(Reply)) { HasBlockedInput = blockInput }.Tell(isPressed: false);
            }
        );
    }

    protected void SendGeneralRequestAndHandleReply<Request, Reply>(Request message, Action<Reply>? responseHandler)
        where Request : ProtoMessage
        where Reply : ProtoMessage =>
        SendGeneralRequest<Request, Reply>(
            message,
            reply =>
            {
                OnGeneralReply<Reply>();
                responseHandler?.Invoke(reply);
            }
        );

    protected Task<Reply> SendRequest<Reply>(ProtoMessage message, CancellationToken cancellationToken = default)
        where Reply : ProtoMessage => SendRequest<Reply>(message, true, cancellationToken);

    /// <exception cref="UnansweredException">The server has refused: the player is told, if nobody catches it.</exception>
    protected async Task<Reply> SendRequest<Reply>(
        ProtoMessage message,
        bool blockInput,
        CancellationToken cancellationToken = default
    )
        where Reply : ProtoMessage
    {
        var pending = Remember<Reply>(default, blockInput);
        try
        {
            var reply = await Game.ConnectionManager.SendDataAndRegister<Reply>(message, cancellationToken);
            // What is asked on the side is mostly asked at the start, which has no time for this.
            return blockInput && RefusedReplies.Contain(reply) ? throw new UnansweredException(typeof(Reply)) : reply;
        }
        catch (UnansweredException e)
        {
            e.HasBlockedInput = blockInput;
            throw;
        }
        finally
        {
            Complete<Reply>(pending, true);
        }
    }

    /// <summary>For what nobody has pressed: refused, it is asked again after a while, and at last given up.</summary>
    /// <param name="isAnswer">Knows the answer among what the server sends on its own, where the question has several.</param>
    /// <exception cref="UnansweredException">The server means it.</exception>
    protected async Task<Reply> AskUntilAnswered<Reply>(
        ProtoMessage message,
        CancellationToken cancellationToken = default,
        Func<Reply, bool>? isAnswer = null
    )
        where Reply : ProtoMessage
    {
        // To a question that can mean only one thing any answer will do.
        using var late =
            isAnswer is not null || message.ToBytes().Length == 0
                ? new LateReply<Reply>(Game.ConnectionManager, isAnswer)
                : null;
        for (var pause = FirstPause; ; pause *= 2)
            try
            {
                return await SendRequest<Reply>(message, blockInput: false, cancellationToken);
            }
            catch (UnansweredException) when (GameStarted && pause <= LongestPause)
            {
                var rest = Frames.Seconds(pause, ct: cancellationToken);
                await Frames.Until(() => late?.Heard is not null || rest.IsCompleted, cancellationToken);
                if (late?.Heard is { } heard)
                    return heard;
            }
    }

    /// <summary>Some servers answer a little later, with a message of its own.</summary>
    protected sealed class LateReply<Reply> : IDisposable
        where Reply : ProtoMessage
    {
        readonly IConnectionManager connection;
        readonly Func<Reply, bool>? isAnswer;

        public LateReply(IConnectionManager connection, Func<Reply, bool>? isAnswer = null)
        {
            (this.connection, this.isAnswer) = (connection, isAnswer);
            connection.Register<Reply>(Hear, false);
        }

        public Reply? Heard { get; private set; }

        public void Dispose() => connection.Unregister<Reply>(Hear);

        void Hear(Reply reply)
        {
            if (isAnswer?.Invoke(reply) != false)
                Heard = reply;
        }
    }

    /// <summary>For what follows a reply as a message of its own. False when it has not come within so many seconds.</summary>
    protected static async Task<bool> Happens(Func<bool> news, float most)
    {
        var end = Timer.TimeFromStart + most;
        await Frames.Until(() => news() || Timer.TimeFromStart > end);
        return news();
    }

    protected void SendNotification<Request>(Request message)
        where Request : ProtoMessage => Game.ConnectionManager.SendData(message);

    /// <summary>Ends the oldest request that waits for such a reply.</summary>
    /// <param name="result">False when the reply says no: a player who had to wait for it is told.</param>
    /// <param name="isExplained">Whoever asks has better words for a no.</param>
    protected void OnGeneralReply<Reply>(bool result, bool isExplained = false)
        where Reply : ProtoMessage
    {
        if (!requestsCallbacks.TryGetValue(typeof(Reply), out var pending) || pending.First is not { } oldest)
            return;
        Complete<Reply>(oldest.Value, result);
        if (!result && !isExplained && oldest.Value.blockInput)
            new UnansweredException(typeof(Reply)) { HasBlockedInput = true }.Tell(isPressed: false);
    }

    protected void OnGeneralReply<Reply>()
        where Reply : ProtoMessage => OnGeneralReply<Reply>(true);

    protected bool HasRegisteredCallback<Reply>()
        where Reply : ProtoMessage =>
        requestsCallbacks.TryGetValue(typeof(Reply), out var pending) && pending.Count > 0;

    RequestData Remember<Reply>(RequestCallbacks callbacks, bool blockInput)
    {
        var request = new RequestData(callbacks, blockInput);
        if (!requestsCallbacks.TryGetValue(typeof(Reply), out var pending))
            requestsCallbacks[typeof(Reply)] = pending = [];
        pending.AddLast(request);
        if (blockInput)
            Game.LegacyWindowManager.ShowThrobber();
        return request;
    }

    /// <summary>Nothing happens to a request that has ended already.</summary>
    void Complete<Reply>(RequestData request, bool result)
    {
        if (!requestsCallbacks[typeof(Reply)].Remove(request))
            return;
        if (request.blockInput)
            Game.LegacyWindowManager.HideThrobber();
        request.callback.SignalResult(result);
    }
}

/// <summary>The base of managers that only await replies.</summary>
public abstract class BaseRequestManager : BaseManager<Game>
{
    /// <exception cref="UnansweredException">The server has refused: the player is told, if nobody catches it.</exception>
    protected async Task<TReply> SendRequest<TReply>(
        ProtoMessage message,
        CancellationToken token = default,
        bool blockInput = true
    )
        where TReply : ProtoMessage
    {
        if (blockInput)
            Game.LegacyWindowManager.ShowThrobber();
        try
        {
            return await Game.ConnectionManager.SendDataAndRegister<TReply>(message, token);
        }
        catch (UnansweredException e)
        {
            e.HasBlockedInput = blockInput;
            throw;
        }
        finally
        {
            if (blockInput)
                Game.LegacyWindowManager.HideThrobber();
        }
    }

    protected void Register<TReply>(Action<TReply> onReply, bool once)
        where TReply : ProtoMessage => Game.ConnectionManager.Register(onReply, once);
}
