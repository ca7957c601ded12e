namespace Tarnhook.Features.MainScreen;

/// <summary>
/// Chooses among the tips of all features. Whoever takes prizes hears of all that wait, one after another. Whoever lets them
/// lie hears of prizes and of things to do in turn: neither a heap of prizes nor a long list of things to do hides the other.
/// Of each kind that comes first which was said least, and then what matters most.
/// </summary>
public sealed class Tips
{
    /// <summary>So many fish one and the same feature may ask for something.</summary>
    const int Patience = 3;

    readonly List<Source> sources = [];
    Source? current;
    int fishBefore;

    /// <summary>He went where a tip led, such as into a duel: what is said since then he has hardly seen.</summary>
    bool isOnHisWay;

    public void Add(Func<Tip?> tip) => sources.Add(new(tip));

    public IEnumerable<Tip> All => sources.Select(source => source.Now).OfType<Tip>().OrderBy(tip => tip.Pull);

    /// <summary>
    /// As things stand now. What is being said stays until it is done, until it was heard for some fish, or until something
    /// matters more: no sentence changes while it is read.
    /// </summary>
    /// <param name="fish">How many the player has caught.</param>
    public Tip? Choose(int fish)
    {
        foreach (var source in sources)
            source.Look();
        // Whoever casts again from the shore, without coming back here, has not followed it either.
        var isHeard =
            current is { Now: not null, IsNextOne: false }
            && fish != fishBefore
            && !isOnHisWay
            && current.Hear(Math.Max(1, fish - fishBefore));
        if (isHeard)
            LetPrizesWait(IsPrize(current!));
        isOnHisWay &= fish == fishBefore;
        fishBefore = fish;
        // Of all that ends only one comes before the prizes: there are days when everything does.
        var first = sources.Where(source => source.Now?.Pull == Pull.Ending).MinBy(Left);
        if (isHeard || current is not { Now: not null, IsNextOne: false } || sources.Any(Interrupts))
            current = sources.Where(source => source.Now is not null).MinBy(Order);
        return current?.Now;

        Pull PullOf(Source source) => source.Now!.Pull == Pull.Ending && source != first ? Pull.New : source.Now.Pull;

        // Also a prize that was said before comes back as soon as it is their turn, and so does a new level.
        (bool IsLater, int Turns, Pull Pull, int Said, float Left) Order(Source source) =>
            (
                source.Waits,
                source.Now!.Pull is Pull.Ready or Pull.Level ? 0 : source.Turns,
                PullOf(source),
                source.Turns,
                Left(source)
            );

        bool Interrupts(Source other) =>
            other.Now is not null
            && !other.Waits
            && other.Turns <= current.Turns
            && (PullOf(other), !IsOverSoon(other.Now)).CompareTo((current.Now.Pull, !IsOverSoon(current.Now))) < 0;
    }

    /// <summary>Within the hour: that does not wait for the next fish.</summary>
    static bool IsOverSoon(Tip tip) =>
        tip is { Pull: Pull.Ending, Until: { IsFinished: false, TimeToEnd: < Timer.HOUR } };

    /// <summary>The player goes where the tip leads. When he is back, it is the turn of others.</summary>
    public void Follow()
    {
        if (current is null)
            return;
        current.IsFollowed = isOnHisWay = true;
        if (current.Now?.Pull != Pull.Ready)
            LetPrizesWait(false);
    }

    void LetPrizesWait(bool wait)
    {
        foreach (var source in sources)
            source.Waits = wait && source.Now is not null && IsPrize(source);
    }

    static float Left(Source source) => source.Now!.Until?.TimeToEnd ?? float.MaxValue;

    static bool IsPrize(Source source) => source.Now!.Pull == Pull.Ready;

    sealed class Source(Func<Tip?> tip)
    {
        public Tip? Now { get; private set; }

        /// <summary>Through how many fish it was said, since its last turn.</summary>
        int heard;

        /// <summary>How often it was said for long enough.</summary>
        public int Turns { get; private set; }

        public bool IsFollowed { private get; set; }

        /// <summary>One has been taken, and there is more of it: now it is the turn of others.</summary>
        public bool IsNextOne { get; private set; }

        /// <summary>More prizes have come to those that it tells of: nobody has let these lie.</summary>
        bool hasGrown;

        /// <summary>That has counted for him once since its last turn: at first some come with nearly each fish.</summary>
        bool isSpared;

        /// <summary>A prize that he has heard of long enough, or gone for: something to do comes first.</summary>
        public bool Waits { get; set; }

        public void Look()
        {
            var before = Now;
            Now = null;
            IsNextOne = hasGrown = false;
            // One feature that fails does not silence the others.
            Faults.Run(() => Now = tip());
            if (Now is { Pull: Pull.Ending } && !Tip.IsSoon(Now.Until))
                Now = Now with { Pull = Pull.New };
            // Something else than before deserves to be heard anew.
            if (Now is null || before is not null && (before.Pull, before.Icon) != (Now.Pull, Now.Icon))
                (heard, isSpared, Turns, Waits) = (0, false, 0, false);
            else if (IsFollowed || before is { Pull: Pull.Ready, Goal: null } && before.Why != Now.Why)
                (IsNextOne, Waits, heard, isSpared, Turns) = (true, Now.Pull == Pull.Ready, 0, false, Turns + 1);
            else
                hasGrown = before?.Count < Now.Count;
            IsFollowed = false;
        }

        /// <returns>Now it is the turn of others.</returns>
        public bool Hear(int fish)
        {
            if (hasGrown && !isSpared)
            {
                isSpared = true;
                return false;
            }
            if ((heard += fish) < Patience)
                return false;
            (heard, isSpared, Turns) = (0, false, Turns + 1);
            return true;
        }
    }
}
