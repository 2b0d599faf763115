import { sortBy } from '../../../core/utility/records/lists';
import { itemsIn, type TemplateElement } from '../template/template-element';

/** The place of an item on the designer's page. */
export interface Box {
  readonly top: number;
  readonly left: number;
  readonly width: number;
  readonly height: number;
}

type Boxes = ReadonlyMap<TemplateElement, Box>;
/** Siblings in the order in which the report shows them. */
type InSequence = (siblings: readonly TemplateElement[]) => readonly TemplateElement[];

/** The designer aligns by hand: so far off still counts as beside or below. */
const tolerance = 5;
/** Nearer than that, two inputs share the label that stands before them. */
const closeness = 30;

const labelledKinds: ReadonlySet<string> = new Set(['field', 'datetime', 'combo', 'signature']);

/** The label of each input that has one: it stands beside the input or above it, and just before it in order. */
export function matchLabels(
  containers: readonly (readonly TemplateElement[])[],
  boxes: Boxes,
  inSequence: InSequence,
): ReadonlyMap<TemplateElement, TemplateElement> {
  const labels = new Map<TemplateElement, TemplateElement>();
  const walk = (siblings: readonly TemplateElement[]) => {
    const ordered = inSequence(siblings);
    for (const sibling of siblings) {
      if (sibling.$type === 'label') {
        const input = labelledBy(sibling, ordered, boxes);
        if (input) labels.set(input, sibling);
      } else if (sibling.$type === 'group' || sibling.$type === 'list') {
        walk(itemsIn(sibling));
      }
    }
  };
  containers.forEach(walk);
  return labels;
}

function labelledBy(
  label: TemplateElement,
  ordered: readonly TemplateElement[],
  boxes: Boxes,
): TemplateElement | undefined {
  const next = ordered[ordered.indexOf(label) + 1];
  if (!next || !isLabelled(next) || (next.visibleIf || '') !== (label.visibleIf || '')) return undefined;
  const [right, second] = rightOf(label, ordered, boxes);
  if (right === next) return second && isClose(next, second, boxes) ? undefined : next;
  const [below] = belowOf(label, ordered, boxes);
  if (below !== next) return undefined;
  const [neighbour] = rightOf(next, ordered, boxes);
  return neighbour && isClose(next, neighbour, boxes) ? undefined : next;
}

function isLabelled({ $type }: TemplateElement): boolean {
  return labelledKinds.has($type);
}

function rightOf(item: TemplateElement, siblings: readonly TemplateElement[], boxes: Boxes) {
  const box = boxes.get(item)!;
  const onRow = siblings.filter((sibling) => {
    const other = boxes.get(sibling)!;
    return other.left > box.left && isOnOneRow(box, other);
  });
  return sortBy(onRow, (a, b) => compareBoxes(boxes.get(a)!, boxes.get(b)!, 'left', 'top'));
}

function belowOf(item: TemplateElement, siblings: readonly TemplateElement[], boxes: Boxes) {
  const box = boxes.get(item)!;
  const inColumn = siblings.filter((sibling) => {
    const other = boxes.get(sibling)!;
    return other.top > box.top && Math.abs(other.left - box.left) <= tolerance;
  });
  return sortBy(inColumn, (a, b) => compareBoxes(boxes.get(a)!, boxes.get(b)!, 'top', 'left'));
}

function compareBoxes(a: Box, b: Box, first: 'top' | 'left', second: 'top' | 'left'): number {
  return a[first] - b[first] || a[second] - b[second];
}

/** The lower one of both stands within the height of the other. */
function isOnOneRow(a: Box, b: Box): boolean {
  const [low, high] = a.height < b.height ? [a, b] : [b, a];
  return low.top >= high.top - tolerance && low.top + low.height <= high.top + high.height + tolerance;
}

function isClose(input: TemplateElement, other: TemplateElement, boxes: Boxes): boolean {
  return isLabelled(other) && gapBetween(boxes.get(input)!, boxes.get(other)!) < closeness;
}

function gapBetween(a: Box, b: Box): number {
  const [left, right] = a.left <= b.left ? [a, b] : [b, a];
  return Math.max(0, right.left - left.left - left.width);
}
