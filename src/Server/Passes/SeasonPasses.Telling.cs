using System.Globalization;
using Tarnhook.Protocol;
using Tarnhook.Rules.Passes;
using Tarnhook.Rules.Time;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Passes;

// What clients hear of it.
public sealed partial class SeasonPasses
{
    public override void Greet()
    {
        if (Now is { } season)
            Player.Send(Describe(season));
    }

    BattlePassInfoNotification Describe(Season season)
    {
        var info = new BattlePassInfoNotification();
        foreach (var pass in Passes)
        {
            if (TrackOf(season, pass.id!) is not { } track)
                continue;
            var basic = new BattlePassBasicInfo
            {
                id = pass.id,
                goldPassEnabled = track.IsGold,
                autoShowInfoWindow = pass.autoShowInfoWindow && !Explained.Contains(pass.id!),
                autoShowPremiumBoughtWindow = track.IsThanksDue && pass.premiumBoughtWindow?.enabled == true,
            };
            if (!HasNoEnd(pass))
                basic.timeToEnd = Run.Seconds(season.Run.End - World.Now);
            info.basicInfos.Add(basic);
            var (step, energy, needed) = pass.Standing(track.Energy, track.Spent);
            info.energyInfos.Add(
                new()
                {
                    id = pass.id,
                    energy = track.Energy,
                    energySpentOnBonus = track.Spent,
                    energyWithinThreshold = energy,
                    energyOfNextThreshold = needed,
                }
            );
            if (pass.progression is { } rules)
                info.progressionInfos.Add(Describe(pass, track, rules));
            info.missionsInfos.Add(Describe(season, pass));
            var steps = new BattlePassThresholdsInfo { id = pass.id, nextThresholdNo = step };
            steps.thresholdIdsToClaim.AddRange(Claimable(pass, track).Select(each => each.id!));
            steps.claimedThresholdIds.AddRange(track.Claimed);
            info.thresholdsInfos.Add(steps);
        }
        return info;
    }

    BattlePassProgressionInfo Describe(BattlePassProto pass, PassTrack track, BattlePassProgressionProto rules)
    {
        int filled = Filled(track, rules);
        var told = new BattlePassProgressionInfo
        {
            id = pass.id,
            value = filled,
            capacity = rules.capacity,
        };
        if (filled > 0)
            (told.nextFillUpIn, told.nextFillUpValue) = (
                Run.Seconds(track.EmptyAt - World.Now),
                rules.capacityPerFillUp
            );
        return told;
    }

    BattlePassMissionsInfo Describe(Season season, BattlePassProto pass)
    {
        var told = new BattlePassMissionsInfo { id = pass.id };
        if (Player.PassMissions.Today is { } today)
            told.dailyMissions = Describe(
                today.Missions.Where(mission => mission.Pass == pass.id),
                today.Run.End < season.Run.End ? today.Run.End : null
            );
        // Also when there are none any more: clients keep what they are not told of.
        told.timedMissions = Describe(
            Player.PassMissions.Evening?.Missions.Where(mission => mission.Pass == pass.id) ?? [],
            Player.PassMissions.Evening?.Run.End
        );
        var all = season.Missions.FindAll(mission => mission.Pass == pass.id);
        told.seasonMissions = Describe(
            all.Where(mission => mission.Start <= World.Now),
            all.Where(mission => mission.Start > World.Now).Min(mission => (DateTimeOffset?)mission.Start)
        );
        return told;
    }

    BattlePassMissionTypeInfo Describe(IEnumerable<DrawnMission> missions, DateTimeOffset? next)
    {
        var told = new BattlePassMissionTypeInfo();
        if (next is { } moment)
            told.timeToNext = Run.Seconds(moment - World.Now);
        foreach (var mission in missions)
            if (mission.Design(World.Content) is { } design && mission.Target(World.Content) is { } target)
                told.missions.Add(
                    new()
                    {
                        slotId = mission.Slot,
                        missionId = mission.Key,
                        translation = Sentence(design.description!, mission.Limit, target),
                        shortcut = WayTo(target),
                        currentProgress = mission.Done,
                        requiredProgress = mission.Limit,
                    }
                );
        return told;
    }

    static ParametrizedTranslation Sentence(string text, int amount, TargetProto target)
    {
        var sentence = new ParametrizedTranslation { isSet = true, translationId = text };
        sentence.parameters.Add(new() { key = "amount", value = amount.ToString(CultureInfo.InvariantCulture) });
        foreach (var condition in target.conditions)
            sentence.parameters.Add(
                new()
                {
                    key = condition.conditionType switch
                    {
                        TargetConditionProto.TargetConditionEnumProto.FISHERY_IDS => "water",
                        TargetConditionProto.TargetConditionEnumProto.FISH_IDS => "fish",
                        _ => "stars",
                    },
                    value = condition.condition,
                }
            );
        return sentence;
    }

    /// <summary>Where the player can do something for it.</summary>
    ShortcutModel WayTo(TargetProto target)
    {
        var way = new ShortcutModel { type = PlaceOf(target) };
        if (target.type == TargetProto.TargetTypeEnumProto.SKIRMISH_ENCOUNTER_FINISHED)
            way.parameters.Add(
                new()
                {
                    type = "SKIRMISH_ENCOUNTER_ID",
                    value = World.Content.Root.skirmishEncounterTable.FirstOrDefault()?.id,
                }
            );
        way.parameters.AddRange(
            from condition in target.conditions
            where condition.conditionType == TargetConditionProto.TargetConditionEnumProto.FISHERY_IDS
            select new ShortcutModelParameter { type = "FISHERY_ID", value = condition.condition }
        );
        return way;
    }

    static string PlaceOf(TargetProto target) =>
        target.type switch
        {
            TargetProto.TargetTypeEnumProto.SKIRMISH_ENCOUNTER_FINISHED => "SURVIVAL_HUB",
            TargetProto.TargetTypeEnumProto.DUEL_FINISHED => "DUEL",
            TargetProto.TargetTypeEnumProto.LURE_UPGRADED => "CARD_ALBUM",
            TargetProto.TargetTypeEnumProto.LURE_GAINED or TargetProto.TargetTypeEnumProto.BOOSTER_OPENED => "PACKS",
            TargetProto.TargetTypeEnumProto.EVENT_THRESHOLD_ACHIEVED => "EVENT_HUB",
            _ => "MAINSCREEN",
        };
}
