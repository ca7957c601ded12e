namespace Tarnhook.Features.Rewards;

/// <summary>How far a goal is that ends in a reward.</summary>
public enum ClaimableModelState
{
    IN_PROGRESS = 0,
    READY_TO_CLAIM = 1,
    COMPLETED = 2,
}

/// <summary>A goal that goes through levels; each brings a reward that the player fetches.</summary>
public class ClaimableModel : UpdatableModel
{
    public event Action? levelChanged;

    public int CurrentLevel
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            NotifyChanged();
            levelChanged?.Invoke();
        }
    }

    public ClaimableModelState State
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            NotifyChanged();
        }
    }

    public bool IsCompleted => State == ClaimableModelState.COMPLETED;

    /// <summary>Observers hear of it once.</summary>
    public void Update(int currentLevel, ClaimableModelState state)
    {
        Lock();
        (State, CurrentLevel) = (state, currentLevel);
        Unlock();
    }
}
