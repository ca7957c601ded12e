namespace Tarnhook.Features.BossHunt;

/// <summary>What the player is about to do in a hunt: his bet, and the fight that he has paid for.</summary>
public sealed class BossHuntPlayerStateModel : UpdatableModel
{
    int betIndex;

    public BossHuntPlayerStateModel(BossHuntModel hunt, BossCollectionProfileModel? collection)
    {
        (BossHuntModel, BossCollectionProfileModel) = (hunt, collection);
        hunt.Register(NotifyChanged);
    }

    public BossHuntModel BossHuntModel { get; }

    /// <summary>None while the album is closed.</summary>
    public BossCollectionProfileModel? BossCollectionProfileModel { get; }
    public bool IsBossCollectionEnabled => BossCollectionProfileModel is not null;

    /// <summary>Those of the stretch on which the player is; none when he is on none.</summary>
    public IReadOnlyList<BossHuntBetContentModel> Bets => BossHuntModel.CurrentSectionModel?.Bets ?? [];

    /// <summary>Another stretch can have fewer of them.</summary>
    public int SelectedBetIndex => Math.Clamp(betIndex, 0, Math.Max(0, Bets.Count - 1));
    public BossHuntBetContentModel? SelectedBet => Bets.ElementAtOrDefault(SelectedBetIndex);
    public bool IsMinBet => SelectedBetIndex == 0;
    public bool IsMaxBet => SelectedBetIndex >= Bets.Count - 1;

    /// <summary>Points have been won that nobody has shown yet.</summary>
    public bool HasPointsToClaim => BossHuntModel.PreviousPoints < BossHuntModel.Points;

    /// <summary>0 between two fights.</summary>
    public long FightId { get; set; }

    public void SetBet(int index)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(index);
        ArgumentOutOfRangeException.ThrowIfGreaterThanOrEqual(index, Bets.Count);
        betIndex = index;
        NotifyChanged();
    }

    public void SetBet(BossHuntBetContentModel bet) => SetBet(Bets.ToList().IndexOf(bet));

    public void PrevBet()
    {
        if (!IsMinBet)
            SetBet(SelectedBetIndex - 1);
    }

    public void NextBet()
    {
        if (!IsMaxBet)
            SetBet(SelectedBetIndex + 1);
    }

    public void ClampBet() => betIndex = SelectedBetIndex;

    public void OnFightStarted(long fightId) => FightId = fightId;

    /// <summary>The next bet is one that he can still pay.</summary>
    public void OnFightFinished()
    {
        FightId = 0;
        while (!IsMinBet && SelectedBet!.ResourceCost > BossHuntModel.TicketResourceModel.Amount)
            betIndex = SelectedBetIndex - 1;
        NotifyChanged();
    }

    public override void Dispose()
    {
        BossHuntModel.Unregister(NotifyChanged);
        base.Dispose();
    }
}
