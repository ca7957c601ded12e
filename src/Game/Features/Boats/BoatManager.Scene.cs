using System.Numerics;
using Tarnhook.Content;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Boats;

// Boats on the water where somebody fishes.
public sealed partial class BoatManager
{
    /// <summary>Metres: of the opponent's boat in a duel, and of those that pass by far out.</summary>
    static readonly Vector2 otherPlace = new(-17, 52);
    const float Offing = 92,
        BeyondView = 62;

    /// <summary>Seconds between two that pass by.</summary>
    const int ShortestCalm = 25,
        LongestCalm = 80;

    readonly List<BoatModel> others = [];
    FreeSailing? opponent;
    string? shownWater;

    /// <summary>Of waters: who comes back to one soon does not meet twice as many boats there.</summary>
    int visits;

    public override void OnGameModelAvailable()
    {
        base.OnGameModelAvailable();
        if (!LiveContent.FisheryPowerGlobalSettings.Enabled)
            return;
        Game.FisheryManager.FisherySceneChangedEvent.Add(OnFisheryChanged);
        Game.DuelsManager.DuelFisheryChanged.Add(OnDuelStarted);
        Game.DuelsManager.DuelFinished.Add(OnDuelFinished);
    }

    public override void OnGameStopped()
    {
        base.OnGameStopped();
        Game.FisheryManager.FisherySceneChangedEvent.Remove(OnFisheryChanged);
        Game.DuelsManager.DuelFisheryChanged.Remove(OnDuelStarted);
        Game.DuelsManager.DuelFinished.Remove(OnDuelFinished);
    }

    /// <summary>Another water, or the player has got his boats.</summary>
    internal void OnFisheryChanged()
    {
        if (
            Game.FisheryManager is
            { TemporaryFisheryEnabled: false, CurrentFisheryModel.Id: { } water, Tackle: not null }
        )
            MainThread.Forget(LoadBoatOnFishery(water));
    }

    /// <summary>Until then the player fishes from a borrowed one.</summary>
    public bool HasBoat(string fishery) => Game.FisheryPowerManager.TryGetModel(fishery, out _);

    /// <summary>
    /// Has the player stand on the boat of this water, also where another one is shown. What is not known of her yet
    /// follows.
    /// </summary>
    public void ShowBow(string fishery)
    {
        if (!HasBoat(fishery) || !Model.TryGetForFishery(fishery, out var boat))
            return;
        MainThread.Forget(UpdateBoat(fishery));
        Stand(boat);
    }

    void Stand(BoatModel boat)
    {
        if (Game.FisheryManager.Tackle is { } tackle && tackle.Boat.Node.Below<OwnBow>() is null)
            OwnBow.Element.Make(tackle.Boat.Node, bow => bow.Setup(boat));
    }

    public async Task LoadBoatOnFishery(string fishery)
    {
        if (!HasBoat(fishery))
            return;
        await FetchTrophies(fishery);
        var boat = await UpdateBoat(fishery);
        if (
            boat is null
            || Game.FisheryManager is not { TemporaryFisheryEnabled: false, Tackle: not null }
            || fishery != Game.FisheryManager.CurrentFisheryModel?.Id
        )
            return;
        Stand(boat);
        if (shownWater == fishery)
            return;
        shownWater = fishery;
        int visit = ++visits;
        others.Clear();
        var reply = await AskUntilAnswered<FisheryPowerRankingReply>(
            new FisheryPowerRankingRequest { fisheryId = fishery }
        );
        if (visit != visits)
            return;
        others.AddRange(
            reply
                .ranking.Where(each =>
                    each.playerInfo?.generalInfo?.playerId != Game.PlayerManager.Player.Profile.PlayerId
                )
                .Select(each => Read(each.playerInfo?.boatInfo))
                .OfType<BoatModel>()
        );
        await PassBy(visit);
    }

    static BoatModel? Read(BoatGeneralInfo? info)
    {
        if (!LiveContent.TryGetBoatForFishery(info?.fisheryId, out var content))
            return null;
        var boat = new BoatModel(content);
        boat.Update(info!);
        return boat;
    }

    /// <summary>Now and then somebody else crosses the view, as long as the player stays in this water.</summary>
    async Task PassBy(int visit)
    {
        while (others.Count > 0)
        {
            await Frames.Seconds(Dice.Common.Range((float)ShortestCalm, LongestCalm));
            if (visit != visits || IsReleased || Game.FisheryManager.Fishery is not { } scene)
                return;
            // They sail on their own water, not where the player fights meanwhile, or has no boat.
            if (
                Game.FisheryManager.TemporaryFisheryEnabled
                || Game.FisheryManager.CurrentFisheryModel?.Id != shownWater
            )
                continue;
            float from = Dice.Common.Range(0, 2) == 0 ? BeyondView : -BeyondView;
            var passing = FreeSailing.Launch(
                scene,
                others[Dice.Common.Range(0, others.Count)],
                new(from, Offing),
                () => new(-from, Offing)
            );
            while (passing.Live is { } boat && boat.Node.Position.X * MathF.Sign(from) > 1 - BeyondView)
                await Frames.Seconds(1);
            passing.Live?.Node.Destroy();
        }
    }

    void OnDuelStarted()
    {
        OnDuelFinished();
        if (Game.DuelsManager.Model?.Opponent.Card?.BoatModel is { } boat && Game.FisheryManager.Fishery is { } scene)
            opponent = FreeSailing.Launch(scene, boat, otherPlace);
    }

    void OnDuelFinished()
    {
        opponent.Live?.Node.Destroy();
        opponent = null;
    }
}
