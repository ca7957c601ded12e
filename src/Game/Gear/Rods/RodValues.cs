/*
 * Lists three values of a rod in rows: critical strike chance, combo bonus and the chance of a
 * dream fish. Build makes the rows through Value, which gives back the icon, number and hint of
 * each, and Show fills them for a rod. The first two come from the rod's current level, the third
 * from texts that the rod itself supplies.
 */
using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <summary>What a rod has by its level, one below the other on a sheet; a press tells more.</summary>
public sealed class RodValues : Component
{
    public required LoadableImage critChanceIcon;
    public required Label critChanceValue;
    public required LoadableImage skillComboIcon;
    public required Label skillComboValue;
    public required LoadableImage dreamFishIcon;
    public required Label dreamFishValue;
    public required HintBubbleElement dreamFishHint;

    public void Show(RodModel rod)
    {
        critChanceIcon.Setup(LiveContent.Settings.RodCriticalStrikeChanceIcon.ToDefaultEntry());
        critChanceValue.Text = Share(rod.CurrentLevel?.CriticalStrikeChance);
        skillComboIcon.Setup(LiveContent.Settings.RodComboBonusIcon.ToDefaultEntry());
        skillComboValue.Text = Share(rod.CurrentLevel?.ComboBonus);
        dreamFishIcon.Setup(LiveContent.Settings.DreamFishingChanceIcon.ToDefaultEntry());
        // The label's parent is the whole row, so icon, caption and hint go with it when
        // supercharging is off. It is the last row, so no gap is left between the others.
        dreamFishValue.Node.Parent!.Active = LiveContent.RodSuperchargeSettings.Enabled;
        dreamFishValue.Text = rod.DreamFishText;
        // Set with each rod, while the hints of the other two rows keep the key they were built
        // with; that is why Build drops those.
        dreamFishHint.TextId = rod.DreamFishHint;
    }

    /// <summary>
    /// A rod without a current level reads as a plus and the share of 0.
    /// </summary>
    static string Share(float? value) => "+" + Phrasel.Values.Share(value ?? 0);

    /// <summary>The upper left of the sheet, 374 wide and 330 high.</summary>
    public static RodValues Build(PanelFace sheet)
    {
        var (critIcon, crit, _) = Value(sheet, 0, "criticalStrikeChanceDescription", "criticalStrikeChance.about");
        var (comboIcon, combo, _) = Value(sheet, 1, "comboBonusDescription", "comboBonus.about");
        var (dreamIcon, dream, dreamHint) = Value(sheet, 2, "supercharge.chance", "");
        return sheet.Node.Add(
            new RodValues
            {
                critChanceIcon = critIcon,
                critChanceValue = crit,
                skillComboIcon = comboIcon,
                skillComboValue = combo,
                dreamFishIcon = dreamIcon,
                dreamFishValue = dream,
                dreamFishHint = dreamHint,
            }
        );
    }

    /// <summary>
    /// Rows are 84 high and start 100 apart, so 16 lie between them: number 2 starts at 30 + 200 =
    /// 230 and ends at 314, within the 330 that the sheet keeps for them.
    /// </summary>
    static (LoadableImage Icon, Label Value, HintBubbleElement Hint) Value(
        PanelFace sheet,
        int number,
        string key,
        string aboutKey
    )
    {
        var place = sheet.Child(Spot(0, 1, 340, 84).Inset(34, 30 + 100 * number, 0, 0), "Value");
        // The caption ends at 4 + 34 = 38, just where the number begins, 46 from the bottom of 84.
        // Both start at 76, 16 past the icon.
        place.Phrase(Top(34).Inset(76, 4, 0, 0), Skin.Text.Label.Sized(26).ToLeft.In(Skin.Pencil), key);
        return (
            place.Image(Left(60).High(60)),
            place.Text(Bottom(46).Inset(76, 0, 0, 0), Skin.Text.Value.Sized(38).ToLeft.In(Skin.OnPaper)),
            place.Button(Fill, Colour.White with { A = 0 }).Explains(aboutKey)
        );
    }
}
