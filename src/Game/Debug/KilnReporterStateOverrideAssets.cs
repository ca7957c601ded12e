/*
 * Lets a maker type up to six asset names and puts them in place of what the current fishery and
 * one lure use. The template makes one text field for each entry of kinds, so the position in
 * kinds, the position in fields and the number given to EntryOf have to agree. On the first visit
 * the fields are filled from Prefs. One button then applies the entries, lure first and fishery
 * after it, while the other only writes the fields to Prefs and changes no picture.
 */
using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Player;
using static Tarnhook.Engine.At;

namespace Tarnhook.Debug;

/// <summary>
/// Tries other pictures at the water where the player is: its own, and those of his lure, its fish and its rod. They last until
/// the game starts anew; what was typed may be kept.
/// </summary>
public sealed class KilnReporterStateOverrideAssets : KilnReporterState
{
    /// <summary>
    /// From the top of one row to the top of the next; rows are made 8 less, which leaves the gap
    /// between them.
    /// </summary>
    const float RowHeight = 62;

    /// <summary>
    /// The order matters: EntryOf(0) to EntryOf(5) pick a row by its place here, so moving an entry
    /// would send its text to another asset. A changed key no longer finds what was kept under the
    /// old one.
    /// </summary>
    static readonly (string Title, string Key)[] kinds =
    [
        ("FISHERY MODEL BUNDLE", "fishery_model_override_debug_key"),
        ("FISHERY ICON BUNDLE", "fishery_icon_override_debug_key"),
        ("FISH MODEL BUNDLE", "fish_model_override_debug_key"),
        ("FISH THUMBNAIL BUNDLE", "fish_thumbnail_override_debug_key"),
        ("ROD MODEL BUNDLE", "rod_model_override_debug_key"),
        ("LURE MODEL BUNDLE", "lure_model_override_debug_key"),
    ];

    /// <summary>
    /// One for each of kinds, in the same order; Zip pairs them by position and would silently
    /// leave out any surplus.
    /// </summary>
    public required IReadOnlyList<ReportStringInputButton> fields;
    public required ReportButton overrideButton;
    public required ReportButton saveButton;

    public override bool IsRestoreable => false;

    public static readonly Template<KilnReporterStateOverrideAssets> Template = new(
        "debug/pictures",
        ui =>
        {
            List<ReportStringInputButton> fields = [];
            foreach (var (title, _) in kinds)
            {
                // The count of fields made so far serves as the row number: the first row is
                // shifted by 0, the third by -124.
                var row = ui.Child(Top(RowHeight - 8).Up(-fields.Count * RowHeight), title);
                ReportLabel.Create(row, Left(360), title, titleWidth: 360);
                // A text with a slash is taken as a path of bundle and name; one without, such as
                // "perch", is used for both.
                fields.Add(ReportStringInputButton.Create(row, Left(760).Inset(380, 0, 0, 0), "bundle/name"));
            }
            // All six fields exist by now, so this row is shifted by -(6 * 62) - 12 = -384.
            var buttons = ui.Child(Top(RowHeight - 8).Up(-fields.Count * RowHeight - 12), "Buttons");
            return new()
            {
                fields = fields,
                overrideButton = ReportButton.Create(buttons, Left(360).Inset(380, 0, 0, 0), "OVERRIDE ASSETS"),
                saveButton = ReportButton.Create(buttons, Left(360).Inset(780, 0, 0, 0), "SAVE DATA"),
            };
        }
    )
    {
        Example = view => view.fields[2].Value = "fish/perch",
    };

    public override void OnStateFirstEnter()
    {
        base.OnStateFirstEnter();
        // A key that was never kept gives an empty field, which EntryOf takes as no override.
        foreach (var (field, (_, key)) in fields.Zip(kinds))
            field.Value = Prefs.Text(key) ?? "";
        // Added here and not in OnStateEnter, which runs on each visit and would add the listeners
        // again.
        overrideButton.button.OnClick.AddListener(OverrideAssets);
        saveButton.button.OnClick.AddListener(Save);
    }

    /// <summary>
    /// Writes each field as it stands, empty ones too, so emptying a field and saving replaces what
    /// was kept before.
    /// </summary>
    void Save()
    {
        foreach (var (field, (_, key)) in fields.Zip(kinds))
            Prefs.Set(key, field.Value);
        Reporter.Tell("Kept for the next time");
    }

    void OverrideAssets()
    {
        if (Game.FisheryManager.CurrentFisheryModel is not { } fishery)
        {
            Reporter.Tell("The player is at no water yet");
            return;
        }
        // Without a lure that has a fish, the entries for fish, thumbnail, rod and lure are all
        // passed over, even when typed.
        if (ChooseLure(fishery) is { } lure)
            OverrideLure(lure);
        else
            Log.Warning($"No lure with a fish at {fishery.Id}: only the water gets other pictures", "Reporter");
        OverrideFishery(fishery);
        // Comes after both overrides, so that the update finds the new entries already set.
        Game.EquipmentManager.OnEquipmentForceUpdate();
        Reporter.Tell("Done");
    }

    /// <summary>The one in use; one that is for no certain fish has no pictures to replace.</summary>
    LureModel? ChooseLure(FisheryModel fishery) =>
        Game.PlayerManager.Player.Equipment.LureModel is { Fish: not null } used
            ? used
            : fishery.PlayerLures.Where(lure => lure.Fish is not null).MaxBy(lure => lure.Rarity);

    /// <summary>
    /// Needs a lure whose Fish is set, which ChooseLure sees to. Fields left empty change nothing.
    /// </summary>
    void OverrideLure(LureModel lure)
    {
        // Only the model is replaced; the fish's present icons are handed back unchanged.
        if (EntryOf(2) is { } fish)
            lure.Fish!.OverrideAssets(fish, lure.Fish.SmallIcon, lure.Fish.LargeIcon);
        if (EntryOf(3) is { } thumbnail)
            lure.Content.OverrideIcon(thumbnail);
        if (EntryOf(4) is { } rod)
        {
            // Either target may be missing, and is then skipped without a word.
            Game.PlayerManager.Player.Backpack.GetEquippedRod(lure)?.CurrentLevel?.OverrideModel(rod);
            Game.PlayerManager.Player.Equipment.ExtendedGearModel?.OverrideModel(rod, rod);
        }
        if (EntryOf(5) is { } model)
            lure.Content.OverrideModel(model);
    }

    void OverrideFishery(FisheryModel fishery)
    {
        // The assets are replaced as a whole, so the present ones fill in for empty fields;
        // Ambient has no field and is carried over.
        var now = fishery.FisheryAssets;
        // One typed entry serves as both the small and the large icon.
        var icon = EntryOf(1);
        fishery.OverrideFisheryAsset(
            new(EntryOf(0) ?? now.Model, icon ?? now.SmallIcon, icon ?? now.LargeIcon, now.Ambient)
        );
        Game.FisheryManager.ForceChangeCurrentFishery();
    }

    /// <summary>None where nothing is typed.</summary>
    AssetBundleEntryModel? EntryOf(int at) =>
        fields[at].Value.Trim() switch
        {
            "" => null,
            var path when path.Contains('/') => AssetBundleEntryModel.CreateFromAssetBundlePath(path),
            var path => AssetBundleEntryModel.Create(path, path),
        };
}
