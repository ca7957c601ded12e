using System.Numerics;
using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Fishing.Fisheries;

/// <summary>A new water and what comes with it.</summary>
public sealed class FisheryUnlockedPopupModel(UnlockedFisheryMessage message, ClaimableRewardModel? reward) : IModel
{
    public string FisheryId { get; } = message.fisheryId ?? "";
    public ClaimableRewardModel? Reward => reward;
}

/// <summary>Shows a water that has opened. The player can go there at once.</summary>
public sealed class FisheryUnlockedPopupState
    : BaseWindowState<
        FisheryUnlockedPopupState,
        FisheryUnlockedPopupController,
        FisheryUnlockedPopupView,
        FisheryUnlockedPopupModel,
        FisheryUnlockedPopupViewModel,
        FisheryUnlockedContext
    >,
        IHandsOut
{
    public override void OnNativeBackButtonClicked() => Controller.OnCloseButtonClicked();
}

/// <summary>The services of the popup.</summary>
public sealed class FisheryUnlockedContext : TarnhookContext;

/// <summary>What the popup shows.</summary>
public sealed class FisheryUnlockedPopupViewModel : IModel
{
    public string? FisheryName { get; set; }

    /// <summary>The player has said already that he wants to go there.</summary>
    public bool IsChosen { get; init; }

    /// <summary>What to expect there.</summary>
    public string About { get; set; } = "";
    public ILoadEntry? FisheryThumbnail { get; set; }

    /// <summary>The rarest one that lives there.</summary>
    public ILoadEntry? Fish { get; set; }

    /// <summary>The first pack of the reward, if there is any.</summary>
    public ILoadEntry? BoosterIcon { get; set; }
    public string? BoosterName { get; set; }

    /// <summary>What comes besides packs.</summary>
    public List<IPackElementModel> Rewards { get; set; } = [];
}

/// <inheritdoc cref="FisheryUnlockedPopupState"/>
public sealed class FisheryUnlockedPopupController
    : BaseMainController<
        FisheryUnlockedPopupView,
        FisheryUnlockedPopupModel,
        FisheryUnlockedPopupViewModel,
        FisheryUnlockedContext
    >
{
    RewardHandOver? handOver;

    public void OnCloseButtonClicked()
    {
        View.EnableButtons(false);
        handOver?.Begin(static () => Task.CompletedTask, View.FadeOut);
    }

    /// <summary>A journey that fails leaves the popup as it was.</summary>
    public void OnChooseFishery()
    {
        View.EnableButtons(false);
        Context.Game.FisheryManager.ChangeFisheryAndDownloadAssets(
            Model.FisheryId,
            OnCloseButtonClicked,
            () => View.EnableButtons(true)
        );
    }

    protected override FisheryUnlockedPopupViewModel CreateViewModel()
    {
        var fishery = LiveContent.GetFishery(Model.FisheryId, canBeNull: true);
        var pack = Model.Reward?.Boosters.FirstOrDefault()?.BoosterInfo;
        return new()
        {
            FisheryName = fishery?.Name,
            IsChosen = Context.Game.LevelManager.ChosenWater == Model.FisheryId,
            About = fishery is null ? "" : Localization.Phrasel.GetPhrasel(fishery.DescriptionId),
            FisheryThumbnail = fishery?.SmallIcon?.ToDefaultEntry(),
            Fish = fishery?.Fish.MaxBy(fish => fish.Rarity)?.AssetModel?.ToDefaultEntry(),
            BoosterIcon = pack?.LargeIcon?.ToDefaultEntry(),
            Rewards =
            [
                .. (Model.Reward?.MainPart.AllItems ?? []).Select(
                    Context.Game.ModelHandlers.PackElementModelHandler.Convert
                ),
            ],
            BoosterName = pack?.TranslationId is { Length: > 0 } key ? Localization.Phrasel.GetPhrasel(key) : null,
        };
    }

    protected override void SetupControllers()
    {
        base.SetupControllers();
        handOver = new(Context.Game.RewardManager, Model.Reward, Context.GoBackToPreviousState);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.CloseAndClaim, OnCloseButtonClicked);
        Dispatcher.RegisterEvent(View.GoToFishery, OnChooseFishery);
    }

    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        Context.Game.SoundManager.PlaySoundEffect(SoundName.PRICE_FANFARE, false);
    }

    protected override void OnReleaseState()
    {
        handOver?.End();
        base.OnReleaseState();
    }
}

/// <inheritdoc cref="FisheryUnlockedPopupState"/>
public sealed class FisheryUnlockedPopupView : BaseMainView<FisheryUnlockedPopupViewModel>
{
    public required TkButton closeAndClaimButton;
    public required TkButton goToFisheryButton;
    public required Label fisheryNameText;
    public required Label aboutText;
    public required Label boosterTitle;
    public required LoadableImage fisheryThumbnail;
    public required LoadableImage fish;
    public required LoadableImage boosterIcon;
    public required Node Everything { get; init; }

    /// <summary>Away without a pack.</summary>
    public required Node Booster { get; init; }
    public required RewardRow Rewards { get; init; }

    /// <summary>Says that they are one.</summary>
    public required Node Gift { get; init; }

    public OrderedDelegate GoToFishery { get; } = new();
    public OrderedDelegate CloseAndClaim { get; } = new();

    public void EnableButtons(bool enabled) =>
        closeAndClaimButton.Interactable = goToFisheryButton.Interactable = enabled;

    /// <summary>Makes room for the packs.</summary>
    public void FadeOut() => Sequence.Run(Everything, Step.Fade(Everything, 0, .2f));

    protected override void OnModelChanged(
        FisheryUnlockedPopupViewModel? oldModel,
        FisheryUnlockedPopupViewModel newModel
    )
    {
        base.OnModelChanged(oldModel, newModel);
        fisheryNameText.Text = newModel.FisheryName ?? "";
        closeAndClaimButton.Node.Active = !newModel.IsChosen;
        goToFisheryButton.Node.Onward = newModel.IsChosen ? 0 : -closeAndClaimButton.Node.Onward;
        aboutText.Text = newModel.About;
        fisheryThumbnail.Setup(newModel.FisheryThumbnail);
        fish.Setup(newModel.Fish);
        Leap();
        Booster.Active = newModel.BoosterIcon is not null;
        Rewards.Setup(newModel.Rewards);
        Gift.Active = newModel.Rewards.Count > 0;
        boosterTitle.Text = newModel.BoosterName ?? "";
        boosterIcon.Setup(newModel.BoosterIcon);
    }

    /// <summary>Once, as soon as the picture hangs there.</summary>
    void Leap()
    {
        var home = fish.Node.AnchoredPosition;
        Sequence.Run(
            fish,
            Step.Anchored(fish, home + new Vector2(fish.Node.IsMirrored ? -220 : 220, -260), 0),
            Step.Fade(fish, 0, 0),
            Step.Wait(.35f),
            Step.Anchored(fish, home, .5f, Curve.OutBack),
            Step.Join(Step.Fade(fish, 1, .2f))
        );
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(closeAndClaimButton.OnClick, CloseAndClaim.Invoke);
        Listen(goToFisheryButton.OnClick, GoToFishery.Invoke);
    }
}
