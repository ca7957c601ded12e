using Tarnhook.Protocol;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Duels;

// What the client hears of skirmishes.
public sealed partial class SkirmishBook
{
    public SkirmishGame? Describe()
    {
        if (Now is not { HasBegun: true } match)
            return null;
        var game = new SkirmishGame
        {
            fisheryId = match.Water,
            timeToEnd = match.Result == null ? (int)Math.Ceiling((End - World.Now).TotalSeconds) : 0,
        };
        game.fishIds.AddRange(match.Fish);
        game.playerFishScores.AddRange(OwnPoints);
        game.opponentFishScores.AddRange(match.Result == null ? RivalsPoints : match.RivalsPoints);
        return game;
    }

    internal SkirmishStatusReply DescribeStatus() =>
        Describe() is { } game
            ? new() { state = SkirmishStatusReply.State.GAME, game = game }
            : new() { state = SkirmishStatusReply.State.NOT_IN_SKIRMISH };

    SkirmishResult DescribeResult() =>
        new()
        {
            game = Describe(),
            result = Now!.Result switch
            {
                DuelResult.WIN => SkirmishResult.Result.WIN,
                DuelResult.LOOSE => SkirmishResult.Result.LOSS,
                _ => SkirmishResult.Result.DRAW,
            },
        };

    protected override void TellMove(RivalMove move)
    {
        if (move.Emote is { } emote)
            Player.Send(new SkirmishOpponentChatSentMessage { chatId = emote });
        else if (move.IsCatch)
            Player.Send(new SkirmishOpponentFishCaughtMessage { fish = Describe(move) });
        else if (move.IsLoss)
            Player.Send(new SkirmishOpponentFishingFailedMessage());
        else
            Player.Send(new SkirmishOpponentFishingStartedMessage());
    }

    /// <summary>Who has landed a fish asks himself how it stands.</summary>
    protected override void TellCatch() { }

    /// <summary>For a client that begins anew in the middle of one, or has not seen how it ended.</summary>
    internal void TellAfterLogin()
    {
        if (Now is not { } match)
            return;
        var survival = match.Encounter == null ? Player.SurvivalBook.DescribeFor(match.Run) : null;
        // Nobody can go on from there any more.
        if (match.Encounter == null && survival == null)
            return;
        Player.Send(
            new AfterLoginSkirmish
            {
                status =
                    match.Result != null ? AfterLoginSkirmish.Status.FINISHED
                    : match.HasBegun ? AfterLoginSkirmish.Status.GAME
                    : AfterLoginSkirmish.Status.MATCHING,
                survivalInfo = survival,
                encounterInfo = match.Encounter == null ? null : new() { id = match.Encounter },
                game = Describe(),
                opponent = match.HasBegun ? RivalsCard() : null,
                result = match.Result == null ? null : DescribeResult(),
            }
        );
    }
}

/// <inheritdoc cref="DuelWelcome"/>
public sealed class SkirmishWelcome : PlayerPart
{
    public override void Greet() => Player.SkirmishBook.TellAfterLogin();
}
