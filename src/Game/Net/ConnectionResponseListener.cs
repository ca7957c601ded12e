using Tarnhook.Protocol;

namespace Tarnhook.Net;

/// <summary>Knows who waits for which message, and calls them when it comes.</summary>
public sealed class ConnectionResponseListener
{
    readonly Dictionary<Type, List<ListenerData>> data = [];

    sealed class ListenerData
    {
        public int? HashCode { get; init; }
        public int SerialNumber { get; init; }
        public bool Once { get; init; }

        /// <summary>As the caller gave it: by this it is found when it is unregistered.</summary>
        public required Delegate Handler { get; init; }
        public required Action<ProtoMessage> OnResponse { get; init; }
        public Action? OnUnanswered { get; init; }
        public bool IsAnsweredApart { get; set; }
    }

    /// <param name="message">The request. The reply to an equal one will do as well.</param>
    /// <param name="serialNumber">Of the batch that carries the request; negative for a message under any number.</param>
    /// <param name="onUnanswered">Called when the batch has been answered without such a reply.</param>
    public void RegisterResponse<Reply>(
        ProtoMessage? message,
        int serialNumber,
        bool once,
        Action<Reply> handler,
        Action? onUnanswered = null
    )
        where Reply : class
    {
        if (!data.TryGetValue(typeof(Reply), out var listeners))
            data[typeof(Reply)] = listeners = [];
        listeners.Add(
            new()
            {
                HashCode = message == null ? null : ProtoUtils.HashCode(message),
                SerialNumber = serialNumber,
                Once = once || serialNumber >= 0,
                Handler = handler,
                OnResponse = reply => handler((Reply)(object)reply),
                OnUnanswered = onUnanswered,
            }
        );
    }

    public void UnregisterResponse<Reply>(Action<Reply> handler)
        where Reply : class
    {
        if (!data.TryGetValue(typeof(Reply), out var listeners))
            return;
        listeners.RemoveAll(listener => listener.Handler.Equals(handler));
        if (listeners.Count == 0)
            data.Remove(typeof(Reply));
    }

    public void NotifyReply(int serialNumber, ProtoMessage reply)
    {
        if (!data.TryGetValue(reply.GetType(), out var listeners))
            return;
        var called = listeners.FindAll(listener => listener.SerialNumber < 0);
        if (serialNumber >= 0 && listeners.Find(l => l.SerialNumber == serialNumber) is { } asked)
        {
            called.Add(asked);
            if (asked.HashCode is { } hash)
                called.AddRange(listeners.Where(l => l.HashCode == hash && !called.Contains(l)));
        }
        listeners.RemoveAll(listener => listener.Once && called.Contains(listener));
        if (listeners.Count == 0)
            data.Remove(reply.GetType());

        foreach (var listener in called)
            Faults.Run(() => listener.OnResponse(reply));
    }

    /// <summary>The next reply of this type to the batch is a refusal: it goes to whoever has asked first.</summary>
    public void NotifyRefused(int serialNumber, Type reply)
    {
        if (data.GetValueOrDefault(reply)?.Find(each => each.SerialNumber == serialNumber) is not { } refused)
            return;
        data[reply].Remove(refused);
        if (refused.OnUnanswered is { } tell)
            Faults.Run(tell);
    }

    /// <summary>Another one than the server answers this request of the batch, in his own time.</summary>
    public void NotifyAnsweredApart(int serialNumber, ProtoMessage request)
    {
        int hash = ProtoUtils.HashCode(request);
        foreach (var listener in data.Values.SelectMany(listeners => listeners))
            if (listener.SerialNumber == serialNumber && listener.HashCode == hash)
                listener.IsAnsweredApart = true;
    }

    /// <summary>The whole answer to a batch has been dispatched: whoever still waits for a part of it waits in vain.</summary>
    /// <param name="byServer">What others answer is still to come.</param>
    public void NotifyAnswered(int serialNumber, bool byServer = false)
    {
        var forgotten = new List<ListenerData>();
        foreach (var (type, listeners) in data.ToList())
        {
            forgotten.AddRange(listeners.Where(IsForgotten));
            listeners.RemoveAll(IsForgotten);
            if (listeners.Count == 0)
                data.Remove(type);
        }
        foreach (var listener in forgotten)
            if (listener.OnUnanswered is { } tell)
                Faults.Run(tell);

        bool IsForgotten(ListenerData listener) =>
            listener.SerialNumber == serialNumber && !(byServer && listener.IsAnsweredApart);
    }
}
