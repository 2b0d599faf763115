const largestInteger = 2 ** 31 - 1;

/** A colour of the server, an integer with blue in its high byte and red in its low one, as "#rrggbb". */
export function bgrToHex(colour: number | null | undefined): string | null {
  if (!Number.isInteger(colour) || colour! < 0 || colour! > largestInteger) return null;
  const [blue, green, red] = colour!.toString(16).padStart(6, '0').slice(-6).match(/../g)!;
  return `#${red}${green}${blue}`;
}
