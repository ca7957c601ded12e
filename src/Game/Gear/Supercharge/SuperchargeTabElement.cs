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
    public required Node rodIcon;
    public required Node voucherIcon;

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
        (rodIcon.Active, voucherIcon.Active) = (!isVoucher, isVoucher);
        titleText.Text = isVoucher
            ? Phrasel.GetPhrasel("supercharge.vouchers")
            : Phrasel.GetPhrasel("supercharge.rod", offer?.ResourceRodLevel ?? 0);
        dreamFishingChance.Text = isVoucher
            ? Phrasel.GetPhrasel("supercharge.vouchers.about")
            : $"{SuperchargeVoucherUtils.ShareText(offer?.Variant)} · {SuperchargeVoucherUtils.DurationText(offer?.Variant)}";
        lockedText.Text = $"{SuperchargeVoucherUtils.ShareText(offer?.Variant)} · {locked}";
    }

    public static readonly Template<SuperchargeTabElement> Tab = new(
        "gear/charge-tab",
        ui =>
        {
            ui.Place(Centre(386, 108));
            var tile = ui.Child(Fill, "Way");
            var face = tile.Add(new TileFace(Skin.Sheet));
            var rim = tile.ChosenRim(12);
            var looks = tile.Switch("normal", "disabled", "pressed", "toggled", "toggledPress")
                .Show(rim, "toggled", "toggledPress")
                .Change(face, f => f.Sunk, (f, v) => f.Sunk = v, null, false, ("pressed", true), ("toggledPress", true))
                .Tint(face, Colour.White, ("disabled", Colour.Hex("#B9AE9B")));
            var button = tile.Add(
                new ToggleButton
                {
                    stateSwitch = looks,
                    IsLocked = true,
                    ClickSound = "tab",
                }
            );
            var rod = tile.Icon(Left(72).High(72).Along(18), "rod");
            var ticket = tile.Icon(Left(72).High(72).Along(18), "ticket");
            var title = tile.Text(Top(52).Inset(108, 10, 44, 0), Skin.Text.Value.Sized(33).ToLeft.In(Skin.OnPaper));
            var small = Skin.Text.Value.Sized(26).ToLeft.In(Skin.Pencil);
            var about = tile.Text(Bottom(42).Inset(108, 0, 14, 12), small);
            var locked = tile.Text(Bottom(42).Inset(108, 0, 14, 12), small);
            var padlock = tile.Icon(Spot(1, 1, 50, 50).Inset(0, -16, -8, 0), "lock");
            return new()
            {
                button = button,
                rodIcon = rod.Node,
                voucherIcon = ticket.Node,
                titleText = title,
                dreamFishingChance = about,
                lockedText = locked,
                isLockedStateSwitch = ui.Switch("on", "off").Show(locked, "on").Show(padlock, "on").Show(about, "off"),
            };
        }
    );
}
