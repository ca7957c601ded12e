using Tarnhook.Rules.Fight;

namespace Tarnhook.Fishing.Fight.Simulation;

/// <summary>Whether the hand does what the button says: the line is patient with who listens, and with nobody else.</summary>
sealed class Listener
{
    const double Dt = FightSimulation.StepSeconds;

    /// <summary>Seconds in which a new word is read and done.</summary>
    const double ToRead = 0.85;

    /// <summary>The same for slow ones. A hand that turns later has seen the bar, not the word.</summary>
    const double ToReadSlowly = 1.05;

    /// <summary>Seconds for which the line still holds after that: who is warned then has to read it, too.</summary>
    const double ToMend = 0.3;

    /// <summary>Seconds after which a hand that does not turn is at rest, whatever it is told.</summary>
    const double AtRest = 2.5;

    /// <summary>Seconds of a mere touch. Only a turn asks for no more.</summary>
    const double Touch = 0.1;

    HandOrder word;
    bool isPulling;
    double sinceWord;
    double sinceTurn;
    double patience;

    public bool IsPatient => patience > 0;

    /// <summary>Nor is there anything to warn of.</summary>
    public bool IsTrusted => patience > ToMend;

    public bool IsAwake => sinceTurn < AtRest;

    /// <summary>It has just turned against a word that it has long read.</summary>
    public bool Defies { get; private set; }

    /// <summary>It has looked at the fish, which is as good.</summary>
    public void Trust() => patience = ToRead + ToMend;

    public void Step(HandOrder told, bool pulls)
    {
        var stayed = sinceTurn;
        sinceWord = told == word ? sinceWord + Dt : 0;
        sinceTurn = pulls == isPulling ? sinceTurn + Dt : 0;
        (word, isPulling) = (told, pulls);
        patience -= Dt;
        var hasTurned = sinceTurn == 0;
        var obeys = pulls == (word is HandOrder.ReelIn or HandOrder.Hold or HandOrder.OnePull);
        Defies = hasTurned && !obeys && sinceWord > ToReadSlowly;
        if (obeys)
        {
            if (hasTurned ? sinceWord <= ToReadSlowly : IsAwake && IsTrusted)
                Trust();
        }
        else if (hasTurned && stayed < Math.Min(Touch, sinceWord) && word != HandOrder.OnePull)
            patience = 0;
    }
}
