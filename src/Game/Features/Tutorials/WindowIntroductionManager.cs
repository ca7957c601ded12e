using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.Arena;
using Tarnhook.Features.Boats;
using Tarnhook.Features.Clans;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Tutorials;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public WindowIntroductionManager WindowIntroductionManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Tutorials
{
    /// <summary>A window that still introduces itself, so many times.</summary>
    public sealed class WindowIntroductionModel(WindowIntroductionContentModel content) : IModel
    {
        public int TimesToShow { get; set; }
        public string Id => content.Id;
        public string TranslationId => content.TranslationId;
        public AssetBundleEntryModel Character => content.Character;
    }

    /// <summary>
    /// Some windows are introduced the first times that they are opened; the server counts. A feature whose window explains
    /// itself needs none. One that does not names it here or in its own manager, and writes a row into
    /// <c>windowIntroductionTable</c>.
    /// </summary>
    public sealed class WindowIntroductionManager : AbstractRequestGameManager
    {
        const string Championship = "championship";

        readonly Dictionary<string, WindowIntroductionModel> introductions = [];
        readonly Dictionary<Type, (string Id, string Title, string Icon, string? Beside)> windows = [];

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Game.GameStateMachine.AfterStateChanged += OnStateChanged;
            Introduce<ClanWindowState>("clan", "clan.title", "clan", "packs/pack.chest");
            Introduce<BoatHubState>("boats", "boats.title", "boat", "boats/lake-sailed");
            Introduce<ArenaDashboardState>("arena", "arena.title", "damage", "fish/blue-sail");
        }

        public override void OnGameStopped()
        {
            Game.GameStateMachine.AfterStateChanged -= OnStateChanged;
            base.OnGameStopped();
        }

        /// <summary>From now on somebody says a few words when this window is first seen.</summary>
        /// <param name="id">Of the row in the design.</param>
        /// <param name="title">The key of its name.</param>
        /// <param name="beside">A large picture of what it is about: a fish leaps.</param>
        public void Introduce<TState>(string id, string title, string icon, string? beside = null)
            where TState : IState => windows[typeof(TState)] = (id, title, icon, beside);

        void OnStateChanged(IState? opened)
        {
            if (
                opened is not null
                && windows.TryGetValue(opened.GetType(), out var known)
                && GetModel(known.Id) is { TimesToShow: > 0 }
            )
                MainThread.Forget(IntroduceSoon(opened, known));
        }

        /// <summary>First the player sees the window, and what opens with it has its turn.</summary>
        async Task IntroduceSoon(IState window, (string Id, string Title, string Icon, string? Beside) known)
        {
            await Frames.Seconds(.6f);
            if (
                Game?.GameStateMachine is { HasMoreToCome: false, IsChanging: false } open
                && open.CurrentState == window
            )
                IntroduceOnce(GetModel(known.Id), known.Title, known.Icon, known.Beside);
        }

        public WindowIntroductionModel? GetModel(string id) => introductions.GetValueOrDefault(id);

        public WindowIntroductionModel? GetChampionshipsIntroductionModel() => GetModel(Championship);

        /// <summary>It has been shown once more.</summary>
        public void WindowIntroducted(WindowIntroductionModel shown)
        {
            shown.TimesToShow = Math.Max(0, shown.TimesToShow - 1);
            MainThread.Forget(
                AskUntilAnswered<MarkSeenWindowIntroductionReply>(
                    new MarkSeenWindowIntroductionRequest { id = shown.Id }
                )
            );
        }

        /// <summary>Over the window that it is about; nothing once it is known.</summary>
        /// <param name="title">The key of its name.</param>
        /// <param name="beside">See <see cref="Introduce"/>.</param>
        public void IntroduceOnce(WindowIntroductionModel? window, string title, string icon, string? beside = null)
        {
            if (window is not { TimesToShow: > 0 })
                return;
            Game.GameStateMachine.ChangeState<TutorWindowState, TutorModel>(
                new(window.Character, [window.TranslationId])
                {
                    Title = title,
                    Thing = LoadEntry.CreateFromResource($"icons/{icon}"),
                    Beside = beside is null ? null : LoadEntry.CreateFromResource(beside),
                    IsFish = beside?.StartsWith("fish/", StringComparison.Ordinal) == true,
                }
            );
            WindowIntroducted(window);
        }

        protected override void OnPlayerInfo(PlayerInfo info)
        {
            base.OnPlayerInfo(info);
            foreach (var told in info.windowIntroductions)
            {
                if (introductions.TryGetValue(told.id ?? "", out var known))
                    known.TimesToShow = told.timesToShow;
                else if (LiveContent.GetWindowIntroduction(told.id) is { } content)
                    introductions[content.Id] = new(content) { TimesToShow = told.timesToShow };
            }
        }
    }
}
