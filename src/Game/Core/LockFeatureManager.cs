using Tarnhook.Content;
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
        LockFeature.Source = GetLockModel;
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
