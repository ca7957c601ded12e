using Tarnhook.Protocol;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Gear;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Fishing;

/// <summary>From the cast to the catch.</summary>
public sealed class FishingHandler : Handler
{
    public StartFishingReply Cast(Player player, StartFishingRequest request)
    {
        player.Fight.Hooks = request.multiFishingMultiplier;
        if (!LureTimes.CanBeUsed(player.World, player.Travels.Lure.id))
            return new() { error = StartFishingReply.ErrorType.LURE_EXPIRED };
        int uses = player.LureBox.UsesLeft;
        if (uses < 1)
            return new() { error = StartFishingReply.ErrorType.NOT_ENOUGH_USES };
        var bite = Bite.Draw(player);
        // What a feature sends comes alone.
        int times = bite.By == null ? player.Fight.HooksFor(request.multiFishingMultiplier) : 1;
        int more = bite.By == null ? Math.Min(times - 1 + player.Fight.SecondHooks, uses - 1) : 0;
        var reply = player.Fight.Start(bite, [.. Enumerable.Range(0, more).Select(_ => Bite.Another(player))]);
        player.Helpers.UseBuffs(times, isSent: bite.By != null);
        return reply;
    }

    /// <summary>Another cast for nothing, or another try at the fish that got away for a price.</summary>
    public StartFishingReply Restart(Player player, RestartFishingRequest request)
    {
        if (string.IsNullOrEmpty(request.priceId))
            return Cast(player, new() { multiFishingMultiplier = player.Fight.Hooks });
        RefusedException.Unless(
            player.Fight.Before is not { By: { } by } || !Deed.Matches.Contains(by),
            "nobody buys a match"
        );
        player.Wallet.Pay(World.Content.Settings.restartFishingPrice, request.priceId);
        return GoBack(player);
    }

    /// <summary>The player lets this fish go; a cast follows.</summary>
    public void LetGo(Player player, NextFishingRequest request) => player.Fight.LetGo();

    /// <summary>Whoever has seen a fish on the sonar and let it go for the next one finds it again for nothing, once.</summary>
    public StartFishingReply GoBack(Player player, PreviousFishingRequest request)
    {
        RefusedException.Unless(
            player.Fight is { Hooked.Lure: not "", Before: { IsLetGo: true } before }
                && before.With.Exists(id => World.Content.Buffs.Find(id)?.type == BuffTypeEnumProto.SONAR),
            "no sonar has seen a fish that was let go"
        );
        return GoBack(player);
    }

    StartFishingReply GoBack(Player player)
    {
        var before = player.Fight.Before ?? throw new RefusedException("no fish got away");
        // It takes what it took before, wherever the player has been meanwhile.
        player.Travels.EquipLure(before.Lure);
        var bite = new Bite(World.Content.Fish[before.Fish], before.Share)
        {
            By = before.By,
            Mode = before.Mode,
            MustBeFought = before.MustBeFought,
            IsGiant = before.IsGiant,
            IsLucky = before.IsLucky,
            Usual = before.Usual,
            Variant = before.Variant ?? "",
        };
        var others = before.Others.ConvertAll(other => other.AsBite(World));
        return player.Helpers.Again(before.With, () => player.Fight.Start(bite, others));
    }

    /// <summary>In the water that the player is at.</summary>
    [ForDevelopers]
    public void Save(Player player, AddInstantCatchRequest request) =>
        player.SavedCatches.Give(player.Travels.Current, request.amount);

    /// <summary>In which colours the player has caught a species, and how often.</summary>
    public GetCaughtVariantsReply Variants(Player player, GetCaughtVariantsRequest request)
    {
        var reply = new GetCaughtVariantsReply();
        foreach (var (id, count) in player.Catches.Best(request.fishId ?? "")?.Variants ?? [])
            reply.variants.Add(new() { fishVariantId = id, caughtCount = count });
        return reply;
    }

    public FinishFishingReply Finish(Player player, FinishFishingRequest request)
    {
        RefusedException.Unless(player.Fight.Hooked is { Lure: not "" }, "nothing is on the hook");
        bool claims = request.result == FinishFishingRequest.FishingResult.SUCCESS;
        // Where it was hooked: the player may have left, or the water have closed.
        var water = World.Content.Lures[player.Fight.Hooked!.Lure].fisheryId!;
        bool atOnce =
            claims && request.instantCatchUsed && !player.Fight.Hooked.MustBeFought && player.SavedCatches.Use(water);
        // Who takes his cast back before anything has bitten has lost nothing.
        bool isTakenBack = !claims && request.beforeBite && player.Fight.IsEarly;
        var (hooked, isCaught) = player.Fight.End(claims, atOnce);
        var bite = new Bite(World.Content.Fish[hooked.Fish], hooked.Share) { Usual = hooked.Usual };
        if (!isCaught && request.result != FinishFishingRequest.FishingResult.CANCELED)
            player.SavedCatches.InARow = 0;
        if (!isCaught && !isTakenBack)
            player.Did(
                new(DeedKind.FishLost, hooked.Fish)
                {
                    Rarity = bite.Fish.rank,
                    Water = water,
                    With = hooked.With,
                    In = hooked.By,
                }
            );
        if (!isCaught)
        {
            var lost = new FailureFinishFishingInfo { mainFish = Lost(bite) };
            lost.otherFishes.AddRange(hooked.Others.Select(other => Lost(other.AsBite(World))));
            return new() { failureInfo = lost };
        }
        float combo =
            atOnce ? World.Content.Minigames[0].minigameCombo!.instantFishingComboFraction
            : float.IsFinite(request.comboBonus) ? Math.Clamp(request.comboBonus - hooked.Begun, 0, 1)
            : 0;
        if (!atOnce)
            player.SavedCatches.Landed(water);
        return Landing.Take(player, bite, hooked, combo);
    }

    FailureFinishFishingFishInfo Lost(Bite bite) =>
        new() { atLeastSize = CatchScore.Of(World.Content, bite.Fish, bite.Share, 0).Size + 1 };
}
