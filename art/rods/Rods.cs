namespace Tarnhook.Tools.Art.Gear;

/// <summary>The rods: blank, trim, metal, grip, reel.</summary>
static class Rods
{
    public static readonly RodSpec[] All =
    [
        new("tarnrunner", "#14607E", "#D93A1A", "#E89A1C", "#D9A868", "#12506C"),
        new("willow", "#7A8E3A", "#F2E2B0", "#B9C6C8", "#D9A868", "#55702A"),
        new("coralqueen", "#E8507A", "#FFE3C4", "#F2C6A0", "#EBD2B4", "#B82A5A"),
        new("kelp", "#1C7A5E", "#B6E24A", "#9FB6B2", "#3A3A30", "#105044"),
        new("frostbite", "#BFE3EE", "#2B8FE0", "#E6F2F6", "#34424E", "#3E8FC0"),
        new("nightheron", "#1E2440", "#7C5CF0", "#AEB8D8", "#2E3244", "#262C52"),
        new("copperline", "#8A3E1E", "#F0B24A", "#D9803C", "#B07A48", "#6E2E18"),
        new("marigold", "#F0A41C", "#2A2420", "#F7D25A", "#2C2824", "#C2700E"),
        new("ironwood", "#3E2A20", "#5FA838", "#8E9AA0", "#6E4A30", "#2C3A34"),
        new("orchid", "#7A2E8E", "#FF9AD2", "#F2D6A0", "#3A2A3E", "#5A1E74"),
        new("albatross", "#E9EEF0", "#1E3A5E", "#C2CED6", "#2A3642", "#4A6278"),
        new("horizon", "#0E2A5E", "#FF9A3C", "#FFD98A", "#C9A070", "#1A4A8E"),
        new("icicle", "#E4F3FA", "#7FC4E8", "#C8DCE6", "#4A5A66", "#8FB6CC"),
        new("snowgoose", "#F6F2EA", "#E8542E", "#D6C2A0", "#8A5E3C", "#B8402A"),
    ];
}
