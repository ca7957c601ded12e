using Tarnhook.Design.Content;
using Tarnhook.Design.Gear;
using Tarnhook.Protocol;
using static Tarnhook.Design.Content.ContentDraft;

namespace Tarnhook.Design.Duels;

/// <summary>
/// Writes survival and battle royales. What they pay comes once a day; playing on for the honour costs nothing.
/// </summary>
sealed class MatchTables : IContentPart
{
    const int Match = 60,
        Duel = 120,
        HeartPrice = 5;

    public void Write(ContentDraft draft)
    {
        draft.Root.survivalSkirmishSettings = new()
        {
            timeBetweenPingMatching = 1,
            opponentFishShowTime = 3,
            opponentFishingFailShowTime = 2,
            fishPresentationTime = 3.5f,
        };
        draft.Root.battleRoyaleSettings = new()
        {
            millisBetweenMatchingPing = 700,
            showPlayerLevelOnMatching = true,
            showPlayerLevelOnSummary = true,
        };
        draft.Root.survivalSkirmishTable.Add(Survival(draft));
        draft.Root.battleRoyaleTable.Add(Royale());
        Encounter(draft);
    }

    static SurvivalSkirmishProto Survival(ContentDraft draft)
    {
        var survival = new SurvivalSkirmishProto
        {
            id = "survival",
            translationId = draft.Text("survival.title", "Survival"),
            mainscreenButtonIcon = Asset("icons", "boat"),
            lives = 3,
            winsRequired = 5,
            lifePurchasesLimit = 3,
            progressResetLimit = 1,
            // In whichever water he is: another might still be closed.
            skirmish = new()
            {
                duration = Match,
                durationTillSurrender = 10,
                fishCount = 2,
            },
        };
        survival.lifePrices.Add(Pearls(HeartPrice));
        survival.shopBundleId = Kit(draft);
        survival.thresholds.Add(Threshold(3, Pack("pack.big"), Buff("sonar.buff", 2)));
        survival.thresholds.Add(
            Threshold(5, Pack("pack.chest"), Reward(PackElementTypeEnumProto.LICENCE_VOUCHER_PE, VoucherTables.Perk, 1))
        );
        return survival;
    }

    /// <summary>Helpers for a run, for two thirds of what they cost one by one.</summary>
    static string Kit(ContentDraft draft)
    {
        const string Id = "survival.kit";
        draft.Root.shopBundleTable.Add(
            new()
            {
                id = Id,
                // Only the run itself has it.
                hideInShop = true,
                titleTranslationId = draft.Text(Id, "Survival kit"),
                contentTranslationId = draft.Text(Id + ".hint", "Helpers for the next matches"),
                inGamePrice = new() { prices = { Pearls(18) } },
                purchaseLimit = 1,
                rewardId = draft.Pack(Id, Buff("lure.buff", 3), Buff("damage.buff", 2)),
            }
        );
        return Id;
    }

    static SurvivalSkirmishThresholdProto Threshold(int wins, params PackElementProto[] reward)
    {
        var threshold = new SurvivalSkirmishThresholdProto { id = $"survival.{wins}", winsRequired = wins };
        threshold.packElements.AddRange(reward);
        return threshold;
    }

    static PackElementProto Pack(string id) => Reward(PackElementTypeEnumProto.BOOSTER_PE, id, 1);

    static PackElementProto Buff(string id, int amount) => Reward(PackElementTypeEnumProto.BUFF_PE, id, amount);

    /// <summary>Two leave after each round.</summary>
    static readonly int[] seats = [8, 6, 4, 2];

    static BattleRoyaleProto Royale()
    {
        var royale = new BattleRoyaleProto { id = "royale", mainscreenButtonIcon = Asset("icons", "crown") };
        royale.rounds.AddRange(
            seats.Select(alive => new BattleRoyaleRoundProto { duration = Match, alivePlayers = alive })
        );
        PackElementProto[][] places =
        [
            [Pack("pack.chest"), Buff("chance.buff", 10)],
            [Pack("pack.big"), Buff("chance.buff", 4)],
            [Pack("pack.big"), Buff("chance.buff", 2)],
            [Pack("pack.big")],
            [Pack("pack.small"), Buff("sonar.buff", 1)],
            [Pack("pack.small")],
            [Buff("sonar.buff", 1)],
            [Buff("sonar.buff", 1)],
        ];
        foreach (var (index, elements) in places.Index())
        {
            var reward = new BattleRoyaleRewardProto { place = index + 1 };
            reward.packElementsWithLimits.AddRange(
                elements.Select(
                    (element, i) =>
                        new PackElementWithLimitProto
                        {
                            rewardId = $"{index + 1}.{i + 1}",
                            packElement = element,
                            limit = 1,
                        }
                )
            );
            royale.rewards.Add(reward);
        }
        return royale;
    }

    /// <summary>Somebody whom goals and letters can send the player to. It lasts as long as any other duel.</summary>
    static void Encounter(ContentDraft draft)
    {
        draft.Root.encounterBotTable.Add(
            new()
            {
                id = "ferryman",
                botCustomVisuals = new()
                {
                    name = draft.Text("encounter.ferryman", "The Old Ferryman"),
                    avatar = Asset("players", "old-tom"),
                    card = Asset("fishery-fjord", "card"),
                    cardLabel = Asset("icons", "boat"),
                },
            }
        );
        draft.Root.skirmishEncounterTable.Add(
            new()
            {
                id = "ferryman",
                botId = "ferryman",
                skirmish = new()
                {
                    duration = Duel,
                    durationTillSurrender = 10,
                    fishCount = 2,
                },
            }
        );
    }
}
