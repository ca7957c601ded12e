using Tarnhook.Content;
using Tarnhook.Features.Duels;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Features.Vanity;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Boats;

/// <summary>What makes the boat of a water strong. Each thing has a reward of its own, and leads to where it grows.</summary>
public sealed class BoatInfoController : BaseController<BoatInfoView, BoatHubModel, BoatContext>
{
    const string BOAT_INFO_TUTORIAL = "boat_info_tutorial";

    protected override void SetupControllers()
    {
        base.SetupControllers();
        View.factorsContainer.Setup(
            new TkUniformListAdapter<FisheryPowerFactorScoreModel>(
                SingleFactorView.Row,
                Model.FisheryPowerModel.Factors.GetAllFactors()
            ).WithAction(element =>
            {
                var row = (SingleFactorView)element;
                (row.FactorClicked, row.RewardClicked) = (Go, ClaimOrExplain);
            })
        );
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.tutorialButton.OnClick, () => Context.Game.Explain(BOAT_INFO_TUTORIAL));
    }

    void Go(FisheryPowerFactorScoreModel factor)
    {
        if (LiveContent.GetFisheryPowerFactorSettings(factor.FactorId)?.Shortcut is { } way)
            Context.Game.ShortcutManager.Open(
                new ShortcutContentModel(way).SetParameter(ShortcutParameterType.FISHERY_ID, Model.FisheryId)
            );
    }

    async Task ClaimOrExplain(SingleFactorView row)
    {
        var factor = row.Model;
        if (factor.GetAmountNotification() == 0)
        {
            if (
                !factor.IsFactorCompleted
                && row.Reward?.PackElement is VanityItemPackElementContentModel { Item: var sticker }
                && WayTo(factor.FactorId) is { } way
            )
                Context.ChangeState<VanityPopupWindowState, VanityPopupModel>(
                    new(sticker, Phrasel.GetPhrasel(way, $"{factor.Threshold:N0}"))
                );
            else
                Context.Game.RewardManager.OnRewardClick(new(row.reward.Node, row.Reward!), View.ControlAccess);
            return;
        }
        var power = Context.Game.FisheryPowerManager;
        var reward = await power.GetClaimableReward(Model.FisheryId, factor.FactorRewardId);
        factor.SetClaimed(true);
        Context.Game.ClaimableRewardManager.ClaimReward(Context.Game.RewardManager.Create(reward));
    }

    /// <summary>The text that says how its points are earned.</summary>
    static string? WayTo(string factor) =>
        factor switch
        {
            nameof(FisheryPowerFactorScore.Factor.LURES) => "boats.wayTo.lures",
            nameof(FisheryPowerFactorScore.Factor.STARS) => "boats.wayTo.stars",
            nameof(FisheryPowerFactorScore.Factor.RODS) => "boats.wayTo.rods",
            nameof(FisheryPowerFactorScore.Factor.LICENCE) => "boats.wayTo.licence",
            nameof(FisheryPowerFactorScore.Factor.SKILLS) => "boats.wayTo.skills",
            _ => null,
        };
}

/// <inheritdoc cref="BoatInfoController"/>
public sealed class BoatInfoView : BaseView<BoatHubModel>
{
    public required ViewContainer factorsContainer;
    public required TkButton tutorialButton;

    public static readonly Template<BoatInfoView> Page = new(
        "boats/info",
        ui =>
        {
            ui.Place(Centre(690, 836));
            var sheet = ui.Panel(Fill, Skin.Sheet);
            sheet.Says(
                Top(54).Inset(34, 18, 90, 0),
                Skin.Text.Heading.Sized(40).ToLeft.In(Skin.OnPaper),
                "boats.strong"
            );
            return new()
            {
                factorsContainer = sheet.List(Fill.Inset(12, 80, 12, 10), Flow.Down().Spread()),
                tutorialButton = sheet.RoundButton(Spot(1, 1, 50, 50).Inset(0, 20, 26, 0), "info"),
            };
        }
    );
}

/// <summary>One thing that makes strong: how far the player has come with it, and what he gets for it.</summary>
public sealed class SingleFactorView : BaseElement<FisheryPowerFactorScoreModel>
{
    const string REWARD_AVAILABLE_STATE = "available",
        REWARD_READY_TO_CLAIM_STATE = "readyToClaim",
        REWARD_CLAIMED_STATE = "claimed";

    public required TkButton factorButton;
    public required LoadableImage factorBackground;
    public required PhraselText factorName;
    public required Label factorValueText;
    public required Bar progressBar;
    public required IconElementCanvas reward;
    public required TkButton rewardButton;
    public required TkButton claimButton;

    [States(REWARD_AVAILABLE_STATE, REWARD_READY_TO_CLAIM_STATE, REWARD_CLAIMED_STATE)]
    public required TarnhookStateSwitch rewardStateSwitch;

    public Action<FisheryPowerFactorScoreModel>? FactorClicked { get; set; }
    public Func<SingleFactorView, Task>? RewardClicked { get; set; }
    public IPackElementModel? Reward { get; private set; }

    public static readonly Template<SingleFactorView> Row = new(
        "boats/factor",
        ui =>
        {
            ui.Place(Centre(660, 93));
            var row = ui.Button(Fill, Colour.White with { A = 0 });
            var claim = ui.Button(Right(230).High(64).Along(-10), Skin.Gold, "claim");
            var bar = ui.Bar(Right(176).High(22).Along(-88), Skin.Blue, isOnPaper: true);
            var gift = ui.Button(Right(68).High(68).Along(-10), Colour.White with { A = 0 });
            var tick = ui.Icon(Right(38).High(38).Along(-2).Up(-18), "check");
            return new()
            {
                factorButton = row,
                factorBackground = ui.Image(Left(70).High(70).Along(18)),
                factorName = ui.Phrase(Fill.Inset(112, 14, 280, 46), Skin.Text.Value.Sized(34).ToLeft.In(Skin.OnPaper)),
                factorValueText = ui.Text(Fill.Inset(112, 52, 280, 12), Skin.Text.OnPaper.Sized(27).ToLeft),
                progressBar = bar,
                rewardButton = gift,
                reward = gift.IconElement(Fill),
                claimButton = claim,
                rewardStateSwitch = ui.Switch(REWARD_AVAILABLE_STATE, REWARD_READY_TO_CLAIM_STATE, REWARD_CLAIMED_STATE)
                    .Show(bar, REWARD_AVAILABLE_STATE)
                    .Show(gift, REWARD_AVAILABLE_STATE, REWARD_CLAIMED_STATE)
                    .Show(claim, REWARD_READY_TO_CLAIM_STATE)
                    .Show(tick, REWARD_CLAIMED_STATE),
            };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(factorButton.OnClick, () => FactorClicked?.Invoke(Model));
    }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        rewardButton.OnClickDo(ClaimOrExplain);
        claimButton.OnClickDo(ClaimOrExplain);
    }

    Task ClaimOrExplain() => RewardClicked?.Invoke(this) ?? Task.CompletedTask;

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, Show);
    }

    protected override void OnModelChanged(
        FisheryPowerFactorScoreModel? oldModel,
        FisheryPowerFactorScoreModel newModel
    )
    {
        base.OnModelChanged(oldModel, newModel);
        var settings = LiveContent.GetFisheryPowerFactorSettings(newModel.FactorId);
        factorBackground.Setup(settings?.Background.ToDefaultEntry());
        factorName.Setup(settings?.NamePhraselId ?? "");
        Reward = LiveContent.GetReward(newModel.RewardPackId) is { } pack
            ? ModelHandlers.PackModelHandlerInstance.Convert(pack).FirstOrDefault()
            : null;
        reward.Setup(Reward?.IconModel);
    }

    void Show()
    {
        progressBar.Value = Model.IsFactorCompleted ? 1 : Model.Score / (float)Model.Threshold;
        var inStars = LiveContent.GetFisheryPowerFactorSettings(Model.FactorId) is { IsStarValue: true };
        factorValueText.Text = Model.IsFactorCompleted
            ? Phrasel.GetPhrasel(inStars ? "boats.stars" : "boats.points", $"{Model.Score:N0}")
            : Phrasel.GetPhrasel(
                inStars ? "boats.ofStars"
                    : Reward?.PackElement is { Type: PackElementType.VANITY_BOAT_STICKER_PE } ? "boats.toSticker"
                    : "boats.of",
                $"{Model.Score:N0}",
                $"{Model.Threshold:N0}"
            );
        rewardStateSwitch.ChangeState(
            !Model.IsFactorCompleted ? REWARD_AVAILABLE_STATE
            : Model.IsRewardClaimed ? REWARD_CLAIMED_STATE
            : REWARD_READY_TO_CLAIM_STATE
        );
    }
}
