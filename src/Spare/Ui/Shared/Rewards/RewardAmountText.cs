using System.Globalization;
using Tarnhook.Content;
using Tarnhook.Localization;

namespace Tarnhook.Ui.Shared;

/// <summary>How much there is of something: "×5", "×3 - 8", or "?" for a surprise.</summary>
public sealed class RewardAmountTextContent : Component
{
    string value = "";

    public required Label label;

    /// <summary>Nobody is to know yet.</summary>
    public bool UnknownAmount
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            Text = this.value;
        }
    }

    public string Text
    {
        get => label.Text;
        set
        {
            this.value = value;
            label.Text = UnknownAmount ? "?" : Phrasel.Values.AmountConverter.Convert(value);
        }
    }

    public void SetAmount(int amount) => Text = amount.ToString("N0", CultureInfo.CurrentCulture);

    public void SetAmount(MinMaxModel amount) =>
        Text =
            amount.Min == amount.Max
                ? amount.Min.ToString("#,0.##", CultureInfo.CurrentCulture)
                : string.Format(CultureInfo.CurrentCulture, "{0:#,0.##} - {1:#,0.##}", amount.Min, amount.Max);
}
