using Tarnhook.Net;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Rewards;

/// <summary>Asks the server to hand out parts of rewards. Whoever asks for the same part again gets the same answer.</summary>
sealed class PartClaims(Game game)
{
    /// <summary>What is on its way or has been handed out since the game began. A claim that failed may be tried again.</summary>
    readonly Dictionary<(long Reward, int Part), Task<bool>> asked = [];

    /// <summary>The server has handed it out, or is about to, for whichever model of the reward.</summary>
    public bool IsClaimed(ClaimableRewardModel reward, ClaimableRewardPartModel part) =>
        part.IsClaimed || asked.ContainsKey((reward.Id, part.Id));

    /// <summary>False when the server does not hand it out; it then waits for the player's next visit.</summary>
    public async Task<bool> Claim(ClaimableRewardModel reward, ClaimableRewardPartModel part)
    {
        var key = (reward.Id, part.Id);
        if (!asked.TryGetValue(key, out var answer))
        {
            part.SaveWallet(game.PlayerManager.Player.Resources);
            asked[key] = answer = Ask(CreateRequest(reward, part));
        }
        var isPaid = await answer;
        if (isPaid)
            reward.Update(Reply(reward, part));
        else if (asked.GetValueOrDefault(key) == answer)
            asked.Remove(key);
        return isPaid;
    }

    /// <summary>All parts of these rewards with one request. Those that the server leaves out stay as they are.</summary>
    public async Task ClaimAll(IReadOnlyList<ClaimableRewardModel> rewards)
    {
        var open = rewards
            .SelectMany(reward =>
                reward.Parts.Where(part => !part.IsClaimed && !part.IsMagicItemsPart).Select(part => (reward, part))
            )
            .DistinctBy(each => (each.reward.Id, each.part.Id))
            .Where(each => !asked.ContainsKey((each.reward.Id, each.part.Id)))
            .ToList();
        if (open.Count == 0)
            return;
        var request = new ClaimRewardPartBulkRequest();
        foreach (var (reward, part) in open)
        {
            part.AutoChooseDrafts();
            part.AutoSaveGainedLureAmount();
            request.requests.Add(CreateRequest(reward, part));
        }
        var answer = AskForAll(request);
        foreach (var (reward, part) in open)
            asked[(reward.Id, part.Id)] = Contains(answer, reward.Id, part.Id);
        await answer;
        foreach (var (reward, part) in open)
            await Claim(reward, part);
    }

    static ClaimRewardPartRequest CreateRequest(ClaimableRewardModel reward, ClaimableRewardPartModel part)
    {
        var request = new ClaimRewardPartRequest
        {
            rewardId = reward.Id,
            partId = part.Id,
            magicItemChoice = part.Of<ClaimableRewardMagicItemModel>() is [var magic, ..]
                ? new() { compensation = magic.IsGrantRecompensation, chosenMagicItemLureId = magic.ChosenLureId }
                : new(),
        };
        request.draftedLures.AddRange(part.DraftLures.Select(Choice));
        request.draftedRods.AddRange(part.DraftRods.Select(Choice));
        request.draftedSkillTokens.AddRange(part.DraftSkillTokens.Select(Choice));
        return request;
    }

    static ClaimableRewardDraftChoice Choice(ClaimableRewardDraftItemModel draft) =>
        new() { draftId = draft.DraftId, choice = draft.ChosenPlace };

    static ClaimRewardPartReply Reply(ClaimableRewardModel reward, ClaimableRewardPartModel part) =>
        new() { claimedRewardId = reward.Id, claimedPartId = part.Id };

    async Task<bool> Ask(ClaimRewardPartRequest request)
    {
        try
        {
            var reply = await game.ConnectionManager.SendDataAndRegister<ClaimRewardPartReply>(request);
            return reply.claimedRewardId == request.rewardId;
        }
        catch (UnansweredException e)
        {
            Log.Error($"Part {request.partId} of reward {request.rewardId} is kept back: {e.Message}", "Rewards");
            return false;
        }
    }

    async Task<List<ClaimRewardPartReply>> AskForAll(ClaimRewardPartBulkRequest request)
    {
        try
        {
            return (await game.ConnectionManager.SendDataAndRegister<ClaimRewardPartBulkReply>(request)).replies;
        }
        catch (UnansweredException e)
        {
            Log.Error($"{request.requests.Count} parts of rewards are kept back: {e.Message}", "Rewards");
            return [];
        }
    }

    static async Task<bool> Contains(Task<List<ClaimRewardPartReply>> answer, long reward, int part) =>
        (await answer).Exists(reply => reply.claimedRewardId == reward && reply.claimedPartId == part);
}
