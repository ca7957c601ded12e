using Tarnhook.Fishing.Fight;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.BossHunt;

/// <summary>The colour of a bar from a share of strength on; between two of them it changes softly.</summary>
public sealed record ProgressBarColorThreshold(float HpPercentage = 1, Colour? Color = null)
{
    /// <param name="thresholds">From the weakest on.</param>
    public static Colour GetColor(IReadOnlyList<ProgressBarColorThreshold> thresholds, float share)
    {
        int i = thresholds.Count - 1;
        while (i >= 0 && thresholds[i].HpPercentage > share)
            i--;
        if (i < 0)
            return Colour.White;
        var from = thresholds[i];
        if (i == thresholds.Count - 1)
            return from.Color ?? Colour.White;
        var to = thresholds[i + 1];
        float way = (share - from.HpPercentage) / (to.HpPercentage - from.HpPercentage);
        return Colour.Mix(from.Color ?? Colour.White, to.Color ?? Colour.White, Math.Clamp(way, 0, 1));
    }
}

/// <summary>Who it is, and how much strength it has left.</summary>
public sealed class BossHuntMinigameBossHpElement : BaseUpdatableView<BossHuntMinigameContext>
{
    static readonly ProgressBarColorThreshold[] progressBarColors =
    [
        new(0, Colour.Hex("#FF5A3C")),
        new(.25f, Colour.Hex("#FF8A3C")),
        new(.6f, Colour.Hex("#FFD84A")),
        new(1, Colour.Hex("#A6F25A")),
    ];

    public required Bar progressBar;
    public required Label hpText;
    public required PhraselText nameText;
    public required LoadableImage icon;

    int shownHp;

    protected override void OnModelChanged(BossHuntMinigameContext? oldModel, BossHuntMinigameContext newModel)
    {
        shownHp = -1;
        nameText.Setup(newModel.Boss.NameId);
        icon.Setup(newModel.Boss.Assets.Icon.ToDefaultEntry());
        base.OnModelChanged(oldModel, newModel);
    }

    public override void OnModelUpdated()
    {
        var damage = Model.MinigameModel.FishDamage;
        int hp = (int)damage.FishHP;
        if (hp == shownHp)
            return;
        shownHp = hp;
        float share = damage.FishMaxHP > 0 ? damage.FishHP / damage.FishMaxHP : 0;
        progressBar.Value = share;
        progressBar.Tint = ProgressBarColorThreshold.GetColor(progressBarColors, share);
        hpText.Text = $"{hp:N0} {Phrasel.GetPhrasel("arena.hp")}";
    }

    public static readonly Template<BossHuntMinigameBossHpElement> Element = new(
        "hunt/boss-hp",
        ui =>
        {
            ui.Place(Centre(1120, 132));
            ui.Add(new FaintBeforeLeap());
            var bar = ui.Bar(Bottom(46).Inset(110, 0, 20, 0).Up(14), new Tone("#FFFFFF", "#DADADA", "#8A8A8A"), 1);
            return new()
            {
                progressBar = bar,
                hpText = bar.Text(Fill, Skin.Text.Value.Sized(34).Edged()),
                nameText = ui.Phrase(Top(66).Inset(130, 0, 20, 0), Skin.Text.Title.Sized(52).Edged().ToLeft),
                icon = ui.Image(Left(140).High(140).Along(-14)),
            };
        }
    );
}

/// <summary>What each moment in the zone takes from it.</summary>
public sealed class BossHuntMinigameTakenDamageElement : Component
{
    public required FishTakenDamageElement fishTakenDamage;
}
