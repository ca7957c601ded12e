using Tarnhook.Content;
using Tarnhook.Features.Buffs;
using Tarnhook.Protocol;

namespace Tarnhook;

public partial class Game
{
    public LockFeatureManager LockFeatureManager { get; private set; } = null!;
}

/// <summary>Knows which features are still locked. The server decides it; the design says what opens them.</summary>
public sealed class LockFeatureManager : AbstractGameManager
{
    readonly Dictionary<LockFeatureType, LockFeatureModel> lockedFeatures = new()
    {
        [LockFeatureType.NONE] = new(new LockFeatureContentModel(), false),
    };

    /// <summary>Those that somebody has a button, tab or the like for.</summary>
    readonly HashSet<LockFeatureType> shown = [];

    public override void OnGameStarted()
    {
        base.OnGameStarted();
        Register<UnlockedFeatureMessage>(message => Unlock(message.type));
        Register<ShowLockedFeatureMessage>(message => MarkShowLock(message.type));
        Game.PlayerManager.initData += InitData;
    }

    /// <summary>From here on the locks know what opens them.</summary>
    public override void SetupWithContentModel()
    {
        base.SetupWithContentModel();
        LockFeature.Source = type =>
        {
            shown.Add(type);
            return GetLockModel(type);
        };
    }

    public override void OnGameStopped()
    {
        base.OnGameStopped();
        LockFeature.Source = null;
    }

    /// <summary>Always the same for one feature: it follows whatever the server says of it.</summary>
    public LockFeatureModel GetLockModel(LockFeatureType type)
    {
        if (!lockedFeatures.TryGetValue(type, out var model))
            lockedFeatures[type] = model = new(LiveContent.GetLockedFeature(type), false);
        return model;
    }

    public bool IsLocked(LockFeatureType type) => GetLockModel(type).Locked;

    /// <exception cref="ArgumentException">The id names no feature.</exception>
    public LockFeatureModel GetLockModel(string id) => GetLockModel(GetLockType(id));

    /// <exception cref="ArgumentException">The id names no feature.</exception>
    public static LockFeatureType GetLockType(string id) => LockFeatureContentModel.GetType(id);

    /// <summary>What is no feature is not locked.</summary>
    public bool IsLocked(string id) => HasLockFeature(id) && GetLockModel(id).Locked;

    public bool ShowWhenLocked(string id) => HasLockFeature(id) && GetLockModel(id).ShowLock;

    public bool HasLockFeature(string id) => Enum.TryParse<LockFeatureType>(id, ignoreCase: true, out _);

    /// <summary>What this level opens, of all that has a place on some screen.</summary>
    public IEnumerable<LockFeatureModel> GetUnLockedFeaturesByPlayerLevel(int playerLevel) =>
        lockedFeatures.Values.Where(model =>
            model is { Strategy.Type: LockTypeEnumProto.LVL }
            && model.UnlockValue == playerLevel
            && shown.Contains(model.Type)
            && model.Type
                is not (
                    LockFeatureType.CUSTOM
                    or LockFeatureType.PRO_BAITS
                    or LockFeatureType.OFFER_PACK
                    or LockFeatureType.MAP
                    or LockFeatureType.QUESTS
                    or LockFeatureType.PROFILE
                )
        );

    /// <summary>The lock over the button of a helper.</summary>
    public static LockFeatureType Convert(BuffType type) =>
        type switch
        {
            BuffType.LURE_LEVEL => LockFeatureType.BUFF_WEIGHT,
            BuffType.FISH_PROBABILITY => LockFeatureType.BUFF_PROBABILITY,
            BuffType.DAMAGE => LockFeatureType.BUFF_SPEED,
            BuffType.SONAR => LockFeatureType.BUFF_SONAR,
            BuffType.GOOD_LUCK => LockFeatureType.BUFF_LUCK,
            BuffType.FISHING_LINE => LockFeatureType.BUFF_FISHING_LINE,
            _ => LockFeatureType.NONE,
        };

    void InitData(MyProfileReply profile)
    {
        foreach (var type in profile.lockedFeatures)
            Of(type).Locked = true;
        foreach (var type in profile.showLockedFeatures)
            MarkShowLock(type);
    }

    void MarkShowLock(LockedFeatureType type) => Of(type).ShowLock = true;

    /// <summary>Tells it once, whatever was known of the lock before.</summary>
    void Unlock(LockedFeatureType type)
    {
        var model = Of(type);
        model.Lock();
        (model.Locked, model.ShowLock) = (false, false);
        model.Unlock();
    }

    LockFeatureModel Of(LockedFeatureType type) => GetLockModel(type.Named<LockFeatureType>());
}
