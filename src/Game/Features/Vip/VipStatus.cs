using System.Globalization;
using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Vip;

public sealed class VipTierViewModel : UpdatableModel
{
    public int TierNumber { get; set; }
    public string ProgressText { get; set; } = "";
    public bool IsVisible { get; set; } = true;
}

/// <summary>A crown with the player's tier. A press on it opens the page of the tiers.</summary>
public sealed class VipStatusView : BaseUpdatableView<VipTierViewModel>
{
    public VipStatusType Type { get; set; } = VipStatusType.Mainscreen;
    public required TkButton openVipTierWindowButton;
    public required Label tierNumberText;

    /// <summary>Where there is room for it.</summary>
    public Label? progressText;

    public OrderedDelegate OnVipStatusClicked { get; } = new();

    public override void OnModelUpdated()
    {
        tierNumberText.Text = Model.TierNumber.ToString(CultureInfo.InvariantCulture);
        progressText?.Text = Model.ProgressText;
        Node.Active = Model.IsVisible;
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(openVipTierWindowButton.OnClick, OnVipStatusClicked.Invoke);
    }

    public static readonly Template<VipStatusView> Crown = new(
        "vip/status",
        ui =>
        {
            ui.Place(Centre(64, 64));
            var button = ui.Child(Fill, "Crown").Add(new TkButton());
            button.Picture(Fill, "rewards/vip");
            button.Node.Euler = new(0, 0, 12);
            return new()
            {
                openVipTierWindowButton = button,
                tierNumberText = button.Text(Fill.Inset(0, 26, 0, -6), Skin.Text.Value.Sized(28).Edged()),
            };
        }
    )
    {
        Example = view => view.Setup(new() { TierNumber = 3 }),
    };
}

/// <inheritdoc cref="VipStatusView"/>
public sealed class VipStatusController
    : BaseController<VipStatusView, AllVipTiersModel, VipTierViewModel, TarnhookContext>
{
    VipTiersManager Vip => Context.Game.VipTiersManager;

    /// <summary>There is something to show, the design wants it here, and the player does, too.</summary>
    bool IsVisible =>
        VipTiersManager.EnabledAndUnlocked
        && Vip.VipStatusVisible
        && LiveContent.VipTierSettings.IsVipStatusEnabledByType(View.Type)
        && Context.Game.PlayerPreferencesManager.Preferences.VipStatusEnabled;

    protected override VipTierViewModel CreateViewModel()
    {
        var viewModel = new VipTierViewModel();
        SetData(viewModel);
        return viewModel;
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, Refresh);
        ModelObserver.Observe(LockFeature.GetLockModel(LockFeatureType.VIP_POINTS), Refresh);
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        Refresh();
    }

    void Refresh()
    {
        SetData(ViewModel);
        ViewModel.NotifyChanged();
    }

    void SetData(VipTierViewModel viewModel)
    {
        var tier = Vip.Current;
        viewModel.TierNumber = tier.Number;
        viewModel.ProgressText = Phrasel.Values.PercentConverter.Convert(
            tier.PointsForNextTier == 0 ? 0 : tier.Points * 100 / tier.PointsForNextTier
        );
        viewModel.IsVisible = IsVisible;
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.OnVipStatusClicked, () => Vip.OpenVipTiers(View.Type));
    }
}
