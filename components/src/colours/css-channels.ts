import { type Channels } from './relative-luminance';
import { hexChannels } from './hex-channels';

const black: Channels = [0, 0, 0];

/** Reads any colour that CSS can name; one that can't be read counts as black. */
export function cssChannels(color: string): Channels {
  const pen = document.createElement('canvas').getContext('2d');
  if (!pen) return black;
  pen.fillStyle = '#000000';
  pen.fillStyle = color;
  // The pen answers "#rrggbb", or "rgba(r, g, b, a)" for a colour that isn't opaque.
  const answer = String(pen.fillStyle);
  return hexChannels(answer) ?? channelsOfRgba(answer) ?? black;
}

function channelsOfRgba(text: string): Channels | undefined {
  const numbers = /^rgba\((\d+), (\d+), (\d+)/.exec(text)?.slice(1).map(Number);
  return numbers as unknown as Channels | undefined;
}
