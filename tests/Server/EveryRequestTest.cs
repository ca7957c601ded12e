using Tarnhook.Protocol;

namespace Tarnhook.Server.Tests;

/// <summary>Whatever a client asks for, whether or not anybody answers it yet.</summary>
public sealed class EveryRequestTest : IDisposable
{
    readonly PlayedServer played = new();

    public void Dispose() => played.Dispose();

    internal static IEnumerable<Type> Requests =>
        Enumerable
            .Range(1, MessageCodes.Count)
            .Select(MessageCodes.TypeOf)
            .Where(type =>
                type.Name.EndsWith("Request", StringComparison.Ordinal) && type != typeof(MultiMessageRequest)
            );

    /// <summary>Those that a new player may ask with nothing said, and that answer yes.</summary>
    static readonly Type[] mayBeEmpty = [typeof(GetClanInvitationsRequest)];

    [Fact]
    public void An_empty_one_leaves_the_session_standing_and_is_no_success()
    {
        using var client = played.Connect();
        client.LogIn("anna");
        var wrong = new List<string>();
        client.Send(new ClaimFreeRewardRequest());
        foreach (var type in Requests.Except(mayBeEmpty))
        {
            var answer = client.Send(MessageCodes.CodeOf(type), []);
            wrong.AddRange(answer.Where(each => each.GetType().Name.EndsWith("Reply")).SelectMany(SaysYes));
        }
        Assert.Empty(wrong);
        Assert.NotNull(client.Ask<StartFishingReply>(new StartFishingRequest()).mainFish);
    }

    /// <summary>A client that waits for the answer would ask again and again.</summary>
    [Fact]
    public void A_refresh_is_answered_once_its_news_are_told()
    {
        using var client = played.Connect();
        client.LogIn("anna");
        Assert.Equal(
            [typeof(PlayerInfo), typeof(RefreshReply)],
            client.Send(new RefreshRequest()).Select(each => each.GetType())
        );
    }

    /// <summary>For a grown player more is open, and a server for developers does more.</summary>
    [Fact]
    public void An_empty_one_is_refused_and_never_fails()
    {
        using var server = new PlayedServer(typeof(EveryRequestTest).Assembly);
        using var client = server.Connect();
        client.LogIn("anna");
        client.Send(
            new SendDebugCommandRequest
            {
                id = "Maker.Become",
                parameterValues =
                {
                    new() { id = "level", value = "30" },
                },
            }
        );
        foreach (var type in Requests)
            client.Send(MessageCodes.CodeOf(type), []);
        Assert.Empty(client.Heard.OfType<ServerError>().Select(error => error.message));
        Assert.NotNull(client.Ask<StartFishingReply>(new StartFishingRequest()).mainFish);
    }

    [Fact]
    public void A_reward_that_does_not_exist_is_not_confirmed()
    {
        using var client = played.Connect();
        client.LogIn("anna");
        var reward = client.Ask<ClaimFreeRewardReply>(new ClaimFreeRewardRequest()).reward!;
        foreach (var (id, part) in new[] { (reward.id + 1, 1), (reward.id, 99), (0, 1), (-1, 1) })
            Assert.DoesNotContain(
                client.Send(new ClaimRewardPartRequest { rewardId = id, partId = part }),
                message => message is ClaimRewardPartReply { claimedPartId: var claimed } && claimed == part
            );
        // A second time, since the answer to the first may have been lost.
        for (int time = 0; time < 2; time++)
            foreach (var each in reward.boosters.Prepend(reward.mainPart!))
                client.Ask<ClaimRewardPartReply>(new ClaimRewardPartRequest { rewardId = reward.id, partId = each.id });
    }

    static IEnumerable<string> SaysYes(ProtoMessage reply) =>
        from field in reply.GetType().GetProperties()
        let value = field.GetValue(reply)
        where
            value is true && field.Name is "result" or "success"
            || value is Enum && value.ToString() is "OK" or "SUCCESS" or "JOINED" or "MATCHED" or "FINISHED"
            || value is ClaimableReward
        select $"{reply.GetType().Name}.{field.Name}: {value}";
}
