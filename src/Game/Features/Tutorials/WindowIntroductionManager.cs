using Tarnhook.Assets;
using Tarnhook.Content;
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

    /// <summary>Some windows introduce themselves the first times that they are opened; the server counts.</summary>
    public sealed class WindowIntroductionManager : AbstractRequestGameManager
    {
        const string Championship = "championship";

        readonly Dictionary<string, WindowIntroductionModel> introductions = [];

        public WindowIntroductionModel? GetModel(string id) => introductions.GetValueOrDefault(id);

        public WindowIntroductionModel? GetChampionshipsIntroductionModel() => GetModel(Championship);

        /// <summary>It has been shown once more.</summary>
        public void WindowIntroducted(WindowIntroductionModel shown)
        {
            shown.TimesToShow = Math.Max(0, shown.TimesToShow - 1);
            MainThread.Forget(
                SendRequest<MarkSeenWindowIntroductionReply>(new MarkSeenWindowIntroductionRequest { id = shown.Id })
            );
        }

        /// <summary>Over the window that it is about; nothing once it is known.</summary>
        /// <param name="title">The key of its name.</param>
        public void IntroduceOnce(WindowIntroductionModel? window, string title, string icon)
        {
            if (window is not { TimesToShow: > 0 })
                return;
            Game.GameStateMachine.ChangeState<TutorWindowState, TutorModel>(
                new(window.Character, [window.TranslationId])
                {
                    Title = title,
                    Thing = LoadEntry.CreateFromResource($"icons/{icon}"),
                }
            );
            WindowIntroducted(window);
        }

        protected override void OnPlayerInfo(PlayerInfo info)
        {
            base.OnPlayerInfo(info);
            foreach (var told in info.windowIntroductions)
            {
                if (!introductions.TryGetValue(told.id ?? "", out var model))
                    introductions[told.id ?? ""] = model = new(LiveContent.GetWindowIntroduction(told.id ?? ""));
                model.TimesToShow = told.timesToShow;
            }
        }
    }
}
