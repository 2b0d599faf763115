/*
 * Declares as one tree the names that expressions can read, each leaf with its type and either a
 * field of a record or a fixed value. The tree is used twice: typeOf turns it into types for the
 * compiler when the module loads, and buildPellFormConstants fills it with the values of a call. A
 * name added to the tree therefore reaches both, and types and values keep the same shape. The
 * converters at the end turn dates into local texts on the way.
 */
import { isSetDate } from '../../core/dates/date-tests';
import { toLocalIsoMinutes } from '../../core/dates/iso-texts';
import { momentOnDay } from '../../core/dates/times-of-day';
import { TypeConstructors as t } from '../../expressions/typed/types/type-constructors';
import type { ExpressionType } from '../../expressions/typed/types/expression-type';
import type { ExpressionValue } from '../../expressions/typed/values/expression-value';

/**
 * These are also the keys of SourceRecords, so a further entity has to be supplied by whoever
 * fills the template, or it won't compile.
 */
export type SourceEntity = 'Task' | 'TaskType' | 'Engineer';
export type SourceRecord = Readonly<Record<string, ExpressionValue>>;

/** One name that every expression of a report can read: its type, and the field of a record that it stands for. */
export class ReportConstant {
  /**
   * If there is a source, the value is not used, not even when the field turns out to be empty.
   */
  constructor(
    readonly type: ExpressionType,
    readonly source?: {
      readonly entity: SourceEntity;
      /**
       * A plain string that the compiler doesn't check against the entity: a misspelt field simply
       * fills in null.
       */
      readonly field: string;
      /**
       * Gets the whole record as well, since a time of day needs the tour's date from another
       * field.
       */
      readonly convert?: (value: unknown, record: SourceRecord) => ExpressionValue;
    },
    /** What a name without a source holds. */
    readonly value: ExpressionValue = null,
  ) {}
}

export interface ConstantsTemplate {
  /**
   * Leaves are told from branches by instanceof. An object that merely looks like a ReportConstant
   * would be walked as a branch.
   */
  readonly [name: string]: ReportConstant | ConstantsTemplate;
}

/**
 * Nullable because a missing record or an empty field is filled in as null.
 */
const text = t.nullable(t.string);
const number = t.nullable(t.number);

const textOf = (entity: SourceEntity, field: string) => new ReportConstant(text, { entity, field });
const taskText = (field: string) => textOf('Task', field);
const taskNumber = (field: string) => new ReportConstant(number, { entity: 'Task', field });
const taskDateTime = (field: string) =>
  new ReportConstant(text, { entity: 'Task', field, convert: toDateTimeText });
const taskTime = (field: string) =>
  new ReportConstant(text, { entity: 'Task', field, convert: toTimeOnTour });
/** Declared for templates that name it; the device doesn't know it. */
const unknownText = new ReportConstant(text);
const required = new ReportConstant(t.string);

/**
 * Serves twice: as the type of a booking in the task's list, and through its keys as the names of
 * the table's columns. Adding "quantity" here, for instance, gives both a numeric field of each
 * row and constants.materialBookingColumns.quantity.
 */
const materialBookingRow = {
  bookingDisplayId: text,
  serialDisplayId: text,
  materialDisplayId: text,
  materialOrderDisplayId: text,
  quantity: number,
  taskDisplayId: text,
  price: number,
  date: text,
  description: text,
  unitSymbol: text,
};

/**
 * Its keys likewise become the names under constants.serviceColumns, so renaming one changes what
 * forms can refer to.
 */
const serviceBookingRow = {
  taskDisplayId: text,
  serviceDisplayId: text,
  description: text,
  plannedQuantity: number,
  quantity: number,
  price: number,
  singlePrice: number,
  duration: number,
  unitSymbol: text,
  billText: text,
  date: text,
};

const option = { value: t.string, text: t.string };
/**
 * One instance with one empty array stands under several names, so that array must not be changed
 * in place. ExpressionParserService puts the filled lists over it by name.
 */
const options = listOf(option);
/**
 * The group can be null, as a record may belong to none that is known.
 */
const groupedOptions = listOf({ ...option, group: text });

/** What the expressions of a report know of its call, and the lists that their inputs choose from. */
export const reportConstantsTemplate = {
  context: {
    task: {
      id: new ReportConstant(t.string, { entity: 'Task', field: 'Id' }),
      displayId: taskText('Id'),
      displayId2: taskText('Id2'),
      typeDisplayId: textOf('TaskType', 'ID'),
      typeName: textOf('TaskType', 'Name'),
      numericStatus: taskNumber('Status'),
      info: taskText('Info'),
      info2: taskText('Text1'),
      info3: taskText('Text2'),
      comment: taskText('Comment'),
      equipmentDisplayId: taskText('EquipmentNr'),
      equipmentName: taskText('EquipmentName'),
      technicalLocationDisplayId: unknownText,
      technicalLocationName: unknownText,
      start: taskTime('TourArrival'),
      end: unknownText,
      duration: taskNumber('Duration'),
      earliestStartDate: taskDateTime('DateFrom'),
      latestEndDate: taskDateTime('DateTo'),
      earliestStartTime: taskTime('TimeFrame1Start'),
      latestEndTime: taskTime('TimeFrame1End'),
      engineerDisplayId: textOf('Engineer', 'Id'),
      engineerFirstName: textOf('Engineer', 'FirstName'),
      engineerLastName: textOf('Engineer', 'Name'),
      engineerName: unknownText,
      customerDisplayId: taskText('CustomerId'),
      customerName: taskText('Name'),
      contact: {
        additionalName: taskText('Name2'),
        name: taskText('ContactPerson'),
        phone: taskText('Phone'),
        mobile: taskText('MobilePhone'),
        email: taskText('Mail'),
        fax: taskText('Fax'),
      },
      travelDistance: taskNumber('TourApproachInMeters'),
      travelDuration: taskNumber('TourApproachMin'),
      address: {
        displayString: unknownText,
        street: taskText('Street'),
        streetNumber: taskText('HouseNumber'),
        streetAndNumber: unknownText,
        city: taskText('City'),
        postalCode: taskText('PostalCode'),
        district: unknownText,
        country: taskText('Country'),
      },
      ...Object.fromEntries(
        Array.from({ length: 26 }, (_, at) => [`customText${at + 1}`, taskText(`UserField${at + 1}`)]),
      ),
      materialBookings: listOf(materialBookingRow),
      serviceBookings: listOf(serviceBookingRow),
    },
  },
  constants: {
    materialBookingColumns: columnsOf(materialBookingRow),
    serviceColumns: columnsOf(serviceBookingRow),
    defaultDistanceUnit: {
      type: required,
      name: required,
      symbol: required,
      code: required,
      baseUnitFactor: new ReportConstant(t.number),
    },
    engineerDisplayIdOptions: options,
    taskTypeDisplayIdOptions: options,
    serviceDisplayIdOptions: groupedOptions,
    serviceGroupOptions: options,
    materialDisplayIdOptions: groupedOptions,
    materialGroupOptions: options,
    customOptions: new ReportConstant(t.any),
  },
} satisfies ConstantsTemplate;

/** The types of the names, for compiling expressions. */
export const reportValueTypes = Object.entries(reportConstantsTemplate).map(
  ([name, entries]) => [name, typeOf(entries)] as const,
);

/**
 * Goes down to the leaves and builds object types on the way back: "address" becomes an object
 * type with "city" as a nullable text. It is a function declaration, so the constant above can
 * call it while the module loads.
 */
function typeOf(entry: ReportConstant | ConstantsTemplate): ExpressionType {
  if (entry instanceof ReportConstant) return entry.type;
  return t.object(Object.entries(entry).map(([name, inner]) => [name, typeOf(inner)] as const));
}

/**
 * Without a source the empty array itself is the value, so length(context.task.materialBookings)
 * gives 0 where null would leave nothing to count.
 */
function listOf(row: Readonly<Record<string, ExpressionType>>): ReportConstant {
  return new ReportConstant(t.list(t.object(row)), undefined, []);
}

/** Tables name their columns by these; nobody reads what they hold. */
function columnsOf(row: object): ConstantsTemplate {
  const column = { value: required, label: unknownText };
  // Only the keys of the row count here. All columns share one object, which is filled anew for
  // each name, with null for both value and label.
  return Object.fromEntries(Object.keys(row).map((name) => [name, column]));
}

/**
 * Seconds are dropped: 14:07:33 on 5 March 2024 becomes 2024-03-05T14:07. A date that isn't set
 * gives null.
 */
function toDateTimeText(value: unknown): string | null {
  return isSetDate(value) ? toLocalIsoMinutes(value) : null;
}

/** A mere time of day means the day of the tour: nobody was at a customer's in 1970. */
function toTimeOnTour(value: unknown, { TourDate: day }: SourceRecord): string | null {
  if (!isSetDate(value)) return null;
  // An arrival stored as 08:15 on 1 January 1970, with a tour on 5 March 2024, gives
  // 2024-03-05T08:15. If the tour has no date set, the value keeps its own day.
  return toLocalIsoMinutes(isSetDate(day) ? momentOnDay(value, day) : value);
}
