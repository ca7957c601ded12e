using System.Text;
using SkiaSharp;

namespace Tarnhook.Tools.Art;

/// <summary>A painted file. It carries the fingerprint of its recipe behind the picture, where readers of WebP do not look,
/// so no list of pictures has to be kept and merged.</summary>
sealed class Painted(string folder, string asset)
{
    const string Mark = "\nrecipe ";
    const int Tail = 8 + 16;

    public string File { get; } = Path.Combine(folder, asset + ".webp");

    /// <summary>The recipe that this file was painted from; empty when there is no file or it has none.</summary>
    public string Fingerprint
    {
        get
        {
            if (!System.IO.File.Exists(File))
                return "";
            using var stream = System.IO.File.OpenRead(File);
            if (stream.Length < Tail)
                return "";
            stream.Seek(-Tail, SeekOrigin.End);
            var tail = new byte[Tail];
            stream.ReadExactly(tail);
            string text = Encoding.Latin1.GetString(tail);
            return text.StartsWith(Mark) ? text[Mark.Length..] : "";
        }
    }

    public void Write(SKImage picture, int quality, string fingerprint)
    {
        using var pixels = picture.PeekPixels() ?? throw new InvalidOperationException($"{asset} has no pixels");
        var options =
            quality > 100
                ? new SKWebpEncoderOptions(SKWebpEncoderCompression.Lossless, 75)
                : new SKWebpEncoderOptions(SKWebpEncoderCompression.Lossy, quality);
        using var data = pixels.Encode(options) ?? throw new InvalidOperationException($"{asset} cannot be encoded");
        Write(data.ToArray(), fingerprint);
    }

    /// <summary>Accepts the picture as it is for a recipe that has changed without painting anything else.</summary>
    public void Sign(string fingerprint)
    {
        byte[] old = System.IO.File.ReadAllBytes(File);
        Write(Fingerprint == "" ? old : old[..^Tail], fingerprint);
    }

    void Write(byte[] picture, string fingerprint)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(File)!);
        string beside = File + ".new";
        System.IO.File.WriteAllBytes(beside, [.. picture, .. Encoding.Latin1.GetBytes(Mark + fingerprint)]);
        System.IO.File.Move(beside, File, overwrite: true);
    }
}
