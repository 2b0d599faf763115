/*
 * Derives the record type of each entity from the table that describes it, so a field is declared
 * once, in `EntityTables`, and its type follows from there. `EntityTypes` sends each table through
 * `RecordOf`, which reads the field kinds and the id field from it. `FieldValues` then turns each
 * kind into a value type by way of `ValueOf`, which looks in `PlainValues` or, for enums, in
 * `EntityEnums`. Everything here is a type, so none of it exists at run time or checks a value
 * that arrives.
 */
import type { DataType } from './data-type';
import type { EntityEnumName, EntityEnums } from './entity-enums';
import type { EntityName, EntityTables } from './entity-schema';
import type { EntityRecord } from './entity-slice';
import type { EntityTable } from './schema/entity-table';
import type { FieldKind } from './schema/field-kinds';

/**
 * Entity name to the type of its records. Only the id is sure to be there: a number that the server
 * leaves empty, or that does not read as one, is absent from the record.
 */
export type EntityTypes = { readonly [Name in EntityName]: RecordOf<(typeof EntityTables)[Name]> };

/** The record type of a name; any record where the name is known only at run time. */
export type EntityRecordOf<Name extends string> = Name extends EntityName ? EntityTypes[Name] : EntityRecord;

/** A record with a value in every field, as new records start from. */
export type CompleteRecord<Name extends EntityName> = FieldValues<(typeof EntityTables)[Name]['fields']>;

/**
 * Shorthands for imports. Each one points into `EntityTypes`, so a changed field in a table shows
 * up here without an edit.
 */
export type AbsenceType = EntityTypes['AbsenceType'];
export type ArticleType = EntityTypes['ArticleType'];
export type ArticleTypeHierarchy = EntityTypes['ArticleTypeHierarchy'];
export type AttachmentFilter = EntityTypes['AttachmentFilter'];
export type Attachments = EntityTypes['Attachments'];
export type Customer = EntityTypes['Customer'];
export type Depot = EntityTypes['Depot'];
export type Driver = EntityTypes['Driver'];
export type Engineer = EntityTypes['Engineer'];
export type Interruption = EntityTypes['Interruption'];
/** A record of the type `Object`: a machine or other equipment at a customer. */
export type InstalledObject = EntityTypes['Object'];
export type InterruptionType = EntityTypes['InterruptionType'];
export type Material = EntityTypes['Material'];
export type MaterialGroup = EntityTypes['MaterialGroup'];
export type MaterialMaster = EntityTypes['MaterialMaster'];
export type MaterialOrder = EntityTypes['MaterialOrder'];
export type MaterialPosting = EntityTypes['MaterialPosting'];
export type MaterialStock = EntityTypes['MaterialStock'];
export type MaterialStockLocation = EntityTypes['MaterialStockLocation'];
export type MobileWorkerJournalEntry = EntityTypes['MobileWorkerJournalEntry'];
export type Module = EntityTypes['Module'];
export type ObjectHistory = EntityTypes['ObjectHistory'];
export type ObjectType = EntityTypes['ObjectType'];
export type ObjectTypeParents = EntityTypes['ObjectTypeParents'];
export type OrderReturnsReason = EntityTypes['OrderReturnsReason'];
export type PaymentMethod = EntityTypes['PaymentMethod'];
export type Purchase = EntityTypes['Purchase'];
export type PurchaseArticle = EntityTypes['PurchaseArticle'];
export type PurchasePackage = EntityTypes['PurchasePackage'];
export type Report = EntityTypes['Report'];
export type ReportData = EntityTypes['ReportData'];
export type ReportDictionary = EntityTypes['ReportDictionary'];
export type ReportMapping = EntityTypes['ReportMapping'];
export type ReportTemplateData = EntityTypes['ReportTemplateData'];
export type SCPriceList = EntityTypes['SCPriceList'];
export type SCService = EntityTypes['SCService'];
export type SCService2Call = EntityTypes['SCService2Call'];
export type SCServiceGroup = EntityTypes['SCServiceGroup'];
export type Settings = EntityTypes['Settings'];
export type Task = EntityTypes['Task'];
export type Task2Purchase = EntityTypes['Task2Purchase'];
export type TaskType = EntityTypes['TaskType'];
export type TourData = EntityTypes['TourData'];
export type Translation = EntityTypes['Translation'];
export type TranslationKey = EntityTypes['TranslationKey'];

/**
 * The id is picked as required, the other fields become optional, and the translated texts are
 * added. A table with the id `Nr` (TInt) and a `LocalizationID` (TTranslation) gives `Nr: number`,
 * `LocalizationID?: string` and `localizedLabel?: string`. The inferred id is not known to be a
 * field name, hence the `& keyof Fields` that `Pick` asks for.
 */
type RecordOf<Table> =
  Table extends EntityTable<infer Fields, infer IdField>
    ? Simplify<
        Pick<FieldValues<Fields>, IdField & keyof Fields> &
          Partial<Omit<FieldValues<Fields>, IdField>> &
          LocalizedTexts<Fields>
      >
    : never;

/**
 * Every field is required at this stage; `CompleteRecord` uses that as it is, while `RecordOf`
 * loosens all but the id.
 */
type FieldValues<Fields> = { readonly [Name in keyof Fields]: ValueOf<Fields[Name]> };

/**
 * `TEnum` has no entry in `PlainValues`, because its value type depends on which enum the field
 * names, so it has a branch of its own. A data type that fits neither branch makes its field
 * `never`, to which no value can be assigned.
 */
type ValueOf<Kind> =
  Kind extends FieldKind<DataType.TEnum, infer EnumName extends EntityEnumName>
    ? MemberOf<(typeof EntityEnums)[EnumName]>
    : Kind extends FieldKind<infer Type extends keyof PlainValues>
      ? PlainValues[Type]
      : never;

/**
 * The keys of an enum object's type are its member names, so this is the union of the members: for
 * `EnumDistanceUnit`, kilometer or miles.
 */
type MemberOf<Enum> = Enum[keyof Enum];

/**
 * A data type added for plain fields needs its line here. Dates, date-times and times are all
 * `Date`, so the type alone does not tell which part of the value counts.
 */
interface PlainValues {
  [DataType.TString]: string;
  [DataType.TInt]: number;
  [DataType.TBool]: boolean;
  [DataType.TFloat]: number;
  [DataType.TDate]: Date;
  [DataType.TDateTime]: Date;
  [DataType.TGUID]: string;
  [DataType.TTime]: Date;
  [DataType.TPhone]: string;
  [DataType.TEmail]: string;
  [DataType.TURL]: string;
  [DataType.TDistance]: number;
  [DataType.TDuration]: number;
  [DataType.TCurrency]: number;
  [DataType.TTranslation]: string;
}

/** What translated records carry beside the keys of their texts. */
type LocalizedTexts<Fields> = (Fields extends { readonly LocalizationID: unknown }
  ? { readonly localizedLabel?: string }
  : unknown) &
  (Fields extends { readonly DescriptionLocalizationID: unknown }
    ? { readonly localizedDescription?: string }
    : unknown);

/**
 * Merges an intersection into one flat object type that editors show field by field; `readonly`
 * and `?` are kept.
 */
type Simplify<Type> = { [Key in keyof Type]: Type[Key] };
