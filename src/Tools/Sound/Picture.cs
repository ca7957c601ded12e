using SkiaSharp;

namespace Tarnhook.Tools.Sound;

/// <summary>A sound to look at: its wave above, its pitches over time below.</summary>
static class Picture
{
    const int Width = 480,
        WaveHeight = 60,
        PitchHeight = 180,
        Window = 2048;

    public static SKBitmap Draw(string title, Wave wave)
    {
        var bitmap = new SKBitmap(Width, WaveHeight + PitchHeight);
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear(new SKColor(8, 12, 20));
        var power = new double[Window / 2];
        for (var x = 0; x < Width; x++)
        {
            var from = (int)((long)wave.Length * x / Width);
            var to = Math.Max(from + 1, (int)((long)wave.Length * (x + 1) / Width));
            var loud = wave.Samples.AsSpan(from, Math.Min(to, wave.Length) - from).ToArray().Max(Math.Abs);
            for (var y = 0; y < WaveHeight; y++)
                if (Math.Abs(y - WaveHeight / 2) <= loud * WaveHeight / 2)
                    bitmap.SetPixel(x, y, new SKColor(120, 200, 230));
            Spectrum(wave, (from + to) / 2 - Window / 2, power);
            for (var y = 0; y < PitchHeight; y++)
            {
                // From 40 Hz at the bottom to 16 kHz at the top, each octave as high as the next.
                var hz = 40 * Math.Pow(400, 1 - y / (double)PitchHeight);
                var bin = Math.Min(Window / 2 - 1, (int)(hz * Window / Wave.Rate));
                var glow = Math.Clamp((10 * Math.Log10(power[bin] + 1e-12) + 75) / 75, 0, 1);
                bitmap.SetPixel(x, WaveHeight + y, SKColor.FromHsl((float)(240 - 200 * glow), 90, (float)(65 * glow)));
            }
        }
        using var font = new SKFont { Size = 14 };
        using var paint = new SKPaint { Color = SKColors.White, IsAntialias = true };
        canvas.DrawText(title, 4, 14, SKTextAlign.Left, font, paint);
        return bitmap;
    }

    static void Spectrum(Wave wave, int start, double[] power)
    {
        var real = new double[Window];
        var imaginary = new double[Window];
        for (var i = 0; i < Window; i++)
            if (start + i >= 0 && start + i < wave.Length)
                real[i] = wave.Samples[start + i] * (0.5 - 0.5 * Math.Cos(2 * Math.PI * i / Window));
        Transform(real, imaginary);
        for (var i = 0; i < power.Length; i++)
            power[i] = (real[i] * real[i] + imaginary[i] * imaginary[i]) / (Window * Window / 16.0);
    }

    static void Transform(double[] real, double[] imaginary)
    {
        for (int i = 1, j = 0; i < Window; i++)
        {
            var bit = Window >> 1;
            for (; (j & bit) != 0; bit >>= 1)
                j ^= bit;
            j ^= bit;
            if (i < j)
                (real[i], real[j]) = (real[j], real[i]);
        }
        for (var size = 2; size <= Window; size *= 2)
        for (var k = 0; k < size / 2; k++)
        {
            var (sin, cos) = Math.SinCos(-2 * Math.PI * k / size);
            for (var i = k; i < Window; i += size)
            {
                var j = i + size / 2;
                var (re, im) = (real[j] * cos - imaginary[j] * sin, real[j] * sin + imaginary[j] * cos);
                (real[j], imaginary[j]) = (real[i] - re, imaginary[i] - im);
                (real[i], imaginary[i]) = (real[i] + re, imaginary[i] + im);
            }
        }
    }
}
