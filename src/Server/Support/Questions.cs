using Tarnhook.Protocol;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Developers;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Support;

/// <summary>
/// What the player is asked, one question after another with days in between. Each lies in his post for a week; whoever does
/// not answer is not asked again.
/// </summary>
public sealed class Questions : PlayerPart
{
    const int FirstLevel = 9;
    static readonly TimeSpan between = TimeSpan.FromDays(4),
        lasts = TimeSpan.FromDays(7);

    /// <summary>What he has chosen; empty for what he has left out.</summary>
    public Dictionary<string, string> Answers { get; set; } = [];
    public string? Open { get; set; }
    public DateTimeOffset Asked { get; set; }

    SurveyProto? Next => World.Content.Root.surveyTable.Find(each => !Answers.ContainsKey(each.id!));

    public override DateTimeOffset? Due =>
        Open is not null ? Planned(Asked + lasts, lasts)
        : Player.Profile.Level < FirstLevel || Next is null ? null
        : Asked == default ? World.Now
        : Planned(Asked + between, between);

    public override void Beat()
    {
        if (Open is not null)
            Answer(Open, null);
        else
            Ask();
    }

    [Command("Asks the next question")]
    public void Ask()
    {
        if (Next is not { } question)
            return;
        (Open, Asked) = (question.id, World.Now);
        Greet();
    }

    /// <summary>The client forgets what lies in its post.</summary>
    public override void Greet()
    {
        if (Open is not null)
            Player.Send(new SurveyNotification { surveyId = Open });
    }

    public void Answer(string? id, string? option)
    {
        if (id is null || id != Open)
            return;
        Open = null;
        Answers[id] = option ?? "";
        var chosen = World
            .Content.Root.surveyTable.Find(each => each.id == id)
            ?.options.Find(each => each.id == option);
        if (Player.RewardBook.Make(chosen?.rewardId, "Survey") is { } thanks)
            Player.Send(new TolvaneGivenRewardMessage { message = "#survey.thanks", rewards = { thanks } });
    }
}

/// <summary>Whether the player likes the game. He is asked once, after a great moment, and for a week.</summary>
public sealed class Ratings : PlayerPart
{
    const int FirstLevel = 12,
        LongestComment = 2000;
    static readonly TimeSpan lasts = TimeSpan.FromDays(7);

    public DateTimeOffset Asked { get; set; }
    public bool IsAnswered { get; set; }
    public bool HasFiveStars { get; set; }
    public string Comment { get; set; } = "";

    public override void Hear(Deed deed)
    {
        if (
            Asked == default
            && Player.Profile.Level >= FirstLevel
            && deed is { Kind: DeedKind.FishCaught, Rarity: "MYTHICAL" or "LEGENDARY" }
        )
            Ask();
    }

    [Command("Asks for stars")]
    public void Ask()
    {
        (Asked, IsAnswered) = (World.Now, false);
        Greet();
    }

    public override void Greet()
    {
        if (!IsAnswered && World.Now < Asked + lasts)
            Player.Send(new RateUsMessage());
    }

    /// <returns>The thanks for it, if the design has any.</returns>
    public ClaimableReward? Rate(bool fiveStars, string? comment)
    {
        RefusedException.Unless(Asked != default && !IsAnswered, "nobody has asked");
        (IsAnswered, HasFiveStars) = (true, fiveStars);
        Comment = (comment ?? "")[..Math.Min(comment?.Length ?? 0, LongestComment)];
        if (Comment.Trim() is { Length: > 0 } words)
            Player.Part<SupportDesk>().Read(words);
        return Player.RewardBook.Make(World.Content.Settings.rateUsReward, "RateUs");
    }
}

/// <summary>Hears the answers.</summary>
sealed class QuestionHandler : Handler
{
    public void Answer(Player player, SurveyAnswerNotification message) =>
        player.Part<Questions>().Answer(message.surveyId, message.skipped ? null : message.optionId);

    public RateUsReply Rate(Player player, RateUsRequest request) =>
        new() { reward = player.Part<Ratings>().Rate(request.fiveStars, request.comment) };
}
