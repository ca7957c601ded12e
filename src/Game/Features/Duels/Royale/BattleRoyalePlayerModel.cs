using Tarnhook.Features.Vanity;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Duels;

/// <summary>Somebody in a battle royale.</summary>
public sealed class BattleRoyalePlayerModel(PlayerCardModel card, bool isMe) : UpdatableModel
{
    BattleRoyaleRoundModel? roundModel;
    int place;

    public PlayerCardModel Card => card;
    public int PlayerId => card.Profile!.PlayerId;
    public bool IsMe => isMe;
    public int Points { get; private set; }
    public bool IsAlive { get; private set; }

    /// <summary>The last round that he was in.</summary>
    public int DeathRoundNumber { get; private set; }

    /// <summary>Where he stands in the list, from 0 on.</summary>
    public int Index { get; private set; }
    public int Place => place;

    /// <summary>He would be out if the round ended now.</summary>
    public bool IsInDropZone => Points == 0 || place > (roundModel?.LastPromotedPlace ?? 0);

    public void Update(BattleRoyaleGamePlayerInfo info)
    {
        Points = info.points;
        if (IsAlive && !info.alive)
            DeathRoundNumber = (roundModel?.Number ?? 1) - 1;
        IsAlive = info.alive;
    }

    public void UpdatePlace(int newPlace)
    {
        place = newPlace;
        NotifyChanged();
    }

    public void UpdateIndex(int index) => Index = index;

    public void UpdateRoundModel(BattleRoyaleRoundModel round) => roundModel = round;
}

/// <summary>How somebody has done, for the list at the end.</summary>
public sealed class BattleRoyalePlayerResultModel : UpdatableModel
{
    public BattleRoyalePlayerResultModel(
        BattleRoyalePlayerResult record,
        PlayerCardModel card,
        PlayerCardModel myCard,
        int myFinalRound
    )
    {
        IsMe = record.playerId == myCard.Profile!.PlayerId;
        Card = IsMe ? myCard : card;
        Place = record.place;
        IsAliveLongerThenMe = record.round > myFinalRound;
        NextRoundNumber = IsAliveLongerThenMe ? record.round : 0;
    }

    public PlayerCardModel Card { get; }

    /// <summary>His place is not known yet.</summary>
    public bool IsAliveLongerThenMe { get; }
    public int Place { get; }

    /// <summary>That he has reached.</summary>
    public int NextRoundNumber { get; }
    public bool IsMe { get; }
}
