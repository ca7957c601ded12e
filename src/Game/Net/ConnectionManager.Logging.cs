using Tarnhook.Protocol;

namespace Tarnhook.Net;

// What the log says about messages. Their text never holds what opens an account.
public sealed partial class ConnectionManager
{
    const string Tag = LogTags.CONNECTION_TAG;

    readonly bool logResponseRequestBody = Config.LogResponseRequestBody;

    /// <summary>Messages that come so often that they are logged only with their text.</summary>
    readonly Lazy<HashSet<string>> protoLogWhitelist = new(() =>
        [.. Config.File.GetString("proto-log-whitelist")?.Split(',', StringSplitOptions.TrimEntries) ?? []]
    );

    void LogRequest(ProtoMessage message)
    {
        if (logResponseRequestBody)
            Logger.Debug($"QueryRequest {message.GetType().Name}({currentMessageSerialNumber}): {Text(message)}", Tag);
    }

    void LogResponse(IRequestProcessor from, int serialNumber, ProtoMessage message)
    {
        var line = $"Receive for {from.GetName()}: {message.GetType().Name}({serialNumber})";
        bool isQuiet = protoLogWhitelist.Value.Contains(message.GetType().Name);
        if (message is ServerError)
            Logger.Error($"{line}: {Text(message)}", Tag);
        else if (logResponseRequestBody)
            (isQuiet ? (Action<string, string, object?>)Logger.Debug : Logger.Info)(
                $"{line}: {Text(message)}",
                Tag,
                null
            );
        else if (!isQuiet)
            Logger.Info(line, Tag);
    }

    static string Text(ProtoMessage message) =>
        message switch
        {
            GameModelReply => "{}",
            LoginReply login => ProtoUtils.JsonEncodeMessage(
                new LoginReply { playerId = login.playerId, registration = login.registration }
            ),
            _ => ProtoUtils.JsonEncodeMessage(message),
        };
}
