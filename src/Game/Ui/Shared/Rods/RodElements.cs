using System.Globalization;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Gear;
using Tarnhook.Localization;
using Tarnhook.Player;

namespace Tarnhook.Ui.Shared;

/// <summary>A rod in a list: its picture, stars and rarity.</summary>
public class RodThumbnailElement : BaseElement<NewRodThumbnailModel>
{
    public required LoadableImage icon;
    public required Label starAmount;
    public required Box colorableBackground;
    public TkButton? thumbnailButton;
    public TkButton? removeButton;
    public TkButton? addButton;

    [States("on", "off")]
    public StateSwitchPro? isNewStateSwitch;

    [States("on", "off")]
    public StateSwitchPro? selectedStateSwitch;

    [States("None", "Favourite", "Assigned", "AssignedFavourite")]
    public StateSwitchPro? statusStateSwitch;

    [States("on", "off")]
    public StateSwitchPro? removeStateSwitch;

    [States("on", "off")]
    public StateSwitchPro? emptyStateSwitch;

    /// <summary>It is stronger for a while.</summary>
    public Node? supercharged;

    bool showNewEnabled = true;

    public OrderedDelegate<RodModel> Clicked { get; } = new();
    public OrderedDelegate<NewRodThumbnailModel> Selected { get; } = new();
    public OrderedDelegate<RodModel> Added { get; } = new();
    public OrderedDelegate<RodModel> Removed { get; } = new();

    public void DisableShowNew()
    {
        showNewEnabled = false;
        isNewStateSwitch.Live?.ChangeState(TarnhookStateSwitch.Off);
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(thumbnailButton.Live?.OnClick, OnClick);
        Listen(addButton.Live?.OnClick, OnAdd);
        Listen(removeButton.Live?.OnClick, OnRemove);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, Refresh);
    }

    protected virtual void Refresh()
    {
        starAmount.Text = Model.Level.ToString(CultureInfo.CurrentCulture);
        if (thumbnailButton.Live is { } button)
            button.Interactable = !Model.IsEmpty;
        selectedStateSwitch.Live?.ChangeState(TarnhookStateSwitch.Get(Model.IsSelected));
        emptyStateSwitch.Live?.ChangeState(TarnhookStateSwitch.Get(Model.IsEmpty));
        removeStateSwitch.Live?.ChangeState(
            TarnhookStateSwitch.Get(Model is { IsEmpty: false, UseAddButtons: true, IsAdded: true, IsSelected: true })
        );
        if (supercharged is { } mark)
            mark.Active = Model.RodModel is { IsSupercharged: true };
        if (Model.RodModel is not { } rod)
        {
            isNewStateSwitch.Live?.ChangeState(TarnhookStateSwitch.Off);
            statusStateSwitch.Live?.ChangeState(Player.RodModel.STATUS_STATE_NONE);
            return;
        }
        icon.Setup(rod.Icon?.ToDefaultEntry());
        colorableBackground.Tint = rod.GetRodRarityColor(rod.RodRarity);
        isNewStateSwitch.Live?.ChangeState(TarnhookStateSwitch.Get(showNewEnabled && rod.IsNew));
        statusStateSwitch.Live?.ChangeState(rod.GetStatus);
    }

    void OnClick()
    {
        if (Model.RodModel is { } rod)
            Clicked.Invoke(rod);
        Selected.Invoke(Model);
    }

    void OnAdd()
    {
        if (Model is { UseAddButtons: true, RodModel: { } rod })
            Added.Invoke(rod);
    }

    void OnRemove()
    {
        if (Model is { UseAddButtons: true, RodModel: { } rod })
            Removed.Invoke(rod);
    }
}

/// <summary>A rod with its name and its water.</summary>
public sealed class RodCardElement : BaseElement<RodModel>
{
    public required RodThumbnailElement newThumbnail;
    public required Label fisheryName;
    public required Label rodName;
    public bool isRodNameEnabled;

    NewRodThumbnailModel? thumbnailModel;

    /// <summary>Only the water, for a rod that is not known yet.</summary>
    public void SetupWithFishery(FisheryContentModel fishery)
    {
        EnableRodName(false);
        fisheryName.Text = Phrasel.GetPhrasel(fishery.TranslationId);
    }

    public void EnableRodName(bool isEnabled) => rodName.Node.Active = isRodNameEnabled = isEnabled;

    protected override void OnModelChanged(RodModel? oldModel, RodModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        thumbnailModel?.Dispose();
        thumbnailModel = new(newModel);
        newThumbnail.Setup(thumbnailModel);
        rodName.Node.Active = isRodNameEnabled;
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, Refresh);
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        thumbnailModel?.Dispose();
    }

    void Refresh()
    {
        rodName.Text = Phrasel.GetPhrasel(Model.TranslationId);
        fisheryName.Text = Model.Fishery is { } water ? Phrasel.GetPhrasel(water.TranslationId) : "";
    }
}
