using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Duels;

/// <summary>Who has won, by which fish, and what that brings.</summary>
public sealed class DuelSummaryWindowState
    : BaseWindowState<DuelSummaryWindowState, DuelSummaryController, DuelSummaryWindow, DuelModel, DuelsContext>
{
    public override void OnNativeBackButtonClicked() => Controller.Leave();
}

/// <inheritdoc cref="DuelSummaryWindowState"/>
public sealed class DuelSummaryController : BaseController<DuelSummaryWindow, DuelModel, DuelsContext>
{
    readonly PlayerAvatarController player = new(),
        opponent = new();
    readonly RewardListController rewards = new();
    bool rewardsClaimed;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        // Nobody stands behind a simulated one.
        View.scene.opponent.avatar.ignoreClick = Model.Share.IsOpponentBot;
        SetupChild(player, View.scene.player.avatar, Model.Player.Profile);
        SetupChild(opponent, View.scene.opponent.avatar, Model.Opponent.Profile);
        ClaimableRewardModel[] won = [.. Won];
        View.rewards.Node.Active = won.Length > 0;
        if (won.Length > 0)
            SetupChild(
                rewards.WithAnswer(LeadToPacks),
                View.rewards,
                RewardListModel.CreateFromClaimableRewardModel(won)
            );
    }

    /// <summary>A won pack takes its time: it is opened where the others are.</summary>
    bool LeadToPacks(RewardData reward)
    {
        if (Model.DuelFinish.TimedBoosterId is not { } pack || reward.Model.ItemId != pack)
            return false;
        Claim(() => Context.Game.TimedBoosterManager.OpenPacks(ChangeStateFlag.Replace));
        return true;
    }

    IEnumerable<ClaimableRewardModel> Won =>
        (
            (ClaimableRewardModel?[])[Model.DuelFinish.Reward, Model.DuelFinish.DuelReward]
        ).OfType<ClaimableRewardModel>();

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.CloseButtonClicked, Leave);
        Dispatcher.RegisterEvent(View.againButton.OnClick, FightAgain);
        Dispatcher.RegisterEvent(
            View.RodClicked,
            rod =>
                Context.Game.GearManager.OpenRodInfo(
                    rod,
                    (rod == Model.Opponent.Rod ? Model.Opponent : Model.Player).Perks
                )
        );
        Dispatcher.RegisterEvent(
            View.buttonShare.OnClick,
            () => Context.ChangeState<ShareDuelState, DuelModel>(Model, ChangeStateFlag.Add)
        );
        LifeTimeDispatcher.RegisterEvent(Model.Share.shareSend, View.HideShareButton);
    }

    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        Sound.StopReelSoundMinigame();
        View.Reveal();
    }

    public void Leave() => Claim(Context.GoBackToPreviousState);

    void FightAgain() => Claim(() => MainThread.Forget(Search(), isPressed: true));

    /// <summary>Whoever is led elsewhere by what he has won stays there.</summary>
    void Claim(Action next)
    {
        if (View.IsTold)
            Take(() =>
            {
                if (Status != Status.Destroyed)
                    next();
            });
    }

    /// <summary>What was won is taken once, however often he presses.</summary>
    void Take(Action next)
    {
        if (rewardsClaimed)
            return;
        rewardsClaimed = true;
        Context.Game.DuelsManager.LeaveSummary();
        Context.Game.RewardManager.ShowAndClaim(Won, next);
    }

    /// <summary>Also by who is led elsewhere. When the game ends, the result is shown again after the next login.</summary>
    protected override void OnReleaseState()
    {
        base.OnReleaseState();
        if (!Context.Game.GameStateMachine.IsReleased)
            Take(DoNothing);
    }

    /// <summary>The next search takes the place of this window; without one the way leads back.</summary>
    async Task Search()
    {
        var isSearching = false;
        try
        {
            isSearching = await Context.Game.DuelsManager.FightAgain();
        }
        finally
        {
            if (!isSearching && Context.Game.GameStateMachine.CurrentState is DuelSummaryWindowState)
                Context.GoBackToPreviousState();
        }
    }
}

/// <summary>The way from one league to the next.</summary>
public sealed class DuelWinLooseRankAnimation : Component
{
    const float ProgressAnimationTime = 1.2f;

    public required LoadableImage leagueIcon;
    public required PhraselText leagueName;
    public required Bar progressBar;
    public required Label trophies;

    /// <summary>Where the player has to fish first, before the next league takes him.</summary>
    public required PhraselText asked;

    LeagueContentModel? league;

    public void Setup(DuelFinishModel finish)
    {
        // Who was in none may be in one now; else there is no way to show.
        ShowLeague(finish.PreviousLeague ?? finish.FinishLeague);
        Node.Active = league is not null;
        asked.Node.Parent!.Active = false;
        ShowTrophies(finish.PreviousThropies);
    }

    void ShowLeague(LeagueContentModel? shown)
    {
        league = shown;
        leagueIcon.Setup(shown?.LargeIcon?.ToDefaultEntry());
        leagueName.Setup(shown?.TranslationId ?? "");
    }

    static LeagueContentModel? Next(LeagueContentModel league) =>
        LiveContent.Leagues.FirstOrDefault(next => next.Number == league.Number + 1);

    /// <summary>Where the next league begins; the highest ends somewhere all the same.</summary>
    static float EndOf(LeagueContentModel league) => Next(league)?.PointsRange.Min ?? league.PointsRange.Max;

    void ShowTrophies(float amount)
    {
        if (league is null)
            return;
        float start = league.PointsRange.Min,
            end = EndOf(league);
        progressBar.Value = Math.Clamp((amount - start) / Math.Max(1, end - start), 0, 1);
        trophies.Text = league.IsHighestLeague ? $"{(int)amount}" : $"{(int)amount} / {(int)end}";
    }

    /// <summary>The bar runs; at the border of two leagues the badge changes, and it runs on.</summary>
    public IEnumerable<Step> Animate(DuelFinishModel finish)
    {
        if (league == finish.FinishLeague || league is null)
        {
            if (finish.PreviousThropies != finish.FinishThropies)
                yield return Run(finish.PreviousThropies, finish.FinishThropies);
            if (finish.ReachLevel && league is not null && Next(league)?.MinimalFishery is { } water)
            {
                yield return Step.Call(() =>
                {
                    asked.Setup(water.NoNumberTranslationId);
                    asked.Node.Parent!.Active = true;
                });
                yield return Step.Punch(asked.Node.Parent!, .3f, .5f);
            }
            yield break;
        }
        bool isUp = finish.FinishThropies > finish.PreviousThropies;
        float border = isUp ? EndOf(league) : league.PointsRange.Min;
        yield return Step.Call(() => Sound.PlaySoundEffect(SoundName.LEVEL_UP_COUNTER, loopable: true));
        yield return Run(finish.PreviousThropies, border);
        yield return Step.Call(() =>
        {
            Sound.StopSoundEffect(SoundName.LEVEL_UP_COUNTER);
            ShowLeague(finish.FinishLeague);
            ShowTrophies(border);
            if (isUp)
                Sound.PlaySoundEffect(SoundName.LEVEL_UP);
        });
        yield return Step.Punch(leagueIcon, .4f, .6f);
        yield return Run(border, finish.FinishThropies);
    }

    Step Run(float from, float to) => Step.Value(from, to, ProgressAnimationTime, ShowTrophies, Curve.EaseInOut);

    /// <summary>Also when the player has gone on before the end of it.</summary>
    protected override void WhenFreed() => Sound.StopSoundEffect(SoundName.LEVEL_UP_COUNTER);
}

/// <inheritdoc cref="DuelSummaryWindowState"/>
public sealed class DuelSummaryWindow : TkMainView<DuelModel>
{
    public required MatchResultScene scene;
    public required DuelWinLooseRankAnimation rank;

    /// <summary>Who has won nothing has still brought something.</summary>
    public required Label comfort;
    public required RewardListView rewards;

    /// <summary>What a won pack is called and where it waits: it takes its time to open, so nobody opens it here.</summary>
    public required Label pack;
    public required PhraselText surrender;
    public required TkButton buttonShare;
    public required TkButton againButton;

    public OrderedDelegate<RodModel> RodClicked { get; } = new();

    /// <inheritdoc cref="MatchResultScene.IsTold"/>
    public bool IsTold => scene.IsTold;

    protected override void OnModelChanged(DuelModel? oldModel, DuelModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var finish = newModel.DuelFinish;
        var (player, opponent) = (scene.player, scene.opponent);
        (player.RodClicked, opponent.RodClicked) = (RodClicked.Invoke, RodClicked.Invoke);
        player.Show(newModel.Player, finish.GainTrophies, finish.EarnedAnchors);
        opponent.Show(newModel.Opponent, finish.OpponentGainTrophies, finish.OpponentEarnedAnchors);
        scene.Show(newModel, finish.Result);
        rank.Setup(finish);
        comfort.Node.Active = finish is { CanParticipateInChest: true, EarnedClanAnchors: > 0 };
        comfort.Text = Phrasel.GetPhrasel("duel.hooks.forChest", finish.EarnedClanAnchors);
        pack.Text = finish.Booster is { } won
            ? Phrasel.GetPhrasel("duel.pack", Phrasel.GetPhrasel(won.TranslationId))
            : "";
        surrender.Node.Active = finish.OpponentCanceled;
        buttonShare.Node.Active = newModel.Share is { ShareAvailable: true, WasShared: false };
        (player.HooksClicked, opponent.HooksClicked) = (ExplainHooks, ExplainHooks);
    }

    public void HideShareButton() => buttonShare.Node.Active = false;

    /// <summary>
    /// What they are for, and what a duel brings in this league, line by line; where leagues make no difference in a few
    /// words.
    /// </summary>
    void ExplainHooks(TkButton button)
    {
        var lines =
            Model.AB_LeagueDependentHooks.Value
            && Model.DuelFinish.PreviousLeague is { HookCalculations: { Count: > 0 } rows }
                ? rows.Select(row =>
                    $"{Phrasel.GetPhrasel(row.DescriptionPhrasel).Replace("{fishAdv}", $"{row.FishWithAdvantage}")}: ×{row.HooksAmount}"
                )
                : [Phrasel.GetPhrasel("duel.hooks.about")];
        lines = lines.Prepend(Phrasel.GetPhrasel("duel.hooks.use"));
        if (Model.DuelFinish is { CanParticipateInChest: true, EarnedClanAnchors: > 0 and var inChest })
            lines = lines.Append(Phrasel.GetPhrasel("duel.hooks.clan", inChest));
        ControlAccess?.Overlay?.ShowTooltip(
            TooltipModel.CreateWithTitleAndText(button, string.Join("\n", lines), false, "duel.hooks", true),
            nonBlocking: true
        );
    }

    public void Reveal() => scene.Reveal(rank.Animate(Model.DuelFinish));

    [Window(typeof(DuelSummaryWindowState), ShowFishery = true)]
    public static readonly Template<DuelSummaryWindow> Window = new(
        "duels/summary",
        ui =>
        {
            ui.Place(Fill);
            var scene = MatchResultScene.Build(ui);
            var stage = scene.stage;
            return new()
            {
                scene = scene,
                rank = Rank(stage, Spot(0, 0, 640, 130).Along(60).Up(50)),
                comfort = stage.Text(Spot(0, 0, 640, 44).Along(200).Up(186), Skin.Text.Value.Sized(30).ToLeft.Edged()),
                rewards = stage.Put(RewardElements.List, Spot(.5f, 0, 640, 200).Along(60).Up(62)),
                pack = stage.Text(Spot(.5f, 0, 720, 44).Along(60).Up(16), Skin.Text.Value.Sized(32).Edged()),
                surrender = stage.Phrase(Top(40).Wide(700).Up(-142), Skin.Text.Label.Edged(), "duel.surrendered"),
                // Where a catch is claimed and the line is cast lies what ends the duel, not what begins the next.
                closeButton = stage
                    .Button(Spot(1, 0, 400, 104).Along(-60).Up(136), Skin.Gold, "duel.continue")
                    .AsMain(),
                againButton = stage.Button(Spot(1, 0, 400, 84).Along(-60).Up(32), Skin.Red, "duel.again", "duel"),
                buttonShare = stage.RoundButton(Spot(1, 1, 84, 84).Along(-36).Up(-36), "share"),
            };
        }
    )
    {
        Open = Examples.Window<DuelSummaryWindowState, DuelModel>(DuelExamples.Result),
        PicturedAfter = 4,
    };

    static DuelWinLooseRankAnimation Rank(INode stage, At at)
    {
        var row = stage.Node.Child(at, "Rank");
        var bar = row.Bar(Bottom(40).Inset(136, 0, 0, 0).Up(20), Skin.Gold);
        var asked = row.Child(Spot(1, 1, 230, 40).Inset(0, 14, 0, 0), "Asked for");
        asked.Icon(Left(34).High(34), "lock");
        return row.Add(
            new DuelWinLooseRankAnimation
            {
                leagueIcon = row.Image(Left(120).High(120)),
                leagueName = row.Phrase(Top(48).Inset(140, 8, 0, 0), Skin.Text.Value.Edged().ToLeft),
                asked = asked.Phrase(Fill.Inset(40, 0, 0, 0), Skin.Text.Small.Sized(28).ToLeft.Edged()),
                progressBar = bar,
                trophies = bar.Text(Fill, Skin.Text.Small.Sized(26).Edged()),
            }
        );
    }
}
