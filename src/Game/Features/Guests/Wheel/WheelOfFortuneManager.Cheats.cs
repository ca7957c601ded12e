using Tarnhook.Debug;
using Tarnhook.Net;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Guests;

// For makers.
public sealed partial class WheelOfFortuneManager
{
    /// <summary>How often each field comes up: spins as long as the server allows it, from wheel to wheel.</summary>
    [Cheat(CheatTab.FEATURES, 16, "COUNT FIELDS OF THE WHEEL")]
    public async Task<string> CountFields(int spins = 50)
    {
        if ((await SendGetWheelsListRequest()).FirstOrDefault() is not { } wheel)
            throw new CheatException("No wheel is here just now");
        SortedDictionary<string, int> counter = [];
        string end = "";
        for (int spin = 0; spin < spins; spin++)
            try
            {
                if (wheel.price is { resource.id: { } token } price)
                    Game.PlayerManager.SetEC(token, price.price);
                var reply = await SendRequest<SpinWheelReply>(
                    new SpinWheelRequest { chainId = wheel.chainId, wheelId = wheel.wheelId }
                );
                if (reply.spinResult is { } result)
                {
                    var field = $"{result.wheelId}.{result.fieldId}";
                    counter[field] = counter.GetValueOrDefault(field) + 1;
                }
                if (reply.wheel is not { } next)
                    break;
                wheel = next;
            }
            catch (UnansweredException e)
            {
                end = $"\nThen the server refused: {e.Message}";
                break;
            }
        return $"{counter.Values.Sum()} spins\n"
            + string.Join('\n', counter.Select(each => $"{each.Key}: {each.Value}"))
            + end;
    }
}
