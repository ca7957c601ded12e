/*
 * Shows the power that an upgrade adds as a labelled line with a plus sign. Update stores the
 * number and notifies, whereupon the view writes both texts anew from the model.
 */
using System.Globalization;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Village;

/// <summary>How much power the next level of something in the village adds.</summary>
public sealed class VillagePowerScoreModel : UpdatableModel
{
    public float PowerScoreForUpgrade { get; private set; }
    /// <summary>
    /// A phrase id, not the text itself; the view looks it up.
    /// </summary>
    public string PowerscoreBonusText => "village_power_score_bonus";

    public void Update(float powerScore)
    {
        // Listeners are told even when the number is the same as before.
        PowerScoreForUpgrade = powerScore;
        NotifyChanged();
    }
}

/// <inheritdoc cref="VillagePowerScoreModel"/>
public sealed class VillagePowerScoreView : BaseUpdatableView<VillagePowerScoreModel>
{
    public required Label powerScore;
    public required Label labelText;

    public override void OnModelUpdated()
    {
        base.OnModelUpdated();
        labelText.Text = Phrasel.GetPhrasel(Model.PowerscoreBonusText);
        // At most two decimals, without trailing zeros, and with the separator of the current
        // culture: 40 gives +40, and 12.5 gives +12.5 or +12,5.
        powerScore.Text = "+" + Model.PowerScoreForUpgrade.ToString("0.##", CultureInfo.CurrentCulture);
    }

    public static readonly Template<VillagePowerScoreView> Row = new(
        "village/power",
        ui =>
        {
            ui.Place(Centre(520, 46));
            return new()
            {
                labelText = ui.Text(Fill.Inset(8, 0, 160, 0), Skin.Text.Label.Sized(30).ToLeft.In(Skin.OnPaper)),
                powerScore = ui.Text(Right(150), Skin.Text.Value.Sized(34).ToRight.In(UpgradeBonusView.More)),
            };
        }
    )
    {
        Example = view =>
        {
            var model = new VillagePowerScoreModel();
            model.Update(40);
            view.Setup(model);
        },
    };
}
