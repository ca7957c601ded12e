using Tarnhook.Localization;

namespace Tarnhook.Fishing.Fight;

/// <summary>Tells with a fanfare that something great is on the hook.</summary>
public sealed class MinigameBossElement : BaseUpdatableView<MinigameModel>
{
    const string NoDescription = "lure_description";

    public required Node banner;
    public required Label description;

    bool wasShown;

    public override void OnModelUpdated()
    {
        if (wasShown == Model.IsBossFish)
            return;
        // It may have been sent away for another one.
        wasShown = banner.Active = Model.IsBossFish;
        if (!wasShown)
            return;
        description.Text = Phrasel.GetPhrasel(GetBossDescription());
        Sound.PlaySoundEffect(SoundName.MINIGAME_BOSS_ENCOUNTER);
    }

    public string GetBossDescription() =>
        Model.MainFish.Fish?.DescriptionTranslationId is { Length: > 0 } own and not NoDescription ? own : "bossFight";

    protected override void OnModelChanged(MinigameModel? oldModel, MinigameModel newModel)
    {
        wasShown = banner.Active = false;
        base.OnModelChanged(oldModel, newModel);
    }
}
