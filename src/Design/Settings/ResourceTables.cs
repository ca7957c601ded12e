using Tarnhook.Design.Content;

namespace Tarnhook.Design.Settings;

/// <summary>Writes what can stand in a wallet. A reward in anything else would never reach the player.</summary>
sealed class ResourceTables : IContentPart
{
    static readonly (string Id, string Name, string Icon)[] resources =
    [
        ("SOFT_CURRENCY", "Coins", "coin"),
        ("HARD_CURRENCY", "Pearls", "pearl"),
        ("EXPERIENCE", "Experience", "experience"),
        ("PEAK_BUFF", "Scent", "weight"),
        ("FISH_PROBABILITY_BUFF", "Ground bait", "star"),
        ("DAMAGE_BUFF", "Strong arm", "energy"),
        ("SONAR_BUFF", "Sonar", "sonar"),
        ("LUCK_BUFF", "Lucky coin", "trophy"),
        ("MULTI_HOOK_BUFF", "Second hook", "cast"),
        ("plain_bait", "Bait", "bait"),
        ("default", "Tokens", "token"),
        ("TICKET", "Tickets", "ticket"),
        // Never in a wallet: the server turns it into coins when it makes a reward.
        ("PURSE", "Purse", "purse"),
        // What the village is built of.
        ("timber", "Timber", "timber"),
        ("rope", "Rope", "rope"),
        ("iron", "Iron", "iron"),
    ];

    public void Write(ContentDraft draft)
    {
        foreach (var (id, name, icon) in resources)
            draft.Resource(id, name, icon);
    }
}
