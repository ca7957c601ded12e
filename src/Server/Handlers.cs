using System.Reflection;
using Tarnhook.Protocol;
using Tarnhook.Server.State;
using Tarnhook.Server.Wire;

namespace Tarnhook.Server;

/// <summary>Finds every handler of the server, and the one for a message.</summary>
sealed class Handlers
{
    sealed record Known(Handler Handler, MethodInfo Method, bool NeedsPlayer, bool IsForDevelopers);

    readonly Dictionary<Type, Known> byMessage = [];

    public Handlers(World world)
    {
        foreach (var handler in world.Features.Make<Handler>())
        {
            var type = handler.GetType();
            handler.World = world;
            foreach (
                var method in type.GetMethods(BindingFlags.Instance | BindingFlags.Public | BindingFlags.DeclaredOnly)
            )
                if (
                    method.GetParameters() is [var who, var message]
                    && message.ParameterType.IsSubclassOf(typeof(ProtoMessage))
                )
                    byMessage.Add(
                        message.ParameterType,
                        new(
                            handler,
                            method,
                            who.ParameterType == typeof(Player),
                            type.IsDefined(typeof(ForDevelopersAttribute))
                                || method.IsDefined(typeof(ForDevelopersAttribute))
                        )
                    );
        }
    }

    public bool Knows(ProtoMessage message) => byMessage.ContainsKey(message.GetType());

    /// <summary>The reply, or none for a message that is only told.</summary>
    public ProtoMessage? Handle(Session session, ProtoMessage message)
    {
        var known = byMessage[message.GetType()];
        RefusedException.Unless(
            !known.IsForDevelopers || known.Handler.World.ObeysDevelopers,
            "this is no server for developers"
        );
        object who = session;
        if (known.NeedsPlayer)
            who = session.Owner ?? throw new RefusedException("nobody has logged in");
        return (ProtoMessage?)
            known.Method.Invoke(known.Handler, BindingFlags.DoNotWrapExceptions, null, [who, message], null);
    }

    /// <summary>What the handler of a request returns, or else what is named after the request; none for what is only told.</summary>
    public Type? ReplyTo(ProtoMessage request)
    {
        const string Ending = "Request";
        var name = request.GetType().FullName!;
        var type =
            byMessage.TryGetValue(request.GetType(), out var known) ? known.Method.ReturnType
            : name.EndsWith(Ending, StringComparison.Ordinal)
                ? typeof(ProtoMessage).Assembly.GetType(name[..^Ending.Length] + "Reply")
            : null;
        return type?.IsSubclassOf(typeof(ProtoMessage)) == true ? type : null;
    }

    /// <summary>Says no in place of the reply; none for what is only told.</summary>
    public SerializedMessage? Refusal(ProtoMessage request, string why) =>
        ReplyTo(request) is { } type
            ? new()
            {
                code = (uint)MessageCodes.CodeOf(type),
                data = [],
                refusal = why,
            }
            : null;
}
