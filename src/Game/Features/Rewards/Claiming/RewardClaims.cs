using Tarnhook.Gear;
using Tarnhook.Gear.Packs;

namespace Tarnhook.Features.Rewards;

/// <summary>How much the player sees of a claim.</summary>
[Flags]
enum ClaimShows
{
    Nothing = 0,

    /// <summary>The loose things of a reward, in the rewards window.</summary>
    MainPart = 1,

    /// <summary>Its packs, as they open card by card.</summary>
    Packs = 2,

    /// <summary>Only what asks the player which lure it is for, or what he keeps: he would be sorry if chance chose.</summary>
    Choices = 4,
}

/// <summary>
/// The one way of a reward to its player, whatever has brought it: part after part, each shown and handed out by the
/// server once. It always comes to its end, also when windows are closed early or replies are lost.
/// </summary>
sealed class RewardClaims(Game game, PartClaims parts)
{
    readonly Dictionary<long, Task> underWay = [];

    /// <summary>One after the other. What the server has kept back is told at the end.</summary>
    public async Task Claim(IEnumerable<ClaimableRewardModel?> rewards, ClaimShows shows)
    {
        var isComplete = true;
        foreach (var reward in rewards.ToArray())
            if (reward is not null)
                isComplete &= await ClaimOnce(reward, shows);
        if (shows != ClaimShows.Nothing)
            foreach (var show in game.RewardManager.AfterClaims)
                await show();
        if (!isComplete && IsSeen(shows) && !game.GameStateMachine.IsReleased)
            await game.PopupsManager.OpenOkPopup("reward.kept.title", "reward.kept.text").WaitForClose();
    }

    /// <summary>
    /// The loose things of all of them, before the first pack opens: the player has seen his money count them up, and a
    /// pack shows what he has. One that is kept back is asked for again when its packs come.
    /// </summary>
    public async Task ClaimMainParts(IEnumerable<ClaimableRewardModel> rewards)
    {
        foreach (var reward in rewards)
            if (!parts.IsClaimed(reward, reward.MainPart))
                await ClaimUnseen(reward, reward.MainPart, ClaimShows.Packs);
    }

    static bool IsSeen(ClaimShows shows) => (shows & (ClaimShows.MainPart | ClaimShows.Packs)) != 0;

    /// <summary>A reward that two features want to show is shown to the player once; both hear of its end.</summary>
    async Task<bool> ClaimOnce(ClaimableRewardModel reward, ClaimShows shows)
    {
        while (underWay.TryGetValue(reward.Id, out var other))
            await other;
        var end = new TaskCompletionSource();
        underWay[reward.Id] = end.Task;
        try
        {
            return await ClaimParts(reward, shows);
        }
        finally
        {
            underWay.Remove(reward.Id);
            game.RewardManager.NotifyRemoveRewardItemsToClaim(reward);
            end.SetResult();
        }
    }

    async Task<bool> ClaimParts(ClaimableRewardModel reward, ClaimShows shows)
    {
        var isComplete = true;
        List<ClaimableRewardPartModel> unseen = [];
        foreach (var part in reward.Parts.Where(part => !part.IsClaimed).ToArray())
            try
            {
                // Another model of the same reward may have been claimed before.
                if (parts.IsClaimed(reward, part))
                    await parts.Claim(reward, part);
                else if (part.IsMainPart && shows.HasFlag(ClaimShows.MainPart))
                {
                    var (isPaid, isInHurry) = await ShowMainPart(reward, part);
                    isComplete &= isPaid;
                    if (isInHurry)
                    {
                        shows &= ~ClaimShows.Packs;
                        unseen.AddRange(reward.Boosters.Where(pack => !pack.IsClaimed));
                    }
                }
                else if (part.IsMagicItemsPart && shows != ClaimShows.Nothing && CanAsk)
                    isComplete &= await ShowMagicItem(reward, part);
                else if (!part.IsMainPart && !part.IsEmpty && shows.HasFlag(ClaimShows.Packs))
                    isComplete &= await ShowPack(reward, part, unseen);
                else
                {
                    if (shows.HasFlag(ClaimShows.Choices))
                        await AskWhatToKeep(reward, part);
                    isComplete &= await ClaimUnseen(reward, part, shows);
                }
            }
            catch (Exception e)
            {
                // The other parts are still the player's.
                Log.Exception($"Part {part.Id} of reward {reward.Id} cannot be shown", e, "Rewards");
                isComplete &= await ClaimUnseen(reward, part, shows);
            }
        await game.ClaimableRewardManager.ShowBoosterSummary(unseen);
        return isComplete;
    }

    async Task<(bool IsPaid, bool IsInHurry)> ShowMainPart(ClaimableRewardModel reward, ClaimableRewardPartModel part)
    {
        var window = game.GameStateMachine.ChangeState<RewardsWindowState, ClaimableRewardModel>(reward);
        part.AutoChooseDrafts();
        var claim = parts.Claim(reward, part);
        var isInHurry = await window.WaitForResult<bool>();
        await window.WaitForClose();
        return (await Answer(claim), isInHurry);
    }

    /// <param name="unseen">Gets it when the player was led elsewhere before he has seen all of its cards.</param>
    async Task<bool> ShowPack(
        ClaimableRewardModel reward,
        ClaimableRewardPartModel part,
        List<ClaimableRewardPartModel> unseen
    )
    {
        Task<bool>? claim = null;
        var window = game.GameStateMachine.ChangeState<BoosterCardsState, ClaimableRewardPartModel>(part);
        window.summary.Add(() => claim ??= Claim(reward, part));
        await window.WaitForClose();
        if (claim is null)
        {
            unseen.Add(part);
            await AskWhatToKeep(reward, part);
        }
        return await Answer(claim ??= Claim(reward, part));
    }

    /// <summary>Of packs that are not opened one by one the player still sees the cards of which he keeps one.</summary>
    public async Task AskWhatToKeep(IEnumerable<ClaimableRewardModel> rewards)
    {
        List<ClaimableRewardPartModel> asked = [];
        foreach (var reward in rewards)
        foreach (var part in reward.Boosters)
        {
            part.Earlier = [.. asked];
            asked.Add(part);
            await AskWhatToKeep(reward, part);
        }
    }

    async Task AskWhatToKeep(ClaimableRewardModel reward, ClaimableRewardPartModel part)
    {
        if (!part.HasOpenChoice || parts.IsClaimed(reward, part) || !CanAsk)
            return;
        var window = game.GameStateMachine.ChangeState<BoosterCardsState, ClaimableRewardPartModel>(part);
        window.AsksOnly = true;
        await window.WaitForClose();
    }

    /// <summary>Who has switched off all windows gets what the server chooses for him.</summary>
    bool CanAsk => !game.RewardManager.SilentAutoClaimMode && !game.GameStateMachine.IsReleased;

    /// <summary>The player chooses a lure for it, and can make it better at once if that was all it took.</summary>
    async Task<bool> ShowMagicItem(ClaimableRewardModel reward, ClaimableRewardPartModel part)
    {
        Player.LureModel? lure = null;
        var item = part.Of<ClaimableRewardMagicItemModel>().FirstOrDefault();
        if (item is not null)
            lure = await game.MagicItemsManager.Choose(item);
        var copies = lure?.Amount ?? 0;
        var before = lure is null ? null : new Player.LureModel(lure);
        var isPaid = await Answer(Claim(reward, part));
        // The level is part of the gift: the player takes it on a copy, as the lure was with all its new cards.
        if (
            isPaid
            && item is { MagicItem.IsInstaUpgrade: true }
            && before is { NextUpgrade: { } gift }
            && lure!.Level > before.Level
            && !game.GameStateMachine.IsReleased
        )
        {
            before.Update(gift.FusionQuantity + 1, before.Level);
            await game
                .GameStateMachine.ChangeState<CardUpgradeWindowState, CardUpgradeWindowModel>(
                    new(before, ForceSingleUpgradeAsFree: true)
                )
                .WaitForClose();
        }
        if (isPaid && item is not null && lure is not null && !game.GameStateMachine.IsReleased)
            await game
                .GameStateMachine.ChangeState<MagicItemClaimedSummaryWindowState, MagicItemModel>(
                    new(item.MagicItem, lure, copies)
                )
                .WaitForClose();
        if (
            isPaid
            && lure is { UpgradeableStatus: Player.UpgradeableStatus.UPGRADEABLE }
            && !game.GameStateMachine.IsReleased
        )
            await game
                .GameStateMachine.ChangeState<CardUpgradeWindowState, CardUpgradeWindowModel>(
                    new(lure, ComesByItself: true)
                )
                .WaitForClose();
        return isPaid;
    }

    async Task<bool> ClaimUnseen(ClaimableRewardModel reward, ClaimableRewardPartModel part, ClaimShows shows)
    {
        if (part.Of<ClaimableRewardMagicItemModel>() is [{ ChosenLureId: null, IsGrantRecompensation: false } item, ..])
            await game.MagicItemsManager.ChooseRarest(item);
        var claim = Claim(reward, part);
        return await (IsSeen(shows) ? Answer(claim) : claim);
    }

    /// <summary>Chance takes the choices that the player has left open.</summary>
    Task<bool> Claim(ClaimableRewardModel reward, ClaimableRewardPartModel part)
    {
        part.AutoChooseDrafts();
        part.AutoSaveGainedLureAmount();
        return parts.Claim(reward, part);
    }

    /// <summary>Nothing can be touched until the server has answered: wallet and cards are not yet what they will be.</summary>
    async Task<bool> Answer(Task<bool> claim)
    {
        if (claim.IsCompleted)
            return await claim;
        game.LegacyWindowManager.ShowThrobber();
        try
        {
            return await claim;
        }
        finally
        {
            game.LegacyWindowManager.HideThrobber();
        }
    }
}
