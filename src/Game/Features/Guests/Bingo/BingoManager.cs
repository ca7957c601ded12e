using Tarnhook.Content;
using Tarnhook.Features.Guests;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Rewards;
using Tarnhook.Net;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public BingoManager BingoManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Guests
{
    /// <summary>Knows the bingos, and lets the server draw. While a draw is shown the card stays as it was.</summary>
    public sealed partial class BingoManager : AbstractRequestGameManager
    {
        readonly List<BingoListNotification> awaitingNotifications = [];
        TimerTask? nextChange;
        bool isUpdateLocked;

        public BingoModelList Model { get; } = new();
        public GuestVisit Visit { get; }

        public BingoManager() =>
            Visit = new("bingo", "bingo.title", "bingo.about", "bingo", () => OpenBingoWindow())
            {
                OwnIcon = () => LiveContent.IsInitialized ? LiveContent.BingoSettings.MainscreenIcon : null,
            };

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Register<BingoListNotification>(OnBingoListNotificationReceived);
            nextChange = TimerTask.Create(AskForList, "BingoManagerTimer", this, TimerTaskType.OnlyFuture);
            Game.MainScreenWindowManager.AddTip(() => Visit.TipFor(Game));
            Game.EventManager.AddSource(Visit.AsSource(Refresh));
            Game.ShortcutManager.AddOpener(
                ShortcutType.BINGO,
                shortcut =>
                    shortcut.TryFind(
                        ShortcutParameterType.BINGO_ID,
                        wanted => Model.AvailableModels.Exists(bingo => bingo.Id == wanted),
                        out var id
                    ) && OpenBingoWindow(id)
            );
        }

        /// <summary>The answer comes by itself.</summary>
        void AskForList() => SendNotification(new RefreshBingoListNotification());

        Task Refresh()
        {
            AskForList();
            return Task.CompletedTask;
        }

        void OnBingoListNotificationReceived(BingoListNotification list)
        {
            if (isUpdateLocked)
            {
                awaitingNotifications.Add(list);
                return;
            }
            Model.Update(list);
            nextChange?.Schedule(
                list.bingoList.Select(bingo => bingo.timeToRefresh).Where(left => left > 0).DefaultIfEmpty().Min()
            );
            Visit.Stays(
                LiveContent.BingoSettings.Enabled && Model.HasActiveBingo
                    ? (long)MathF.Ceiling(Model.AvailableModels.Max(bingo => bingo.End.TimeToEnd))
                    : null
            );
        }

        /// <summary>Whoever has drawn says with <see cref="FinishDraw"/> when everything has been seen.</summary>
        /// <exception cref="UnansweredException">It was refused, and nothing was paid.</exception>
        public async Task<BingoDraw> Draw(BingoModel bingo, BingoDrawType type, bool isJoker)
        {
            isUpdateLocked = true;
            var card = bingo.CurrentCardModel;
            var reply = await SendRequest<BingoDrawReply>(
                new BingoDrawRequest
                {
                    bingoInstanceId = bingo.InstanceId,
                    drawType = (BingoDrawRequest.DrawType)type,
                    jokerDraw = isJoker,
                },
                blockInput: false
            );
            if (!reply.success)
                throw new UnansweredException(typeof(BingoDrawReply));
            // The next card.
            if (reply.mainReward is not null)
                AskForList();
            return new(
                reply.drawnMatrixFields.ConvertAll(card.GetField),
                reply.gainedSpecialRewardFields.ConvertAll(card.GetField),
                ClaimableRewardModel.Create(reply.matrixFieldsReward),
                ClaimableRewardModel.Create(reply.specialFieldsReward),
                ClaimableRewardModel.Create(reply.mainReward)
            );
        }

        /// <summary>What the server has told meanwhile is true from now on.</summary>
        public void FinishDraw()
        {
            isUpdateLocked = false;
            var lists = awaitingNotifications.ToList();
            awaitingNotifications.Clear();
            lists.ForEach(OnBingoListNotificationReceived);
        }

        /// <param name="id">The bingo that is shown; none for any.</param>
        public bool OpenBingoWindow(string? id = null)
        {
            if (
                (Model.AvailableModels.Find(b => b.Id == id) ?? Model.AvailableModels.FirstOrDefault()) is not { } bingo
            )
                return false;
            Game.GameStateMachine.ChangeState<BingoWindowState, BingoModel>(bingo);
            return true;
        }
    }
}
