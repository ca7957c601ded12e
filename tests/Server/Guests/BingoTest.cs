using Tarnhook.Protocol;

namespace Tarnhook.Server.Tests.Guests;

public sealed class BingoTest : Visitor
{
    static Bingo Card(BareClient client) =>
        client.Send(new RefreshBingoListNotification()).OfType<BingoListNotification>().Last().bingoList[0];

    static BingoDrawReply? Draw(
        BareClient client,
        BingoDrawRequest.DrawType type = BingoDrawRequest.DrawType.SINGLE,
        bool isJoker = false
    ) =>
        client
            .Send(
                new BingoDrawRequest
                {
                    bingoInstanceId = Card(client).instanceId,
                    drawType = type,
                    jokerDraw = isJoker,
                }
            )
            .OfType<BingoDrawReply>()
            .SingleOrDefault();

    [Fact]
    public void A_card_is_full_after_as_many_draws_as_it_has_fields_and_each_line_pays_once()
    {
        using var client = Enter("bingo");
        var first = Card(client).currentCard!;
        var drawn = new List<string>();
        var lines = new List<string>();
        for (int i = 0; i < 7; i++)
        {
            var reply = Draw(client, BingoDrawRequest.DrawType.MULTI)!;
            Assert.Equal(3, reply.drawnMatrixFields.Count);
            drawn.AddRange(reply.drawnMatrixFields);
            lines.AddRange(reply.gainedSpecialRewardFields);
        }
        while (drawn.Count < 25)
        {
            var reply = Draw(client)!;
            drawn.AddRange(reply.drawnMatrixFields);
            lines.AddRange(reply.gainedSpecialRewardFields);
            Assert.Equal(drawn.Count == 25, reply.mainReward != null);
        }
        Assert.Equal(25, drawn.Distinct().Count());
        Assert.Equal(12, lines.Distinct().Count());
        Assert.Equal(12, lines.Count);
        Assert.Equal(75, Tokens(client));
        var next = Card(client).currentCard!;
        Assert.NotEqual(first.bingoCardId, next.bingoCardId);
        Assert.DoesNotContain(next.matrixFields, field => field.rewardGiven);
    }

    [Fact]
    public void A_joker_goes_where_a_line_lacks_the_least_and_a_restart_changes_nothing()
    {
        ClaimableReward[] won;
        using (var client = Enter("bingo"))
        {
            Assert.Null(Draw(client, BingoDrawRequest.DrawType.MULTI, isJoker: true));
            client.Command("Bingos.AlmostBingo");
            var reply = Draw(client, isJoker: true)!;
            Assert.Equal("1", reply.drawnMatrixFields.Single());
            Assert.Equal(["row1", "column1", "down"], reply.gainedSpecialRewardFields);
            Assert.Equal(98, Tokens(client));
            won = [reply.matrixFieldsReward!, reply.specialFieldsReward!, reply.mainReward!];
        }
        played.Restart();
        using var again = LogIn();
        Assert.Equal(2, Card(again).currentCard!.number);
        Assert.Equal(
            won.Select(each => each.id),
            again.Heard.OfType<AfterLoginClaimableRewards>().Single().rewards.Select(each => each.id).Order()
        );
    }
}
