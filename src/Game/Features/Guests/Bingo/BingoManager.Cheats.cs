using Tarnhook.Debug;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Guests;

// For makers.
public sealed partial class BingoManager
{
    IEnumerable<string> BingoIds => Model.AvailableModels.Select(bingo => bingo.Id);

    /// <param name="fields">By their numbers, row by row; or a line, such as "row2", "column5", "up".</param>
    [Cheat(CheatTab.FEATURES, 15, "DRAW BINGO FIELDS")]
    public async Task DebugDraw([From(nameof(BingoIds))] string bingoId, string fields = "row1")
    {
        var bingo =
            Model.AvailableModels.Find(each => each.Id == bingoId)
            ?? throw new CheatException("No bingo is here just now");
        var card = bingo.CurrentCardModel;
        var request = new BingoDebugDrawRequest { bingoInstanceId = bingo.InstanceId };
        foreach (var wanted in fields.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries))
            request.fieldIds.AddRange(
                card.AllFields.FirstOrDefault(field => field.FieldId == wanted) is { } line
                    ? card.FieldsOf(line).Select(field => field.FieldId)
                    : [wanted]
            );
        var reply = await SendRequest<BingoDrawReply>(request);
        Game.RewardManager.ShowAndClaim(
            new[] { reply.matrixFieldsReward, reply.specialFieldsReward, reply.mainReward }.OfType<ClaimableReward>()
        );
    }
}
