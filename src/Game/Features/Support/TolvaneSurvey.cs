/*
 * Shows the player a survey that the server names by its id and sends back the answer.
 * OnSurveyNotification checks the id against LiveContent and queues a TolvaneSurveyMessage, whose
 * ShowMessage opens a window on a fresh TolvaneSurveyModel. SendSurveyData returns the choice or
 * the skip and, for a choice, notes the time in a field. When TolvaneManager raises a gift soon
 * after, ShowThanks uses that time to show it at once.
 */
using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.Messages;
using Tarnhook.Features.Support;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public TolvaneSurveyManager TolvaneSurveyManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Content
{
    public static partial class LiveContent
    {
        static readonly LazyContentTable<string, SurveyProto, TolvaneSurveyContentModel> surveys = new(
            207,
            "surveyTable",
            c => c.SurveyTable,
            r => r.id,
            r => new(r)
        );

        /// <summary>
        /// Meant for ids that are known: HasTolvaneSurvey is the one that looks up with canBeNull
        /// and so can answer for an unknown id.
        /// </summary>
        public static TolvaneSurveyContentModel GetTolvaneSurvey(string id) => surveys.Get(id);

        public static bool HasTolvaneSurvey(string id) => surveys.Get(id, canBeNull: true) is not null;
    }
}

namespace Tarnhook.Features.Support
{
    /// <summary>A question to the player, with the answers that he can choose from.</summary>
    public sealed class TolvaneSurveyContentModel(SurveyProto proto)
    {
        public string Id => proto.id;
        public bool IsRandomized => proto.randomized;
        public string TitleTranslationId => proto.titleTranslationId;
        public string SubtitleTranslationId => proto.subtitleTranslationId;
        public string DescriptionTranslationId => proto.descriptionTranslationId;
        public IReadOnlyList<TolvaneSurveyOptionModel> SurveyOptions { get; } =
            proto.options.ConvertAll(option => new TolvaneSurveyOptionModel(option));
    }

    /// <summary>One answer.</summary>
    public sealed class TolvaneSurveyOptionModel(SurveyOptionProto proto) : IModel
    {
        public string Id => proto.id;
        public string TranslationId => proto.translationId;
        public ILoadEntry? Icon { get; } =
            proto.icon is { } icon ? AssetBundleEntryModel.Create(icon).ToDefaultEntry() : null;
    }

    /// <summary>A question as it is asked this time.</summary>
    public sealed class TolvaneSurveyModel : IModel
    {
        public TolvaneSurveyModel(TolvaneSurveyContentModel content)
        {
            Content = content;
            // A copy, because Shuffle changes the array in place and the content's own list serves
            // every asking of this survey.
            TolvaneSurveyOptionModel[] options = [.. content.SurveyOptions];
            // Nobody is led by what stands first.
            if (content.IsRandomized)
                Random.Shared.Shuffle(options);
            SurveyOptions = options;
        }

        public TolvaneSurveyContentModel Content { get; }
        public string Id => Content.Id;
        public IReadOnlyList<TolvaneSurveyOptionModel> SurveyOptions { get; }

        /// <summary>One picture is enough: then there is room for one at each.</summary>
        public bool IsSurveyGraphic => SurveyOptions.Any(option => option.Icon is not null);
    }

    /// <summary>Asks what the server wants to know, when the player has time for it, and tells what he has chosen.</summary>
    public sealed class TolvaneSurveyManager : AbstractRequestGameManager
    {
        /// <summary>So soon after an answer a gift is the thanks for it, which the player sees at once.</summary>
        const float ThanksCome = 5;

        /// <summary>
        /// Negative infinity stands for no answer that awaits thanks: the time passed since then is
        /// infinite and so beyond ThanksCome.
        /// </summary>
        float answered = float.NegativeInfinity;

        public OrderedDelegate<TolvaneSurveyMessage> SurveyNotificationReceived { get; } = new();

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            SurveyNotificationReceived.Add(Game.MessagesManager.AddMessage);
            Register<SurveyNotification>(OnSurveyNotification);
            Game.TolvaneManager.onRewardReceived.Add(_ => MainThread.Forget(ShowThanks()));
        }

        /// <summary>After each login the server says again what still waits.</summary>
        void OnSurveyNotification(SurveyNotification message)
        {
            // An id that is missing or unknown is logged and dropped, since there is no content to
            // build a window from. A survey that still waits in Questions is not queued twice.
            var id = message.surveyId ?? "";
            if (!LiveContent.HasTolvaneSurvey(id))
                Log.Error($"Nothing is known of the survey \"{id}\"", "Support");
            else if (
                !Game.MessagesManager.Questions.OfType<TolvaneSurveyMessage>().Any(waiting => waiting.SurveyId == id)
            )
                SurveyNotificationReceived.Invoke(new(id));
        }

        /// <summary>
        /// Makes a new model at each showing, so a randomized survey is shuffled anew.
        /// </summary>
        public TolvaneSurveyModel GetSurveyModel(string id) => new(LiveContent.GetTolvaneSurvey(id));

        /// <param name="optionId">None for who has not chosen.</param>
        public void SendSurveyData(string surveyId, string? optionId, bool skipped)
        {
            var answer = new SurveyAnswerNotification { surveyId = surveyId, skipped = skipped };
            if (optionId is not null)
                answer.optionId = optionId;
            SendNotification(answer);
            // A skipped survey earns no thanks, so only a real answer starts the time.
            if (!skipped)
                answered = Clock.Now;
        }

        async Task ShowThanks()
        {
            // With an answer at 100 a gift at 104 is shown at once, and one at 106 is left to the
            // queue like any other; exactly 5 later still counts.
            if (Clock.Now - answered > ThanksCome)
                return;
            // Cleared before the first await, which is as far as the call runs at once. So a
            // second gift from the same message finds no answer open and does not ask for the
            // showing again.
            answered = float.NegativeInfinity;
            // The survey's window may still be closing; the gift waits until no change of state is
            // under way.
            await Frames.Until(() => !Game.GameStateMachine.IsChanging);
            Game.MessagesManager.ShowMessagesOfTypeIfQueued(AsynchronousMessageType.TOLVANE_GIFT);
        }
    }

    /// <summary>A question waits for the player.</summary>
    public sealed class TolvaneSurveyMessage(string surveyId) : AsynchronousMessage
    {
        public override AsynchronousMessageType Type => AsynchronousMessageType.TOLVANE_SURVEY;
        public string SurveyId => surveyId;

        public override void ShowMessage(Game game)
        {
            var window = game.GameStateMachine.ChangeState<TolvaneSurveyState, TolvaneSurveyModel>(
                game.TolvaneSurveyManager.GetSurveyModel(surveyId),
                ChangeStateFlag.Replace
            );
            MainThread.Forget(game.InboxManager.KeepUnlessAnswered(this, window.WaitForResult<bool>()));
        }
    }
}
