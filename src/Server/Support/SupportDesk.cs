using Tarnhook.Protocol;
using Tarnhook.Rules.People;
using Tarnhook.Server.Account;
using Tarnhook.Server.Developers;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Support;

/// <summary>Something that was said between the player and the keeper.</summary>
public sealed class SupportMessage
{
    public long Number { get; set; }
    public DateTimeOffset At { get; set; }

    /// <summary>Of the keeper a key, with "@" in front.</summary>
    public string Text { get; set; } = "";
    public bool IsOfPlayer { get; set; }
    public bool IsSeen { get; set; }
}

/// <summary>
/// The player's talk with the keeper of the harbour, who says hello first, reads before he answers, and has something in
/// his cupboard for who has lost a thing.
/// </summary>
public sealed class SupportDesk : PlayerPart
{
    const int FirstLevel = 5,
        Most = 60,
        LongestMessage = 400,
        MostAtOnce = 5;
    static readonly TimeSpan betweenGifts = TimeSpan.FromDays(7),
        atOnce = TimeSpan.FromSeconds(5);

    public List<SupportMessage> Messages { get; set; } = [];
    public TolvaneChatPermissionState Permission { get; set; } = TolvaneChatPermissionState.NOT_REQUESTED;

    /// <summary>When he has typed his answer.</summary>
    public DateTimeOffset? Answers { get; set; }
    public DateTimeOffset LastGift { get; set; }

    /// <summary>What he has not answered yet. Some people write a sentence in three lines.</summary>
    public string Question { get; set; } = "";

    /// <summary>How often in a row he has not understood.</summary>
    public int Puzzled { get; set; }

    bool IsNew => Messages.Count == 0 && Player.Profile.Level >= FirstLevel;

    public override DateTimeOffset? Due => IsNew ? World.Now : Answers;

    public override void Beat()
    {
        if (IsNew)
            Say(SupportLines.First);
        else
        {
            var question = Question;
            (Answers, Question) = (null, "");
            Answer(question);
        }
        Tell();
    }

    void Answer(string question)
    {
        string about =
            !Manners.IsAcceptable(question) ? SupportLines.Rude
            : IsOpinion ? SupportLines.Opinion
            : SupportLines.AboutOf(question);
        IsOpinion = false;
        Puzzled = about == SupportLines.Other ? Puzzled + 1 : 0;
        if (about == SupportLines.Lost && World.Now - LastGift < betweenGifts && LastGift <= World.Now)
            about = SupportLines.LostAgain;
        else if (about == SupportLines.Lost)
        {
            LastGift = World.Now;
            GiveSomething();
        }
        Say(Puzzled > 2 ? SupportLines.Beaten : about);
    }

    void Say(string about)
    {
        var lines = SupportLines.All[about];
        // He does not repeat himself where he has other words.
        string last = Messages.FindLast(message => !message.IsOfPlayer)?.Text ?? "";
        int number = World.Dice.Below(lines.Length);
        if (last == "@" + SupportLines.Key(about, number))
            number = (number + 1) % lines.Length;
        Add("@" + SupportLines.Key(about, number), isOfPlayer: false);
    }

    void Add(string text, bool isOfPlayer)
    {
        Messages.Add(
            new()
            {
                Number = (Messages.LastOrDefault()?.Number ?? 0) + 1,
                At = World.Now,
                Text = text,
                IsOfPlayer = isOfPlayer,
                IsSeen = isOfPlayer,
            }
        );
        if (Messages.Count > Most)
            Messages.RemoveAt(0);
    }

    /// <summary>Where he has an opinion to thank for, and not a question.</summary>
    public bool IsOpinion { get; set; }

    /// <summary>What the player finds lacking lands on his desk, and he answers that, too.</summary>
    internal void Read(string opinion)
    {
        Add(opinion, isOfPlayer: true);
        Question += $" {opinion}";
        (IsOpinion, Answers) = (true, World.Now.AddSeconds(World.Dice.Between(5, 12)));
        Tell();
    }

    /// <summary>For a report.</summary>
    internal void Thank()
    {
        Say(SupportLines.Report);
        Tell();
    }

    [Command("The keeper gives something, with a word beside it")]
    public void GiveSomething()
    {
        if (Player.RewardBook.Make("support.sorry", "Support") is { } gift)
            Player.Send(new TolvaneGivenRewardMessage { message = "#support.gift", rewards = { gift } });
    }

    public void Ask(string? written)
    {
        string text = (written ?? "").Trim();
        RefusedException.Unless(Permission == TolvaneChatPermissionState.ACCEPTED, "the terms come first");
        RefusedException.Unless(text.Length is > 0 and <= LongestMessage, "nothing to say, or too much");
        RefusedException.Unless(
            Messages.Count(each => each.IsOfPlayer && each.At <= World.Now && World.Now - each.At < atOnce)
                < MostAtOnce,
            "too much at once"
        );
        Add(text, isOfPlayer: true);
        Question += $" {text}";
        // He reads, and he types with two fingers.
        Answers = World.Now.AddSeconds(World.Dice.Between(5, 12));
    }

    /// <summary>The player agrees, or is asked whether he does.</summary>
    public void Permit(TolvaneChatPermissionState state)
    {
        // So that he asks again, as on the first day.
        bool forgets = World.ObeysDevelopers && state == TolvaneChatPermissionState.NOT_REQUESTED;
        RefusedException.Unless(
            forgets || state is TolvaneChatPermissionState.PENDING or TolvaneChatPermissionState.ACCEPTED,
            $"nobody can choose {state}"
        );
        if (forgets || Permission != TolvaneChatPermissionState.ACCEPTED)
            Permission = state;
    }

    public void See()
    {
        foreach (var message in Messages)
            message.IsSeen = true;
    }

    public override void Greet()
    {
        if (Messages.Count > 0)
            Tell();
    }

    void Tell()
    {
        var all = new GetTolvaneChatReply();
        all.messages.AddRange(
            Messages.Select(message => new TolvaneChatMessageInfo
            {
                chatMessageId = message.Number,
                message = message.Text,
                fromPlayer = message.IsOfPlayer,
                createTs = message.At.UtcTicks,
                isViewed = message.IsSeen,
            })
        );
        Player.Send(all);
    }
}

/// <inheritdoc cref="SupportDesk"/>
sealed class SupportHandler : Handler
{
    public GetTolvaneChatPermissionReply Show(Player player, GetTolvaneChatPermissionRequest request) =>
        new() { permissionState = player.Part<SupportDesk>().Permission };

    public SetTolvaneChatPermissionReply Permit(Player player, SetTolvaneChatPermissionRequest request)
    {
        player.Part<SupportDesk>().Permit(request.permissionState);
        return new();
    }

    public SendTolvaneChatMessageReply Ask(Player player, SendTolvaneChatMessageRequest request)
    {
        player.Part<SupportDesk>().Ask(request.message);
        return new();
    }

    public void See(Player player, MarkTolvaneChatSeenRequest request) => player.Part<SupportDesk>().See();

    /// <summary>Until the player has asked something the way to the pages that explain the game stands above the talk.</summary>
    public GetShowHelpMessageInChatReply Help(Player player, GetShowHelpMessageInChatRequest request) =>
        new() { show = !player.Part<SupportDesk>().Messages.Exists(message => message.IsOfPlayer) };

    /// <summary>He reads what was said on the clan's wall, and says so.</summary>
    public ClanChatMessageHelpshiftReportReply Report(Player player, ClanChatMessageHelpshiftReportRequest request)
    {
        RefusedException.Unless(
            player.ClanWall.Posts.Exists(post => post.Number == request.messageOrderNo),
            "nobody has said that"
        );
        player.Part<SupportDesk>().Thank();
        return new();
    }

    /// <summary>Nobody is kept from asking for help.</summary>
    public PlayerBanOnHelpshiftInfoReply IsBanned(Player player, PlayerBanOnHelpshiftInfoRequest request) =>
        new() { isBanned = false };
}
