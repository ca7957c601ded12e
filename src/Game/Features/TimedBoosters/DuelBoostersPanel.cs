using System.Numerics;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Rewards;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.TimedBoosters;

/// <summary>Everything that waits to be opened: packs from duels, the free one, and the one for hooks.</summary>
[MainScreenElement(ElementType.DuelBoostersPanel)]
sealed class DuelBoostersPanelFacadeBehaviour() : RoundButtonFacade<DuelBoostersMsPanelController>("gift");

/// <summary>Shows the best of the packs that can be opened now, else of those that wait; a press opens them all.</summary>
public sealed class DuelBoostersMsPanelController : RoundButtonController
{
    const string NO_BOOSTER = "NoBooster",
        BOOSTER_IN_HAND = "BoosterInHand",
        BOOSTER_ARRIVED = "BoosterArrived",
        BOOSTER_ARRIVED_FREE = "BoosterArrivedFree";

    const int MostHooks = 3;

    static readonly ILoadEntry gift = LoadEntry.CreateFromResource("icons/gift"),
        hook = LoadEntry.CreateFromResource("rewards/duel-hook");

    readonly SimpleAmountNotification packs = new();
    int? hooksSeen;

    TimedBoosterManager Packs => Context.Game.TimedBoosterManager;
    Player.DuelBoosterInfoModel? Hooks => Context.Game.DuelBoosterManager.DuelBoosterInfoModel;
    int FreePacks => Context.Game.FreeRewardManager.FreeBooster?.Amount ?? 0;

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Context.Game.FreeRewardManager.FreeBooster, Refresh);
        ModelObserver.Observe(Packs.Changed, Refresh);
        if (Hooks is { } hooks)
            ModelObserver.Observe(hooks, Refresh);
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        CheckTimedBoosterAnimation();
        CheckForAnchorsAnimation();
    }

    /// <summary>Packs that were won come from where they were won.</summary>
    void CheckTimedBoosterAnimation()
    {
        const float Apart = .3f,
            Takes = .8f;
        if (Packs.Model is not { BoostersToAnimate: { Count: > 0 } won })
            return;
        FlyIn([.. won.Select(pack => pack.Booster?.SmallIcon?.ToDefaultEntry())], Apart, Takes, bend: 130);
        won.ForEach(pack => pack.NotifyReceiveAnimationFinished());
    }

    /// <summary>So do hooks; many look like a few.</summary>
    void CheckForAnchorsAnimation()
    {
        const float Takes = .4f;
        if (Hooks is not { EarnedAnchors: var earned })
            return;
        int more = earned - (hooksSeen ?? earned);
        hooksSeen = earned;
        if (more > 0)
            FlyIn([.. Enumerable.Repeat(hook, Math.Min(MostHooks, more))], Takes, Takes, bend: 0);
    }

    void FlyIn(IReadOnlyList<ILoadEntry?> icons, float apart, float takes, float bend)
    {
        const float Size = 96;
        if (Context.GetRectTransformOfType(ElementType.DuelsButton) is not { } duels)
            return;
        var (from, to) = (duels.WorldPosition, View.button.Node.WorldPosition);
        new Flight
        {
            Count = icons.Count,
            Leaves = i => apart * i,
            Takes = _ => takes,
            Rent = i =>
            {
                var icon = View.Image(Centre(Size, Size));
                icon.Setup(icons[i]);
                return icon.Node;
            },
            GiveBack = icon => icon.Destroy(),
            Show = (icon, _, at) =>
            {
                icon.WorldPosition = Vector3.Lerp(from, to, at) + new Vector3(0, bend * 4 * at * (1 - at), 0);
                icon.Scale = new(1 + 1.2f * at * (1 - at));
            },
            Arrived = _ =>
            {
                Sound.PlaySoundEffect(SoundName.CLAIM_REWARD);
                Sequence.Run(View.button, Step.Punch(View.button, .2f, .3f));
            },
        }.Start(View);
    }

    string GetMainBoosterState() =>
        Packs.Won.Any(pack => pack.ReadyToClaim) ? BOOSTER_ARRIVED
        : FreePacks > 0 ? BOOSTER_ARRIVED_FREE
        : Packs.Won.Any() ? BOOSTER_IN_HAND
        : NO_BOOSTER;

    ILoadEntry GetIconLoadEntry(string state) =>
        state switch
        {
            BOOSTER_ARRIVED => MostExpensive(Packs.Won.Where(pack => pack.ReadyToClaim)),
            BOOSTER_IN_HAND => MostExpensive(Packs.Won),
            _ => null,
        } ?? gift;

    static ILoadEntry? MostExpensive(IEnumerable<TimedBoosterModel> some) =>
        some.MaxBy(pack => pack.Booster!.BaseUnlockPrice.Price)?.Booster!.SmallIcon?.ToDefaultEntry();

    protected override void Fill(RoundButtonViewModel viewModel)
    {
        var free = Context.Game.FreeRewardManager.FreeBooster;
        SetActiveState(free is not null);
        if (free is null)
            return;
        var won = Packs.Won.ToList();
        // Only what can be done now: those that can be taken, and one that could be opened meanwhile.
        packs.Value =
            free.Amount
            + (Hooks is { IsReadyToClaim: true } ? 1 : 0)
            + won.Count(each => each.ReadyToClaim)
            + (won.Exists(each => each.ReadyToOpen) ? 1 : 0);
        viewModel.Icon = GetIconLoadEntry(GetMainBoosterState());
        viewModel.Notification = packs;
        viewModel.IsReady = packs.Value > 0;
        viewModel.Text = Phrasel.GetPhrasel(won.Count > 0 ? "wonPacks.title" : "forFree");
        viewModel.Until =
            packs.Value > 0 ? null
            : won.Find(each => each.InQueue) is { } opening ? opening.OpenTimestamp
            : free.IsWaitingForDelivery ? free.NextRewardTimestamp
            : null;
    }

    protected override void OnClicked()
    {
        if (Packs.Won.Any() || Hooks is { EarnedAnchors: > 0 })
            Packs.OpenPacks();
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
