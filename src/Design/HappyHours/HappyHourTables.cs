using Tarnhook.Design.Content;
using Tarnhook.Protocol;
using static Tarnhook.Design.Content.ContentDraft;

namespace Tarnhook.Design.HappyHours;

/// <summary>Writes what the happy hours bring. On their days all of them run together; a reward brings one for an hour.</summary>
sealed class HappyHourTables : IContentPart
{
    const int Hour = 3600;

    public void Write(ContentDraft draft)
    {
        Add(
            draft,
            "happyHour.coins",
            "Golden hours",
            "The village is short of fish, and the traders pay for it.",
            "Each catch brings a fifth more coins",
            Asset("icons", "coin"),
            new() { scFishingBonus = .2f }
        );
        Add(
            draft,
            "happyHour.sonar",
            "Clear water",
            "You can see to the bottom today.",
            "Your sonar is free to use",
            Asset("icons", "sonar"),
            new() { unlimitedBuffEffect = new() { buffId = "sonar.buff" } }
        );
        Add(
            draft,
            "happyHour.bait",
            "Hungry shoals",
            "Something has driven the rare ones close to the shore.",
            "Your ground bait is free to use",
            Asset("icons", "star"),
            new() { unlimitedBuffEffect = new() { buffId = "chance.buff" } }
        );
        Add(
            draft,
            "happyHour.colours",
            "Colourful evening",
            "Nobody knows why, but today they wear their best.",
            "One fish in twenty comes in other colours, also without a bait",
            Asset("icons", "fish"),
            new() { variantEffect = new() { fallbackChanceIncrease = .05f } }
        );
        Add(
            draft,
            "happyHour.hooks",
            "Full nets",
            "The shoals are so thick that a single hook would be a waste.",
            "You can hook two fish at once, VIPs even more",
            Asset("icons", "hook"),
            new()
            {
                multiFishingEffect = new()
                {
                    vipTierModifiers = { Hooks(7, 6), Hooks(5, 3, 4, 5), Hooks(3, 1, 2), Hooks(2) },
                },
            }
        );
        Add(
            draft,
            "happyHour.perks",
            "A lucky hand",
            "The inspector is in a good mood.",
            "Epic perks are drawn 50% more often",
            Asset("icons", "medal"),
            new()
            {
                licencePerkEffect = new()
                {
                    effects =
                    {
                        new LicencePerkChanceIncreaseProto
                        {
                            targetRarities = { $"{RarityEnumProto.EPIC}" },
                            chanceIncrease = .5f,
                        },
                    },
                },
            }
        );
    }

    /// <param name="tiers">None for everybody else.</param>
    static MultifishingModifierProto Hooks(uint hooks, params int[] tiers)
    {
        var more = new MultifishingModifierProto { newMultifishings = { hooks }, priority = hooks };
        more.vipTiers.AddRange(tiers.Select(Vip.VipTables.Id));
        return more;
    }

    static void Add(
        ContentDraft draft,
        string id,
        string name,
        string about,
        string effect,
        AssetBundleEntryProto icon,
        HappyHourEffectProto does
    )
    {
        draft.Root.happyHourTable.Add(
            new()
            {
                id = id,
                enabled = true,
                duration = Hour,
                effect = does,
                showPopupAfterUnlocking = true,
            }
        );
        draft.Root.happyHourPopupTable.Add(
            new()
            {
                id = id,
                titleTextId = draft.Text(id, name),
                mainTextId = draft.Text(id + ".about", about),
                secondaryTextId = draft.Text(id + ".effect", effect),
                timerTextId = "happyHours.timer",
                goButtonTextId = "happyHours.go",
                mainscreenButtonImage = icon,
                itemDescriptionPhraselId = id + ".about",
                itemEffectPhraselId = id + ".effect",
            }
        );
        draft.Root.featurePackElementsTable.Add(
            new()
            {
                id = id,
                type = FeaturePackElementProto.FeaturePackElementType.HAPPY_HOURS,
                featureToTriggerId = id,
            }
        );
    }
}
