using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.Messages;
using Tarnhook.Localization;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Rewards;

// Rewards that the server announces in groups, for the window that lists them all.
public partial class RewardManager
{
    /// <summary>At most one for each source.</summary>
    public List<SingleRewardWindowRewardGroupModel> SingleRewardWindowRewardGroups { get; private set; } = [];

    public bool HasAnySrwGroups() => SingleRewardWindowRewardGroups.Count > 0;

    /// <summary>Takes the groups that wait.</summary>
    public List<SingleRewardWindowRewardGroupModel> PopSrwGroups()
    {
        var waiting = SingleRewardWindowRewardGroups;
        SingleRewardWindowRewardGroups = [];
        return waiting;
    }

    /// <summary>When the player is back on the main screen. First he hears what he has won them for.</summary>
    bool ShowSrwGroups()
    {
        if (!LiveContent.SingleRewardWindowSettings.Enabled)
            return false;
        if (!HasAnySrwGroups())
        {
            Log.Info("No pending rewards", "SRW");
            return false;
        }
        if (Game.MessagesManager.HasMessage(AsynchronousMessageType.CHAMPIONSHIP))
        {
            Log.Info("Opening Championship popup", "SRW");
            Game.MessagesManager.ShowMessagesOfTypes(AsynchronousMessageType.CHAMPIONSHIP);
            return true;
        }
        if (Game.ClanSeasonNotificationManager.ShowEnded())
        {
            Log.Info("Opening Clan Season Ended popup", "SRW");
            return true;
        }
        var groups = PopSrwGroups();
        Log.Info(
            "Opening window. Reward Groups:\n"
                + string.Join(
                    "\n",
                    groups.Select(
                        (group, i) =>
                            $"Reward Group ({i + 1}/{groups.Count}): {group.Rewards.Count} rewards from source '{group.Source}'"
                    )
                ),
            "SRW"
        );
        Game.GameStateMachine.ChangeState<SingleRewardWindowState, SingleRewardWindowModel>(
            new(groups, () => Log.Info($"{SingleRewardWindowRewardGroups.Count} groups are left to claim", "SRW"))
        );
        return true;
    }

    void OnSingleWindowRewardsNotification(SingleWindowRewardsNotification message)
    {
        foreach (var group in message.rewardGroups)
            Faults.Run(this, group, static (manager, one) => manager.Add(one));
        foreach (var group in SingleRewardWindowRewardGroups)
            if (LiveContent.SingleRewardWindowSettings.SourcesWithAutomaticGrouping.Contains(group.Source))
                group.Group();
    }

    void Add(SingleWindowRewardGroup message)
    {
        var entries = new List<SingleRewardWindowRewardModel>();
        // After a new connection the server may tell of them again.
        foreach (
            var record in message.rewards.Where(each =>
                !SingleRewardWindowRewardGroups.Exists(group => group.Has(each.reward?.id))
            )
        )
            if (Make(record.reward) is { IsEmpty: false } reward)
                entries.Add(Entry(record, reward));
            else
            {
                Log.Info($"Silently auto-claiming '{record.reward?.id}' because it is empty!", "SRW");
                SilentAutoClaim(record.reward);
            }
        if (entries.Count == 0)
            return;
        if (SingleRewardWindowRewardGroups.Find(group => group.Source == message.source) is { } known)
            known.Rewards.AddRange(entries);
        else
            SingleRewardWindowRewardGroups.Add(new(entries, message.source ?? ""));
        Log.Info($"Received '{message.rewards.Count}' rewards from source '{message.source}'", "SRW");
    }

    static SingleRewardWindowRewardModel Entry(SingleWindowReward record, ClaimableRewardModel reward)
    {
        var settings = LiveContent.SingleRewardWindowSettings;
        var title =
            record.titleTranslationText is { Length: > 0 } text ? text
            : record.titleTranslationId is { Length: > 0 } key ? Phrasel.GetPhrasel(key)
            : record.reward?.description is { isSet: true } description ? DynamicTextBuilder.InstantCreate(description)
            : Phrasel.GetPhrasel(settings.FallbackTitleId);
        var subtitle = record.subtitleTranslationId is { Length: > 0 } id ? id : settings.FallbackSubTitleId;
        return new(
            [reward],
            title,
            Phrasel.GetPhrasel(subtitle),
            AssetBundleEntryModel.Create(record.icon),
            record.rank,
            record.isClanRank
        );
    }
}
