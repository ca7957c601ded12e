using System.Numerics;
using Tarnhook.Content;
using Tarnhook.Features.Vanity;
using Tarnhook.Rendering;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Boats;

/// <summary>
/// What makes the bow from which the player fishes his own: the paint of its rim, its name, and whatever of its parts can be
/// seen from there. It lies upon the bow that everybody has.
/// </summary>
public sealed class OwnBow : BaseElement<BoatModel>
{
    /// <summary>The others stand behind whoever fishes.</summary>
    static readonly string[] inSight = ["lamps", "lantern", "pennant", "figurehead", "horn"];

    /// <summary>Of its picture, and where a trophy hangs on the rail: above what lies on the deck until a fish bites.</summary>
    static readonly Vector2 whole = new(1400, 420),
        trophyHook = new(534, 132);
    const float TrophySize = 104;

    public required LayeredPicture own;
    public required Label nameText;

    public static readonly Template<OwnBow> Element = new(
        "boats/own-bow",
        ui =>
        {
            ui.Place(Fill);
            return new()
            {
                own = ui.Child(Fill, "Own").Add(new LayeredPicture()),
                nameText = ui.Text(Top(46).Inset(488, 61, 488, 0), Skin.Text.Value.Sized(27).In(Skin.OnPaper)),
            };
        }
    );

    protected override void WhenEnabled()
    {
        base.WhenEnabled();
        // Only here does she lie in her water, which may be turned around.
        Boat.KeepReadable(nameText);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, Show);
        ModelObserver.Observe(Model.Level, _ => Show());
        ModelObserver.Observe(Model.SkinId, _ => Show());
        ModelObserver.Observe(Model.TrophyId, _ => Show());
        ModelObserver.Observe(Model.Name, _ => Show());
    }

    void Show()
    {
        nameText.Text = Boat.Painted(Model.Name.Value);
        var paint = LiveContent.GetVanityItem(VanityItemType.BoatSkin, Model.SkinId.Value)?.Graphic;
        List<Layer> layers =
        [
            // Each hull has its rim.
            new(paint?.ToDefaultEntry().Path.Replace("/hull-", "/rim-", StringComparison.Ordinal) ?? ""),
            .. Model
                .Parts.Where(inSight.Contains)
                .Select(part => new Layer($"boats/bow-{part}" + (part == "pennant" ? "-" + Model.FisheryId : ""))),
        ];
        if (Model.Name.Value.Length > 0)
            layers.Add(new("boats/bow-plate"));
        layers.AddRange(Boat.Trophy(Model, whole, trophyHook, TrophySize));
        MainThread.Forget(own.Show(layers));
    }
}
