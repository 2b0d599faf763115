import { type Channels } from './relative-luminance';

/** Reads "#1d5998" and its short form "#abc"; anything else gives nothing. */
export function hexChannels(color: string): Channels | undefined {
  const digits = /^#([0-9a-f]{6}|[0-9a-f]{3})$/i.exec(color)?.[1];
  if (!digits) return undefined;
  const long = digits.length === 3 ? digits.replace(/./g, '$&$&') : digits;
  return [0, 2, 4].map((at) => parseInt(long.slice(at, at + 2), 16)) as unknown as Channels;
}
