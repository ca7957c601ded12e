using Tarnhook.Content;
using Tarnhook.Features.Village;

namespace Tarnhook.Ui.Shared;

/// <summary>What the examples of several windows show.</summary>
static class Samples
{
    public static PriceViewModel Price(string resourceId, string amount) =>
        new() { Amount = { Value = amount }, Icon = { Value = IconOf(resourceId) } };

    public static WalletElementViewModel Amount(string resourceId, string amount) =>
        new() { AmountText = { Value = amount }, Icon = { Value = IconOf(resourceId) } };

    public static ILoadEntry? IconOf(string resourceId) =>
        LiveContent.GetResourcePackElement(resourceId)?.SmallIcon?.ToDefaultEntry();
}
