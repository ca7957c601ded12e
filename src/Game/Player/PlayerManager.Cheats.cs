using Tarnhook.Content;
using Tarnhook.Debug;
using Tarnhook.Localization;
using Tarnhook.Protocol;

namespace Tarnhook.Player;

// For makers: what a player has.
public partial class PlayerManager
{
    IEnumerable<string> EventCurrencies =>
        Player
            .Resources.ActiveEventCurrencies.Select(currency => currency.Id)
            // Those have a row of their own.
            .Where(id => !Game.MonstersManager.CheckIfCurrencyIsMonsterVoucher(id))
            .Select(NameOfCurrency);

    /// <summary>As players know it: nobody finds tokens under "default".</summary>
    internal static string NameOfCurrency(string id) =>
        LiveContent.GetEventCurrency(id)?.TranslationId is { Length: > 0 } name ? Phrasel.GetPhrasel(name) : id;

    [Cheat(CheatTab.DEBUG, 2, "ADD SC")]
    public void SetSC(int amount = 1000) => SetEC("SOFT_CURRENCY", amount);

    [Cheat(CheatTab.DEBUG, 3, "ADD HC")]
    public void SetHC(int amount = 550) => SetEC("HARD_CURRENCY", amount);

    [Cheat(CheatTab.DEBUG, 4, "UPGRADE LEVEL")]
    public void SetLevel(int level = 30) => SendNotification(new SetLevelRequest { level = level });

    [Cheat(CheatTab.DEBUG, 37, "NEXT LEVEL")]
    public void SetNextLevel()
    {
        if (LiveContent.GetLevel(Player.Profile.Level + 1) is not { } next)
            throw new CheatException("This is the last level");
        SetEC("EXPERIENCE", next.ExpNeeded - Player.Resources.Experience.Amount);
    }

    /// <param name="currency">Its name or its id.</param>
    /// <param name="amount">Below 0 some is taken away.</param>
    [Cheat(CheatTab.DEBUG, 45, "ADD EC")]
    public void SetEC([From(nameof(EventCurrencies))] string currency, int amount = 1000)
    {
        if (currency.Length == 0)
            throw new CheatException("No event has a currency just now");
        SendNotification(
            new AddResourceRequest
            {
                resourceType = new()
                {
                    id =
                        Player.Resources.ActiveEventCurrencies.Find(each => NameOfCurrency(each.Id) == currency)?.Id
                        ?? currency,
                },
                amount = unchecked((uint)amount),
            }
        );
    }
}
