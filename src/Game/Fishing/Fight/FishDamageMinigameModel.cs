using Tarnhook.Fishing.Fight.Simulation;

namespace Tarnhook.Fishing.Fight;

/// <summary>The strength of the hooked fish, and the hits that the screen has still to show.</summary>
public sealed class FishDamageMinigameModel : UpdatableModel
{
    public float FishHP { get; private set; }
    public float FishMaxHP { get; private set; } = 1;
    public float FirstStrikeDamage { get; private set; }

    /// <summary>Hit points that the fish loses in a second.</summary>
    public float Damage { get; private set; }

    /// <summary>What it has lost since the last hit that was shown.</summary>
    public float TakenDamage { get; private set; }
    public bool ShouldTakeDamage { get; private set; }
    public bool TakeFirstStrikeDamage { get; private set; }

    /// <summary>A strike that had gathered its strength has fallen in this fight.</summary>
    public bool CriticalStrike { get; private set; }

    /// <summary>The first strike alone was enough: nobody had to fight.</summary>
    public bool FellAtOnce => FirstStrikeDamage >= FishMaxHP;

    /// <summary>0 for a fresh fish, 1 for a beaten one.</summary>
    public float NormalizedProgress => 1 - FishHP / FishMaxHP;

    /// <summary>Whoever shows a hit says so, and it is not shown again.</summary>
    public void AfterDamageTaken()
    {
        ShouldTakeDamage = false;
        TakenDamage = 0;
    }

    internal void Update(FightTerms terms)
    {
        AfterDamageTaken();
        (FirstStrikeDamage, Damage) = (terms.FirstStrikeDamage, terms.Damage);
        FishHP = FishMaxHP = terms.FishHp;
    }

    internal void Strike(float damage)
    {
        CriticalStrike = true;
        Hit(damage, first: true);
    }

    internal void Hit(float damage, bool first)
    {
        TakenDamage += damage;
        ShouldTakeDamage = true;
        TakeFirstStrikeDamage = first;
    }

    internal void Show(in FightFrame frame)
    {
        if (frame.FishMaxHp > 0)
            (FishHP, FishMaxHP) = (frame.FishHp, frame.FishMaxHp);
    }
}
