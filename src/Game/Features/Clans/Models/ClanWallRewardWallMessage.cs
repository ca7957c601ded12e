/*
 * Shows a reward for the clan as a wall entry that can be liked: the server's info gives author
 * and state, the content decides which title is used. Text is put together anew at each reading,
 * and the claimed mark changes only through Update.
 */
using System.Globalization;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Clans;

/// <summary>What somebody has reached or bought has something in it for everybody of his clan, once.</summary>
public sealed class ClanWallRewardWallMessage(
    ClanWallReward info,
    PlayerProfileModel author,
    ClanWallRewardContentModel content
) : ClanLikeMessage(info.orderNo, info.secondsSinceCreation, author, info.likeAvailable, info.likedBy)
{
    const string PowerLevel = "fisheryPowerLevel";

    public string RequestId => info.requestId ?? "";
    public ClanWallRewardContentModel Content => content;

    /// <summary>It can still be had.</summary>
    public bool RewardAvailable => info.rewardAvailable;
    /// <summary>
    /// Starts as the server tells it and can only turn from false to true, in Update.
    /// </summary>
    public bool WasRewardClaimed { get; private set; } = info.wasRewardClaimed;

    /// <summary>
    /// "12" gives 12; a missing parameter or one that is no number gives 0.
    /// </summary>
    public int FisheryPowerLevel { get; } =
        int.TryParse(
            info.translationParameters.Find(each => each.key == PowerLevel)?.value,
            CultureInfo.InvariantCulture,
            out var level
        )
            ? level
            : 0;

    /// <summary>
    /// The name goes in under three placeholders, because the phrases don't agree on one.
    /// </summary>
    public override string Text =>
        Phrasel
            .GetPhrasel(TitleKey)
            .Replace("{0}", Name)
            .Replace("{x}", Name)
            .Replace("{name}", Name)
            .Replace("{level}", FisheryPowerLevel.ToString(CultureInfo.CurrentCulture));

    public override string Icon => "gift";

    string Name => Label.Escape(Author.Name);

    /// <summary>
    /// The first match wins, so content marked both as clan offer and as fishery power reward reads
    /// as a clan offer. What matches none is told apart by its layout.
    /// </summary>
    string TitleKey =>
        content switch
        {
            { IsFromClanOffer: true } => IsPlayerTalking
                ? "clan_wall_offer_my_message_title"
                : "clan_wall_clan_offer_message_title",
            { IsFromFisheryPowerReward: true } => IsPlayerTalking
                ? "clan_wall_boat_my_message_title"
                : "clan_wall_boat_message_title",
            { IsFromFishingTrip: true } => content.TitleId,
            { IsFromMonsterContract: true } => IsPlayerTalking
                ? "clan_wall_monster_contract_my_message_title"
                : "clan_wall_monster_contract_title",
            _ => content.LayoutId == "default_layout"
                ? "clan_notification_boss_hunt_announcement"
                : "clan_notification_boss_hunt_offerpack",
        };

    /// <summary>The server has given it.</summary>
    public void Update(ClaimClanWallRewardReply reply)
    {
        // A reply without a reward leaves the entry unclaimed, so a later one can still mark it; a
        // second success notifies nobody.
        if (WasRewardClaimed || reply.reward is null)
            return;
        WasRewardClaimed = true;
        NotifyChanged();
    }
}
