using Tarnhook.Design.Content;
using Tarnhook.Design.FirstSteps;
using Tarnhook.Design.Vanity;
using Tarnhook.Protocol;
using static Tarnhook.Design.Content.ContentDraft;
using static Tarnhook.Protocol.PackElementTypeEnumProto;

namespace Tarnhook.Design.Trips;

/// <summary>Writes the trips: their seas, what is to be done there, and what it brings.</summary>
sealed class TripTables : IContentPart
{
    const string Ticket = "TICKET";

    /// <summary>What lies on the sea, by its letter on the map, and the picture that says so from afar.</summary>
    static readonly Dictionary<char, (string Icon, PackElementProto Thing)> finds = new()
    {
        ['a'] = ("purse", Purse(1)),
        ['b'] = ("token", Tokens(2)),
        ['c'] = ("purse", Purse(1)),
        ['d'] = ("pearl", RewardPearls(2)),
        ['e'] = ("chest", Reward(BOOSTER_PE, "pack.big", 1)),
    };

    public void Write(ContentDraft draft)
    {
        foreach (var (id, text) in TripSeas.Texts)
            draft.Text("trip.task." + id, text);
        foreach (var (letter, find) in finds)
            draft.Pack($"trip.find.{letter}", find.Thing);
        foreach (var sea in TripSeas.All)
        {
            draft.Pack($"trip.{sea.Id}", [.. Prize, Looks.Reward(sea.Look)]);
            draft.Root.fishingTripTable.Add(Write(draft, sea));
        }
        Help(draft);
    }

    static PackElementProto[] Prize => [Purse(8), RewardPearls(4), Tokens(2)];

    static FishingTripProto Write(ContentDraft draft, TripSea sea)
    {
        var trip = new FishingTripProto
        {
            id = sea.Id,
            titlePhrasel = draft.Text($"trip.{sea.Id}.title", sea.Title),
            descriptionPhrasel = draft.Text($"trip.{sea.Id}.about", sea.About),
            enabled = true,
            priority = 10,
            mainRewardId = $"trip.{sea.Id}",
            mainCurrencyId = Ticket,
            newInfoPopupId = "trip",
            targetPrices =
            {
                new()
                {
                    id = "ticket",
                    resource = Ticket,
                    price = 1,
                },
            },
            assetBundles = new()
            {
                icon = Asset("trip", "icon"),
                thumbnail = Asset($"fishery-{sea.Water}", "card"),
                background = Asset("trip", "field-deep-1"),
                player = Asset("trip", "boat-e"),
                sky = Asset("trip", "field-fog-1"),
            },
            mapSettings = new()
            {
                mapSize = new()
                {
                    rows = sea.Map.Length,
                    columns = Row(sea.Map[0]).Length,
                    borderOffset = 5,
                },
                mapSeed = sea.Seed,
                mapDecoratedFieldsPercentage = 45,
                mapDecorationPercentage = 20,
                playerSpeedPerField = .45f,
                minFieldsHeight = 1,
                maxFieldsHeight = 1,
                ambient = new()
                {
                    clip = Asset("ambience", sea.Water),
                    pitch = 1,
                    volume = .5f,
                },
            },
        };
        var pictures = trip.assetBundles;
        pictures.fields.AddRange(sea.Grounds.Select(name => Asset("trip", "field-" + name)));
        pictures.decoratedFields.AddRange(sea.Islands.Select(name => Asset("trip", name)));
        pictures.decorations.AddRange(sea.Flotsam.Select(name => Asset("trip", name)));
        foreach (var (x, row) in sea.Map.Index())
        foreach (var (y, letter) in Row(row).Index())
            if (letter != '.')
                trip.map.Add(Field(trip, sea, x, y, letter));
        trip.targets.AddRange(sea.Tasks.Select(task => Write(task.Key, task.Value)));
        trip.rewards.AddRange(
            finds.Select(find => new FishingTripRewardProto
            {
                id = $"{find.Key}",
                packId = $"trip.find.{find.Key}",
                icon = Asset("icons", find.Value.Icon),
            })
        );
        return trip;
    }

    static char[] Row(string row) => [.. row.Where(letter => letter != ' ')];

    static FishingTripMapFieldProto Field(FishingTripProto trip, TripSea sea, int x, int y, char letter)
    {
        var field = new FishingTripMapFieldProto { x = x, y = y };
        if (sea.Tasks.TryGetValue(letter, out var task))
            (field.targetId, field.pointsPerCompletion, field.activateAutomatically, field.activationPriceId) = (
                $"{letter}",
                task.Points,
                task.IsBegun,
                task.Tickets > 0 ? "ticket" : ""
            );
        else if (finds.ContainsKey(letter))
            field.rewardId = $"{letter}";
        var settings = trip.mapSettings!;
        if (letter == 'S')
            (settings.startingX, settings.startingY) = (x, y);
        else if (letter == '1')
            (settings.tutorialX, settings.tutorialY) = (x, y);
        return field;
    }

    static FishingTripTargetProto Write(char letter, TripTask task)
    {
        var target = new TargetProto { type = task.Type };
        if (task.If is var (kind, value))
            target.conditions.Add(new() { conditionType = kind, condition = value });
        return new()
        {
            id = $"{letter}",
            description = "trip.task." + task.Text,
            unlockDate = task.Day > 1 ? new() { date = $"{task.Day - 1}d" } : null,
            isMain = task.IsMain,
            icon = Asset("icons", task.Icon),
            limit = task.Amount,
            target = target,
            targetStreak = task.InARow ? new() { streak = task.Amount } : null,
            shortcut = new() { type = task.Way },
        };
    }

    /// <summary>What comes with the first look at a trip, and what stands behind its "i".</summary>
    static void Help(ContentDraft draft)
    {
        (string Text, string Icon, string Lesson)[] lines =
        [
            ("trip.help.sail", "boat", "trip-sail"),
            ("trip.help.tasks", "fish", "trip-tasks"),
            ("trip.help.prize", "chest", "trip-chests"),
        ];
        var page = new InfoPopupSingleWindowProto
        {
            id = "trip",
            titleId = "trip.help",
            titleColor = White,
            titleDescriptionColor = White,
            image = Asset("trip", "icon"),
            backgroundBackImage = new(),
            nextButtonTextId = "events.understood",
            nextButtonShortcut = new(),
        };
        page.descriptions.AddRange(
            lines.Select(line => new InfoPopupDescriptionProto
            {
                descriptionId = line.Text + ".text",
                descriptionColor = White,
                icon = Asset("icons", line.Icon),
                shortcut = new(),
                size = InfoPopupDescriptionProto.InfoPopupDescriptionSizeEnum.MEDIUM,
            })
        );
        draft.Root.infoPopupTable.Add(new() { id = "trip", infoPopups = { page } });
        var tutorial = new FeatureTutorialWindowProto
        {
            id = "fishing_trip_tutorial",
            titleTranslationId = "trip.help",
        };
        tutorial.tabs.AddRange(lines.Select(line => HelpTables.Page(line.Text, line.Lesson)));
        draft.Root.featureTutorialWindowTable.Add(tutorial);
    }

    static ColorProto White =>
        new()
        {
            r = 1,
            g = 1,
            b = 1,
        };

    static PackElementProto Purse(int amount) => Reward(RESOURCE_PE, "PURSE", amount);

    static PackElementProto Tokens(int amount) => Reward(RESOURCE_PE, "default", amount);
}
