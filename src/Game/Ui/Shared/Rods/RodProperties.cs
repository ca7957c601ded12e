using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>How the properties of a rod look in a list.</summary>
public static class RodProperties
{
    /// <summary>720 wide; the place of the next level has a button to get there.</summary>
    public static readonly Template<RodPropertyElement> Row = new("shared/rod-property", ui => Build(ui, true));

    /// <summary>The same without buttons.</summary>
    public static readonly Template<RodPropertyElement> PlainRow = new(
        "shared/rod-property-plain",
        ui => Build(ui, false)
    );

    static RodPropertyElement Build(Node ui, bool hasButtons)
    {
        ui.Place(Centre(700, 74));
        var row = ui.Panel(Fill, Skin.Well);
        var own = row.Child("Own");
        var tooltip = own.Button(Fill, Colour.White with { A = 0 });
        var icon = own.Image(Left(50).High(50).Along(16));
        var description = own.Text(Fill.Inset(80, 4, 150, 22), Skin.Text.Value.Sized(30).ToLeft);
        var bar = own.Bar(Bottom(10).Inset(82, 0, 150, 0).Up(13), Skin.Green);
        var value = own.Text(Right(120).Inset(0, 0, 22, 0), Skin.Text.Value.Sized(32).ToRight.In(Skin.Green.Light));
        var place = row.Child("Place");
        var star = place.Icon(Left(38).High(38).Along(20), "star");
        var level = place.Text(Left(40).Along(60), Skin.Text.Value.Sized(30).ToLeft);
        var hint = place.Text(Fill.Inset(104, 0, 260, 0), Skin.Text.Label.Sized(26).ToLeft);
        var locked = place.Icon(Right(40).High(40).Along(-20), "lock");
        var upgrade = hasButtons
            ? place.Button(Right(230).High(58).Along(-8).Up(4), Skin.Green, "rods_auto_upgrade_merge")
            : null;
        var looks = ui.Switch("active", "next_upgrade", "upgrade", "locked")
            .Show(own, "active")
            .Show(place, "next_upgrade", "upgrade", "locked")
            .Show(locked, "locked")
            .Tint(star, Colour.White, ("locked", Colour.White with { A = .4f }));
        if (upgrade is not null)
            looks.Show(upgrade, "upgrade");
        return new()
        {
            propertyActiveStateSwitch = looks,
            description = description,
            valueText = value,
            icon = icon,
            progressBar = bar.Node.Add(new SkinProgressBar(bar)),
            tooltipButton = tooltip,
            starLevelText = level,
            lockedDescription = hint,
            upgradeButton = upgrade,
            showNextUpgrade = !hasButtons,
        };
    }
}
