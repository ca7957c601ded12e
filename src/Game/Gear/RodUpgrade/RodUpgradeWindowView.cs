using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Gear;

/// <summary>The rod, the places for others, and those to choose from.</summary>
public sealed class RodUpgradeWindowView : TkMainView<RodUpgradeWindowViewModel>
{
    const float CountAfter = .6f,
        CountSeconds = .5f;

    public required TkButton confirmButton;
    public required TkButton autoSelectButton;
    public required TkButton debugFreeUpgradeButton;
    public required LoadableImage rodPicture;
    public required Label rodName;
    public required RodAtLength.Mark[] rodMarks;
    public required TkButton infoButton;
    public required Label nextLevelText;
    public required Label grownName;

    /// <summary>What the next level adds to whatever a rod has by its level.</summary>
    public required Label gains;

    /// <summary>The same, counting up beside the new strength.</summary>
    public required IReadOnlyList<(LoadableImage Icon, Label Value)> counters;

    /// <summary>Behind the next level, as soon as it can be had.</summary>
    public required Picture rays;
    public required RodScrollView rodScrollView;
    public required ViewContainer rodsSelectedContainer;

    [States("on", "off")]
    public required TarnhookStateSwitch isRodListEmptyStateSwitch;

    /// <summary>What the rod has gained is shown last.</summary>
    public required RodPropertyElement unlockedRodPropertyElement;
    public required Particles sparks;
    public required Sequence revealPropertyAnimation;

    public OrderedDelegate OnConfirmButtonClicked { get; } = new();
    public OrderedDelegate OnAutoSelectButtonClicked { get; } = new();
    public OrderedDelegate OnDebugFreeUpgradeButtonClicked { get; } = new();

    public OrderedDelegate InfoButtonClicked { get; } = new();

    IReadOnlyList<(string Name, AssetBundleEntryModel Icon, float Before, float After)> growing = [];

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

    public void PlayAnimation(RodModel rod, Action onEnd)
    {
        if (rod.Properties.LastOrDefault() is { } gained)
            unlockedRodPropertyElement.Setup(gained);
        Sound.PlaySoundEffect(SoundName.FUSION);
        sparks.Play();
        foreach (var (i, (icon, value)) in counters.Index())
        {
            icon.Node.Active = value.Node.Active = i < growing.Count;
            if (i >= growing.Count)
                continue;
            var (name, picture, before, after) = growing[i];
            icon.Setup(picture.ToDefaultEntry());
            Show(before);
            Sequence.Run(
                value,
                Step.Wait(CountAfter + i * CountSeconds),
                Step.Value(before, after, CountSeconds, Show, Curve.EaseInOut),
                Step.Punch(value, .2f, .25f)
            );

            void Show(float share) => value.Text = $"{Phrasel.GetPhrasel(name)} {Phrasel.Values.Share(share)}";
        }
        revealPropertyAnimation.Play(onEnd);
    }

    /// <summary>Only what gets better.</summary>
    static IEnumerable<(string Name, AssetBundleEntryModel Icon, float Before, float After)> GrowthOf(RodModel rod)
    {
        if (rod is not { CurrentLevel: { } now, NextLevel: { } next })
            yield break;
        var settings = LiveContent.Settings;
        if (next.CriticalStrikeChance > now.CriticalStrikeChance)
            yield return (
                "criticalStrikeChanceDescription",
                settings.RodCriticalStrikeChanceIcon,
                now.CriticalStrikeChance,
                next.CriticalStrikeChance
            );
        if (next.ComboBonus > now.ComboBonus)
            yield return ("comboBonusDescription", settings.RodComboBonusIcon, now.ComboBonus, next.ComboBonus);
    }

    protected override void OnModelChanged(RodUpgradeWindowViewModel? oldModel, RodUpgradeWindowViewModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var rod = newModel.RodToUpgradeModel;
        rodPicture.Setup(rod.CurrentLevel?.AssetModel.ToDefaultEntry());
        rodName.Text = Phrasel.GetPhrasel(rod.TranslationId);
        RodAtLength.Show(rodMarks, rod);
        grownName.Text = rodName.Text;
        growing = [.. GrowthOf(rod)];
        gains.Text = string.Join(
            '\n',
            growing.Select(each => $"{Phrasel.GetPhrasel(each.Name)} +{Phrasel.Values.Share(each.After - each.Before)}")
        );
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
