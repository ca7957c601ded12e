/*
 * Tells the player that newer content is there and offers a restart to load it. News comes from
 * two server messages and from packs that Fetch has downloaded; all of it goes through Offer,
 * which opens the popup at once or hands a NewContentMessage to the MessagesManager. The popup's
 * view raises events, its controller turns them into a restart or a step back, and the model's one
 * flag decides whether the player may decline. That flag is copied from isOldGone, which the
 * manager never resets. Refused packs take another way, through a check of the main screen.
 */
using Tarnhook.Content;
using Tarnhook.Features.Duels;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Messages;
using Tarnhook.Net;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook
{
    public partial class Game
    {
        public NewContentManager NewContentManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Content
{
    /// <summary>Content is only read at the start, so whoever plays when something new comes is offered another one.</summary>
    public sealed partial class NewContentManager : AbstractRequestGameManager
    {
        /// <summary>
        /// Static, so a pack explained once stays explained when a restart within the same process
        /// makes a new manager.
        /// </summary>
        static readonly HashSet<string> told = [];

        readonly CancellationTokenSource stopped = new();
        bool isOldGone;

        public OrderedDelegate<NewContentMessage> NewContentReceived { get; } = new();

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            NewContentReceived.Add(Game.MessagesManager.AddMessage);
            // Forced, yet not at once: the offer goes to the messages even when the player isn't
            // busy.
            Register<GameModelChangedNotification>(_ => Offer(isForced: true));
            Register<NewContentNotificationMessage>(OnNewContent);
            Game.MainScreenWindowManager.AddCheck(MainScreenCheck.DamagedPack, ExplainRefused);
        }

        /// <summary>The next start fetches the same files into the same place.</summary>
        public override void OnGameStopped()
        {
            base.OnGameStopped();
            // Ends a Fetch that is still running. A cancelled source stays cancelled, so a manager
            // serves one start only.
            stopped.Cancel();
        }

        /// <summary>A server may name the place where all lies that has come since the release. The game's own begins with it.</summary>
        public override void OnConfigConfirmed()
        {
            base.OnConfigConfirmed();
            // Without the slash at the end, Uri would replace the last part of the path: "/shelf"
            // with "marsh/" gives "/marsh/", while "/shelf/" gives "/shelf/marsh/". Trimming first
            // keeps an address that has one already from getting two.
            if (
                Game.ConfigManager.Config is { ServerName: not ConfigManager.LocalServerName } server
                && Helper.CheckURLValid(server.AssetBundleServerUrl)
            )
                MainThread.Forget(Fetch(new(server.AssetBundleServerUrl.TrimEnd('/') + "/")));
        }

        async Task Fetch(Uri shelf)
        {
            var come = await PackDownloads.Fetch(shelf, ContentPacks.Fetched, stopped.Token);
            // Packs that were already whole are not in the list, so a start that finds nothing new
            // offers nothing. A cancelled download doesn't throw but returns what had come until
            // then, hence the look at IsReleased.
            if (come.Count > 0 && !IsReleased)
                Offer(isForced: false);
        }

        /// <summary>
        /// Two things must hold for the popup to open at once: the message doesn't ask to wait, and
        /// the player isn't busy. Otherwise the offer is queued.
        /// </summary>
        void OnNewContent(NewContentNotificationMessage message) =>
            Offer(message.isRestartForced, isAtOnce: !message.waitUntilMainscreen && !IsBusy);

        /// <summary>Once the old content is gone, no later news can be put off.</summary>
        void Offer(bool isForced, bool isAtOnce = false)
        {
            // Only ever turned on. After a forced offer, one with isForced false still passes
            // true, and the player can't decline it.
            isOldGone |= isForced;
            if (isAtOnce)
                Game.GameStateMachine.ChangeState<NewContentPopupWindowState, NewContentPopupModel>(
                    new(isOldGone),
                    ChangeStateFlag.Add
                );
            else
                NewContentReceived.Invoke(new(isOldGone));
        }

        /// <summary>In a fight or a match nobody is asked anything, nor while its result is looked at.</summary>
        bool IsBusy =>
            Game.FishingManager is { IsMinigameActive: true } or { IsMinigameRunning: true }
            || Game.DuelsManager.IsDuringDuel
            || Game.SkirmishManager.CurrentSkirmish is { CurrentState: not SkirmishModel.State.Finished }
            || Game.BattleRoyaleManager.CurrentBattleRoyale is { CurrentState: not BattleRoyaleModel.State.Finished }
            || Game.GameStateMachine.States.Any(static state => state is ISkirmishState or IBattleRoyaleState);

        /// <summary>Once for each pack: the game plays on without it.</summary>
        bool ExplainRefused()
        {
            // The search itself marks the name, as Add is true only for a new one, and it stops
            // there. With "a" and "b" refused, the first call explains "a", the second "b", and
            // the third returns false.
            if (ContentPacks.Refused.FirstOrDefault(told.Add) is not { } name)
                return false;
            Game.PopupsManager.OpenOkPopup("packs.refused.title", "packs.refused.text");
            return true;
        }
    }

    /// <summary>Waits for the main screen.</summary>
    public sealed class NewContentMessage(bool isReloadForced)
        : AsynchronousPopupMessage<NewContentPopupWindowState, NewContentPopupModel>(new(isReloadForced))
    {
        public override AsynchronousMessageType Type => AsynchronousMessageType.NEW_CONTENT;
        /// <summary>
        /// Nothing is lost with an earlier message of this kind, since the later one carries
        /// isOldGone as it has become.
        /// </summary>
        public override bool RemoveAllPreviousMessages => true;
    }

    /// <summary>Offers a new start.</summary>
    /// <param name="IsReloadForced">The old content is no longer served.</param>
    public sealed record NewContentPopupModel(bool IsReloadForced) : IModel;

    /// <inheritdoc cref="NewContentPopupModel"/>
    public sealed class NewContentPopupWindowState
        : BaseWindowState<
            NewContentPopupWindowState,
            NewContentPopupController,
            NewContentPopupMainView,
            NewContentPopupModel,
            TarnhookContext
        >,
            IPopup
    {
        /// <summary>
        /// Goes through Close, so that the back button is no way around a forced restart.
        /// </summary>
        public override void OnNativeBackButtonClicked() => Controller.Close();
    }

    /// <inheritdoc cref="NewContentPopupModel"/>
    public sealed class NewContentPopupController
        : BaseMainController<NewContentPopupMainView, NewContentPopupModel, TarnhookContext>
    {
        protected override void CreateDispatcher()
        {
            base.CreateDispatcher();
            Dispatcher.RegisterEvent(View.OnReloadButtonClicked, Reload);
            // Doesn't look at the model: it relies on the view hiding this button when the restart
            // is forced.
            Dispatcher.RegisterEvent(View.OnSkipButtonClicked, Context.GoBackToPreviousState);
            Dispatcher.RegisterEvent(View.OnCloseButtonClicked, Close);
        }

        /// <summary>
        /// The way out without a choice, for the back button and the timer: a forced offer
        /// restarts, any other returns to the state before.
        /// </summary>
        public void Close()
        {
            if (Model.IsReloadForced)
                Reload();
            else
                Context.GoBackToPreviousState();
        }

        void Reload() => Context.Game.Restart("New Content");
    }

    /// <inheritdoc cref="NewContentPopupModel"/>
    public sealed class NewContentPopupMainView : TkMainView<NewContentPopupModel>
    {
        /// <summary>Whoever has gone to the kettle finds the game as he would have chosen.</summary>
        const float TIME_TO_CLOSE = 15;

        public required TkButton reloadButton;
        public required TkButton skipButton;

        float timer;
        /// <summary>
        /// Set once the time is up, so that the event is raised once for each model. Despite the
        /// name, a restart follows only if the model is forced.
        /// </summary>
        bool autoRestart;

        public OrderedDelegate OnReloadButtonClicked { get; } = new();
        public OrderedDelegate OnSkipButtonClicked { get; } = new();
        public OrderedDelegate OnCloseButtonClicked { get; } = new();

        [Window(typeof(NewContentPopupWindowState), Size = WindowSize.POPUP)]
        public static readonly Template<NewContentPopupMainView> Window = new(
            "content/new",
            ui =>
            {
                var popup = ui.PopupWindow(Centre(900, 700), "newContent.title", face: Ground.Water);
                // Rays and icon share one centre, 70 up, and have to be moved together.
                popup.Rays(Centre(560, 560).Up(70));
                popup.Icon(Centre(210, 210).Up(70), "map");
                popup.Says(Bottom(110).Inset(70, 0, 70, 0).Up(130), Skin.Text.Body, "newContent.text");
                var row = popup.ButtonRow(Bottom(92).Up(-4));
                // closeButton has to be set here, because OnModelChanged uses it without a check
                // for null.
                return new()
                {
                    closeButton = popup.Close,
                    skipButton = row.Button(Centre(300, 92), Skin.Blue, "newContent.later"),
                    reloadButton = row.Button(Centre(360, 92), Skin.Gold, "newContent.restart").AsMain(),
                };
            }
        )
        {
            // Not forced, so that the example shows all the buttons.
            Open = Examples.Window<NewContentPopupWindowState, NewContentPopupModel>(_ => new(IsReloadForced: false)),
        };

        protected override void OnModelChanged(NewContentPopupModel? oldModel, NewContentPopupModel newModel)
        {
            base.OnModelChanged(oldModel, newModel);
            (timer, autoRestart) = (0, false);
            // A forced offer leaves only the restart button. Both are set each time, so an
            // unforced model brings them back.
            skipButton.Node.Active = closeButton!.Node.Active = !newModel.IsReloadForced;
        }

        protected override void RegisterEvents()
        {
            base.RegisterEvents();
            Listen(reloadButton.OnClick, OnReloadButtonClicked.Invoke);
            Listen(skipButton.OnClick, OnSkipButtonClicked.Invoke);
        }

        protected override void EachFrame()
        {
            base.EachFrame();
            timer += Clock.Delta;
            // Counts the seconds since the model last changed: at 14.9 nothing happens, and the
            // first frame that reaches 15 goes on.
            if (timer < TIME_TO_CLOSE || autoRestart)
                return;
            // Set before the event, as frames may still come while the window is open and the
            // timer stays above the limit.
            autoRestart = true;
            OnCloseButtonClicked.Invoke();
        }
    }
}
