import { getColorVariable } from './get-color-variable';
import { hexChannels } from './hex-channels';
import { type Channels, relativeLuminance } from './relative-luminance';
import { themeColourNames } from './theme-colour-names';

/** The colours of a coloured box. */
export interface ColorStyle {
  backgroundColor: string;
  /** Frame and, in blocks of the calendar, the marker bar. */
  borderColor: string;
  color: string;
}

/** From the colour of a calendar entry: a hexadecimal text of the server's or the name of a theme colour. */
export function getEventColorStyle(color?: string | null): ColorStyle | undefined {
  if (!color) return undefined;
  const channels = hexChannels(color);
  if (channels) return styleFromChannels(channels);
  return themeColourNames.some((name) => name === color) ? styleFromTheme(color) : undefined;
}

function styleFromTheme(name: string): ColorStyle {
  return {
    backgroundColor: getColorVariable(name)!,
    borderColor: getColorVariable(name, 'shade')!,
    color: getColorVariable(name, 'contrast')!,
  };
}

function styleFromChannels(channels: Channels): ColorStyle {
  const { hue, saturation, lightness } = hueSaturationLightness(channels);
  const darker = Math.max(0, roundToTenth(lightness - 10));
  return {
    backgroundColor: `hsl(${hue},${saturation}%,${lightness}%)`,
    borderColor: `hsl(${hue},${saturation}%,${darker}%)`,
    color: relativeLuminance(channels) > 0.5 ? 'rgba(0,0,0,0.9)' : 'rgba(255,255,255,0.9)',
  };
}

function hueSaturationLightness(channels: Channels) {
  const [red, green, blue] = channels.map((channel) => channel / 255);
  const max = Math.max(red, green, blue);
  const min = Math.min(red, green, blue);
  const delta = max - min;
  const lightness = (max + min) / 2;
  return {
    hue: hueInDegrees(red, green, blue, max, delta),
    saturation: percent(delta === 0 ? 0 : delta / (1 - Math.abs(2 * lightness - 1))),
    lightness: percent(lightness),
  };
}

function hueInDegrees(red: number, green: number, blue: number, max: number, delta: number): number {
  const degrees = Math.round(hueSextant(red, green, blue, max, delta) * 60);
  return degrees < 0 ? degrees + 360 : degrees + 0;
}

function hueSextant(red: number, green: number, blue: number, max: number, delta: number): number {
  if (delta === 0) return 0;
  if (max === red) return ((green - blue) / delta) % 6;
  if (max === green) return (blue - red) / delta + 2;
  return (red - green) / delta + 4;
}

const percent = (share: number) => roundToTenth(share * 100);

const roundToTenth = (value: number) => Number(value.toFixed(1));
