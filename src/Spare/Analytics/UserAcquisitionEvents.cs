/*
 * A purchase held back until the Facebook service has started, then sent with its price and
 * currency added to the caller's parameters.
 */
using System.Globalization;

namespace Tarnhook.Analytics;

/// <summary>For the social network.</summary>
public sealed class FacebookCachedPurchaseEvent(
    decimal price,
    string currency,
    IReadOnlyDictionary<string, string> parameters
) : ICachedEvent
{
    public const int MaxParameterValueLength = 100;

    public bool ReadyToSend => UserAcquisitionService.Facebook.HasStarted;

    /// <summary>
    /// Price and currency replace parameters of the same name.
    /// </summary>
    public void Flush() =>
        UserAcquisitionService.Facebook.Send(
            "purchase",
            new Dictionary<string, string>(parameters)
            {
                ["price"] = price.ToString(CultureInfo.InvariantCulture),
                ["currency"] = currency,
            }
        );

    /// <summary>
    /// Returns null when all is well, else a message about the first value that is too long: 100
    /// characters pass, 101 do not.
    /// </summary>
    public string? Validate() =>
        parameters.Values.FirstOrDefault(value => value.Length > MaxParameterValueLength) is { } tooLong
            ? $"{this} parameter value {tooLong} exceeds length limit: {MaxParameterValueLength}"
            : null;

    public override string ToString() => "Facebook purchase event";
}
