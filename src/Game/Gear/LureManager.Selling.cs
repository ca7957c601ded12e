using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook.Gear;

// Spare copies of lures that can grow no further.
public partial class LureManager
{
    /// <exception cref="Net.UnansweredException">The server does not buy them.</exception>
    public Task SellLure(LureModel lure, int amount) => Sell([GetLureToSell(lure, amount)]);

    /// <summary>All spare copies of each.</summary>
    /// <exception cref="Net.UnansweredException">The server does not buy them.</exception>
    public Task SellLures(IEnumerable<LureModel> lures) =>
        Sell(lures.Select(lure => GetLureToSell(lure, lure.RedundantLuresAmount)));

    /// <summary>What some packs have given too much; it is taken from the list at once.</summary>
    /// <exception cref="Net.UnansweredException">The server does not buy them.</exception>
    public Task SellLures(IEnumerable<Packs.SellableItem> lures) =>
        Sell(lures.Select(item => new LureToSell { lureId = item.Id, amount = item.GetAmountAndSell() }));

    async Task Sell(IEnumerable<LureToSell> lures)
    {
        var request = new SellLuresRequest { sellType = Game.GameStateMachine.CurrentState?.Name };
        request.luresToSell.AddRange(lures);
        await SendRequest<SellLuresReply>(request);
    }

    static LureToSell GetLureToSell(LureModel lure, int amount) => new() { lureId = lure.Id, amount = amount };
}
