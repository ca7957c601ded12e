using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Gear;

/// <summary>The rod, the places for others, and those to choose from.</summary>
public sealed class RodUpgradeWindowView : TkMainView<RodUpgradeWindowViewModel>
{
    const float CountAfter = .6f;

    public required TkButton confirmButton;
    public required TkButton autoSelectButton;
    public required TkButton debugFreeUpgradeButton;
    public required LoadableImage rodPicture;
    public required Label rodName;
    public required RodAtLength.Mark[] rodMarks;
    public required TkButton infoButton;
    public required Label nextLevelText;
    public required Label grownName;

    /// <summary>What the next level adds to whatever a rod has by its level, and that it brings a strength.</summary>
    public required Label gains;

    /// <summary>The same, counting up beside the new strength.</summary>
    public required RodGrowthCounters counters;

    /// <summary>The player fishes with it from now on.</summary>
    public required Node onLine;

    /// <summary>Behind the next level, as soon as it can be had.</summary>
    public required Picture rays;
    public required RodScrollView rodScrollView;
    public required ViewContainer rodsSelectedContainer;

    [States("on", "off")]
    public required TarnhookStateSwitch isRodListEmptyStateSwitch;

    /// <summary>What the rod has gained is shown last.</summary>
    public required RodPropertyElement unlockedRodPropertyElement;

    /// <summary>What that does: its name alone doesn't say so.</summary>
    public required Label gainedUse;
    public required Particles sparks;

    /// <summary>Comes where he has merged them, once the numbers have been counted.</summary>
    public required TkButton doneButton;
    public required Sequence revealPropertyAnimation;

    public OrderedDelegate OnConfirmButtonClicked { get; } = new();
    public OrderedDelegate OnAutoSelectButtonClicked { get; } = new();
    public OrderedDelegate OnDebugFreeUpgradeButtonClicked { get; } = new();

    public OrderedDelegate InfoButtonClicked { get; } = new();

    IReadOnlyList<RodGrowth> growing = [];

    public void ShowPlaces(
        List<NewRodThumbnailModel> places,
        Action<NewRodThumbnailModel> onClicked,
        Action<RodModel> explain
    )
    {
        // More than three lie closer together.
        float high = Math.Max(places.Count * RodAtLength.LowHeight, RodUpgradeLayout.PlacesHeight);
        var list = rodsSelectedContainer.Node;
        list.SetSize(list.Size.X, high);
        list.Scale = new(RodUpgradeLayout.PlacesHeight / high);
        rodsSelectedContainer.Setup(
            new TkUniformListAdapter<NewRodThumbnailModel>(
                places.Count switch
                {
                    < 2 => RodAtLength.Given,
                    2 => RodAtLength.GivenSmall,
                    _ => RodAtLength.GivenLow,
                },
                places
            ).WithAction(
                element =>
                {
                    var rod = (RodAtLength)element;
                    rod.Selected.Add(onClicked);
                    rod.Explain = explain;
                },
                element => ((RodAtLength)element).Selected.Remove(onClicked)
            )
        );
    }

    /// <param name="isNewOnLine">Until now the player has fished with another one.</param>
    public void PlayAnimation(RodModel rod, bool isNewOnLine)
    {
        if (rod.Properties.LastOrDefault() is { } gained)
        {
            unlockedRodPropertyElement.Setup(gained);
            gainedUse.Text = gained.Content?.Description ?? "";
        }
        onLine.Active = isNewOnLine;
        Sound.PlaySoundEffect(SoundName.FUSION);
        sparks.Play();
        counters.CountUp(growing, CountAfter);
        revealPropertyAnimation.Play();
    }

    protected override void OnModelChanged(RodUpgradeWindowViewModel? oldModel, RodUpgradeWindowViewModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var rod = newModel.RodToUpgradeModel;
        rodPicture.Setup(rod.Picture?.ToDefaultEntry());
        rodName.Text = Phrasel.GetPhrasel(rod.TranslationId);
        RodAtLength.Show(rodMarks, rod);
        grownName.Text = rodName.Text;
        growing = RodGrowth.Between(rod.CurrentLevel, rod.NextLevel);
        gains.Text = string.Join('\n', growing.Select(each => each.Gain).Append(Phrasel.GetPhrasel("rodUpgrade.more")));
        nextLevelText.Text = $"{rod.Level + 1}";
        autoSelectButton.Node.Active = LiveContent.NewRodsWindowSettings.UpgradeAutoSelectEnabled;
        debugFreeUpgradeButton.Node.Active = Config.DebugButtonsShown && rod.NextLevel is not null;
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(
            Model.IsConfirmButtonEnabled,
            isEnabled => confirmButton.Interactable = rays.Node.Active = isEnabled
        );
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
    }
}
