using Tarnhook.Design.Content;
using Tarnhook.Protocol;
using static Tarnhook.Design.Content.ContentDraft;
using static Tarnhook.Protocol.PackElementTypeEnumProto;

namespace Tarnhook.Design.Vip;

/// <summary>
/// Writes what guests of honour have: each pearl that is spent is a point, and points lead from tier to tier. The bonuses
/// last; they are small, so that nobody has to have them.
/// </summary>
sealed class VipTables : IContentPart
{
    /// <param name="Helpers">A share on top of the helpers in a reward.</param>
    /// <param name="Days">None for a tier that is never lost.</param>
    sealed record Tier(string Name, int Points, float Helpers, int? Days, params PackElementProto[] Welcome);

    static readonly Tier[] tiers =
    [
        new("Regular", 50, 0, null, Purse(2), Pack("pack.big", 1)),
        new("Friend of the house", 150, .25f, null, Purse(3), Reward(BUFF_PE, "sonar.buff", 5), Pack("pack.big", 2)),
        new("Guest of honour", 400, .25f, null, Purse(5), Reward(BUFF_PE, "lure.buff", 8), Pack("pack.chest", 1)),
        new("Patron", 1000, .5f, 30, Purse(8), Reward(BUFF_PE, "chance.buff", 10), Pack("pack.chest", 2)),
        new("Harbour master", 2500, .5f, 30, Purse(12), Reward(BUFF_PE, "lure.buff", 15), Pack("pack.chest", 4)),
        new("Legend of the shore", 6000, 1, 30, Purse(20), Reward(BUFF_PE, "chance.buff", 25), Pack("pack.chest", 8)),
    ];

    static readonly string[] questions = ["points", "bonuses", "lasting", "gifts"];

    public void Write(ContentDraft draft)
    {
        draft.Root.settings!.vipTiersEnabled = true;
        draft.Root.settings.nextVipTiersToShow = 2;
        foreach (var share in tiers.Select(tier => tier.Helpers).Where(share => share > 0).Distinct())
            draft.Text(HelpersText(share), $"{share * 100:0} % more helpers from rewards");
        foreach (var (index, tier) in tiers.Index())
            draft.Root.vipTierTable.Add(Write(draft, tier, index + 1));
        draft.Root.vipTierSettings = new()
        {
            vipStatusOnProfile = true,
            vipStatusOnTopBar = true,
            vipStatusOnMainscreen = true,
            minPointsToShowVipStatus = tiers[0].Points,
            minTierToShowVipStatus = "vip1",
        };
        var help = new FeatureTutorialWindowProto { id = "vip", titleTranslationId = "vip.help" };
        foreach (var question in questions)
            help.tabs.Add(
                new()
                {
                    nameTranslationId = $"vip.help.{question}.name",
                    descriptionTranslationId = $"vip.help.{question}.text",
                }
            );
        draft.Root.featureTutorialWindowTable.Add(help);
    }

    static string HelpersText(float share) => $"vip.helpers.{share * 100:0}";

    static VipTierProto Write(ContentDraft draft, Tier tier, int number)
    {
        var id = $"vip{number}";
        var written = new VipTierProto
        {
            id = id,
            translationId = draft.Text("vip.tier." + number, tier.Name),
            reward = draft.Pack(id, tier.Welcome),
            minPoints = tier.Points,
            pointsMultiplier = 1,
            duration = tier.Days is { } days ? new() { timestamp = $"{days}d" } : null,
            lifetimeRewards = new() { bonusSC = number / 100f, bonusBuffs = tier.Helpers },
        };
        written.lifetimeRewardsTranslations.Add(draft.Text($"vip.coins.{number}", $"{number} % more coins"));
        if (tier.Helpers > 0)
            written.lifetimeRewardsTranslations.Add(HelpersText(tier.Helpers));
        return written;
    }

    static PackElementProto Purse(int amount) => Reward(RESOURCE_PE, "PURSE", amount);

    static PackElementProto Pack(string id, int amount) => Reward(BOOSTER_PE, id, amount);
}
