using System.Globalization;
using Tarnhook.Content;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Localization;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Achievements;

/// <summary>Something that the player is asked to do, and the sentence that asks him.</summary>
public class QuestContentModel(QuestProto proto) : TranslatableItemContentModel(proto.id, proto.translationId)
{
    readonly QuestGoalContentModel questGoal = new(proto.goal ?? new());
    readonly List<QuestConditionContentModel> questConditions = QuestConditionContentModel.CreateFromQuestMsg(proto);
    string? translation;
    int edition;
    bool lastUseMetricSystem;

    public float TargetValue { get; } = proto.goal?.value ?? 0;
    public float TargetValueWithUnit => IsWeightGoal ? PhraselValues.KgToLbsIfEnabled(TargetValue) : TargetValue;
    public bool IsWeightGoal => questGoal.IsWeight;

    /// <summary>A fish that counts where not all of them do, else what is to be done.</summary>
    public ILoadEntry Icon =>
        questConditions.Find(condition => condition.Example is not null)?.Example?.SmallIcon?.ToDefaultEntry()
        ?? LoadEntry.CreateFromResource($"icons/{questGoal.Icon}");
    public RewardContentModel? Reward => LiveContent.GetReward(proto.reward);

    /// <summary>In the player's language and units.</summary>
    public string ConditionTranslation
    {
        get
        {
            if (translation is not null && edition == Texts.Edition && lastUseMetricSystem == Phrasel.UseMetricSystem)
                return translation;
            (edition, lastUseMetricSystem) = (Texts.Edition, Phrasel.UseMetricSystem);
            translation = Phrasel
                .GetPhrasel(TranslationId)
                .Replace(questGoal.TranslationReplacementKey, questGoal.TranslationReplacementValue)
                // "{qg_quantity:rare fish|rare fishes}": the words for one and for many.
                .Replace(questGoal.TranslationReplacementKey[..^1] + ":", "{0:");
            foreach (var condition in questConditions)
                translation = translation.Replace(
                    condition.TranslationReplacementKey,
                    condition.TranslationReplacementValue
                );
            return translation = PhraselInstance.Format(translation, [TargetValueWithUnit]);
        }
    }
}

/// <summary>The quest of a step of an achievement.</summary>
public sealed class AchievementQuestContentModel(QuestProto proto) : QuestContentModel(proto);

/// <summary>How much is asked for. Its mark in the sentence is "{qg_quantity}", for example.</summary>
public sealed class QuestGoalContentModel(GoalProto proto)
{
    public string TranslationReplacementKey { get; } = $"{{qg_{proto.goalType.ToString().ToLowerInvariant()}}}";
    public bool IsWeight => proto.goalType == QuestGoalTypeEnumProto.SUM_WEIGHT;
    public string Icon =>
        proto.goalType switch
        {
            QuestGoalTypeEnumProto.SUM_UNIQUE_FISH => "album",
            QuestGoalTypeEnumProto.SUM_GEAR_UPGRADE
            or QuestGoalTypeEnumProto.SUM_FUSION
            or QuestGoalTypeEnumProto.SUM_UNIQUE_LURE => "lure",
            QuestGoalTypeEnumProto.PLAYER_LVL => "experience",
            QuestGoalTypeEnumProto.FISHERY_UNLOCK => "map",
            QuestGoalTypeEnumProto.SUM_OPEN_BOOSTER => "gift",
            QuestGoalTypeEnumProto.SUM_USE_BUFF => "sonar",
            QuestGoalTypeEnumProto.SUM_STARS => "star",
            QuestGoalTypeEnumProto.DUEL_FINISHED or QuestGoalTypeEnumProto.DEVISION_UNLOCK => "duel",
            QuestGoalTypeEnumProto.SUM_SC => "coin",
            QuestGoalTypeEnumProto.SUM_COMPLETED_QUEST or QuestGoalTypeEnumProto.PARTICIPATE_IN_CHAMPIONSHIP => "medal",
            _ => "fish",
        };
    public IValueConverter CurrentConverter =>
        IsWeight ? Phrasel.Values.SimpleWeightConverter : Phrasel.Values.ValueConverter;
    public string TranslationReplacementValue =>
        IsWeight ? CurrentConverter.Convert(proto.value) : proto.value.ToString("#,0.##", CultureInfo.CurrentCulture);
}

/// <summary>What narrows a quest down. Its mark in the sentence is "{qc_fish}", for example.</summary>
public class QuestConditionContentModel(ConditionProto proto)
{
    protected string Value => proto.value;

    /// <summary>The value as a key.</summary>
    protected string TranslationReplacementId { get; } = proto.value.ToLowerInvariant();
    public QuestConditionTypeEnumProto Type => proto.conditionType;
    public string TranslationReplacementKey { get; } = $"{{qc_{proto.conditionType.ToString().ToLowerInvariant()}}}";
    public string TranslationReplacementValue => CreateTranslationReplacementValue();

    /// <summary>A fish that it lets count; none where it asks for something else.</summary>
    public virtual FishContentModel? Example =>
        Type == QuestConditionTypeEnumProto.EXACT_RARITY
            ? LiveContent.AllFish.FirstOrDefault(fish =>
                fish.Rarity.ToString().Equals(Value, StringComparison.OrdinalIgnoreCase)
            )
            : null;

    protected virtual string CreateTranslationReplacementValue() => Phrasel.GetPhrasel(TranslationReplacementId);

    public static List<QuestConditionContentModel> CreateFromQuestMsg(QuestProto quest) =>
        quest.conditions.ConvertAll(CreateCondition);

    static QuestConditionContentModel CreateCondition(ConditionProto condition) =>
        condition.conditionType switch
        {
            QuestConditionTypeEnumProto.SIZE => new SizeQuestConditionContentModel(condition),
            QuestConditionTypeEnumProto.WEIGHT => new WeightQuestConditionContentModel(condition),
            QuestConditionTypeEnumProto.FISH => new FishQuestConditionContentModel(condition),
            QuestConditionTypeEnumProto.POINTS => new PointsQuestConditionContentModel(condition),
            _ => new(condition),
        };
}

/// <summary>Only fish of this size.</summary>
public sealed class SizeQuestConditionContentModel(ConditionProto proto) : QuestConditionContentModel(proto)
{
    protected override string CreateTranslationReplacementValue() =>
        LiveContent.AllFishSizeCategories.FirstOrDefault(size =>
            size.Id.Equals(TranslationReplacementId, StringComparison.OrdinalIgnoreCase)
        )
            is { } size
            ? Phrasel.GetPhrasel(size.TranslationId)
            : Value;
}

/// <summary>Only fish of this weight, in kilograms.</summary>
public sealed class WeightQuestConditionContentModel(ConditionProto proto) : QuestConditionContentModel(proto)
{
    protected override string CreateTranslationReplacementValue() =>
        float.TryParse(Value, CultureInfo.InvariantCulture, out var kilograms)
            ? Phrasel.Values.SimpleWeightConverter.Convert(kilograms)
            : Value;
}

/// <summary>Only fish worth so much.</summary>
public sealed class PointsQuestConditionContentModel(ConditionProto proto) : QuestConditionContentModel(proto)
{
    protected override string CreateTranslationReplacementValue() => Value;
}

/// <summary>Only these species.</summary>
public sealed class FishQuestConditionContentModel(ConditionProto proto) : QuestConditionContentModel(proto)
{
    public IEnumerable<FishContentModel> Fish =>
        TranslationReplacementId
            .Split(' ', StringSplitOptions.RemoveEmptyEntries)
            .Select(id => LiveContent.GetFish(id, canBeNull: true))
            .OfType<FishContentModel>();

    public override FishContentModel? Example => Fish.LastOrDefault();

    protected override string CreateTranslationReplacementValue() =>
        string.Join(", ", Fish.Select(fish => Phrasel.GetPhrasel(fish.TranslationId)));
}
