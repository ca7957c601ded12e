using System.Numerics;
using Tarnhook.Features.Rewards;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.MainScreen;

/// <summary>The pack that comes for nothing: to take, or the time until there is one.</summary>
[MainScreenElement(ElementType.DuelBoostersPanel)]
sealed class FreePackButtonFacadeBehaviour() : RoundButtonFacade<FreePackButtonController>("gift");

public sealed class FreePackButtonController : RoundButtonController
{
    readonly SimpleAmountNotification packs = new();

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Context.Game.FreeRewardManager.FreeBooster, Refresh);
        ModelObserver.Observe(Context.Game.TimedBoosterManager.Changed, Refresh);
        if (Context.Game.DuelBoosterManager.DuelBoosterInfoModel is { } hooks)
            ModelObserver.Observe(hooks, Refresh);
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        FlyIn();
    }

    /// <summary>Packs that were won come from where they were won.</summary>
    void FlyIn()
    {
        const float Apart = .3f,
            Takes = .8f,
            Size = 96,
            High = 130;
        if (
            Context.Game.TimedBoosterManager.Model is not { BoostersToAnimate: { Count: > 0 } won }
            || Context.GetRectTransformOfType(ElementType.DuelsButton) is not { } duels
        )
            return;
        var (from, to) = (duels.WorldPosition, View.button.Node.WorldPosition);
        new Flight
        {
            Count = won.Count,
            Leaves = i => Apart * i,
            Takes = _ => Takes,
            Rent = i =>
            {
                var icon = View.Image(Centre(Size, Size));
                icon.Setup(won[i].Booster?.SmallIcon?.ToDefaultEntry());
                return icon.Node;
            },
            GiveBack = icon => icon.Destroy(),
            Show = (icon, _, at) =>
            {
                icon.WorldPosition = Vector3.Lerp(from, to, at) + new Vector3(0, High * 4 * at * (1 - at), 0);
                icon.Scale = new(1 + 1.2f * at * (1 - at));
            },
            Arrived = _ =>
            {
                Sound.PlaySoundEffect(SoundName.CLAIM_REWARD);
                Sequence.Run(View.button, Step.Punch(View.button, .2f, .3f));
            },
        }.Start(View);
        won.ForEach(pack => pack.NotifyReceiveAnimationFinished());
    }

    protected override void Fill(RoundButtonViewModel viewModel)
    {
        var pack = Context.Game.FreeRewardManager.FreeBooster;
        SetActiveState(pack is not null);
        if (pack is null)
            return;
        var won = Context.Game.TimedBoosterManager.Won.ToList();
        // Those that can be taken, and one that could be opened meanwhile.
        var isForHooks = Context.Game.DuelBoosterManager.DuelBoosterInfoModel is { IsReadyToClaim: true };
        packs.Value =
            pack.Amount
            + (isForHooks ? 1 : 0)
            + won.Count(each => each.ReadyToClaim)
            + (won.Exists(each => each.ReadyToOpen) ? 1 : 0);
        viewModel.Notification = packs;
        viewModel.IsReady = packs.Value > 0;
        viewModel.Text = Phrasel.GetPhrasel(won.Count > 0 ? "wonPacks.title" : "forFree");
        viewModel.Until =
            packs.Value > 0 ? null
            : won.Find(each => each.InQueue) is { } opening ? opening.OpenTimestamp
            : pack.IsWaitingForDelivery ? pack.NextRewardTimestamp
            : null;
    }

    protected override void OnClicked()
    {
        if (
            Context.Game.TimedBoosterManager.Won.Any()
            || Context.Game.DuelBoosterManager.DuelBoosterInfoModel is { EarnedAnchors: > 0 }
        )
            Context.Game.TimedBoosterManager.OpenPacks();
        else if (packs.Value > 0)
            ClaimFreePack(Context.Game);
        else
            Explain("mainScreen.freePack.explained");
    }

    public static void ClaimFreePack(Game game) =>
        game.FreeRewardManager.ClaimFreeBooster(reward => OpenAtOnce(game, reward));

    /// <summary>The player has asked for the pack: nobody asks him again.</summary>
    public static void OpenAtOnce(Game game, ClaimableRewardModel? reward)
    {
        if (reward is not null)
            game.ClaimableRewardManager.ClaimReward(
                reward,
                autoClaim: false,
                onFinish: null,
                ClamRewardAdditionalFlags.ForceMainPartAutoClaim
            );
    }
}
