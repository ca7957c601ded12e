using Tarnhook.Content;
using Tarnhook.Features.MainScreen;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook.Gear;

// Rods get better many at once, draw new values, and are charged.
public partial class GearManager
{
    readonly List<SuperchargedRodModel> allSuperchargedRods = [];

    /// <summary>Others may be charged now, or there are other rods.</summary>
    public OrderedDelegate OnSuperchargedRodsRefreshed { get; } = new();

    public override void OnGameStarted()
    {
        base.OnGameStarted();
        Register<SuperchargedRodsChangedNotification>(OnSuperchargedRodsChanged);
        Game.ShortcutManager.AddOpener(ShortcutType.SELL_LURES, _ => OpenSale());
        Game.ShortcutManager.AddOpener(ShortcutType.SELL_SKILL_TOKENS, _ => OpenTokenSale());
        new GearTips(Game).Register();
    }

    public override void OnGameModelAvailable()
    {
        base.OnGameModelAvailable();
        Backpack.RodModelsUpdated.Add(SetSuperchargeToRodModels);
    }

    public override void OnGameStopped()
    {
        base.OnGameStopped();
        Backpack.RodModelsUpdated.Remove(SetSuperchargeToRodModels);
        allSuperchargedRods.ForEach(each => each.Dispose());
    }

    /// <summary>All copies that no lure needs any more.</summary>
    /// <returns>False when there are none.</returns>
    public bool OpenSale(ChangeStateFlag flag = ChangeStateFlag.Add)
    {
        if (!Backpack.Lures.Any(lure => lure.CanBeSoldCollectively))
            return false;
        Game.GameStateMachine.ChangeState<SellAllLuresPopupState, SellAllPopupModel>(new(), flag);
        return true;
    }

    /// <summary>All tokens of waters where nothing is left to learn.</summary>
    /// <returns>False when there are none.</returns>
    public bool OpenTokenSale()
    {
        if (!Game.SkillTreeManager.SkillTokens.Values.Any(token => token.IsSellable))
            return false;
        Game.GameStateMachine.ChangeState<SellAllSkillTokensPopupState, SellAllPopupModel>(new());
        return true;
    }

    /// <summary>Nothing is fished with it, and nobody wants to keep it.</summary>
    public static bool CanRodBeUsedAsMassAutoUpgradeResource(RodModel rod) =>
        rod is { HasAvailableLureAssigned: false, IsFavourite: false, IsSupercharged: false };

    public static bool CanRodBeUsedAsSuperchargeResource(RodModel rod) =>
        rod.Level >= LiveContent.RodSuperchargeSettings.MinResourceRodLevel
        && CanRodBeUsedAsMassAutoUpgradeResource(rod);

    /// <summary>With a voucher, or with another rod of its water.</summary>
    public bool CanBeCharged(RodModel rod) =>
        rod.CanBeSupercharged
        && (
            Game.SuperchargeVouchersManager.HasVoucherFor(rod)
            || Backpack
                .GetRodsForExtendedGearId(rod.ExtendedGearId)
                .Any(other =>
                    other != rod
                    && CanRodBeUsedAsSuperchargeResource(other)
                    && LiveContent.RodSuperchargeSettings.Variants.Any(way =>
                        way.SuperchargedRodLevel == rod.Level && way.ResourceRodLevel == other.Level
                    )
                )
        );

    /// <summary>The one of most use where the player fishes: a charge runs out on the wall, too.</summary>
    public RodModel? FindRodToCharge() =>
        Game.FisheryManager.CurrentFisheryModel?.ExtendedGearModel is { RodsFullyUnlocked: true } gear
            ? Backpack
                .GetRodsForExtendedGearId(gear.Id)
                .OrderByDescending(rod => rod == Game.PlayerManager.Player.Equipment.EquippedRod)
                .ThenByDescending(rod => rod.AvailableAssignedLures.Count)
                .FirstOrDefault(CanBeCharged)
            : null;

    /// <summary>Afterwards the player sees the rod on its wall: from there he charges others.</summary>
    public void OpenCharge(RodModel rod)
    {
        Game.GameStateMachine.ChangeState<GearWindowState, GearStateModel>(new() { InitialRod = rod });
        Game.GameStateMachine.ChangeState<RodSuperchargeState, SuperchargeWindowModel>(
            new(rod, Backpack.GetRodsForExtendedGearId(rod.ExtendedGearId))
        );
    }

    public RodMassAutoUpgradeModel BuildMassAutoUpgradeModelForFishery(FisheryModel fishery) =>
        RefreshMassAutoUpgradeModelForFishery(new(fishery, MAX_ROD_LEVEL - 1));

    /// <summary>Counts again. The better rods are not counted among those of their new level.</summary>
    public RodMassAutoUpgradeModel RefreshMassAutoUpgradeModelForFishery(RodMassAutoUpgradeModel model)
    {
        var rods = Backpack.GetRodsForExtendedGearId(model.Fishery.ExtendedGearModel?.Id ?? "").ToList();
        int upgradable = 0;
        for (int level = 1; level <= model.MaxUpgradableLevel; level++)
        {
            var usable = rods.FindAll(rod => rod.Level == level && CanRodBeUsedAsMassAutoUpgradeResource(rod));
            int needed = usable.Exists(rod => rod.NextLevel is not null)
                ? usable[0].CurrentLevel?.RodsRequiredToEvolve ?? 0
                : 0;
            var ofLevel = model.TryGetLevelModel(level)!;
            ofLevel.Merges = RodMerge.Among(ofLevel, usable, needed);
            int times = ofLevel.Merges.Count;
            if (times > 0)
                ofLevel.Growth = RodGrowth.Between(usable[0].CurrentLevel, usable[0].NextLevel);
            model.UpdateLevel(level, level + 1, times * (needed + 1), times);
            upgradable += times * (needed + 1);
        }
        model.UpdateRodCounts(upgradable, rods.Count);
        return model;
    }

    /// <param name="levels">Those whose spare rods go together.</param>
    public async Task SendMassAutoUpgradeRequest(RodMassAutoUpgradeModel model, IEnumerable<int> levels)
    {
        var request = new MassAutoUpgradeRequest { fisheryId = model.Fishery.Id };
        request.rodLevels.AddRange(levels.Select(level => (uint)level));
        var reply = await SendRequest<MassAutoUpgradeReply>(request);
        Backpack.RemoveRods(reply.removedResourceRodsInstanceIds);
        RefreshMassAutoUpgradeModelForFishery(model);
    }

    /// <returns>Every value that was drawn; the rod keeps the best, old ones included.</returns>
    public async Task<List<float>> RedrawRodPropertyAsync(
        RodModel rod,
        RodPropertyModel property,
        SinglePriceContentModel price,
        bool multipleRedraw
    ) =>
        (
            await SendRequest<RedrawRodPropertyReply>(
                new RedrawRodPropertyRequest
                {
                    extendedGearId = rod.ExtendedGearId,
                    rodInstanceId = rod.InstanceId,
                    propertyId = property.Id,
                    priceId = price.Id,
                    multiplePropertyRedraw = multipleRedraw,
                }
            )
        ).drawnValues;

    /// <summary>For developers.</summary>
    public async Task<List<float>> MaxOutRodPropertyAsync(RodModel rod, RodPropertyModel property) =>
        (
            await SendRequest<DebugMaxOutRodPropertyValueReply>(
                new DebugMaxOutRodPropertyValueRequest
                {
                    extendedGearId = rod.ExtendedGearId,
                    rodInstanceId = rod.InstanceId,
                    propertyId = property.Id,
                }
            )
        ).drawnValues;

    /// <summary>For developers: one level up without other rods.</summary>
    public virtual void EvolveRodForFree(ulong rodInstanceId, Action? onOk) =>
        SendGeneralRequest<EvolveRodNoChargeRequest, EvolveRodReply>(
            new() { mainRodInstanceId = rodInstanceId },
            onOk,
            null
        );

    /// <summary>The rod that suits the lure best comes first.</summary>
    public async Task<List<ulong>> GetOptimalRodsOrder(ExtendedGearModel gear, LureModel lure) =>
        (
            await SendRequest<GetOptimalRodsOrderReply>(
                new GetOptimalRodsOrderRequest { extendedGearId = gear.Id, lureId = lure.Id }
            )
        ).rods;

    /// <summary>The other rod is used up.</summary>
    public async Task SuperchargeRodByRodAsync(RodModel rod, RodModel resource)
    {
        await SendRequest<SuperchargeRodReply>(
            new SuperchargeRodRequest
            {
                superchargingRodInstanceId = rod.InstanceId,
                resourceRodInstanceId = resource.InstanceId,
            }
        );
        Backpack.RemoveRod(resource);
    }

    public Task SuperchargeRodByVoucherAsync(RodModel rod, SuperchargeVoucherContentModel voucher) =>
        SendRequest<SuperchargeVoucherReply>(
            new SuperchargeVoucherRequest { superchargingRodInstanceId = rod.InstanceId, voucherId = voucher.Id }
        );

    void OnSuperchargedRodsChanged(SuperchargedRodsChangedNotification told)
    {
        foreach (var old in allSuperchargedRods)
        {
            Backpack.TryGetRod(old.InstanceId)?.SetSuperchargedRodModel(null);
            old.Dispose();
        }
        allSuperchargedRods.Clear();
        allSuperchargedRods.AddRange(
            told.allSuperchargedRods.Where(each => each.timeToEndTimer >= 1)
                .Select(each => new SuperchargedRodModel(each, OnSuperchargedRodTimerExpired))
        );
        SetSuperchargeToRodModels();
    }

    /// <summary>Rods may have come only now.</summary>
    void SetSuperchargeToRodModels()
    {
        foreach (var each in allSuperchargedRods)
            if (Backpack.TryGetRod(each.InstanceId) is { } rod && rod.SuperchargedRodModel != each)
                rod.SetSuperchargedRodModel(each);
        OnSuperchargedRodsRefreshed.Invoke();
    }

    /// <summary>What comes back says which ones are left.</summary>
    void OnSuperchargedRodTimerExpired() => SendNotification(new RefreshSuperchargedRodsNotification());
}
