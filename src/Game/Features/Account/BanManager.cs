using Tarnhook.Features.Account;
using Tarnhook.Loading;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.States;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook
{
    public partial class Game
    {
        public BanManager BanManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Account
{
    /// <summary>The server has shut the player out for a time: nothing goes on until that is over.</summary>
    public sealed class BanManager : AbstractGameManager
    {
        /// <summary>Some servers have no other word for "for good".</summary>
        const ulong Ages = 100 * 365 * (ulong)Timer.DAY;

        PlayerBanPopupModel? ban;

        public bool HasBan => ban is not null;

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            // It may come in place of everything else that the start waits for.
            Game.ConnectionManager.Register<PlayerBanInfo>(HandleBanInfo, false);
        }

        public void HandleBanInfo(PlayerBanInfo info)
        {
            ban = new(
                info.banDuration is > 0 and < Ages ? TimeModel.FromSecondsFromNow(info.banDuration) : null,
                info.caseSignature ?? ""
            );
            Game.FishingManager.DisposeMinigame();
            // Before the texts are there, nothing could be read.
            Game.PhraselManager.OnPhraselsFullyLoaded.Add(ProcessDelayedBan);
        }

        public void ProcessDelayedBan()
        {
            if (ban is not null && Game.GameStateMachine.CurrentState is not PlayerBanPopupWindowState)
                Game.GameStateMachine.ChangeState<PlayerBanPopupWindowState, PlayerBanPopupModel>(ban);
        }
    }

    /// <param name="End">When he may play again. None when the server names no end.</param>
    /// <param name="CaseSignature">By which support finds out why.</param>
    public sealed record PlayerBanPopupModel(TimeModel? End, string CaseSignature) : IModel;

    /// <summary>Says how long the player is shut out. It cannot be closed.</summary>
    public sealed class PlayerBanPopupWindowState
        : BaseWindowState<
            PlayerBanPopupWindowState,
            PlayerBanPopupController,
            PlayerBanPopupMainView,
            PlayerBanPopupModel,
            TarnhookContext
        >,
            ILastState
    {
        protected override bool CloseOnNativeBackButtonClicked => false;
    }

    /// <inheritdoc cref="PlayerBanPopupWindowState"/>
    public sealed class PlayerBanPopupController
        : BaseMainController<PlayerBanPopupMainView, PlayerBanPopupModel, TarnhookContext>
    {
        /// <summary>A text that only a server brings.</summary>
        const string SupportAddress = "playerBlockedSupportUrl";

        protected override void CreateDispatcher()
        {
            base.CreateDispatcher();
            Dispatcher.RegisterEvent(View.durationText.Finished, OnOver);
            Dispatcher.RegisterEvent(View.quitButton.OnClick, Context.Game.NativeManager.Quit);
            Dispatcher.RegisterEvent(
                View.goToSupportButton.OnClick,
                () => Helper.OpenURL(Texts.GetOr(SupportAddress, "")!)
            );
        }

        protected override void OnResumeState()
        {
            base.OnResumeState();
            Context.Game.SplashScreenManager.RemoveSplashScreen();
            // Only a server that has somebody to ask says where.
            View.hasSupportStateSwitch.Show(Helper.CheckURLValid(Texts.GetOr(SupportAddress, null)));
        }

        void OnOver()
        {
            if (Model.End is { IsFinished: true })
                Context.Game.Restart("The ban is over");
        }
    }

    /// <inheritdoc cref="PlayerBanPopupWindowState"/>
    public sealed class PlayerBanPopupMainView : BaseMainView<PlayerBanPopupModel>
    {
        public required PhraselText text;
        public required TimerTextCanvas durationText;
        public required Label caseSignatureText;
        public required TkButton quitButton;
        public required TkButton goToSupportButton;

        [States("on", "off")]
        public required TarnhookStateSwitch hasSupportStateSwitch;

        [Window(typeof(PlayerBanPopupWindowState), Size = WindowSize.POPUP)]
        public static readonly Template<PlayerBanPopupMainView> Window = new(
            "account/ban",
            ui =>
            {
                ui.Place(Fill);
                var above = LoadingScreenLayout.Ground(ui);
                var popup = above.Popup(Centre(820, 560), "account.ban");
                popup.Close.Node.Active = false;
                ui.PopsUp(popup);
                var time = popup.Text(Top(80).Inset(60, 240, 60, 0), Skin.Text.Value.Sized(56));
                var buttons = popup.Child(Bottom(92).Up(36), "Buttons");
                buttons.Add(new HorizontalGroup { Spacing = 40, Align = new(.5f, .5f) });
                var quit = buttons.Button(Centre(340, 92), Skin.Blue, "account.ban.quit");
                var support = buttons.Button(Centre(340, 92), Skin.Blue, "account.ban.support");
                return new()
                {
                    text = popup.Phrase(Top(150).Inset(60, 80, 60, 0), Skin.Text.Body.Sized(34)),
                    goToSupportButton = support,
                    hasSupportStateSwitch = ui.Switch("on", "off").Show(support, "on"),
                    durationText = time.Node.Add(new TimerTextCanvas { TextComponent = time }),
                    caseSignatureText = popup.Text(
                        Top(40).Inset(60, 330, 60, 0),
                        Skin.Text.Label with
                        {
                            KeepsDigits = true,
                        }
                    ),
                    quitButton = quit,
                };
            }
        )
        {
            Example = view => view.Setup(new(TimeModel.FromSecondsFromNow(7200), "A-17")),
        };

        protected override void OnModelChanged(PlayerBanPopupModel? oldModel, PlayerBanPopupModel newModel)
        {
            base.OnModelChanged(oldModel, newModel);
            text.Setup(newModel.End is null ? "account.ban.noEnd" : "account.ban.text");
            durationText.Node.Active = newModel.End is not null;
            if (newModel.End is { } end)
                durationText.Setup(end);
            caseSignatureText.Text =
                newModel.CaseSignature.Length == 0
                    ? ""
                    : Phrasel
                        .GetPhrasel("case_signature")
                        .Replace("{case_signature}", Label.Escape(newModel.CaseSignature));
        }
    }
}
