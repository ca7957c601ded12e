using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Gear;

/// <summary>The rod, the places for others, and those to choose from.</summary>
public sealed class RodUpgradeWindowView : TkMainView<RodUpgradeWindowViewModel>
{
    public required TkButton confirmButton;
    public required TkButton autoSelectButton;
    public required TkButton debugFreeUpgradeButton;
    public required LoadableImage rodPicture;
    public required Label rodName;
    public required TkButton infoButton;
    public required Label levelText;
    public required Label nextLevelText;
    public required RodScrollView rodScrollView;
    public required ViewContainer rodsSelectedContainer;
    public required Template<RodThumbnailElement> rodThumbnailElement;

    /// <summary>What the rod chosen last is good at, with its title.</summary>
    public required Node given;
    public required TkButton givenInfoButton;
    public required List<SingleRodPropertyElement> givenProperties;

    [States("on", "off")]
    public required TarnhookStateSwitch isRodListEmptyStateSwitch;

    /// <summary>What the rod has gained is shown last.</summary>
    public required RodPropertyElement unlockedRodPropertyElement;
    public required Particles sparks;
    public required Sequence revealPropertyAnimation;

    public OrderedDelegate OnConfirmButtonClicked { get; } = new();
    public OrderedDelegate OnAutoSelectButtonClicked { get; } = new();
    public OrderedDelegate OnDebugFreeUpgradeButtonClicked { get; } = new();

    /// <summary>Of the rod that becomes better, or of the one that was chosen last for it.</summary>
    public OrderedDelegate InfoButtonClicked { get; } = new();
    public OrderedDelegate GivenInfoButtonClicked { get; } = new();

    public void ShowPlaces(List<NewRodThumbnailModel> places, Action<NewRodThumbnailModel> onClicked) =>
        rodsSelectedContainer.Setup(
            new TkUniformListAdapter<NewRodThumbnailModel>(rodThumbnailElement, places).WithAction(
                element => ((RodThumbnailElement)element).Selected.Add(onClicked),
                element => ((RodThumbnailElement)element).Selected.Remove(onClicked)
            )
        );

    /// <param name="rod">It will be gone.</param>
    public void ShowGiven(RodModel? rod)
    {
        given.Active = givenInfoButton.Node.Active = rod is not null;
        foreach (var (number, element) in givenProperties.Index())
        {
            var property = rod?.Properties.ElementAtOrDefault(number);
            element.Node.Active = property is not null;
            if (property is not null)
                element.Setup(property);
        }
    }

    public void PlayAnimation(RodModel rod, Action onEnd)
    {
        if (rod.Properties.LastOrDefault() is { } gained)
            unlockedRodPropertyElement.Setup(gained);
        Sound.PlaySoundEffect(SoundName.FUSION);
        sparks.Play();
        revealPropertyAnimation.Play(onEnd);
    }

    protected override void OnModelChanged(RodUpgradeWindowViewModel? oldModel, RodUpgradeWindowViewModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var rod = newModel.RodToUpgradeModel;
        rodPicture.Setup(rod.CurrentLevel?.AssetModel.ToDefaultEntry());
        rodName.Text = Phrasel.GetPhrasel(rod.TranslationId);
        levelText.Text = $"{rod.Level}";
        nextLevelText.Text = $"{rod.Level + 1}";
        debugFreeUpgradeButton.Node.Active = Config.DebugControlsEnabled;
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.IsConfirmButtonEnabled, isEnabled => confirmButton.Interactable = isEnabled);
        ModelObserver.Observe(Model.IsAutoSelectButtonEnabled, isEnabled => autoSelectButton.Interactable = isEnabled);
        ModelObserver.Observe(Model.IsRodListEmpty, isEmpty => isRodListEmptyStateSwitch.Show(isEmpty));
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(confirmButton.OnClick, OnConfirmButtonClicked.Invoke);
        Listen(autoSelectButton.OnClick, OnAutoSelectButtonClicked.Invoke);
        Listen(debugFreeUpgradeButton.OnClick, OnDebugFreeUpgradeButtonClicked.Invoke);
        Listen(infoButton.OnClick, InfoButtonClicked.Invoke);
        Listen(givenInfoButton.OnClick, GivenInfoButtonClicked.Invoke);
    }
}
