namespace Tarnhook
{
    public partial class Game
    {
        public CoreServiceManager CoreServiceManager { get; private set; } = null!;
    }

    /// <summary>Which game is played, and by whom.</summary>
    /// <param name="PlayerId">By which others know the player; it opens nothing.</param>
    public sealed record CoreConfig(string AppId, long PlayerId, string? Username, bool UseProductionEndpoints);

    /// <summary>
    /// Tells libraries that work beside the game who plays, as soon as that is known: they listen from whichever thread and
    /// whenever they like.
    /// </summary>
    public static class CoreService
    {
        const string Tag = "CoreService";

        static readonly Lock gate = new();
        static readonly List<Action<CoreConfig>> listeners = [];

        public static CoreConfig? Config { get; private set; }

        /// <summary>After each login: everybody hears of it, in the order in which they came.</summary>
        public static void Initialize(CoreConfig config)
        {
            if (Config is not null)
                Log.Info("A CoreConfig already exists, re-initializing...", Tag);
            Action<CoreConfig>[] all;
            lock (gate)
            {
                Config = config;
                all = [.. listeners];
            }
            foreach (var listener in all)
                Faults.Run(config, listener, static (now, hears) => hears(now));
        }

        /// <summary>Who comes late hears of it in the next frame, and of each later login like the others.</summary>
        public static void AddInitListener(Action<CoreConfig> listener)
        {
            lock (gate)
            {
                listeners.Remove(listener);
                listeners.Add(listener);
                if (Config is { } known)
                    MainThread.Post(() => listener(known));
            }
        }

        public static void RemoveInitListener(Action<CoreConfig> listener)
        {
            lock (gate)
                listeners.Remove(listener);
        }
    }

    /// <summary>Says who plays, at each login.</summary>
    public sealed class CoreServiceManager : AbstractGameManager
    {
        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Game.PlayerManager.login += static (_, reply) =>
                CoreService.Initialize(
                    new(Config.ApplicationId, reply.playerNumber, null, Config.ProductionEnvironment)
                );
        }
    }
}
