using Tarnhook.Protocol;

namespace Tarnhook.Debug;

/// <summary>Answers in place of a server that can write letters, so that makers see what follows the player's address.</summary>
public sealed class GetPlayerEmailStubProcessor : StubRequestProcessor
{
    public const string Address = "hvn",
        Code = "1234",
        CodeWithReward = "4321";

    /// <param name="reward">For the second code.</param>
    public GetPlayerEmailStubProcessor(Func<ClaimableReward> reward)
    {
        Answer<AddPlayersEmailRequest>(asked => [new AddPlayersEmailReply { isValid = asked.email == Address }]);
        Answer<VerifyEmailRequest>(asked =>
            [
                new VerifyEmailReply
                {
                    isValid = asked.verificationCode is Code or CodeWithReward,
                    reward = asked.verificationCode == CodeWithReward ? reward() : null,
                },
            ]
        );
        Answer<PlayerProfiledOpenedRequest>(_ => AskFor(AsksWithProfile));
        Answer<ShowEmailCollectionWindowRequest>(_ => AskFor(AsksWithButton));
    }

    /// <summary>Whoever opens his profile is asked for a code.</summary>
    public bool AsksWithProfile { get; set; }

    /// <summary>So is who presses the plank for it.</summary>
    public bool AsksWithButton { get; set; }

    IEnumerable<ProtoMessage> AskFor(bool asks)
    {
        if (asks)
            GenerateAsynchronousResponse(new ShowVerifyWindowRequest());
        return [];
    }
}
