using Tarnhook.Debug;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Contests;

// For makers.
public sealed partial class ChallengesManager
{
    /// <summary>All challenges of a day, one after the other.</summary>
    [Cheat(CheatTab.DEBUG, 29, "CHALLENGES")]
    public async Task<string> SetChallengesDate(string day = "2024-01-01")
    {
        var found = (
            await SendRequest<GetChallengesOnDayReply>(new GetChallengesOnDayRequest { day = day })
        ).challenges;
        return found.Count == 0
            ? $"No challenge on {day}"
            : string.Join(
                "\n\n",
                found.Select((challenge, at) => Describe(challenge, day, $"{at + 1} / {found.Count}"))
            );
    }

    static string Describe(ChallengeDataMsg challenge, string day, string number) =>
        $"""
            {challenge.header}, challenge {number} of {day}
            Id: {challenge.id}
            Bucket size: {challenge.bucketSize}
            Player level: {challenge.levelRange?.min} to {challenge.levelRange?.max}
            Time: {challenge.startTime} to {challenge.endTime}, {challenge.duration}
            Goal: {challenge.goal}
            Description: {challenge.description}
            """;
}
