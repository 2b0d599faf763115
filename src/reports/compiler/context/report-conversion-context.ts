import type { ExpressionType } from '../../../expressions/typed/types/expression-type';
import { reservedWords } from '../../../expressions/typed/syntax/reserved-words';
import type { ConversionMessage } from '../conversion-message';
import { uniqueItemIds } from '../template/item-ids';
import { itemsIn, requireAttribute, type TemplateElement } from '../template/template-element';
import { type ActiveRules, activeRulesByTarget } from './active-rules';
import { type MessageRecorder, readInteger } from './attribute-values';
import { type Box, matchLabels } from './match-labels';
import { type RecordType, recordTypeOf } from './value-types';

export interface ConversionOptions {
  /** "en" or "de". */
  readonly localeTag: string;
}

/** Never finds an error. */
type LateCheck = () => ConversionMessage | undefined;

/** What every step of one conversion needs to know of the whole template. */
export class ReportConversionContext implements MessageRecorder {
  /** Every item, each followed by those it holds. */
  readonly allItems: readonly TemplateElement[];
  /** The ids of the form's items by those of the template. */
  readonly normalizedItemIds: ReadonlyMap<string, string>;
  readonly itemPositions: ReadonlyMap<TemplateElement, Box>;
  /** In points; no number where no item tells its font. */
  readonly averageFontSize: number;
  /** The labels by the inputs that they name. */
  readonly matchingLabels: ReadonlyMap<TemplateElement, TemplateElement>;
  /** What the inputs outside of lists hold. */
  readonly reifiedValues: RecordType;
  /** What one entry of a list holds. */
  readonly reifiedChildValuesByListItem: ReadonlyMap<TemplateElement, RecordType>;
  /** The innermost list around an item, by the item's id in the template. */
  readonly complexListItemByChildId: ReadonlyMap<string, TemplateElement>;

  /** The sources of the conditions, once all of them are made. */
  definitions: ReadonlyMap<string, string> = new Map();

  private readonly recorded: (ConversionMessage | LateCheck)[] = [];
  private readonly activeValidatorCache: ActiveRules;
  private readonly sequences: ReadonlyMap<TemplateElement, number>;

  constructor(
    readonly hybridReport: TemplateElement,
    readonly options: ConversionOptions,
  ) {
    const { pages } = hybridReport;
    this.allItems = pages.flatMap(({ children }) => withHeldItems(children));
    // An expression can't read a value that is called "case".
    this.normalizedItemIds = uniqueItemIds(
      this.allItems.map((item) => requireAttribute(item, 'id')),
      reservedWords,
    );
    this.itemPositions = new Map(this.allItems.map((item) => [item, this.boxOf(item)]));
    this.averageFontSize = average(this.allItems.map(fontSizeOf).filter((size) => size !== undefined));
    this.sequences = new Map(
      this.allItems.map((item) => [item, readInteger(item, 'sequence', this) ?? Infinity]),
    );
    this.matchingLabels = matchLabels(
      pages.map(({ children }) => children),
      this.itemPositions,
      (siblings) => this.inSequence(siblings),
    );
    this.activeValidatorCache = activeRulesByTarget(this.allItems, this);
    this.reifiedValues = recordTypeOf(
      pages.flatMap(({ children }) => children),
      this,
    );
    const lists = this.allItems.filter(({ $type }) => $type === 'list');
    this.reifiedChildValuesByListItem = new Map(
      lists.map((list) => [list, recordTypeOf(itemsIn(list), this)]),
    );
    this.complexListItemByChildId = new Map(
      lists.flatMap((list) => withHeldItems(itemsIn(list)).map((item) => [item.id!, list])),
    );
  }

  /** In the order in which the template gave rise to them. */
  get messages(): readonly ConversionMessage[] {
    return this.recorded.flatMap((entry) => (typeof entry === 'function' ? (entry() ?? []) : entry));
  }

  /** What makes the template unusable. */
  get error(): ConversionMessage | undefined {
    return this.recorded.find(
      (entry): entry is ConversionMessage => typeof entry !== 'function' && entry.severity === 'error',
    );
  }

  addMessage(
    severity: ConversionMessage['severity'],
    message: string,
    metadata?: ConversionMessage['metadata'],
  ): void {
    this.recorded.push({ severity, message, metadata });
  }

  /** For what takes its time and changes nothing of the form: done when somebody reads the messages. */
  checkLater(check: LateCheck): void {
    this.recorded.push(check);
  }

  /** Siblings as the report shows them. Those without a number come last, as they stand in the document. */
  inSequence(siblings: readonly TemplateElement[]): readonly TemplateElement[] {
    const numberOf = (item: TemplateElement) => this.sequences.get(item)!;
    return siblings.toSorted((a, b) => (numberOf(a) === numberOf(b) ? 0 : numberOf(a) - numberOf(b)));
  }

  getActiveValidators({ id }: TemplateElement): readonly TemplateElement[] {
    return this.activeValidatorCache.get(id!) ?? [];
  }

  findActiveValidator(item: TemplateElement, type: string): TemplateElement | undefined {
    return this.getActiveValidators(item).find((rule) => rule.type === type);
  }

  /** Codes are scanned as texts, also those that must be numbers. */
  isNumeric(item: TemplateElement): boolean {
    const isScanned = item.useBarcode?.trim().toLowerCase() === 'true';
    return item.$type === 'field' && !isScanned && !!this.findActiveValidator(item, '10');
  }

  findItem(id: string): TemplateElement | undefined {
    return this.normalizedItemIds.has(id) ? this.allItems.find((item) => item.id === id) : undefined;
  }

  /** The type of an item's entry in the list around it. */
  childValuesAround({ id }: TemplateElement): ExpressionType | undefined {
    const list = this.complexListItemByChildId.get(id!);
    return list && this.reifiedChildValuesByListItem.get(list);
  }

  private boxOf(item: TemplateElement): Box {
    const [top, left, width, height] = (['top', 'left', 'width', 'height'] as const).map(
      (name) => readInteger(item, name, this) ?? 0,
    );
    return { top, left, width, height };
  }
}

/** The points of a font such as "Arial, 8.25pt". */
export function fontSizeOf({ font }: TemplateElement): number | undefined {
  const [, size] = font?.match(/, ([\d.]+)pt/) ?? [];
  return size === undefined ? undefined : Number.parseFloat(size);
}

function withHeldItems(items: readonly TemplateElement[]): readonly TemplateElement[] {
  return items.flatMap((item) => [item, ...withHeldItems(itemsIn(item))]);
}

function average(numbers: readonly number[]): number {
  return numbers.reduce((sum, number) => sum + number, 0) / numbers.length;
}
