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
        SetupChild(player, View.player.avatar, Model.Player.Profile);
        SetupChild(opponent, View.opponent.avatar, Model.Opponent.Profile);
        ClaimableRewardModel[] won = [.. Won];
        View.MakeRoomForRewards(won.Length > 0);
        if (won.Length > 0)
            SetupChild(rewards, View.rewards, RewardListModel.CreateFromClaimableRewardModel(won));
    }

    IEnumerable<ClaimableRewardModel> Won =>
        (
            (ClaimableRewardModel?[])[Model.DuelFinish.Reward, Model.DuelFinish.DuelReward]
        ).OfType<ClaimableRewardModel>();

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.CloseButtonClicked, Leave);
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

    /// <summary>What was won is taken once, however often he presses.</summary>
    public void Leave()
    {
        if (rewardsClaimed || !View.IsTold)
            return;
        rewardsClaimed = true;
        Context.Game.DuelsManager.LeaveSummary();
        Context.Game.RewardManager.ShowAndClaim(Won, Context.GoBackToPreviousState);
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

    LeagueContentModel? league;

    public void Setup(DuelFinishModel finish)
    {
        ShowLeague(finish.PreviousLeague);
        ShowTrophies(finish.PreviousThropies);
    }

    void ShowLeague(LeagueContentModel? shown)
    {
        league = shown;
        leagueIcon.Setup(shown?.LargeIcon?.ToDefaultEntry());
        leagueName.Setup(shown?.TranslationId ?? "");
    }

    void ShowTrophies(float amount)
    {
        if (league is not { PointsRange: var range })
            return;
        progressBar.Value = Math.Clamp((amount - range.Min) / (range.Max + 1 - range.Min), 0, 1);
        trophies.Text = league.IsHighestLeague ? $"{(int)amount}" : $"{(int)amount} / {(int)range.Max + 1}";
    }

    /// <summary>The bar runs; at the border of two leagues the badge changes, and it runs on.</summary>
    public IEnumerable<Step> Animate(DuelFinishModel finish)
    {
        if (finish.PreviousLeague == finish.FinishLeague || league is not { PointsRange: var range })
        {
            if (finish.PreviousThropies != finish.FinishThropies)
                yield return Run(finish.PreviousThropies, finish.FinishThropies);
            yield break;
        }
        bool isUp = finish.FinishThropies > finish.PreviousThropies;
        float border = isUp ? range.Max + 1 : range.Min;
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
}

/// <inheritdoc cref="DuelSummaryWindowState"/>
public sealed class DuelSummaryWindow : TkMainView<DuelModel>
{
    const float Width = 1180,
        Height = 850;

    public required DuelSummaryPlayerElement player;
    public required DuelSummaryPlayerElement opponent;
    public required IReadOnlyList<DuelSummaryFishElement> fish;
    public required DuelWinLooseRankAnimation rank;
    public required RewardListView rewards;
    public required PhraselText result;
    public required PhraselText surrender;
    public required TkButton buttonShare;
    public required Node panel;
    public required Particles confetti;

    public OrderedDelegate<RodModel> RodClicked { get; } = new();

    /// <summary>The player has seen how it ended.</summary>
    public bool IsTold { get; private set; }

    protected override void OnModelChanged(DuelModel? oldModel, DuelModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        IsTold = false;
        var finish = newModel.DuelFinish;
        (player.RodClicked, opponent.RodClicked) = (RodClicked.Invoke, RodClicked.Invoke);
        player.Show(newModel.Player, finish.GainTrophies, finish.EarnedAnchors);
        opponent.Show(newModel.Opponent, finish.OpponentGainTrophies, finish.OpponentEarnedAnchors);
        foreach (var (index, element) in fish.Index())
        {
            element.Node.Active = index < newModel.Fish!.Count;
            if (element.Node.Active)
                element.Show(newModel, index);
        }
        rank.Setup(finish);
        result.Setup(
            finish.Result switch
            {
                DuelWinningStatus.PLAYER_WINNING => "duel.won",
                DuelWinningStatus.OPPONENT_WINNING => "duel.defeat",
                _ => "duel.draw",
            }
        );
        surrender.Node.Active = finish.OpponentCanceled;
        buttonShare.Node.Active = newModel.Share is { ShareAvailable: true, WasShared: false };
        (player.HooksClicked, opponent.HooksClicked) = (ExplainHooks, ExplainHooks);
    }

    public void HideShareButton() => buttonShare.Node.Active = false;

    /// <summary>What a duel brings in this league, line by line.</summary>
    void ExplainHooks(TkButton button)
    {
        if (Model.DuelFinish.PreviousLeague is not { } league)
            return;
        var lines = league.HookCalculations.Select(row =>
            $"{Phrasel.GetPhrasel(row.DescriptionPhrasel).Replace("{fishAdv}", $"{row.FishWithAdvantage}")}: ×{row.HooksAmount}"
        );
        if (Model.DuelFinish is { CanParticipateInChest: true, EarnedClanAnchors: > 0 and var inChest })
            lines = lines.Append(Phrasel.GetPhrasel("duel.hooks.clan", inChest));
        ControlAccess?.Overlay?.ShowTooltip(
            TooltipModel.CreateWithTitleAndText(button, string.Join("\n", lines), false, "duel.hooks", true),
            nonBlocking: true
        );
    }

    /// <summary>Who has won nothing sees no gap.</summary>
    public void MakeRoomForRewards(bool hasRewards)
    {
        rewards.Node.Active = hasRewards;
        panel.SetSize(Width, hasRewards ? Height : Height - 200);
    }

    /// <summary>Fish by fish, then the result.</summary>
    public void Reveal()
    {
        var finish = Model.DuelFinish;
        var hasWon = finish.Result == DuelWinningStatus.PLAYER_WINNING;
        var ribbon = result.Node.Parent!;
        // Gold is for who has won.
        ribbon.Get<RibbonFace>()!.Tone = hasWon ? Skin.Gold : Skin.Grey;
        List<Step> steps = [Step.Scale(ribbon, .001f, 0)];
        foreach (var row in fish.Where(each => each.Node.Active))
            steps.AddRange(
                Step.Scale(row, .001f, 0),
                Step.Call(() => Sound.PlaySoundEffect(SoundName.FISH_OUT_STAMP)),
                Step.Scale(row, 1, .28f, Curve.OutBack),
                Step.Wait(.15f)
            );
        steps.Add(
            Step.Call(() =>
            {
                IsTold = true;
                Sound.PlaySoundEffect(hasWon ? SoundName.PVP_WIN_DONG : SoundName.PVP_LOOSE);
                if (!hasWon)
                    return;
                Sound.PlaySoundEffect(SoundName.PVP_WIN_SPLASH);
                confetti.Play();
            })
        );
        steps.Add(Step.Scale(ribbon, 1, .4f, Curve.OutBack));
        steps.AddRange(rank.Animate(finish));
        Sequence.Run(panel, [.. steps]);
    }

    [Window(typeof(DuelSummaryWindowState), ShowFishery = true)]
    public static readonly Template<DuelSummaryWindow> Window = new(
        "duels/summary",
        ui =>
        {
            const int Fish = 2;
            ui.Place(Fill);
            ui.Box(Fill, Skin.Shade);
            var stage = ui.Stage();
            var panel = stage.Panel(Centre(Width, Height).Up(-16), Skin.Panel with { Radius = 38 });
            var ribbon = panel.Ribbon(Top(84).Wide(620).Up(46));
            var rows = new DuelSummaryFishElement[Fish];
            for (int i = 0; i < Fish; i++)
                rows[i] = DuelSummaryFishElement.Build(panel, Spot(.5f, 1, 560, 112).Up(-86 - i * 122));
            return new()
            {
                panel = panel,
                player = DuelSummaryPlayerElement.Build(panel, isPlayer: true),
                opponent = DuelSummaryPlayerElement.Build(panel, isPlayer: false),
                fish = rows,
                rank = Rank(panel, Spot(.5f, 1, 1060, 120).Up(-360)),
                rewards = panel.Put(RewardElements.List, Spot(.5f, 0, 800, 200).Up(136)),
                result = ribbon.Node.Add(new PhraselText()),
                surrender = panel.Phrase(Top(36).Inset(300, 44, 300, 0), Skin.Text.Label, "duel.surrendered"),
                confetti = panel.Child(Top(10).Wide(10)).Add(Confetti.Burst()),
                closeButton = panel.Button(Bottom(92).Wide(400).Up(24), Skin.Gold, "duel.continue").AsMain(),
                buttonShare = panel.Button(Spot(1, 0, 290, 76).Inset(0, 0, 30, 32), Skin.Blue, "duel.share.button"),
            };
        }
    )
    {
        Open = Examples.Window<DuelSummaryWindowState, DuelModel>(DuelExamples.Result),
    };

    static DuelWinLooseRankAnimation Rank(INode panel, At at)
    {
        var row = panel.Node.Child(at, "Rank");
        var bar = row.Bar(Bottom(38).Inset(136, 0, 20, 0).Up(16), Skin.Gold);
        return row.Add(
            new DuelWinLooseRankAnimation
            {
                leagueIcon = row.Image(Left(116).High(116)),
                leagueName = row.Phrase(Top(48).Inset(140, 6, 20, 0), Skin.Text.Value.ToLeft),
                progressBar = bar,
                trophies = bar.Text(Fill, Skin.Text.Small.Sized(26).Edged()),
            }
        );
    }
}
