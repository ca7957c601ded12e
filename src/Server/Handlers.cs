using System.Reflection;
using Tarnhook.Protocol;
using Tarnhook.Server.State;
using Tarnhook.Server.Wire;

namespace Tarnhook.Server;

/// <summary>Finds every handler of the server, and the one for a message.</summary>
sealed class Handlers
{
    readonly Dictionary<Type, (Handler Handler, MethodInfo Method, bool NeedsPlayer)> byMessage = [];

    public Handlers(World world)
    {
        foreach (var type in typeof(Handler).Assembly.GetTypes().Where(t => t.IsSubclassOf(typeof(Handler))))
        {
            var handler = (Handler)Activator.CreateInstance(type)!;
            handler.World = world;
            foreach (
                var method in type.GetMethods(BindingFlags.Instance | BindingFlags.Public | BindingFlags.DeclaredOnly)
            )
                if (
                    method.GetParameters() is [var who, var message]
                    && message.ParameterType.IsSubclassOf(typeof(ProtoMessage))
                )
                    byMessage.Add(message.ParameterType, (handler, method, who.ParameterType == typeof(Player)));
        }
    }

    public bool Knows(ProtoMessage message) => byMessage.ContainsKey(message.GetType());

    /// <summary>The reply, or none for a message that is only told.</summary>
    public ProtoMessage? Handle(Session session, ProtoMessage message)
    {
        var (handler, method, needsPlayer) = byMessage[message.GetType()];
        object who = session;
        if (needsPlayer)
            who = session.Owner ?? throw new RefusedException("nobody has logged in");
        return (ProtoMessage?)method.Invoke(handler, BindingFlags.DoNotWrapExceptions, null, [who, message], null);
    }

    /// <summary>The reply that says nothing: what the handler would return, or else what is named after the request.</summary>
    public ProtoMessage? EmptyReply(ProtoMessage request)
    {
        const string Ending = "Request";
        var name = request.GetType().FullName!;
        var reply =
            byMessage.TryGetValue(request.GetType(), out var known) ? known.Method.ReturnType
            : name.EndsWith(Ending, StringComparison.Ordinal)
                ? typeof(ProtoMessage).Assembly.GetType(name[..^Ending.Length] + "Reply")
            : null;
        return reply?.IsSubclassOf(typeof(ProtoMessage)) == true
            ? (ProtoMessage)Activator.CreateInstance(reply)!
            : null;
    }
}
