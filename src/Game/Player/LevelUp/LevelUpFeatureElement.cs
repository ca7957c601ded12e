using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Player;

/// <summary>Something more that is open from now on.</summary>
public sealed class LevelUpFeatureElement : BaseElement<LockFeatureModel>
{
    public required PhraselText titleText;
    public required Picture icon;

    public static readonly Template<LevelUpFeatureElement> Row = new(
        "player/level-up-feature",
        ui =>
        {
            ui.Place(Centre(250, 176));
            return new()
            {
                icon = ui.Icon(Top(120).Wide(120), ""),
                titleText = ui.Phrase(Bottom(52), Skin.Text.Value.Sized(34).Edged(), "unlock.feature"),
            };
        }
    )
    {
        Example = element => element.Setup(Example("SHOP")[0]),
    };

    internal static IReadOnlyList<LockFeatureModel> Example(params string[] ids) =>
        [
            .. ids.Select(id => new LockFeatureModel(
                new LockFeatureContentModel(new() { id = id, lockStrategy = new() }),
                false
            )),
        ];

    protected override void OnModelChanged(LockFeatureModel? oldModel, LockFeatureModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        icon.Art = AssetFiles.Load<Art>($"icons/{IconOf(newModel.Type)}");
        titleText.Setup(NameOf(newModel));
    }

    public static string NameOf(LockFeatureModel feature) => "unlocked." + feature.Id.ToLowerInvariant();

    public static string IconOf(LockFeatureType feature) =>
        feature switch
        {
            LockFeatureType.SHOP => "shop",
            LockFeatureType.CLAN => "clan",
            LockFeatureType.PVP => "duel",
            LockFeatureType.PVP_BOOSTERS => "gift",
            LockFeatureType.SHORT_EVENTS or LockFeatureType.RETENTION_CALENDAR => "calendar",
            LockFeatureType.CHAMPIONSHIP => "trophy",
            LockFeatureType.CHALLENGE => "timer",
            LockFeatureType.RANKING or LockFeatureType.ACHIEVEMENTS => "medal",
            LockFeatureType.FISHING_PASS => "ticket",
            LockFeatureType.VILLAGE_LOCK => "home",
            LockFeatureType.GEAR => "rod",
            LockFeatureType.FISH_COLLECTION => "album",
            LockFeatureType.BOSS_COLLECTION => "fish",
            LockFeatureType.LICENCE_LOCK => "key",
            LockFeatureType.VIP_POINTS => "crown",
            LockFeatureType.MULTIFISHING or LockFeatureType.BUFF_MULTI_HOOK => "hook",
            LockFeatureType.SKILL_TREE_LOCK or LockFeatureType.POWER_SCORE or LockFeatureType.BUFF_SPEED => "energy",
            LockFeatureType.BUFF_SONAR => "sonar",
            LockFeatureType.BUFF_WEIGHT => "weight",
            LockFeatureType.BUFF_FISHING_LINE => "tension",
            _ => "star",
        };
}
