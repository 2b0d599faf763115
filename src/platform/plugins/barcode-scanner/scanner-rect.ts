/** Where on the page the camera's picture lies, in whole pixels. */
export interface ScannerRect {
  readonly top: number;
  readonly left: number;
  readonly width: number;
  readonly height: number;
  readonly visible: boolean;
}

export type AdjustRect = (rect: ScannerRect) => ScannerRect;

const nowhere: ScannerRect = { top: 10, left: 10, width: 10, height: 10, visible: false };

/** The rectangle of the element that keeps the place free. */
export function getScannerDimensions(element: Element | null | undefined, adjust?: AdjustRect): ScannerRect {
  const rect = element ? toWholePixels({ ...boxOf(element), visible: true }) : nowhere;
  return adjust ? adjust(rect) : rect;
}

export function toWholePixels({ top, left, width, height, visible }: ScannerRect): ScannerRect {
  const [wholeTop, wholeLeft, wholeWidth, wholeHeight] = [top, left, width, height].map(Math.round);
  return { top: wholeTop, left: wholeLeft, width: wholeWidth, height: wholeHeight, visible };
}

export function isSameRect(a: ScannerRect, b: ScannerRect): boolean {
  return (Object.keys(a) as (keyof ScannerRect)[]).every((side) => a[side] === b[side]);
}

function boxOf(element: Element) {
  const { top, left, width, height } = element.getBoundingClientRect();
  return { top, left, width, height };
}
