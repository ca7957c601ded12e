using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using Tarnhook.Ui.Switches;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <summary>One way to charge a rod.</summary>
/// <param name="IsLockedTab">The rod is not good enough for it yet.</param>
/// <param name="SuperchargeVariantContentModel">What a rod of one level gives; none for vouchers.</param>
/// <param name="LockedTabText">From when on it is open.</param>
public readonly record struct SuperchargeTabElementInfo(
    bool IsLockedTab,
    bool IsVoucherTab,
    ResourceRodSuperchargeVariantContentModel? SuperchargeVariantContentModel,
    string? LockedTabText
);

public sealed class SuperchargeTabElementModel(
    SuperchargeTabElementInfo value,
    UpdatableModel<SuperchargeTabElementInfo> selected
) : TabButtonModel<SuperchargeTabElementInfo>(value, selected);

/// <summary>A tab that says what it brings: how often fish grow, and for how long.</summary>
public sealed class SuperchargeTabElement : BaseTabButtonElement<SuperchargeTabElementModel>
{
    public required Label titleText;
    public required Label dreamFishingChance;
    public required Label lockedText;

    [States("on", "off")]
    public required TarnhookStateSwitch isLockedStateSwitch;
    public required ToggleButton button;

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, Select);
    }

    protected override void OnSelectionChanged() => button.IsToggled = Model.IsSelected;

    protected override void OnModelChanged(SuperchargeTabElementModel? oldModel, SuperchargeTabElementModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var (isLocked, isVoucher, offer, locked) = newModel.Value;
        isLockedStateSwitch.Show(isLocked);
        button.Interactable = !isLocked;
        titleText.Text = isVoucher
            ? Phrasel.GetPhrasel("supercharge.vouchers")
            : Phrasel.GetPhrasel("supercharge.rod", offer?.ResourceRodLevel ?? 0);
        dreamFishingChance.Text = isVoucher
            ? Phrasel.GetPhrasel("supercharge.vouchers.about")
            : $"{Phrasel.Values.Share(offer?.Variant.DreamFishingChanceBonus ?? 0)} · {SuperchargeVoucherUtils.DurationText(offer?.Variant)}";
        lockedText.Text = locked ?? "";
    }

    public static readonly Template<SuperchargeTabElement> Tab = new(
        "gear/charge-tab",
        ui =>
        {
            ui.Place(Centre(212, 92));
            var button = ui.Tab(Fill);
            var title = button.Node.Below<Label>()!;
            title.Node.Place(Top(46).Inset(12, 8, 12, 0));
            var about = button.Text(Bottom(34).Inset(10, 0, 10, 8), Skin.Text.Small.Sized(22));
            var locked = button.Text(Bottom(34).Inset(36, 0, 10, 8), Skin.Text.Small.Sized(22));
            var padlock = button.Icon(Spot(0, 0, 28, 28).Inset(10, 0, 0, 10), "lock");
            return new()
            {
                button = button,
                titleText = title,
                dreamFishingChance = about,
                lockedText = locked,
                isLockedStateSwitch = ui.Switch("on", "off").Show(locked, "on").Show(padlock, "on").Show(about, "off"),
            };
        }
    );
}
