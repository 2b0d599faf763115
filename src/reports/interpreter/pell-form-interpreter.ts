/*
 * Turns a form into layout fieldsets in one pass: its items are cut into runs, and each item
 * passes through a switch on its type to the code that builds its element. Config takes what can
 * be computed at once, such as labels, presets and limits, together with evaluators for hiding and
 * disabling; compiled takes evaluators for limits and error messages that the input may change.
 * Entries of lists are built by a second interpreter over the same form and parser. Nothing is
 * kept between calls, and an item whose type has no case is reported through the callback and left
 * out.
 */
import { EnumReportType } from '../../core/entities/enums/reports/enum-report-type';
import { createUuid } from '../../core/utility/values/uuid';
import type { ExpressionEvaluator } from '../../expressions/expression-evaluator';
import type { ElementTemplate, LayoutFieldset } from '../../layout/model/layout-template';
import type { PellFormParser } from '../expressions/pell-form-parser';
import { entryItemsOf, membersOf } from '../form/form-items';
import type {
  CheckboxInput,
  DateInput,
  DateTimeInput,
  GroupItem,
  ListInput,
  NumberInput,
  PellForm,
  PellFormItem,
  SelectInput,
  SignatureInput,
  TableItem,
  TextInput,
  TimeInput,
} from '../form/pell-form';
import { dateIn, dateTimeIn, timeIn } from './date-texts';
import { readTable } from './report-table';
import { optionsOf } from './select-options';

type Config = ElementTemplate['config'];
type Compiled = ElementTemplate['compiled'];
/** An element without the ids, which follow from the item. */
interface ElementParts {
  readonly type: string;
  readonly config: Config;
  readonly compiled?: Compiled;
}

/**
 * Everything with an id. A new kind of item without a value belongs in this list, so that the
 * helpers for inputs don't accept it.
 */
type ValueItem = Exclude<
  PellFormItem,
  { readonly type: 'group' | 'table' | 'text' | 'heading' | 'separator' | 'image' }
>;

/** Tells the designer of what a form asks for and the screen can't show. */
export type Complain = (message: string) => void;

/**
 * Stands in where an item gives no condition, so that hideIf and disableIf hold an evaluator in
 * any case.
 */
const never: ExpressionEvaluator = { evaluate: () => false, isConstant: true };

/**
 * Turns a form into the fieldsets of a screen. What is settled once the form is there is computed now; what depends on
 * the technician's input stays an expression.
 */
export class PellFormInterpreter {
  constructor(
    /** None for the entries of a list. */
    private readonly reportType: EnumReportType | null,
    private readonly parser: PellFormParser,
    private readonly form: PellForm,
    private readonly complain: Complain,
  ) {}

  /** Groups stand in a fieldset of their own; what lies between them shares one. */
  createFieldSets(): LayoutFieldset[] {
    const runs: (GroupItem | PellFormItem[])[] = [];
    // Pages are joined before they are cut, so a run may begin on one page and go on over the
    // next.
    for (const item of this.form.pages.flatMap(membersOf)) {
      const last = runs.at(-1);
      // A group is pushed bare, not as an array, so the item after it finds no open run and starts
      // one: a, b, G, c become [a, b], G, [c].
      if (item.type === 'group') runs.push(item);
      else if (Array.isArray(last)) last.push(item);
      else runs.push([item]);
    }
    return runs.map((run) =>
      Array.isArray(run) ? createFieldSet(this.createFieldsetElements(run)) : this.createGroupFieldSet(run),
    );
  }

  /**
   * Also called for the entries of lists, which need no fieldsets. An item that yields undefined
   * vanishes from the result.
   */
  createFieldsetElements(items: readonly PellFormItem[]): ElementTemplate[] {
    return items.flatMap((item) => this.createElement(item) ?? []);
  }

  private createGroupFieldSet(group: GroupItem): LayoutFieldset {
    return {
      id: '',
      outputId: '',
      type: 'details',
      config: {
        condensed: true,
        caption: group.title,
        expandable: true,
        initialExpand: true,
        prefixed: false,
        ignoreLayoutGrid: true,
      },
      elements: this.createFieldsetElements(membersOf(group)),
    };
  }

  private createElement(item: PellFormItem): ElementTemplate | undefined {
    const parts = this.createParts(item);
    if (!parts) return undefined;
    // Only what has a value needs a name to be found by.
    const id = 'id' in item ? item.id : createUuid();
    // Ids of texts, separators and tables are made anew on each run; only those of inputs stay the
    // same.
    return { id, outputId: id, isFilled: true, ...parts };
  }

  private createParts(item: PellFormItem): ElementParts | undefined {
    switch (item.type) {
      case 'textInput':
        return this.textInput(item);
      case 'numberInput':
        return this.numberInput(item);
      case 'dateTimeInput':
        return this.dateTimeInput(item);
      case 'dateInput':
        return this.dateInput(item);
      case 'timeInput':
        return this.timeInput(item);
      case 'checkboxInput':
        return this.checkboxInput(item);
      case 'signatureInput':
        return this.signatureInput(item);
      case 'selectInput':
        return this.selectInput(item);
      case 'listInput':
        return this.listInput(item);
      case 'text':
      case 'heading':
        return {
          type: 'customText',
          config: { customText: this.text(item.text) ?? '', hideIf: this.condition(item.hidden) },
        };
      case 'separator':
        return {
          type: 'separator',
          config: { hideIf: this.condition(item.hidden), lineType: 'thin', opacity: 'neutral' },
        };
      case 'table':
        return this.table(item);
      // Images end here, and so would a group that is still among the members of another group or
      // of an entry, since only createFieldSets handles groups.
      default:
        this.complain(
          `Element type ${item.type} is not supported by pell-form-interpreter! Element: ${describe(item)}`,
        );
        return undefined;
    }
  }

  private textInput(item: TextInput): ElementParts {
    const { minLength, maxLength, defaultValue, multiLine, format, useBarcodeScanner } = item;
    // Both limits go out twice: as the number they have now, and as an evaluator. The scannable
    // given here replaces the false that customInput sets.
    return this.customInput(item, 'text', this.text(defaultValue), {
      config: {
        minLength: this.number(minLength),
        maxLength: this.number(maxLength),
        multiline: this.isTrue(multiLine),
        pattern: this.text(format),
        scannable: this.isTrue(useBarcodeScanner),
      },
      compiled: {
        minLength: this.parser.createNumberEvaluator(minLength),
        maxLength: this.parser.createNumberEvaluator(maxLength),
      },
    });
  }

  private numberInput(item: NumberInput): ElementParts {
    const { min, max, defaultValue, icon } = item;
    // As a text: the customer's own fields of a call are texts, be it that they hold numbers.
    return this.customInput(item, 'number', this.text(defaultValue), {
      config: { min: this.number(min), max: this.number(max), prefixIcon: this.text(icon) },
      compiled: {
        min: this.parser.createNumberEvaluator(min),
        max: this.parser.createNumberEvaluator(max),
      },
    });
  }

  /**
   * Plain min and max bound date and time together and are renamed accordingly; the other four
   * bound the date or the time alone and keep their names.
   */
  private dateTimeInput(item: DateTimeInput): ElementParts {
    const { min, max, minDate, maxDate, minTime, maxTime, defaultValue } = item;
    return this.customInput(
      item,
      'datetime',
      dateTimeIn(this.parser.evaluateString(defaultValue)),
      this.textLimits({ minDateTime: min, maxDateTime: max, minDate, maxDate, minTime, maxTime }),
    );
  }

  private dateInput(item: DateInput): ElementParts {
    // The text is evaluated first and cut afterwards, so '2024-05-01T09:30' presets '2024-05-01',
    // while a text that is no date leaves the input empty.
    const preset = dateIn(this.parser.evaluateString(item.defaultValue));
    return this.customInput(item, 'date', preset, this.textLimits({ minDate: item.min, maxDate: item.max }));
  }

  private timeInput(item: TimeInput): ElementParts {
    const preset = timeIn(this.parser.evaluateString(item.defaultValue));
    return this.customInput(item, 'time', preset, this.textLimits({ minTime: item.min, maxTime: item.max }));
  }

  private customInput(
    item: ValueItem,
    inputType: string,
    initialValue: string | undefined,
    { config, compiled }: { readonly config: Partial<Config>; readonly compiled: Compiled },
  ): ElementParts {
    // Later spreads win: what the caller passes replaces the defaults and the common settings of
    // the same name, even with undefined.
    return {
      type: 'customInput',
      config: {
        clearable: true,
        inputType,
        initialValue,
        scannable: false,
        ...this.inputConfig(item),
        ...config,
      },
      compiled: { ...this.errorMessage(item), ...compiled },
    };
  }

  /**
   * The keys that callers choose become the names in config and compiled alike, so a limit's
   * present value and its evaluator are found under one name.
   */
  private textLimits(limits: Readonly<Record<string, unknown>>) {
    const names = Object.keys(limits);
    return {
      config: Object.fromEntries(names.map((name) => [name, this.text(limits[name])])),
      compiled: Object.fromEntries(
        names.map((name) => [name, this.parser.createStringEvaluator(limits[name])]),
      ),
    };
  }

  private checkboxInput(item: CheckboxInput): ElementParts {
    const { defaultValue, hidden, label, errorMessage } = item;
    // The message is tried out for an unticked box. If it yields a text, as "=if value == true
    // then null else 'No'" does, the box can't stay empty, so it counts as required. No evaluator
    // for the message is passed on; required stands for it.
    const mustBeTicked = this.parser.evaluateString(errorMessage, { value: false }) !== null;
    return {
      type: 'customCheckbox',
      config: {
        checked: this.isTrue(defaultValue),
        label: this.text(label),
        required: this.isTrue(item.mandatory) || mustBeTicked,
        hideIf: this.condition(hidden),
      },
    };
  }

  /** What a customer gets, a customer signs. */
  private signatureInput(item: SignatureInput): ElementParts {
    // Within list entries the type is null, so there only the item's own mandatory counts.
    const isForCustomer = this.reportType === EnumReportType.enumreporttype_customer_report;
    return {
      type: 'signature',
      config: {
        hideIf: this.condition(item.hidden),
        label: this.text(item.label),
        required: isForCustomer || this.isTrue(item.mandatory),
      },
    };
  }

  /**
   * Options are worked out once, when the element is made; they don't react to later input.
   */
  private selectInput(item: SelectInput): ElementParts {
    return {
      type: 'select',
      config: {
        ...this.inputConfig(item),
        defaultValue: this.text(item.defaultValue),
        options: optionsOf(item.options, this.parser),
      },
      compiled: this.errorMessage(item),
    };
  }

  private listInput(item: ListInput): ElementParts {
    const { hidden, readonly, label, minItems, maxItems, mandatory } = item;
    return {
      type: 'listInput',
      config: {
        label: this.text(label) ?? '',
        disableIf: this.condition(readonly),
        hideIf: this.condition(hidden),
        required: this.isTrue(mandatory),
        minItems: this.number(minItems),
        maxItems: this.number(maxItems),
        items: this.entryElements(item),
      },
      compiled: this.errorMessage(item),
    };
  }

  /** Lists don't stand inside of lists: a template may even name itself for its entries. */
  private entryElements(list: ListInput): readonly ElementTemplate[] {
    // The null type keeps a customer report from demanding signatures in each entry.
    const ofEntry = new PellFormInterpreter(null, this.parser, this.form, this.complain);
    // Filtering has to come before the elements are made: a list whose template holds that same
    // list would otherwise call this method again and again without end.
    const items = entryItemsOf(list, this.form).filter(({ type }) => type !== 'listInput');
    return ofEntry.createFieldsetElements(items);
  }

  private table(item: TableItem): ElementParts | undefined {
    // A string says which part is wrong, an object is the finished element.
    const table = readTable(item);
    if (table === 'rows')
      this.complain(`Table element is not supported by pell-form-interpreter! Element: ${describe(item)}`);
    else if (table === 'columns')
      this.complain(`Table columns does not contain valid context expressions: ${describe(item.columns)}`);
    else return table;
    return undefined;
  }

  private inputConfig(item: ValueItem): Partial<Config> {
    const { readonly, hidden, label, mandatory } = item;
    return {
      followsCall: this.followsCall(item),
      disableIf: this.condition(readonly),
      hideIf: this.condition(hidden),
      label: this.text(label),
      required: this.isTrue(mandatory),
    };
  }

  /** Nobody can change what it shows, whatever else the form holds. A mere time stays that of the first saving. */
  private followsCall(item: ValueItem): boolean {
    // Lists have no defaultValue and so never follow. A readonly that gives anything but true at
    // this point counts as editable.
    return 'defaultValue' in item && this.isTrue(item.readonly) && !this.parser.isMereTime(item.defaultValue);
  }

  private errorMessage({ errorMessage }: ValueItem): Compiled {
    return { errorMessage: this.parser.createStringEvaluator(errorMessage) };
  }

  private condition(value: unknown): ExpressionEvaluator {
    return this.parser.createCondition(value) ?? never;
  }

  /**
   * Null from the parser becomes undefined, as for a setting that isn't given. An empty text stays
   * what it is, as does 0 in the method for numbers.
   */
  private text(value: unknown): string | undefined {
    return this.parser.evaluateString(value) ?? undefined;
  }

  private number(value: unknown): unknown {
    return this.parser.evaluateNumber(value) ?? undefined;
  }

  /**
   * Whatever the parser gives besides true, null included, counts as no.
   */
  private isTrue(value: unknown): boolean {
    return this.parser.evaluateBoolean(value) === true;
  }
}

/** A picture in a form is as long as a day's log. */
function describe(part: unknown): string {
  return JSON.stringify(part).slice(0, 200);
}

/** Elements under each other, without a frame. */
export function createFieldSet(elements: readonly ElementTemplate[] = []): LayoutFieldset {
  return { id: '', outputId: '', type: 'blank', config: { ignoreLayoutGrid: true }, elements };
}
