using Tarnhook.Assets;
using Tarnhook.Features.Events;
using Tarnhook.Features.MainScreen;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook.Features.BossHunt;

/// <summary>A hunt among all that is on.</summary>
public sealed class BossHuntEventModel : EventModel
{
    public BossHuntEventModel(BossHuntModel hunt, BossHuntInfo info, PlayerProfileModel profile)
    {
        (Id, BossHuntModel) = (info.bossHuntId ?? "", hunt);
        hunt.BossHuntEventModel = this;
        InternalUpdate(info, profile);
        Status.Register(NotifyChanged);
    }

    public BossHuntModel BossHuntModel { get; }
    public override Door Door => Door.Contests;
    public override string Title => BossHuntModel.Title;

    /// <summary>As its window is called: with the name of the boss it would be too long to read on a plank.</summary>
    public override string PlankName => Phrasel.GetPhrasel("hunt.help");
    public override string Description => BossHuntModel.Description;
    public override AssetBundleEntryModel? Icon => BossHuntModel.Icon;
    public override AssetBundleEntryModel? Thumbnail => BossHuntModel.Thumbnail;
    public override AssetBundleEntryModel? Figure => BossHuntModel.Boss.FishModel ?? Icon;
    public override int ShowPriority => BossHuntModel.ShowPriority;
    public TimeModel EndTimeModel => Status.EndTime;

    /// <summary>The player does not know yet what it is about.</summary>
    public bool ShouldShowIntroductionPopup { get; set; }

    public void IntroductionShown() => ShouldShowIntroductionPopup = false;

    public void Update(BossHuntInfo info, PlayerProfileModel profile)
    {
        InternalUpdate(info, profile);
        NotifyChanged();
    }

    void InternalUpdate(BossHuntInfo info, PlayerProfileModel profile)
    {
        Status.Update(GetState(info.status), info.timeToStart, info.timeToEnd);
        HasBeenSeen = info.seen || Status.State is EventState.Finished or EventState.Approaching;
        ShouldShowIntroductionPopup = info.showIntroduction;
        BossHuntModel.Update(info, profile);
    }

    static EventState GetState(BossHuntInfo.BossHuntStatus status) =>
        status switch
        {
            BossHuntInfo.BossHuntStatus.ACTIVE => EventState.Active,
            BossHuntInfo.BossHuntStatus.FINISHED => EventState.Finished,
            BossHuntInfo.BossHuntStatus.APPROACHING => EventState.Approaching,
            _ => throw new ArgumentException($"Wrong boss hunt event status {status}"),
        };

    public override void NotifyChanged()
    {
        base.NotifyChanged();
        BossHuntModel.NotifyChanged();
    }
}
