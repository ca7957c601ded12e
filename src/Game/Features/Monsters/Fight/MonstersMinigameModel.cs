using Tarnhook.Content;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Monsters;

/// <summary>One hunt, from the bet to its result; another try belongs to it.</summary>
/// <param name="fisheryId">The water in which the monster lives.</param>
/// <param name="minigameFisheryId">What that looks like in the fight.</param>
/// <param name="voucherResourceId">What was bet, and how often.</param>
public sealed class MonstersMinigameModel(
    string fisheryId,
    string minigameFisheryId,
    string voucherResourceId,
    int vouchersAmount
) : UpdatableModel
{
    public const string NoBet = "x1";
    static readonly string[] betStates = ["small", "medium", "high", "max"];

    public string FisheryId => fisheryId;
    public string MinigameFisheryId => minigameFisheryId;
    public string VoucherResourceId => voucherResourceId;
    public int VouchersAmount => vouchersAmount;

    /// <summary>How daring that is, among all that can be bet there.</summary>
    public string BetState
    {
        get
        {
            if (vouchersAmount <= 1)
                return NoBet;
            var allowed =
                LiveContent.GetMonsterSpot(fisheryId, allowNoExisting: true)?.AllowedBetsMultipliers.Keys.ToList()
                ?? [];
            var place = Math.Max(0, allowed.IndexOf(vouchersAmount));
            return betStates[betStates.Length * place / Math.Max(1, allowed.Count)];
        }
    }

    public string MonsterId { get; private set; } = "";
    public MonsterContentModel Monster => LiveContent.GetMonster(MonsterId);

    /// <summary>What the player has of it; nothing is known outside of a hunt.</summary>
    public MonsterModel? Known =>
        Game
            .Instance.MonstersManager.GetSpotModelForFishery(fisheryId)
            ?.AllMonstersModel.Monsters.GetValueOrDefault(MonsterId);
    public bool Success { get; private set; }
    public bool SpotEnded { get; private set; }
    public int Points { get; private set; }
    public int Stars { get; private set; }

    /// <summary>How many of them he has never had before.</summary>
    public int NewStars { get; private set; }
    public bool IsFirstCatch { get; private set; }
    public bool IsFisheryRecord { get; private set; }

    /// <summary>First of all hunters.</summary>
    public bool IsWorldRecord { get; private set; }

    /// <summary>Won with it; empty for none.</summary>
    public string NewTrophy { get; private set; } = "";

    /// <summary>Of another try.</summary>
    public PriceModel? RetryPrice { get; private set; }
    public bool IsRetry { get; private set; }

    public void Update(MonsterStartFishingReply reply) => MonsterId = reply.monsterId ?? "";

    public void Update(MonsterStandaloneMinigameStartReply reply) => MonsterId = reply.monsterId ?? "";

    public void Update(MonsterFinishFishingReply reply)
    {
        SpotEnded = reply.status == MonsterFinishFishingReply.Status.SPOT_HAS_ENDED;
        if (SpotEnded)
            return;
        Success = reply.status == MonsterFinishFishingReply.Status.SUCCESS;
        RetryPrice = reply.retryPrice is { } price ? new(price) : null;
        if (reply.caughtMonster is { } caught)
        {
            // It is the one that was fought, unless the server names another that there is.
            if (LiveContent.GetMonster(caught.monsterId, allowNoExisting: true) is { } monster)
                MonsterId = monster.Id;
            (Points, Stars, NewStars) = (caught.points, caught.stars, caught.starsProgress);
            IsFirstCatch = caught.isFirstCatch;
            IsFisheryRecord = caught.previousMonsterRecord != 0 && caught.points > caught.previousMonsterRecord;
            IsWorldRecord = caught.rankingPlace == 1;
            NewTrophy = caught.newMonsterTrophyId ?? "";
        }
        NotifyChanged();
    }

    public void Update(MonsterStandaloneMinigameFinishReply reply)
    {
        SpotEnded = false;
        Success = reply.status == MonsterStandaloneMinigameFinishReply.Status.SUCCESS;
        if (!Success)
            return;
        (Points, Stars, NewStars, NewTrophy) = (reply.points, reply.stars, 0, "");
        IsFirstCatch = IsFisheryRecord = IsWorldRecord = false;
        NotifyChanged();
    }

    /// <summary>Only the first of its kind brings one.</summary>
    public void Win(string trophy) => (IsFirstCatch, NewTrophy) = (true, trophy);

    /// <summary>The next start is with the same monster.</summary>
    public void Retry() => IsRetry = true;
}
