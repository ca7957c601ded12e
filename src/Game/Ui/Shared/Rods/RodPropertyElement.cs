using System.Globalization;
using Tarnhook.Localization;
using Tarnhook.Player;

namespace Tarnhook.Ui.Shared;

/// <summary>Something that a rod is good at, or the place where the next such thing will stand.</summary>
public class RodPropertyElement : BaseElement<RodPropertyModel>
{
    [States("active", "next_upgrade", "upgrade", "locked")]
    public required StateSwitchPro propertyActiveStateSwitch;
    public required Label description;
    public required Label valueText;
    public required Label lockedDescription;
    public required Label starLevelText;
    public required LoadableImage icon;

    /// <summary>How near the value is to the best that can be drawn.</summary>
    public ProgressBar? progressBar;
    public TkButton? tooltipButton;
    public TkButton? upgradeButton;

    /// <summary>The next place looks different, but offers no upgrade of its own.</summary>
    public bool showNextUpgrade;

    public OrderedDelegate UpgradeClicked { get; } = new();

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, Refresh);
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(upgradeButton.Live?.OnClick, UpgradeClicked.Invoke);
        Listen(tooltipButton.Live?.OnClick, ShowTooltip);
    }

    protected virtual void Refresh()
    {
        propertyActiveStateSwitch.ChangeState(
            Model.IsValid ? "active"
            : !Model.IsNextLevel ? "locked"
            : showNextUpgrade ? "next_upgrade"
            : "upgrade"
        );
        starLevelText.Text = Model.Level.ToString(CultureInfo.CurrentCulture);
        if (Model.IsValid)
        {
            description.Text = Model.Translation;
            valueText.Text = Model.ValueText;
            icon.Setup(Model.WhiteIcon?.ToDefaultEntry());
            progressBar.Live?.Setup(Model.Content is { Range.Max: > 0 and var best } ? Model.RawValue / best : 1);
        }
        else
            lockedDescription.Text = Phrasel
                .GetPhrasel(Model.IsNextLevel && showNextUpgrade ? "gearProgressNotification" : "need_rods_amount_a")
                .Replace("{LEVEL}", starLevelText.Text);
    }

    void ShowTooltip()
    {
        if (Model.Content is { } content)
            ControlAccess?.Overlay?.ShowTooltip(
                TooltipModel.CreateWithText(tooltipButton!, content.Description, false, TooltipPosition.Left),
                true
            );
    }
}

/// <summary>What a rod is good at, with the places that its next levels fill.</summary>
public sealed class RodPropertiesAdapter : TkUniformListAdapter<RodPropertyModel>
{
    /// <param name="onUpgradeClicked">The player wants the next level.</param>
    public RodPropertiesAdapter(
        Template<RodPropertyElement> element,
        IEnumerable<RodPropertyModel> properties,
        Action? onUpgradeClicked = null
    )
        : base(element, properties)
    {
        if (onUpgradeClicked is not null)
            WithAction(
                row => ((RodPropertyElement)row).UpgradeClicked.Add(onUpgradeClicked),
                row => ((RodPropertyElement)row).UpgradeClicked.Remove(onUpgradeClicked)
            );
    }

    /// <param name="canUpgrade">False while nothing can be done for the next level: it looks like those after it.</param>
    public static List<RodPropertyModel> GetProperties(RodModel rod, bool canUpgrade = true)
    {
        var properties = rod.Properties.Take(rod.Level).ToList();
        foreach (var property in properties)
            property.ClearCashedTranslation();
        for (var level = rod.Level + 1; level <= (rod.CurrentLevel?.MaxValue ?? 0); level++)
            properties.Add(new(level, canUpgrade && level == rod.NextLevel?.Value));
        return properties;
    }
}
