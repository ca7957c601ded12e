using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <summary>Something that a rod is good at, written on its tag. A notch in the bar says how good the rod in use is at it.</summary>
public sealed class StrengthElement : RodPropertyElement
{
    /// <summary>Values on paper beside others.</summary>
    public static readonly Colour Good = Colour.Hex("#2F7A12"),
        Bad = Colour.Hex("#B5300F");

    public required Node notch;

    /// <summary>Each bar has an end of its own: the best value that a rod can have there.</summary>
    public required Label bestText;

    /// <summary>Over the place of a level that can't be had yet.</summary>
    public required TkButton lockedButton;

    /// <summary>Whose strength it is; only its owner needs to know how it gets another one.</summary>
    public RodModel? Rod { get; set; }

    /// <summary>With which it is compared; none for itself.</summary>
    public RodModel? Used { get; set; }

    /// <summary>How good the other one is at the same; 0 where the bar has no notch.</summary>
    public static float MarkOf(RodModel? used, RodPropertyModel strength) =>
        used?.GetProperty(strength.Id)?.RawValue ?? 0;

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(lockedButton.OnClick, ShowNeed);
    }

    void ShowNeed()
    {
        if (Rod?.ContentItem.GetLevel(Model.Level - 1) is { } before)
            ControlAccess?.Overlay?.ShowTooltip(
                TooltipModel.CreateWithText(
                    lockedButton,
                    Phrasel.GetPhrasel("gear.mergeNeeds", before.RodsRequiredToEvolve, before.Value),
                    false,
                    TooltipPosition.Left
                ),
                true
            );
    }

    protected override void Refresh()
    {
        base.Refresh();
        var before = MarkOf(Used, Model);
        notch.Active = before > 0;
        if (Model.Content is { Range.Max: > 0 and var best })
        {
            var at = Math.Clamp(before / best, 0, 1);
            notch.AnchorBetween(at, at);
            bestText.Text = Phrasel.GetPhrasel("gear.of", Model.ToValueText(best));
        }
        valueText.Tint = Model.RawValue < before ? Bad : Good;
    }

    public static readonly Template<RodPropertyElement> Row = new("gear/strength", Build);

    /// <summary>For a design of plainer windows: how good it is, without how good it could be.</summary>
    public static readonly Template<RodPropertyElement> PlainRow = new(
        "gear/strength-plain",
        ui =>
        {
            var row = Build(ui);
            row.progressBar!.Node.Active = row.bestText.Node.Active = false;
            row.description.Node.Place(Fill.Inset(66, 0, 100, 0));
            row.valueText.Node.Place(Right(90));
            return row;
        }
    );

    static StrengthElement Build(Node ui)
    {
        ui.Place(Centre(556, 76));
        var own = ui.Child("Own");
        var bar = own.Bar(Bottom(18).Inset(66, 0, 96, 0).Up(10), Skin.Green, isOnPaper: true);
        var notch = bar.Child(Spot(0, .5f, 7, 30), "Notch");
        notch.Add(
            new Box
            {
                Tint = Skin.OnPaper,
                Radius = 3,
                CatchesPointer = false,
            }
        );
        var place = ui.Child("Place");
        var star = place.Icon(Left(36).High(36).Along(8), "star");
        var locked = place.Icon(Right(34).High(34).Along(-14), "lock");
        var upgrade = place.Button(Right(196).High(54).Along(-4).Up(3), Skin.Green, "rods_auto_upgrade_merge");
        var why = place.Button(Fill, Colour.White with { A = 0 });
        var tooltip = own.Button(Fill, Colour.White with { A = 0 });
        return new StrengthElement
        {
            notch = notch,
            bestText = own.Text(Spot(1, 0, 90, 30).Up(3), Skin.Text.Label.Sized(24).ToRight.In(Skin.Pencil)),
            lockedButton = why,
            propertyActiveStateSwitch = ui.Switch("active", "next_upgrade", "upgrade", "locked")
                .Show(own, "active")
                .Show(place, "next_upgrade", "upgrade", "locked")
                .Show(locked, "locked")
                .Show(why, "locked")
                .Show(upgrade, "upgrade")
                .Tint(star, Colour.White, ("locked", Colour.White with { A = .45f })),
            description = own.Text(Fill.Inset(66, 2, 100, 30), Skin.Text.Value.Sized(29).ToLeft.In(Skin.OnPaper)),
            valueText = own.Text(Right(90).Inset(0, 0, 0, 28), Skin.Text.Value.Sized(32).ToRight.In(Colour.White)),
            icon = own.Image(Left(52).High(52).Along(2)),
            progressBar = bar.Node.Add(new SkinProgressBar(bar)),
            tooltipButton = tooltip,
            starLevelText = place.Text(Left(36).Along(48), Skin.Text.Value.Sized(30).ToLeft.In(Skin.OnPaper)),
            lockedDescription = place.Text(Fill.Inset(88, 0, 210, 0), Skin.Text.Label.Sized(25).ToLeft.In(Skin.Pencil)),
            upgradeButton = upgrade,
        };
    }
}
