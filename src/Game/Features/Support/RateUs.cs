/*
 * Asks the player to rate the game when the server sends a RateUsMessage. The manager queues a
 * RateUsAsynchronousMessage, whose ShowMessage opens the popup and hands its result to the inbox.
 * In the popup the player gives five stars or turns to a text field; the controller's Answer sends
 * either through RateUs, then may open a mail or the rating page, and has the reward claimed. The
 * message's RateUsModel carries a half-written comment from one showing to the next.
 */
using Tarnhook.Content;
using Tarnhook.Features.Events;
using Tarnhook.Features.Messages;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Support;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook
{
    public partial class Game
    {
        public RateUsManager RateUsManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Support
{
    /// <summary>The server wants to know whether the player likes the game.</summary>
    public sealed partial class RateUsManager : AbstractRequestGameManager
    {
        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Register<RateUsMessage>(_ => Game.MessagesManager.AddMessage(new RateUsAsynchronousMessage()));
        }

        /// <returns>What the answer brings.</returns>
        public async Task<ClaimableRewardModel?> RateUs(bool fiveStars, string? comment)
        {
            var request = new RateUsRequest { fiveStars = fiveStars };
            // Five stars come without a comment, and the field is then left unset; a comment sent
            // empty is still set.
            if (comment is not null)
                request.comment = comment;
            var reply = await SendRequest<RateUsReply>(request);
            return reply.reward is { } reward ? Game.RewardManager.Create(reward) : null;
        }
    }

    /// <summary>Asks for stars.</summary>
    public sealed class RateUsAsynchronousMessage()
        : AsynchronousPopupMessage<RateUsPopupState, RateUsModel>(new RateUsModel())
    {
        public override AsynchronousMessageType Type => AsynchronousMessageType.RATE_US;

        public override void ShowMessage(Game game)
        {
            // StateModel belongs to the message, so a window opened again for the same message
            // finds the comment that was begun.
            var window = game.GameStateMachine.ChangeState<RateUsPopupState, RateUsModel>(StateModel, ChangeStateFlag);
            MainThread.Forget(game.InboxManager.KeepUnlessAnswered(this, window.WaitForResult<bool>()));
        }
    }

    /// <summary>
    /// Reward is what the window shows, read from the settings at each access; what the player gets
    /// is the reward in the server's reply.
    /// </summary>
    public sealed class RateUsModel : IModel
    {
        /// <summary>For any answer.</summary>
        public RewardContentModel? Reward => LiveContent.Settings.RateUsReward;

        /// <summary>What he has begun to write, for when he comes back to it.</summary>
        public string Comment { get; set; } = "";
    }

    /// <summary>Five stars, or a word on what lacks. Both bring the same.</summary>
    public sealed class RateUsPopupState
        : BaseWindowState<RateUsPopupState, RateUsPopupController, RateUsPopupMainView, RateUsModel, TarnhookContext>;

    /// <inheritdoc cref="RateUsPopupState"/>
    public sealed class RateUsPopupController : BaseMainController<RateUsPopupMainView, RateUsModel, TarnhookContext>
    {
        /// <summary>
        /// Only the two answers are bound here; fourOrLessStarButton just turns the view over and
        /// is bound in RegisterEvents.
        /// </summary>
        protected override void CreateDispatcher()
        {
            base.CreateDispatcher();
            Dispatcher.RegisterEvent(View.fiveStarButton.OnClick, () => Answer(fiveStars: true, null));
            Dispatcher.RegisterEvent(
                View.sendCommentButton.OnClick,
                () => Answer(fiveStars: false, View.commentInput.Text)
            );
        }

        /// <summary>
        /// Fewer than five stars lead to a mail where CanWriteToMakers allows it, five to the
        /// rating page where its address is valid; otherwise just the server hears of it. The claim
        /// is awaited before the window goes back.
        /// </summary>
        async Task Answer(bool fiveStars, string? comment)
        {
            var reward = await Context.Game.RateUsManager.RateUs(fiveStars, comment);
            // Set after the reply: if the request throws, this line is not reached and the
            // question does not pass for answered.
            Result = true;
            // The server has the comment. Where the game has an address besides, its makers shall have the log, too.
            if (!fiveStars && NativeManager.CanWriteToMakers)
                Context.Game.NativeManager.SendFeedbackMail("one_to_four_star_feedback", comment ?? "");
            else if (fiveStars && Helper.CheckURLValid(LiveContent.Settings.RateUsUrl))
                Helper.OpenURL(LiveContent.Settings.RateUsUrl);
            // The reply may bring no reward; then there is no title to change, and null goes on to
            // ClaimRewardAsync.
            reward?.OverrideTitle(
                Phrasel.GetPhrasel("thanksForFeedbackWindowTitle"),
                Phrasel.GetPhrasel("thanksForFeedbackWindowDescription")
            );
            await Context.Game.ClaimableRewardManager.ClaimRewardAsync(reward, autoClaim: false);
            Context.GoBackToPreviousState();
        }
    }

    /// <inheritdoc cref="RateUsPopupState"/>
    public sealed class RateUsPopupMainView : TkMainView<RateUsModel>
    {
        const int LongestComment = 500;

        public required TkButton fiveStarButton;
        public required TkButton fourOrLessStarButton;
        public required TkButton sendCommentButton;
        public required TextField commentInput;
        public required CompositeRewardElement rewardElement;

        /// <summary>
        /// "on" shows the comment part, "off" the stars. Both take the same rectangle in the popup,
        /// so just one of them may be visible at a time.
        /// </summary>
        [States("on", "off")]
        public required TarnhookStateSwitch commentStateSwitch;

        [Window(typeof(RateUsPopupState), Size = WindowSize.POPUP)]
        public static readonly Template<RateUsPopupMainView> Window = new(
            "support/rate",
            ui =>
            {
                var popup = ui.PopupWindow(Centre(1120, 740), "rate.title", face: Ground.Water);
                var hero = popup.Picture(Spot(0, 0, 520, 495).Inset(-70, 0, 0, 0), "ui/captain");
                (hero.Mode, hero.CatchesPointer) = (PictureMode.Contain, false);
                hero.LooksAhead();
                var reward = popup.Put(RewardElements.Bare, Spot(1, 1, 180, 200).Inset(0, 110, 30, 0));

                var stars = popup.Child(Fill.Inset(430, 150, 40, 40), "Stars");
                stars.Phrase(
                    Top(150).Inset(0, 0, 190, 0),
                    Skin.Text.Heading.Edged().ToLeft with
                    {
                        Wrap = true,
                    },
                    "rate.text"
                );
                var five = stars.Button(Top(120).Inset(0, 220, 0, 0), Skin.Blue).AsMain();
                // Spreads the five icons evenly round the middle: i from 0 to 4 gives offsets of
                // -200, -100, 0, 100 and 200, which leaves 12 between icons 88 wide.
                for (var i = 0; i < 5; i++)
                    five.Icon(Centre(88, 88).Along((i - 2) * 100), "star");
                // Alpha 0 leaves the button without a visible face; only its phrase is seen.
                var fewer = stars.Button(Top(84).Inset(100, 372, 100, 0), Colour.White with { A = 0 });
                fewer.Phrase(Fill, Skin.Text.Value, "rate.fewer");

                var comment = popup.Child(Fill.Inset(430, 150, 40, 40), "Comment");
                comment.Phrase(
                    Top(120).Inset(0, 0, 190, 0),
                    Skin.Text.Heading.Edged().ToLeft with
                    {
                        Wrap = true,
                    },
                    "rate.why"
                );
                var typed = comment
                    .Panel(Fill.Inset(0, 190, 0, 130), Skin.Well)
                    .Child(Fill.Inset(28, 16, 28, 16), "Typed");
                typed.Add(new HitBox());
                typed.Add(new Label { Style = Skin.Text.Body.ToLeft with { Align = new(0, 1) } });
                return new()
                {
                    closeButton = popup.Close,
                    rewardElement = reward,
                    fiveStarButton = five,
                    fourOrLessStarButton = fewer,
                    commentInput = typed.Add(new TextField { IsMultiline = true, Limit = LongestComment }),
                    sendCommentButton = comment.Button(Bottom(92).Inset(100, 0, 100, 0), Skin.Blue, "send"),
                    commentStateSwitch = ui.Switch("on", "off").Show(comment, "on").Show(stars, "off"),
                };
            }
        )
        {
            Open = Examples.Window<RateUsPopupState, RateUsModel>(_ => new()),
        };

        protected override void RegisterEvents()
        {
            base.RegisterEvents();
            Listen(
                fourOrLessStarButton.OnClick,
                () =>
                {
                    // The field lies in the comment part, so that part is shown before the field
                    // is selected. Nothing goes to the server yet.
                    commentStateSwitch.ChangeState("on");
                    commentInput.Select();
                }
            );
        }

        protected override void Initialize()
        {
            base.Initialize();
            // Written at each change, so that the comment outlives the window. Model is read when
            // the event comes, so the one subscription also serves a model set later.
            commentInput.Changed += typed => Model.Comment = typed;
        }

        protected override void OnModelChanged(RateUsModel? oldModel, RateUsModel newModel)
        {
            base.OnModelChanged(oldModel, newModel);
            // A comment already begun decides which part opens, so the player comes back to his
            // text and not to the stars.
            commentStateSwitch.Show(newModel.Comment.Length > 0);
            commentInput.Text = newModel.Comment;
            // Only the first element of the reward is shown; without a reward, or with an empty
            // one, Show gets null.
            rewardElement.Show(newModel.Reward?.UnsortedPackElementModels.FirstOrDefault());
        }
    }
}
