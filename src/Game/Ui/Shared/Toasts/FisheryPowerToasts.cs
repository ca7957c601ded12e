using System.Globalization;
using Tarnhook.Content;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>The player has become stronger in a fishery, or weaker. Changes that wait are told as one.</summary>
/// <param name="factors">What has made the difference, such as lures.</param>
public sealed class FisheryPowerChangedToastModel(int prev, int current, string fisheryId, IEnumerable<string> factors)
    : IToastModel,
        IIdentifiable,
        IMergeable<FisheryPowerChangedToastModel>
{
    public string Id => $"FisheryPowerChangeToast_{fisheryId}";
    public bool ForceShow => false;
    public bool IsNews => true;
    public int Difference { get; private set; } = current - prev;
    public string Sign => Difference >= 1 ? "+" : "";
    public string NegativeValueState => TarnhookStateSwitch.Get(Difference < 0);
    public string FisheryText { get; } = FisheryPowerToasts.NameOf(fisheryId);
    public HashSet<string> Factors { get; } = [.. factors];

    public void Merge(FisheryPowerChangedToastModel other)
    {
        Difference += other.Difference;
        Factors.UnionWith(other.Factors);
    }
}

/// <summary>What the player's strength in a fishery brings there, in shares.</summary>
public sealed record FisheryPowerBonusesModel(float ComboZoneSizeModifier, float BaitModifier, float FishWeightModifier)
{
    /// <summary>Nothing for no record.</summary>
    public static FisheryPowerBonusesModel Of(FisheryPowerBonusSettingsProto? proto) =>
        new(
            proto?.comboZoneSizeModifier ?? 0,
            Math.Max(proto?.baitFishVariantChanceModifier ?? 0, proto?.baitDefaultComboBonusFractionModifier ?? 0),
            proto?.flatteningPointModifier ?? 0
        );

    public FisheryPowerBonusesModel Times(float factor) =>
        new(ComboZoneSizeModifier * factor, BaitModifier * factor, FishWeightModifier * factor);
}

/// <summary>One bonus as it is shown; a fishery may do without it.</summary>
public sealed class FisheryPowerSingleBonusViewModel(float value, bool disabled) : IModel
{
    public float Value { get; set; } = value;
    public bool Disabled => disabled;
}

/// <summary>By how much the bonuses of a fishery have grown.</summary>
public sealed class FisheryPowerUpgradeToastModel(
    FisheryPowerBonusesModel prev,
    FisheryPowerBonusesModel current,
    string fisheryId,
    FisheryPowerBonusesSettingsContentModel? disabled = null
) : IToastModel, IIdentifiable, IMergeable<FisheryPowerUpgradeToastModel>
{
    public string Id => $"FisheryPowerUpgradeToast_{fisheryId}";
    public bool ForceShow => false;
    public bool IsNews => true;
    public string FisheryText { get; } = FisheryPowerToasts.NameOf(fisheryId);
    public FisheryPowerSingleBonusViewModel ComboZoneSizeModifier { get; } =
        new(
            current.ComboZoneSizeModifier - prev.ComboZoneSizeModifier,
            disabled is { ComboZoneSizeModifierDisabled: true }
        );
    public FisheryPowerSingleBonusViewModel BaitModifier { get; } =
        new(current.BaitModifier - prev.BaitModifier, disabled is { BaitModifierDisabled: true });
    public FisheryPowerSingleBonusViewModel FishWeightModifier { get; } =
        new(current.FishWeightModifier - prev.FishWeightModifier, disabled is { FishWeightModifierDisabled: true });

    public void Merge(FisheryPowerUpgradeToastModel later)
    {
        ComboZoneSizeModifier.Value += later.ComboZoneSizeModifier.Value;
        BaitModifier.Value += later.BaitModifier.Value;
        FishWeightModifier.Value += later.FishWeightModifier.Value;
    }
}

/// <inheritdoc cref="FisheryPowerChangedToastModel"/>
public sealed class FisheryPowerChangedToastElement : Component, IToastElement<FisheryPowerChangedToastModel>
{
    public required Label fisheryText;

    /// <summary>Of what there is more now, and by which one thing, if it was one.</summary>
    public required Label reasonText;
    public required Label diffValue;

    [States("on", "off")]
    public required TarnhookStateSwitch negativeValueStateSwitch;
    public required Sequence showAnimation;

    public void Setup(FisheryPowerChangedToastModel model)
    {
        fisheryText.Text = model.FisheryText;
        var mastery = Phrasel.GetPhrasel("boats.tab.power");
        reasonText.Text =
            model.Factors.Count == 1
            && LiveContent.GetFisheryPowerFactorSettings(model.Factors.First()) is { NamePhraselId: var factor }
                ? $"{mastery} · {Phrasel.GetPhrasel(factor)}"
                : mastery;
        diffValue.Text = model.Sign + model.Difference.ToString("N0", CultureInfo.CurrentCulture);
        negativeValueStateSwitch.ChangeState(model.NegativeValueState);
    }

    public async Task Show() => await showAnimation.PlayAsync();
}

/// <inheritdoc cref="FisheryPowerUpgradeToastModel"/>
public sealed class FisheryPowerUpgradeToastElement : Component, IToastElement<FisheryPowerUpgradeToastModel>
{
    public required Label fisheryText;
    public required Label comboBonusValue;
    public required Label baitBonusValue;
    public required Label weightBonusValue;
    public required Sequence showAnimation;

    public void Setup(FisheryPowerUpgradeToastModel model)
    {
        fisheryText.Text = Phrasel.GetPhrasel("boats.grown", model.FisheryText);
        Show(comboBonusValue, model.ComboZoneSizeModifier);
        Show(baitBonusValue, model.BaitModifier);
        Show(weightBonusValue, model.FishWeightModifier);
    }

    public async Task Show() => await showAnimation.PlayAsync();

    static void Show(Label label, FisheryPowerSingleBonusViewModel bonus)
    {
        label.Node.Parent!.Active = !bonus.Disabled;
        label.Text = Phrasel.Values.Share(bonus.Value, "+0.##;−0.##;0");
    }
}

/// <summary>Toasts about the power of a fishery: <c>ToastManager.ShowToast(FisheryPowerToasts.Changed, new(…))</c>.</summary>
public static class FisheryPowerToasts
{
    static readonly Colour less = Colour.Hex("#FF8A70");

    public static readonly Template<FisheryPowerChangedToastElement> Changed = new(
        "toasts/fishery-power",
        ui =>
        {
            var plate = Plate(ui, 640);
            plate.Icon(Left(70).High(70).Along(26), "energy");
            var value = plate.Text(Right(180).Along(-40), Skin.Text.Value.Sized(48).ToRight);
            return new()
            {
                fisheryText = plate.Text(Top(50).Inset(112, 8, 190, 0), Skin.Text.Value.Sized(34).ToLeft),
                reasonText = plate.Text(Bottom(44).Inset(112, 0, 190, 8), Skin.Text.Value.Sized(28).ToLeft),
                diffValue = value,
                negativeValueStateSwitch = ui.Switch("on", "off").Tint(value, Skin.Green.Light, ("on", less)),
                showAnimation = ui.Sequence(Toasts.ComesAndGoes(plate, 1.6f)),
            };
        }
    )
    {
        Example = toast =>
        {
            toast.fisheryText.Text = Phrasel.GetPhrasel("lake");
            toast.reasonText.Text =
                $"{Phrasel.GetPhrasel("boats.tab.power")} · {Phrasel.GetPhrasel("boats.factor.licence")}";
            toast.diffValue.Text = "+25";
            toast.fisheryText.Above<CanvasGroup>()!.Alpha = 1;
        },
    };

    public static readonly Template<FisheryPowerUpgradeToastElement> Upgraded = new(
        "toasts/fishery-bonuses",
        ui =>
        {
            var plate = Plate(ui, 760, 150);
            var row = plate.Child(Bottom(70).Up(14), "Bonuses");
            row.Add(new HorizontalGroup { Spacing = 20, Align = new(.5f, .5f) });
            return new()
            {
                fisheryText = plate.Text(Top(44).Inset(30, 16, 30, 0), Skin.Text.Value.Sized(34)),
                comboBonusValue = Bonus(row, "tension"),
                baitBonusValue = Bonus(row, "bait"),
                weightBonusValue = Bonus(row, "weight"),
                showAnimation = ui.Sequence(Toasts.ComesAndGoes(plate, 2.4f)),
            };
        }
    );

    internal static string NameOf(string fisheryId) =>
        Phrasel.GetPhrasel(LiveContent.GetFishery(fisheryId, canBeNull: true)?.NoNumberTranslationId ?? "");

    static Label Bonus(Node row, string icon)
    {
        var place = row.Child(Centre(210, 70), icon);
        place.Icon(Left(60).High(60), icon);
        return place.Text(Fill.Inset(70, 0, 0, 0), Skin.Text.Value.Sized(38).ToLeft.In(Skin.Green.Light));
    }

    static PanelFace Plate(Node ui, float width, float height = 110)
    {
        ui.Place(Toasts.Place(width, height));
        var plate = ui.Panel(Fill, Skin.Small);
        plate.Node.Add(new CanvasGroup { Alpha = 0, BlocksPointer = false });
        return plate;
    }
}
