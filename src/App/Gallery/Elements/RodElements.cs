using Tarnhook.Content;
using Tarnhook.Engine;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.App.Gallery;

static class RodElements
{
    public static void Build(Node sheet)
    {
        float down = 0;
        Cards(sheet.Strip(ref down, 320, "Rods, the second one new"));
        Thumbnails(sheet.Strip(ref down, 210, "Small: plain, chosen, empty"));
        Properties(sheet.Strip(ref down, 260, "What a rod is good at, and the places of its next levels"));
    }

    static RodModel Rod(string id, uint level, bool isNew = false) =>
        new(
            new Rod
            {
                contentId = id,
                rodInstanceInfo = new() { level = level, isNew = isNew },
            },
            Stage.Player.Backpack
        );

    static void Cards(Node row)
    {
        var rods = Stage.RodIds.Take(5).ToList();
        for (int i = 0; i < rods.Count; i++)
            row.Put(RodCards.Normal, Spot(0, .5f, 260, 310).Along(i * 290)).Setup(Rod(rods[i], (uint)i + 1, i == 1));
    }

    static void Thumbnails(Node row)
    {
        RodModel?[] rods = [Rod(Stage.RodIds.First(), 3), Rod(Stage.RodIds.Last(), 7), null];
        for (int i = 0; i < rods.Length; i++)
        {
            var thumbnail = row.Put(RodCards.Thumbnail, Spot(0, .5f, 200, 200).Along(i * 230));
            thumbnail.Setup(new(rods[i]));
            if (i == 1)
                thumbnail.selectedStateSwitch!.ChangeState("on");
        }
    }

    static void Properties(Node area)
    {
        RodPropertyModel[] properties =
        [
            .. Stage
                .RodPropertyIds.Take(3)
                .Select(LiveContent.GetRodProperty)
                .Select(
                    (property, i) =>
                        new RodPropertyModel(new RodProperty { value = property.Range.Max * (i + 1) / 3 }, property)
                ),
            new(4, true),
            new(5, false),
        ];
        for (int i = 0; i < properties.Length; i++)
            area.Put(i == 3 ? RodProperties.Row : RodProperties.PlainRow, Spot(i / 3, 1, 700, 74).Up(-i % 3 * 86))
                .Setup(properties[i]);
    }
}
