using Tarnhook.Design.Content;
using Tarnhook.Design.Gear;
using Tarnhook.Design.Progress;
using Tarnhook.Protocol;
using static Tarnhook.Design.Content.ContentDraft;
using static Tarnhook.Design.Village.VillageDesign;

namespace Tarnhook.Design.Village;

/// <summary>Writes the village: its houses, farms, workshop, library and quests.</summary>
sealed class VillageTables : IContentPart
{
    public void Write(ContentDraft draft)
    {
        Settings(draft);
        foreach (var (index, house) in Houses.Index())
            draft.Root.houseTable.Add(Build(draft, house, index));
        // Both name the same step, so one requirement serves every house that waits for it.
        for (int level = 1; level <= Houses[0].Levels; level++)
            draft.Root.houseRequirementTable.Add(
                new()
                {
                    id = Step(level),
                    houseId = Main,
                    level = level,
                }
            );
        foreach (string craft in Houses.Select(house => house.Craft).OfType<string>())
            draft.Root.researchFieldRequirementTable.Add(
                new()
                {
                    id = craft,
                    researchFieldId = craft,
                    level = 3,
                }
            );
        foreach (var (house, goods) in Farms)
            draft.Root.farmTable.Add(Farm(house, goods));
        MakeWorkshop(draft);
        MakeLibrary(draft);
        MakeQuests(draft);
    }

    static string Step(int level) => $"{Main}.{level}";

    static void Settings(ContentDraft draft)
    {
        var settings = new VillageSettingsProto
        {
            id = "village",
            enabled = true,
            updateSpeedUpPriceEverySeconds = 10,
            parallelHouseUpgrades = 1,
            parallelFieldResearches = 1,
            farmResourcePurchaseTimeUnitInMinutes = 60,
            ambient = new()
            {
                clip = Asset("ambience", "village"),
                pitch = 1,
                volume = 1,
            },
            scene = Asset("village", "ground-1"),
            scaffolding = Asset("village", "scaffold"),
        };
        settings.resourceIds.AddRange(["timber", "rope", "iron", "plain_bait"]);
        string[] boards =
        [
            "Behind the reeds lies an old harbour. Nobody has lived here for years.",
            "Sawmill, ropewalk, forge: they work on while you fish.",
            "And in the workshop all of it turns into something for your next cast.",
        ];
        foreach (var (index, text) in boards.Index())
            settings.storyBoards.Add(
                new()
                {
                    descriptionId = draft.Text($"village.story.{index + 1}", text),
                    image = Asset("village", $"story-{index + 1}"),
                }
            );
        draft.Root.villageSettings = settings;
    }

    static HouseProto Build(ContentDraft draft, House house, int index)
    {
        var record = new HouseProto
        {
            id = draft.Text(house.Id, house.Name),
            titleId = house.Id,
            descriptionId = draft.Text(house.Id + ".about", house.About),
            type = house.Type,
            // Whoever leaves soon comes first.
            priority = house.IsGuest ? Houses.Length + 1 : Houses.Length - index,
            showIfUnavailable = true,
            accessibleDuringUpgrade = house.Type != HouseTypeProto.WORKSHOP,
            placementId = "place." + house.Picture,
            notifyWhenAvailable = house.From > 1,
            countToUpgradeLimit = !house.IsGuest,
            houseSchedule = house.IsGuest
                ? new()
                {
                    startDate = new() { date = Arrives },
                    endDate = new() { date = Leaves },
                }
                : null,
        };
        for (int level = 0; level < house.Levels; level++)
            record.levels.Add(Level(house, level));
        return record;
    }

    /// <param name="level">From 0 on: the one that leads to the first level.</param>
    static HouseLevelProto Level(House house, int level)
    {
        // Smaller houses go through the same times in fewer steps.
        int step = house.Levels < 8 ? level * 7 / (house.Levels - 1) : level;
        string look = $"{house.Picture}-{1 + Math.Min(2, level * 3 / house.Levels)}";
        var record = new HouseLevelProto
        {
            upgradeTimeInSeconds = (uint)Times[step],
            upgradeSpeedUpPrice = Pearls(AtOnce(Times[step])),
            style = new()
            {
                icon = Asset("village", look + "-icon"),
                thumbnail = Asset("village", look + "-icon"),
                preview = Asset("village", look),
            },
        };
        // The first level takes one kind, the third two, the fifth three. No farm takes what it has yet to bring: whoever
        // had spent his could never build it.
        foreach (
            var goods in house.Goods.Take(1 + level / 2).Where(goods => level > 0 || !Farms.Contains((house.Id, goods)))
        )
            record.upgradePrices.Add(Price(goods, VillageDesign.Goods[step]));
        if (VillageDesign.Coins[step] > 0)
            record.upgradePrices.Add(Coins(VillageDesign.Coins[step]));
        if (house.Id != Main)
            record.houseRequirementIds.Add(Step(Math.Min(8, Math.Max(house.From, level + 1))));
        if (house.Craft is { } craft && level >= house.Levels - 2)
            record.researchFieldRequirementIds.Add(craft);
        return record;
    }

    static SinglePriceModelProto Price(string resource, int amount) =>
        new()
        {
            id = resource,
            resource = resource,
            price = amount,
        };

    static FarmProto Farm(string house, string goods)
    {
        const int Every = 300;
        var farm = new FarmProto
        {
            id = house,
            resourceId = goods,
            productionTimeUnitPrice = Pearls(5),
        };
        for (int level = 0; level < 8; level++)
        {
            int made = 10 + 5 * level,
                hours = 4 + Math.Min(6, level);
            farm.stats.Add(
                new()
                {
                    producedResources = (uint)made,
                    timeInterval = Every,
                    storageCap = (uint)(made * hours * 3600 / Every),
                }
            );
        }
        return farm;
    }

    const string GuestIsAway = "workshop_item_guest";

    static TriggerConditionProto GuestIsHere =>
        new()
        {
            type = TriggerConditionProto.TriggerConditionTypeProto.DATE_RANGE,
            @params =
            {
                new() { id = "startDate", value = Arrives },
                new() { id = "endDate", value = Leaves },
            },
        };

    static void MakeWorkshop(ContentDraft draft)
    {
        var workshop = new WorkshopProto { id = "workshop" };
        workshop.queueSizes.AddRange([2, 3, 3, 4, 4, 5]);
        foreach (var (id, name, icon) in Categories)
            workshop.categories.Add(
                new()
                {
                    id = id,
                    translationId = draft.Text("workshop." + id, name),
                    icon = Asset("icons", icon),
                    subcategories =
                    {
                        new()
                        {
                            id = id,
                            translationId = "workshop." + id,
                            icon = Asset("icons", icon),
                        },
                    },
                }
            );
        draft.Root.workshop = workshop;
        draft.Text("workshop_item_locked", "The workshop has to grow first");
        draft.Text(GuestIsAway, "Only while the trading ship is here, from Friday to Sunday");
        foreach (var product in Products)
        {
            var item = new WorkshopItemProto
            {
                id = draft.Text(product.Id, product.Name),
                workshopItemDescription = draft.Text(product.Id + ".about", product.About),
                rewardId = draft.Pack(
                    "workshop." + product.Id,
                    Reward(product.Gives.Kind, product.Gives.Id, product.Gives.Amount)
                ),
                craftTimeInSeconds = (uint)(product.Minutes * 60),
                speedUpPrice = Pearls(Math.Min(AtOnce(product.Minutes * 60), MostFor(product))),
                enabled = true,
                workshopLevelRange = new() { min = product.Level, max = 99 },
                notifyWhenAvailable = product.Level > 1,
                categoryId = product.Category,
                subcategoryId = product.Category,
                visibleWhenLocked = true,
            };
            if (product.IsOfGuest)
            {
                item.lockReasonPhraselId = GuestIsAway;
                item.trigger = new() { conditions = { GuestIsHere } };
            }
            item.craftPrices.AddRange(product.Costs.Select(cost => Price(cost.Goods, cost.Amount)));
            draft.Root.workshopItemTable.Add(item);
        }
    }

    /// <summary>Nobody pays more to have a thing at once than the shop asks for a new one.</summary>
    static int MostFor(Product product) =>
        CardPacks.All.FirstOrDefault(pack => pack.Id == product.Gives.Id)?.AtOnce
        ?? BuffTables.PearlsFor(product.Gives.Id) * product.Gives.Amount
        ?? int.MaxValue;

    static void MakeLibrary(ContentDraft draft)
    {
        foreach (var field in Fields)
        {
            var record = new ResearchFieldProto
            {
                id = draft.Text(field.Id, field.Name),
                titleId = field.Id,
                descriptionId = draft.Text(field.Id + ".about", field.About),
                bonusDescriptionId = field.Id + ".about",
                type = field.Type,
                resourceId = field.Goods,
                percentageBonus = field.IsShare,
                style = new() { image = Asset("icons", field.Icon) },
            };
            record.parentIds.AddRange(field.Parents);
            for (int level = 0; level < field.Levels; level++)
            {
                int step = Math.Min(Study.Length - 1, level + field.Column);
                var one = new ResearchFieldLevelProto
                {
                    bonusValue = field.Step * (level + 1),
                    researchPrice = Price(((string[])["timber", "rope", "iron"])[field.Column % 3], StudyGoods[step]),
                    researchSpeedUpPrice = Pearls(AtOnce(Study[step])),
                    researchTimeInSeconds = (uint)Study[step],
                };
                // The library decides how far one can read.
                one.houseRequirementIds.Add($"{Library}.{Math.Min(5, 1 + Math.Max(field.Column, level))}");
                record.levels.Add(one);
            }
            draft.Root.researchFieldTable.Add(record);
        }
        for (int level = 1; level <= 5; level++)
            draft.Root.houseRequirementTable.Add(
                new()
                {
                    id = $"{Library}.{level}",
                    houseId = Library,
                    level = level,
                }
            );
        draft.Root.researchTree = new();
        foreach (var column in Fields.GroupBy(field => field.Column).OrderBy(column => column.Key))
        {
            var level = new ResearchTreeLevelProto();
            level.researchFieldIds.AddRange(column.Select(field => field.Id));
            draft.Root.researchTree.levels.Add(level);
        }
    }

    static void MakeQuests(ContentDraft draft)
    {
        foreach (var (_, (key, text)) in VillageQuestDesign.Tasks)
            draft.Text(key, text);
        string? before = null;
        foreach (var (id, quests) in VillageQuestDesign.Groups)
        {
            var group = new VillageQuestGroupProto { id = id };
            if (before is not null)
                group.unlockedBy = new() { questGroupId = before, questId = $"{before}.{quests.Length}" };
            foreach (var (index, quest) in quests.Index())
            {
                string name = $"{id}.{index + 1}";
                group.quests.Add(
                    new()
                    {
                        id = name,
                        type = quest.Kind,
                        target = quest.Target,
                        value = quest.Value,
                        priority = index + 1,
                        description = VillageQuestDesign.Tasks[quest.Kind].Key,
                        icon = Asset("icons", "home"),
                        rewardId = draft.Pack(
                            "village." + name,
                            quest.Gives.Select(gift =>
                                Reward(PackElementTypeEnumProto.RESOURCE_PE, gift.Id, gift.Amount)
                            )
                        ),
                    }
                );
            }
            draft.Root.villageQuestGroupTable.Add(group);
            before = id;
        }
    }
}
