using Tarnhook.Protocol;

namespace Tarnhook.Tests;

/// <summary>The way into a game that has its content and finds a server, without the screens that lead there.</summary>
public static class NewPlayer
{
    /// <param name="until">Lets game and server live until the condition holds.</param>
    public static void LogInNewPlayer(this Game game, Action<Func<bool>> until)
    {
        var hello = Ask<HelloWorldReply>(new HelloWorld { versionCode = 1 });
        var login = new LoginRequest
        {
            authId = hello.authId,
            osVersion = "",
            platform = "",
            deviceInfo = new(),
        };
        game.PlayerManager.OnLoginReply(Ask<LoginReply>(login));
        game.PlayerManager.ApplyLoginReply();
        until(() => game.PlayerManager.IsInitialized && game.FisheryManager.IsFisheryLoaded);

        T Ask<T>(ProtoMessage request)
            where T : ProtoMessage
        {
            var reply = game.ConnectionManager.SendDataAndRegister<T>(request);
            until(() => reply.IsCompleted);
            return reply.Result;
        }
    }
}
