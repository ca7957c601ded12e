using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using static Tarnhook.Protocol.EventConditionEnumProto;

namespace Tarnhook.Features.Events;

/// <summary>What all kinds of events share.</summary>
public static class EventHelper
{
    /// <summary>
    /// What is on stands first, then what he can open himself, then what is to come; of equal ones that with the nearer
    /// end or start.
    /// </summary>
    public static int Compare(EventModel one, EventModel other)
    {
        int byState = Order(one.Status.State).CompareTo(Order(other.Status.State));
        if (byState != 0)
            return byState;
        int byPriority = other.ShowPriority.CompareTo(one.ShowPriority);
        return byPriority != 0 ? byPriority : Next(one).CompareTo(Next(other));
    }

    static int Order(EventState state) =>
        state switch
        {
            EventState.Active => 0,
            EventState.Locked => 1,
            EventState.Approaching => 2,
            _ => 3,
        };

    static float Next(EventModel model) =>
        model.Status.State == EventState.Approaching
            ? model.Status.StartTime.Timestamp
            : model.Status.EndTime.Timestamp;

    /// <summary>How many rewards along a bar are won; empty where the design does not want that to be said.</summary>
    public static string CountClaimed(IReadOnlyList<EventThresholdModel> all)
    {
        if (!LiveContent.GetAbOption("showCollectedThresholdsText", defaultValue: false))
            return "";
        int won = all.Count(each => each.IsAchieved);
        return Phrasel
            .GetPhrasel("collected_thresholds_amount")
            .Replace(
                "{amount}",
                LiveContent.GetAbOption("showTotalThresholdsNumber", defaultValue: false)
                    ? $"{won}/{all.Count}"
                    : $"{won}"
            );
    }

    /// <summary>Values that stand in the title of a goal as they came, and what it calls them.</summary>
    static readonly Dictionary<EventConditionEnumProto, string> plain = new()
    {
        [EC_POINTS] = "ec_fish_points",
        [ROD_LEVEL] = "ec_level",
        [CHEST_LEVEL] = "ec_level",
        [MIN_STREAK] = "ec_streak",
        [LURE_LVL] = "ec_lure_lvl",
        [PLAYER_LEVEL] = "ec_player_level",
        [SKILL_LEVEL] = "ec_skill_level",
        [ROUND] = "ec_round",
        [HOUSE_LEVEL] = "ec_building_level",
        [ARENA_GEAR_LEVEL] = "ec_arena_gear_level",
        [MONSTER_STARS] = "ec_monster_stars",
        [MONSTER_POINTS] = "ec_monster_points",
    };

    /// <summary>Values that are keys of texts themselves.</summary>
    static readonly Dictionary<EventConditionEnumProto, string> keys = new()
    {
        [FISH_RARITY] = "ec_rarity",
        [LURE_RARITY] = "ec_rarity",
        [PERK_RARITY] = "ec_rarity",
        [RESOURCE_NAME] = "ec_resource_name",
        [ROD_TAG] = "ec_tag",
        [TAG] = "ec_tag",
        [SKILL_ID] = "ec_skill_id",
        [AD_PLACEMENT] = "ec_ad_placement",
        [THRESHOLD_ORDER] = "ec_treshold_order",
        [HOUSE_ID] = "ec_building_id",
        [MONSTER_RARITY] = "ec_monster_rarity",
    };

    /// <summary>Values that are ids of the design: where the key of their name stands.</summary>
    static readonly Dictionary<EventConditionEnumProto, (string Parameter, Func<string, string> KeyOf)> ids = new()
    {
        [FISHERY] = ("ec_fishery", id => LiveContent.GetFishery(id)!.NoNumberTranslationId),
        [ROD_FISHERY] = ("ec_fishery", id => LiveContent.GetFishery(id)!.NoNumberTranslationId),
        [GEAR] = ("ec_gear", id => LiveContent.GetExtendedGear(id)!.TranslationId),
        [BOOSTER_ID] = ("ec_booster", id => LiveContent.GetBooster(id)!.TranslationId),
        [BUFF_ID] = ("ec_buff", id => LiveContent.GetBuff(id).TranslationId),
        [ROD_PROPERTY_ID] = ("ec_rod_property_id", id => LiveContent.GetRodProperty(id).TranslationId),
        [ROD_ID] = ("ec_rod_id", id => LiveContent.GetRod(id)!.TranslationId),
        [FISH_ID] = (
            "ec_fish",
            id =>
                LiveContent.GetFish(id, canBeNull: true)?.TranslationId ?? LiveContent.GetMonster(id).FishNamePhraselId
        ),
        [FISH_TRACKING_ID] = (
            "ec_fish",
            id => LiveContent.GetFish(LiveContent.GetFishTracking(id).FishId)!.TranslationId
        ),
        [LURE_ID] = ("ec_lure", GerProperParameterValueForLure),
        [PERK_ID] = ("ec_perk", id => LiveContent.GetExtendedGearPerk(id).TranslationId),
        [PERK_FISH] = ("ec_perk_fish", id => LiveContent.GetFish(id)!.TranslationId),
        [BAIT_QUALITY] = (
            "ec_bait_quality",
            id => LiveContent.BaitLevels.FirstOrDefault(each => $"{each.Level}" == id)?.TranslationId ?? id
        ),
        [BINGO_ID] = ("bingo_id", id => LiveContent.GetBingo(id)?.PhraselId ?? id),
        [ARENA_FISH_ID] = ("ec_arena_fish", id => LiveContent.GetArenaFishModel(id).Name),
        [ARENA_FISH_RARITY] = ("ec_arena_fish_rarity", id => LiveContent.GetArenaFishRarity(id).RarityName),
        [ARENA_GEAR_ID] = ("ec_arena_gear_id", id => LiveContent.GetArenaRodDetails(id)!.Title),
        [MONSTER_ID] = ("ec_monster_id", id => LiveContent.GetMonster(id).FishNamePhraselId),
    };

    /// <summary>
    /// Names in the title of a goal what its condition asks for. What a newer design may ask for and this one doesn't know
    /// stands there as it came.
    /// </summary>
    public static void GetConditionPhraselReplacement(
        TextWithParameters text,
        EventConditionEnumProto condition,
        string value
    )
    {
        if (plain.TryGetValue(condition, out var number))
            Show(number, value);
        else if (keys.TryGetValue(condition, out var word))
            text.AddParameter(word, value);
        else if (ids.TryGetValue(condition, out var thing))
            Name(thing.Parameter, thing.KeyOf);
        else
            switch (condition)
            {
                case EC_FISH_PROBABILITY or FISH_WEIGHT or ROD_DAMAGE:
                    text.AddParameter("ec_perk_type", $"{condition}");
                    Show("ec_perk_value", Percent(value));
                    break;
                case ROD_PROPERTY_VALUE:
                    Show("ec_rod_property_value", Percent(value));
                    break;
                case WEIGHT_BIGGER:
                    Show("ec_weight_bigger", Weight(value));
                    break;
                case WEIGHT_SMALLER:
                    Show("ec_weight_smaller", Weight(value));
                    break;
                case STARS:
                    Name("ec_fish_stars_translation", id => LiveContent.GetFishSizeCategory(id).TranslationId);
                    Find(
                        "ec_fish_stars",
                        id => $"{LiveContent.GetFishSizeCategory(id).StarsCount}",
                        text.AddRawParameter
                    );
                    break;
                case CONTAINS_BUFF_ID:
                    Name("ec_contains_buff", id => LiveContent.GetBuff(id).TranslationId);
                    Name("ec_buff", id => LiveContent.GetBuff(id).TranslationId);
                    break;
                case WORST_PLACE or BEST_PLACE:
                    Show("ec_place", value);
                    Show("br_place", value);
                    break;
            }

        void Show(string parameter, string shown) => text.AddRawParameter(parameter, shown);

        void Name(string parameter, Func<string, string> keyOf) => Find(parameter, keyOf, text.AddParameter);

        void Find(string parameter, Func<string, string> look, Action<string, string> add)
        {
            try
            {
                add(parameter, look(value));
            }
            catch (ContentLookupException)
            {
                Show(parameter, value);
            }
        }
    }

    /// <summary>The key of its name: a lure is called after its fish, and one for all fish after its water.</summary>
    public static string GerProperParameterValueForLure(string lure) => LiveContent.GetLure(lure)!.RawNameText;

    static string Percent(string share) => Phrasel.Values.Share(Helper.ParseFloat(share), "0.##");

    static string Weight(string kilograms) =>
        Phrasel.Values.SimpleWeightConverter.Convert(Helper.ParseFloat(kilograms));
}
