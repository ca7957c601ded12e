using Tarnhook.Protocol;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Rewards;

namespace Tarnhook.Server.State;

/// <summary>What nobody asks for: greetings, things that are due, and what parts make of the player's deeds.</summary>
public sealed partial class Player
{
    /// <summary>More rounds than this are no chain of consequences but a ring.</summary>
    const int MostRounds = 1000;

    readonly List<Deed> deeds = [];
    int keptDeeds;
    DateTimeOffset? nextBeat = DateTimeOffset.MinValue;
    bool hearApart;

    /// <summary>
    /// Tells all parts what the player has done, when the step in which he did it has succeeded. What they make of it is
    /// saved together with it.
    /// </summary>
    public void Did(Deed deed) => deeds.Add(deed);

    /// <summary>What no part has heard of yet.</summary>
    internal IReadOnlyList<Deed> Deeds => deeds;

    /// <summary>Does something of which nobody hears, neither the client nor other parts.</summary>
    internal void Quietly(Action action)
    {
        var (messages, done) = (outgoing.Count, deeds.Count);
        action();
        outgoing.RemoveRange(messages, outgoing.Count - messages);
        deeds.RemoveRange(done, deeds.Count - done);
    }

    /// <summary>What a client has to hear that has just got its profile.</summary>
    internal List<ProtoMessage> Greet()
    {
        KnowsProfile = true;
        // What is still to be claimed comes last: it leaves out what others have said of it.
        foreach (
            var type in World.Features.PartsWith(nameof(PlayerPart.Greet)).OrderBy(type => type == typeof(RewardBook))
        )
            Try(type, part => part.Greet());
        return Commit();
    }

    /// <summary>Does what is due by now, and answers what the client has to hear of it.</summary>
    internal List<ProtoMessage> Beat()
    {
        if (nextBeat == null || nextBeat > World.Now)
            return [];
        foreach (var type in World.Features.PartsWith(nameof(PlayerPart.Due)))
        {
            int rounds = 0;
            while (NextBeatOf(type) <= World.Now && rounds < MostRounds && Try(type, part => part.Beat()))
                rounds++;
            if (rounds == MostRounds)
                World.LogOnce($"{type.Name} never gets done what is due");
            // A client without a profile is greeted as soon as it has one.
            if (rounds > 0 && KnowsProfile)
                Try(type, part => part.Greet());
        }
        return Commit();
    }

    void PlanBeat() => nextBeat = World.Features.PartsWith(nameof(PlayerPart.Due)).Select(NextBeatOf).Min();

    DateTimeOffset? NextBeatOf(Type type)
    {
        DateTimeOffset? due = null;
        Look(type, part => due = part.Due);
        return due;
    }

    /// <summary>
    /// All parts hear in one step what the player has done, as hardly ever one of them fails. Should it, none has heard
    /// anything, and from then on each hears in a step of its own.
    /// </summary>
    void HearDeeds()
    {
        if (!hearApart)
        {
            var done = deeds.ToList();
            try
            {
                HearDeeds((type, hear) => hear(Part(type)));
                Keep();
                return;
            }
            catch
            {
                Rollback();
                deeds.AddRange(done);
                hearApart = true;
            }
        }
        HearDeeds((type, hear) => Try(type, hear));
    }

    void HearDeeds(Action<Type, Action<PlayerPart>> tell)
    {
        for (int round = 0; deeds.Count > 0 && round < MostRounds; round++)
        {
            var done = deeds.ToList();
            deeds.Clear();
            keptDeeds = 0;
            foreach (var type in World.Features.PartsWith(nameof(PlayerPart.Hear)))
                tell(type, part => done.ForEach(part.Hear));
        }
    }
}
