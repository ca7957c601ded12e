using Tarnhook.Design.Content;
using Tarnhook.Design.FirstSteps;
using Tarnhook.Design.Progress;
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
    /// <param name="Days">None for a tier that is never lost.</param>
    /// <param name="Welcome">Given once, however often the tier is reached.</param>
    sealed record Tier(string Name, int Points, int? Days, params PackElementProto[] Welcome);

    static readonly Tier[] tiers =
    [
        new("Regular", 50, null, Pack("pack.big", 1)),
        new("Friend of the house", 150, null, Helper("sonar.buff", 5), Pack("pack.big", 1)),
        new("Friend of the harbour", 400, null, Helper("lure.buff", 5), Pack("pack.chest", 1)),
        new("Patron", 1000, 30, Helper("chance.buff", 5), Pack("pack.chest", 1)),
        new("Harbour master", 2500, 30, Helper("lure.buff", 10), Pack("pack.chest", 2)),
        new("Legend of the shore", 6000, 30, Helper("chance.buff", 10), Pack("pack.chest", 3)),
    ];

    static readonly string[] questions = ["points", "bonuses", "lasting", "gifts"];

    public void Write(ContentDraft draft)
    {
        draft.Root.settings!.vipTiersEnabled = true;
        draft.Root.settings.nextVipTiersToShow = 2;
        draft.Number("vip.hooksFrom", LockTables.LevelOf("MULTIFISHING"));
        foreach (var (index, tier) in tiers.Index())
            draft.Root.vipTierTable.Add(Write(draft, tier, index + 1));
        draft.Root.vipTierSettings = new()
        {
            vipStatusOnProfile = true,
            vipStatusOnTopBar = true,
            vipStatusOnMainscreen = true,
            minPointsToShowVipStatus = tiers[0].Points,
            minTierToShowVipStatus = Id(1),
        };
        var help = new FeatureTutorialWindowProto { id = "vip", titleTranslationId = "vip.help" };
        help.tabs.AddRange(questions.Select(question => HelpTables.Page($"vip.help.{question}", $"vip-{question}")));
        draft.Root.featureTutorialWindowTable.Add(help);
    }

    /// <param name="number">From 1 on.</param>
    internal static string Id(int number) => $"vip{number}";

    static VipTierProto Write(ContentDraft draft, Tier tier, int number)
    {
        var id = Id(number);
        var written = new VipTierProto
        {
            id = id,
            translationId = draft.Text("vip.tier." + number, tier.Name),
            reward = draft.Pack(id, tier.Welcome),
            minPoints = tier.Points,
            pointsMultiplier = 1,
            duration = tier.Days is { } days ? new() { timestamp = $"{days}d" } : null,
            lifetimeRewards = new()
            {
                bonusSC = number / 100f,
                bonusLures = Cards(number),
                // Three hooks from the third tier on, five at the last ones.
                multiFishingMultipliers =
                    number < 3 ? "2"
                    : number < 6 ? "2,3"
                    : "2,3,5",
            },
        };
        written.lifetimeRewardsTranslations.Add(draft.Text($"vip.coins.{number}", $"{number}% more coins"));
        var hooks = written.lifetimeRewards.multiFishingMultipliers[^1];
        written.lifetimeRewardsTranslations.Add(
            draft.Text($"vip.hooks.{number}", $"Up to {hooks} fish with one cast, from level {{=vip.hooksFrom}} on")
        );
        if (Cards(number) > 0)
            written.lifetimeRewardsTranslations.Add(
                draft.Text($"vip.cards.{number}", $"{(number - 4) * 5}% more cards with gifts")
            );
        return written;
    }

    /// <summary>Of the lure cards that come as a gift, so much on top. Packs stay as they are.</summary>
    static float Cards(int tier) => Math.Max(0, tier - 4) * .05f;

    static PackElementProto Helper(string id, int amount) => Reward(BUFF_PE, id, amount);

    static PackElementProto Pack(string id, int amount) => Reward(BOOSTER_PE, id, amount);
}
