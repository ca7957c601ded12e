using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Protocol;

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
        switch (condition)
        {
            case EventConditionEnumProto.FISHERY or EventConditionEnumProto.ROD_FISHERY:
                Name("ec_fishery", id => LiveContent.GetFishery(id)!.NoNumberTranslationId);
                break;
            case EventConditionEnumProto.EC_FISH_PROBABILITY
            or EventConditionEnumProto.FISH_WEIGHT
            or EventConditionEnumProto.ROD_DAMAGE:
                text.AddParameter("ec_perk_type", $"{condition}");
                Show("ec_perk_value", Percent(value));
                break;
            case EventConditionEnumProto.FISH_RARITY
            or EventConditionEnumProto.LURE_RARITY
            or EventConditionEnumProto.PERK_RARITY:
                Name("ec_rarity", id => id);
                break;
            case EventConditionEnumProto.GEAR:
                Name("ec_gear", id => LiveContent.GetExtendedGear(id)!.TranslationId);
                break;
            case EventConditionEnumProto.EC_POINTS:
                Show("ec_fish_points", value);
                break;
            case EventConditionEnumProto.STARS:
                Name("ec_fish_stars_translation", id => LiveContent.GetFishSizeCategory(id).TranslationId);
                Find("ec_fish_stars", id => $"{LiveContent.GetFishSizeCategory(id).StarsCount}", text.AddRawParameter);
                break;
            case EventConditionEnumProto.WEIGHT_BIGGER:
                Show("ec_weight_bigger", Weight(value));
                break;
            case EventConditionEnumProto.WEIGHT_SMALLER:
                Show("ec_weight_smaller", Weight(value));
                break;
            case EventConditionEnumProto.BOOSTER_ID:
                Name("ec_booster", id => LiveContent.GetBooster(id)!.TranslationId);
                break;
            case EventConditionEnumProto.BUFF_ID:
                Name("ec_buff", id => LiveContent.GetBuff(id).TranslationId);
                break;
            case EventConditionEnumProto.CONTAINS_BUFF_ID:
                Name("ec_contains_buff", id => LiveContent.GetBuff(id).TranslationId);
                Name("ec_buff", id => LiveContent.GetBuff(id).TranslationId);
                break;
            case EventConditionEnumProto.RESOURCE_NAME:
                Name("ec_resource_name", id => id);
                break;
            case EventConditionEnumProto.ROD_LEVEL or EventConditionEnumProto.CHEST_LEVEL:
                Show("ec_level", value);
                break;
            case EventConditionEnumProto.ROD_TAG or EventConditionEnumProto.TAG:
                Name("ec_tag", id => id);
                break;
            case EventConditionEnumProto.ROD_PROPERTY_ID:
                Name("ec_rod_property_id", id => LiveContent.GetRodProperty(id).TranslationId);
                break;
            case EventConditionEnumProto.ROD_PROPERTY_VALUE:
                Show("ec_rod_property_value", Percent(value));
                break;
            case EventConditionEnumProto.ROD_ID:
                Name("ec_rod_id", id => LiveContent.GetRod(id)!.TranslationId);
                break;
            case EventConditionEnumProto.FISH_ID:
                Name(
                    "ec_fish",
                    id =>
                        LiveContent.GetFish(id, canBeNull: true)?.TranslationId
                        ?? LiveContent.GetMonster(id).FishNamePhraselId
                );
                break;
            case EventConditionEnumProto.FISH_TRACKING_ID:
                Name("ec_fish", id => LiveContent.GetFish(LiveContent.GetFishTracking(id).FishId)!.TranslationId);
                break;
            case EventConditionEnumProto.MIN_STREAK:
                Show("ec_streak", value);
                break;
            case EventConditionEnumProto.LURE_ID:
                Name("ec_lure", GerProperParameterValueForLure);
                break;
            case EventConditionEnumProto.PERK_ID:
                Name("ec_perk", id => LiveContent.GetExtendedGearPerk(id).TranslationId);
                break;
            case EventConditionEnumProto.PERK_FISH:
                Name("ec_perk_fish", id => LiveContent.GetFish(id)!.TranslationId);
                break;
            case EventConditionEnumProto.WORST_PLACE or EventConditionEnumProto.BEST_PLACE:
                Show("ec_place", value);
                Show("br_place", value);
                break;
            case EventConditionEnumProto.LURE_LVL:
                Show("ec_lure_lvl", value);
                break;
            case EventConditionEnumProto.PLAYER_LEVEL:
                Show("ec_player_level", value);
                break;
            case EventConditionEnumProto.SKILL_ID:
                Name("ec_skill_id", id => id);
                break;
            case EventConditionEnumProto.SKILL_LEVEL:
                Show("ec_skill_level", value);
                break;
            case EventConditionEnumProto.ROUND:
                Show("ec_round", value);
                break;
            case EventConditionEnumProto.AD_PLACEMENT:
                Name("ec_ad_placement", id => id);
                break;
            case EventConditionEnumProto.THRESHOLD_ORDER:
                Name("ec_treshold_order", id => id);
                break;
            case EventConditionEnumProto.BAIT_QUALITY:
                Name(
                    "ec_bait_quality",
                    id => LiveContent.BaitLevels.FirstOrDefault(each => $"{each.Level}" == id)?.TranslationId ?? id
                );
                break;
            case EventConditionEnumProto.HOUSE_ID:
                Name("ec_building_id", id => id);
                break;
            case EventConditionEnumProto.HOUSE_LEVEL:
                Show("ec_building_level", value);
                break;
            case EventConditionEnumProto.BINGO_ID:
                Name("bingo_id", id => LiveContent.GetBingo(id)?.PhraselId ?? id);
                break;
            case EventConditionEnumProto.ARENA_FISH_ID:
                Name("ec_arena_fish", id => LiveContent.GetArenaFishModel(id).Name);
                break;
            case EventConditionEnumProto.ARENA_FISH_RARITY:
                Name("ec_arena_fish_rarity", id => LiveContent.GetArenaFishRarity(id).RarityName);
                break;
            case EventConditionEnumProto.ARENA_GEAR_ID:
                Name("ec_arena_gear_id", id => LiveContent.GetArenaRodDetails(id)!.Title);
                break;
            case EventConditionEnumProto.ARENA_GEAR_LEVEL:
                Show("ec_arena_gear_level", value);
                break;
            case EventConditionEnumProto.MONSTER_ID:
                Name("ec_monster_id", id => LiveContent.GetMonster(id).FishNamePhraselId);
                break;
            case EventConditionEnumProto.MONSTER_RARITY:
                Name("ec_monster_rarity", id => id);
                break;
            case EventConditionEnumProto.MONSTER_STARS:
                Show("ec_monster_stars", value);
                break;
            case EventConditionEnumProto.MONSTER_POINTS:
                Show("ec_monster_points", value);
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
