namespace Tarnhook.Engine;

/// <summary>Steps laid out in time; can be moved to any moment, in both directions, without garbage.</summary>
sealed class Timeline(Step[] steps)
{
    readonly Step[] order = [.. steps];
    int round;
    bool blending;

    public Step[] Steps => steps;
    public float Length { get; private set; }
    public float At { get; private set; }

    /// <summary>Lays the steps out anew; each will start from the value it finds then.</summary>
    public void Begin()
    {
        round++;
        At = 0;
        blending = false;
        foreach (var step in steps)
            step.Begun = step.Passed = step.Captured = false;
        Plan();
    }

    /// <summary>Finds the place of each step; a length may have changed.</summary>
    public void Plan()
    {
        Length = 0;
        var before = 0f;
        foreach (var step in steps)
        {
            step.Length = step.Seconds;
            step.Start = before = step.InsertedAt ?? (step.Joined ? before : Length);
            Length = Math.Max(Length, step.Start + step.Length);
        }
        Sort();
    }

    /// <summary>Whoever moves it further up the stack stops there: its callback has changed the course.</summary>
    public void Interrupt() => round++;

    /// <summary>Sets all values of that moment. False when a callback interrupted it.</summary>
    public bool MoveTo(float time, float blend = 1, bool calls = true) =>
        time >= At ? Forwards(time, blend, calls) : Backwards(time, blend, calls);

    /// <summary>Everything back to where this round began, to go through it again.</summary>
    public void Again()
    {
        for (var i = order.Length - 1; i >= 0; i--)
        {
            var step = order[i];
            if (step.Begun)
                step.Apply(0, 1);
            step.Begun = step.Passed = false;
        }
        At = 0;
    }

    public void Restore()
    {
        for (var i = order.Length - 1; i >= 0; i--)
            order[i].Restore();
    }

    bool Forwards(float time, float blend, bool calls)
    {
        var mine = round;
        var wasBlending = blending;
        blending = blend < 1;
        At = time;
        foreach (var step in order)
        {
            if (step.Start > time)
                break;
            // Until a blend is over, values that are set and done still have a way to go.
            if (step.Passed && !wasBlending)
                continue;
            if (!step.Begun)
                step.Begin();
            var passed = step.Passed;
            // Compared with its end, as the next step is: a quotient could still be a hair short of it.
            var t = time >= step.Start + step.Length ? 1 : (time - step.Start) / step.Length;
            step.Passed = t >= 1;
            step.Apply(t, blend);
            Tell(step);
            if (calls && step.Passed && !passed)
                step.Call();
            if (mine != round)
                return false;
        }
        return true;
    }

    bool Backwards(float time, float blend, bool calls)
    {
        var mine = round;
        At = time;
        for (var i = order.Length - 1; i >= 0; i--)
        {
            var step = order[i];
            if (!step.Begun || step.Start + step.Length <= time)
                continue;
            var t = step.Length <= 0 ? 0 : Math.Max((time - step.Start) / step.Length, 0);
            step.Passed = false;
            step.Begun = t > 0;
            step.Apply(t, blend);
            Tell(step);
            if (calls && !step.Begun)
                step.Call();
            if (mine != round)
                return false;
        }
        return true;
    }

    static void Tell(Step step)
    {
        if (step.Change.Node is { IsDestroyed: false } node)
            MotionLoop.Touch(node);
    }

    // Few and nearly in order already.
    void Sort()
    {
        steps.CopyTo(order, 0);
        for (var i = 1; i < order.Length; i++)
        {
            var step = order[i];
            var to = i;
            for (; to > 0 && order[to - 1].Start > step.Start; to--)
                order[to] = order[to - 1];
            order[to] = step;
        }
    }
}
