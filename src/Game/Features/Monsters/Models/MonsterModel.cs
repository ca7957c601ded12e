using Tarnhook.Content;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Vanity;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Monsters;

/// <summary>What has to be done before a monster comes.</summary>
public sealed class MonsterLockConditionModel(MonsterLock condition)
{
    public TextWithParameters Translation { get; } =
        DynamicTextBuilder.CreateFromParametrizedTranslation(condition.translation);
    public int CurrentProgress => condition.currentProgress;
    public int RequiredPoints => condition.requiredPoints;
    public ShortcutModel? Shortcut => condition.shortcut;
    public bool IsCompleted => CurrentProgress >= RequiredPoints;
}

/// <summary>Why a monster does not come yet.</summary>
public sealed class MonsterLockModel : UpdatableModel
{
    IReadOnlyList<MonsterLockConditionModel> conditionLocks = [];

    public bool HasTimeLock { get; private set; }
    public float SecondsToActivation { get; private set; }
    public TimeModel ActivationTimer { get; } = new(0);
    public bool HasConditionLock { get; private set; }
    public bool HasLock => HasTimeLock || HasConditionLock;

    public void Update(Monster monster, float secondsToActivation)
    {
        SecondsToActivation = secondsToActivation;
        HasTimeLock = secondsToActivation > 0;
        if (HasTimeLock)
            ActivationTimer.Update(secondsToActivation);
        conditionLocks = monster.locks.ConvertAll(each => new MonsterLockConditionModel(each));
        HasConditionLock = GetNotCompletedCondition() is not null;
        NotifyChanged();
    }

    public MonsterLockConditionModel? GetNotCompletedCondition() =>
        conditionLocks.FirstOrDefault(condition => !condition.IsCompleted);
}

/// <summary>A monster, and what the player has of it.</summary>
public sealed class MonsterModel : UpdatableModel, IComparable<MonsterModel>
{
    MonsterModel(MonsterContentModel content, Monster monster)
    {
        Content = content;
        Update(monster);
    }

    /// <summary>None of one that the design has dropped: it keeps no other away.</summary>
    public static MonsterModel? Create(Monster monster) =>
        LiveContent.GetMonster(monster.monsterId, allowNoExisting: true) is { } content ? new(content, monster) : null;

    public MonsterContentModel Content { get; }
    public string Id => Content.Id;

    /// <summary>The resource that is best bet on it.</summary>
    public string SuggestedVoucherId => Content.SuggestedVoucherId;

    /// <summary>The most that he has had for it; 0 when it was never caught.</summary>
    public int Points { get; private set; }
    public bool Caught => Points > 0;
    public StarsModel Stars { get; private set; } = new();
    public MonsterLockModel LockModel { get; } = new();
    public VanityItemContentModel? Trophy { get; private set; }

    /// <summary>Until it was caught only its shape.</summary>
    public ILoadEntry FishModel => (Caught ? Content.FishAsset : Content.ShapeAsset).ToDefaultEntry();
    public string Name => Phrasel.GetPhrasel(Caught ? Content.FishNamePhraselId : "monsters.unknown");

    public void Update(Monster monster)
    {
        Points = monster.maxPoints;
        Stars = new(monster.maxStars, monster.achievedStars);
        if (monster.trophyId is { Length: > 0 } trophy)
            Trophy = LiveContent.GetVanityItem(Vanity.VanityItemType.BoatMonsterTrophy, trophy);
        LockModel.Update(monster, monster.secondsToActivation);
        NotifyChanged();
    }

    /// <summary>Locked ones first, then by rarity.</summary>
    public int CompareTo(MonsterModel? other) =>
        other is null ? 0
        : LockModel.HasLock != other.LockModel.HasLock ? (LockModel.HasLock ? -1 : 1)
        : MonsterRarityHelper.GetRarityOrder(Content).CompareTo(MonsterRarityHelper.GetRarityOrder(other.Content));
}

/// <summary>All monsters of a water, in the order in which the server has told of them.</summary>
public sealed class MonsterSpotAllMonstersModel : UpdatableModel
{
    public OrderedDictionary<string, MonsterModel> Monsters { get; } = [];
    public int Caught => Monsters.Values.Count(monster => monster.Caught);
    public int Count => Monsters.Count;

    public void PopulateSpotWithMonsters(IEnumerable<Monster> monsters)
    {
        foreach (var monster in monsters)
            if (Monsters.TryGetValue(monster.monsterId ?? "", out var known))
                known.Update(monster);
            else if (MonsterModel.Create(monster) is { } added)
                Monsters.Add(added.Id, added);
        NotifyChanged();
    }
}
