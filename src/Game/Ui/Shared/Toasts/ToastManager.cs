using Tarnhook.Ui.Shared;

namespace Tarnhook
{
    public partial class Game
    {
        public ToastManager ToastManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Ui.Shared
{
    /// <summary>What a toast tells.</summary>
    public interface IToastModel : IModel
    {
        /// <summary>It shows also while a window keeps toasts back.</summary>
        bool ForceShow { get; }

        /// <summary>
        /// What has been gained by the way: it waits until the player is back at the water, and covers no other window.
        /// There is one after each fish; who does not fish hears the next after a while.
        /// </summary>
        bool IsNews => false;

        /// <summary>However long it waits, no later news takes its place.</summary>
        bool StaysTrue => false;

        /// <summary>It answers what the player has just pressed, wherever that was: also over a popup.</summary>
        bool IsAnswer => false;

        /// <summary>While it waited the player has dealt with it: nobody needs to hear it any more.</summary>
        bool IsSettled => false;
    }

    /// <summary>What says which others tell the same.</summary>
    public interface IIdentifiable
    {
        string Id { get; }
    }

    /// <summary>Takes up a later one of the same id while it waits.</summary>
    public interface IMergeable<in T>
    {
        void Merge(T other);
    }

    /// <summary>Shows one toast, and ends when it is gone from view.</summary>
    public interface IToastElement
    {
        Task Show();
    }

    /// <inheritdoc/>
    public interface IToastElement<in T> : IToastElement
        where T : IToastModel
    {
        void Setup(T model);
    }

    /// <summary>Short messages above all windows, one after another: <c>ToastManager.ShowTextToast("gear.sold")</c>.</summary>
    public sealed class ToastManager : AbstractGameManager
    {
        public const string MESSAGE_CENSORED = "messageCensored";

        /// <summary>No toast may keep the others waiting for longer.</summary>
        const float LongestSeconds = 15;

        sealed record Waiting(IToastModel Model, Func<Node, Component> Make);

        readonly LinkedList<Waiting> queue = [];
        Node? parent;
        IToastModel? shown;
        bool isActive;

        /// <summary>The uppermost window that has an opinion wants no toasts.</summary>
        bool isKeptBack;

        /// <summary>Whose title all but an answer would cover.</summary>
        bool isAtPopup;
        bool isAtWater = true;

        /// <summary>Seconds between news for somebody who only stands there.</summary>
        const float Calm = 15;

        /// <summary>How many fish the player had when he heard the last news, and when that was.</summary>
        (int Fish, float At) lastNews = (-1, 0);

        public bool IsShowing => isActive;

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Game.LegacyWindowManager.TopWindowChanged.Add(OnTopWindowChanged);
            FullscreenBlendeElement.ShownChanged.Add(OnSomethingOpened);
        }

        public override void OnGameStopped()
        {
            FullscreenBlendeElement.ShownChanged.Remove(OnSomethingOpened);
            base.OnGameStopped();
        }

        void OnSomethingOpened()
        {
            ShowOrHide();
            ProcessQueue();
        }

        /// <param name="messageId">The key of the text.</param>
        public void ShowTextToast(string messageId, params object?[] arguments) =>
            ShowToast(Toasts.Text, new TextToastModel(messageId, arguments));

        /// <summary>The same for what comes by itself, and not because something has been pressed.</summary>
        /// <inheritdoc cref="ShowTextToast"/>
        public void ShowNews(string messageId, params object?[] arguments) =>
            ShowToast(Toasts.Text, new TextToastModel(messageId, arguments) { IsNews = true });

        /// <summary>The same for what somebody has done: of two friends each is named.</summary>
        /// <inheritdoc cref="ShowTextToast"/>
        public void ShowNewsOfFriend(string messageId, params object?[] arguments) =>
            ShowToast(Toasts.Text, new TextToastModel(messageId, arguments) { IsNews = true, StaysTrue = true });

        public void ShowToast<TToast, TModel>(Template<TToast> template, TModel model)
            where TToast : Component, IToastElement<TModel>
            where TModel : IToastModel
        {
            if (model is IIdentifiable { Id: { Length: > 0 } id })
                foreach (var each in queue)
                    if (
                        each.Model is IIdentifiable waiting
                        && waiting.Id == id
                        && each.Model is IMergeable<TModel> same
                    )
                    {
                        same.Merge(model);
                        return;
                    }
            queue.AddLast(new Waiting(model, under => template.Make(under, toast => toast.Setup(model))));
            ProcessQueue();
        }

        /// <summary>No window, and nothing that has opened over the water, such as a signpost.</summary>
        bool IsWaterOpen => isAtWater && !FullscreenBlendeElement.IsAnyShown;

        bool IsBlocked(IToastModel toast) => !toast.ForceShow && (isKeptBack || isAtPopup && !toast.IsAnswer);

        void ProcessQueue()
        {
            if (isActive || IsReleased)
                return;
            foreach (var settled in queue.Where(w => w.Model.IsSettled).ToList())
                queue.Remove(settled);
            var fish = Game.PlayerManager.Player.Profile.CaughtFishAmount;
            var hasTimeForNews = IsWaterOpen && (fish != lastNews.Fish || Clock.Now - lastNews.At >= Calm);
            var next =
                queue.FirstOrDefault(w => w.Model.ForceShow)
                ?? queue.FirstOrDefault(w => !IsBlocked(w.Model) && (hasTimeForNews || !w.Model.IsNews));
            if (next is null)
                return;
            queue.Remove(next);
            if (next.Model.IsNews)
            {
                lastNews = (fish, Clock.Now);
                ForgetOldNews();
                MainThread.Forget(LookAgain());
            }
            isActive = true;
            MainThread.Forget(Show(next));
        }

        async Task LookAgain()
        {
            await Frames.Seconds(Calm);
            ProcessQueue();
        }

        /// <summary>What nobody had time for is not told an hour later.</summary>
        void ForgetOldNews()
        {
            const int MostWaiting = 2;
            var news = queue.Where(w => w.Model is { IsNews: true, StaysTrue: false }).ToList();
            foreach (var old in news.SkipLast(MostWaiting))
                queue.Remove(old);
        }

        // Whatever becomes of one toast, the next one gets its turn.
        async Task Show(Waiting next)
        {
            Component? toast = null;
            try
            {
                toast = next.Make(parent.Live ?? (parent = MakeParent()));
                shown = next.Model;
                ShowOrHide();
                await await Task.WhenAny(((IToastElement)toast).Show(), Frames.Seconds(LongestSeconds, real: true));
            }
            catch (Exception e)
            {
                Faults.Report(e, next.Model);
            }
            finally
            {
                toast.Live?.Node.Destroy();
                isActive = false;
                ProcessQueue();
            }
        }

        Node MakeParent()
        {
            var above = Game.LegacyWindowManager.Canvas.CanvasTransform.Child("Toasts");
            above.Add(new Canvas { Own = true, SortingLayer = nameof(WindowLayer.INFO) });
            above.Add(new CanvasGroup());
            return above;
        }

        void OnTopWindowChanged(IWindow? window)
        {
            if (window is null)
                return;
            isKeptBack =
                Game
                    .LegacyWindowManager.OpenWindows(WindowLayer.WINDOW)
                    .LastOrDefault(open => open.ToastMode != ToastMode.NONE)
                    is { ToastMode: ToastMode.BLOCK };
            isAtWater = window.ToastMode == ToastMode.UNBLOCK;
            isAtPopup = window.WindowSize == WindowSize.POPUP;
            ShowOrHide();
            ProcessQueue();
        }

        /// <summary>One that is shown already makes room for a title, too.</summary>
        void ShowOrHide()
        {
            if (parent.Live is not { } all)
                return;
            all.AnchoredPosition = new(0, isAtPopup ? Toasts.HigherOverPopups : 0);
            var group = all.Get<CanvasGroup>()!;
            group.Alpha = shown is not null && (IsBlocked(shown) || shown.IsNews && !IsWaterOpen) ? 0 : 1;
            // One that has made room takes no press either.
            group.BlocksPointer = group.Alpha > 0;
        }
    }
}
