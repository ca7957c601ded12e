using Tarnhook.Content;

namespace Tarnhook.Player;

/// <summary>Whether several fish can be hooked at once, and whether they are.</summary>
public enum MultiFishingMultiplierStatus
{
    LockedFeature = 0,
    Enabled = 1,
    Disabled = 2,
}

/// <summary>
/// How many fish the player hooks at one cast. The best customers may choose among the multipliers of their tier; a
/// happy hour can add more.
/// </summary>
public sealed class MultiFishingModel : UpdatableModel
{
    public const int BASE_MULTIPLIER = 1;
    const int BASE_MULTIPLIER_INDEX = -1;

    List<int> baseMultipliers = [];
    List<int> happyHourMultipliers = [];
    List<int> adjustedMultipliers = [];
    int multiplierIndex = BASE_MULTIPLIER_INDEX;

    public bool HasHappyHourEffect => happyHourMultipliers.Count > 0;
    public string? AppliedHappyHourId { get; set; }
    public MultiFishingMultiplierStatus MultiplierStatus { get; private set; }
    public GameModeType CurrentGameMode { get; private set; }
    public int Multiplier =>
        adjustedMultipliers.ElementAtOrDefault(multiplierIndex) is > 0 and var chosen ? chosen : BASE_MULTIPLIER;
    public bool Active => LiveContent.MultiFishingSettings.IsEnabled && Multiplier > BASE_MULTIPLIER;

    /// <summary>Guests of honour are there before it opens.</summary>
    public bool IsClosed
    {
        get;
        set => UpdateValue(ref field, value);
    }

    bool HasVipTier => adjustedMultipliers.Count > 0;
    bool CanChoose => HasVipTier && MultiplierStatus != MultiFishingMultiplierStatus.LockedFeature;

    /// <summary>What the button would choose; after the last one comes a single fish again.</summary>
    public int GetNextMultiplier() =>
        CanChoose
            ? adjustedMultipliers.ElementAtOrDefault(multiplierIndex + 1) is > 0 and var next
                ? next
                : BASE_MULTIPLIER
            : BASE_MULTIPLIER;

    /// <param name="multipliers">What the player's tier allows.</param>
    public void UpdateVipTier(IEnumerable<int> multipliers)
    {
        baseMultipliers = [.. multipliers];
        Adjust();
    }

    /// <summary>Adds the multipliers of a happy hour, or takes them away again.</summary>
    public void SetupHappyHourEffect(IReadOnlyCollection<uint>? more)
    {
        happyHourMultipliers = [.. (more ?? []).Select(m => (int)m)];
        Adjust();
    }

    void Adjust()
    {
        adjustedMultipliers = [.. baseMultipliers.Union(happyHourMultipliers)];
        // The one that he had chosen may have gone.
        if (multiplierIndex >= adjustedMultipliers.Count)
            multiplierIndex = BASE_MULTIPLIER_INDEX;
        NotifyChanged();
    }

    public void SetupMultiplierForGameMode(GameModeType mode)
    {
        if (!HasVipTier)
            return;
        CurrentGameMode = mode;
        ResetMultiplier();
    }

    public void ChangeMultiplier()
    {
        if (!CanChoose)
            return;
        multiplierIndex = multiplierIndex + 1 < adjustedMultipliers.Count ? multiplierIndex + 1 : BASE_MULTIPLIER_INDEX;
        NotifyChanged();
    }

    public void ResetMultiplier()
    {
        multiplierIndex = BASE_MULTIPLIER_INDEX;
        NotifyChanged();
    }

    public override void NotifyChanged()
    {
        MultiplierStatus =
            IsClosed
            || !HasVipTier
            || !LiveContent.MultiFishingSettings.MultiFishingModeEnabled.GetValueOrDefault(CurrentGameMode)
                ? MultiFishingMultiplierStatus.LockedFeature
            : Multiplier > BASE_MULTIPLIER ? MultiFishingMultiplierStatus.Enabled
            : MultiFishingMultiplierStatus.Disabled;
        base.NotifyChanged();
    }
}
