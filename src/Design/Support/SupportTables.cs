using Tarnhook.Design.Content;
using Tarnhook.Protocol;
using Tarnhook.Rules.People;

namespace Tarnhook.Design.Support;

/// <summary>Writes what the keeper of the harbour says, what he has in his cupboard, and the questions to the players.</summary>
sealed class SupportTables : IContentPart
{
    /// <param name="Picture">An icon.</param>
    sealed record Answer(string Id, string Text, string Picture = "");

    sealed record Question(string Id, string Title, string Text, params Answer[] Answers)
    {
        /// <summary>The order means nothing, so nobody shall be led by it.</summary>
        public bool IsShuffled { get; init; } = true;
    }

    static readonly Question[] questions =
    [
        new(
            "survey.why",
            "Why do you fish?",
            "One is enough. Which is the truest?",
            new("giants", "For the giants", "weight"),
            new("calm", "For the quiet", "eye"),
            new("album", "To know them all", "album"),
            new("duels", "To win", "duel")
        ),
        new(
            "survey.fight",
            "How are the fights?",
            "A large fish should keep you busy …",
            new("shorter", "… not as long as now"),
            new("right", "… just as long as now"),
            new("longer", "… longer than now")
        )
        {
            IsShuffled = false,
        },
        new(
            "survey.next",
            "What shall we build next?",
            "The carpenter has time again.",
            new("water", "Another water", "map"),
            new("fish", "More fish", "fish"),
            new("rods", "More rods", "rod"),
            new("boats", "More for the boat", "boat")
        ),
    ];

    public void Write(ContentDraft draft)
    {
        foreach (var (about, lines) in SupportLines.All)
        foreach (var (number, line) in lines.Index())
            draft.Text(SupportLines.Key(about, number), line);
        draft.Text("support.gift", "From the keeper's cupboard");
        draft.Pack(
            "support.sorry",
            ContentDraft.RewardPearls(5),
            ContentDraft.Reward(PackElementTypeEnumProto.RESOURCE_PE, "PURSE", 2)
        );
        draft.Root.settings!.rateUsReward = draft.Pack("support.rated", ContentDraft.RewardPearls(10));
        draft.Text("survey.thanks", "Thank you, that helps!");
        var thanks = draft.Pack("survey.thanks", ContentDraft.RewardPearls(3));
        foreach (var question in questions)
        {
            var survey = new SurveyProto
            {
                id = question.Id,
                randomized = question.IsShuffled,
                titleTranslationId = draft.Text(question.Id, question.Title),
                subtitleTranslationId = draft.Text($"{question.Id}.text", question.Text),
            };
            foreach (var answer in question.Answers)
                survey.options.Add(
                    new()
                    {
                        id = answer.Id,
                        translationId = draft.Text($"{question.Id}.{answer.Id}", answer.Text),
                        icon = answer.Picture.Length > 0 ? ContentDraft.Asset("icons", answer.Picture) : null,
                        rewardId = thanks,
                    }
                );
            draft.Root.surveyTable.Add(survey);
        }
    }
}
