const largestByte = 255;

/** The strokes as the server wants them: a byte for each coordinate, two zeros behind each stroke. */
export function encodeCustomerReportSignature(strokes: string): string {
  const bytes = strokes
    .split(';')
    .filter(Boolean)
    .map((number) => Math.min(Math.max(Number(number) || 0, 0), largestByte));
  return btoa(String.fromCharCode(...bytes));
}
