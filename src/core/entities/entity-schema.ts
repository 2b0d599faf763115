import type { EntitySlice } from './entity-slice';
import { emptySlice } from './schema/entity-table';
import { AttachmentFilterTable } from './schema/calls/attachment-filter';
import { AttachmentsTable } from './schema/calls/attachments';
import { PaymentMethodTable } from './schema/calls/payment-method';
import { SCPriceListTable } from './schema/calls/sc-price-list';
import { SCServiceTable } from './schema/calls/sc-service';
import { SCServiceGroupTable } from './schema/calls/sc-service-group';
import { SCService2CallTable } from './schema/calls/sc-service2call';
import { TaskTable } from './schema/calls/task';
import { TaskTypeTable } from './schema/calls/task-type';
import { CustomerTable } from './schema/customers/customer';
import { ObjectTable } from './schema/customers/object';
import { ObjectHistoryTable } from './schema/customers/object-history';
import { ObjectTypeTable } from './schema/customers/object-type';
import { ObjectTypeParentsTable } from './schema/customers/object-type-parents';
import { ArticleTypeTable } from './schema/material/article-type';
import { ArticleTypeHierarchyTable } from './schema/material/article-type-hierarchy';
import { MaterialTable } from './schema/material/material';
import { MaterialGroupTable } from './schema/material/material-group';
import { MaterialMasterTable } from './schema/material/material-master';
import { MaterialOrderTable } from './schema/material/material-order';
import { MaterialPostingTable } from './schema/material/material-posting';
import { MaterialStockTable } from './schema/material/material-stock';
import { MaterialStockLocationTable } from './schema/material/material-stock-location';
import { OrderReturnsReasonTable } from './schema/material/order-returns-reason';
import { PurchaseTable } from './schema/material/purchase';
import { PurchaseArticleTable } from './schema/material/purchase-article';
import { PurchasePackageTable } from './schema/material/purchase-package';
import { Task2PurchaseTable } from './schema/material/task2purchase';
import { ModuleTable } from './schema/reports/module';
import { ReportTable } from './schema/reports/report';
import { ReportDataTable } from './schema/reports/report-data';
import { ReportDictionaryTable } from './schema/reports/report-dictionary';
import { ReportMappingTable } from './schema/reports/report-mapping';
import { ReportTemplateDataTable } from './schema/reports/report-template-data';
import { SettingsTable } from './schema/reports/settings';
import { TranslationTable } from './schema/reports/translation';
import { TranslationKeyTable } from './schema/reports/translation-key';
import { AbsenceTypeTable } from './schema/resources/absence-type';
import { DepotTable } from './schema/resources/depot';
import { DriverTable } from './schema/resources/driver';
import { EngineerTable } from './schema/resources/engineer';
import { InterruptionTable } from './schema/resources/interruption';
import { InterruptionTypeTable } from './schema/resources/interruption-type';
import { MobileWorkerJournalEntryTable } from './schema/resources/mobile-worker-journal-entry';
import { TourDataTable } from './schema/resources/tour-data';

/** Every entity type known at build time, in the order in which the store keeps them. */
export const EntityTables = {
  AbsenceType: AbsenceTypeTable,
  TaskType: TaskTypeTable,
  Engineer: EngineerTable,
  Task: TaskTable,
  Interruption: InterruptionTable,
  TourData: TourDataTable,
  Purchase: PurchaseTable,
  Depot: DepotTable,
  Settings: SettingsTable,
  Customer: CustomerTable,
  ObjectHistory: ObjectHistoryTable,
  Object: ObjectTable,
  Module: ModuleTable,
  MaterialStock: MaterialStockTable,
  MaterialPosting: MaterialPostingTable,
  SCPriceList: SCPriceListTable,
  SCService: SCServiceTable,
  SCService2Call: SCService2CallTable,
  MaterialOrder: MaterialOrderTable,
  SCServiceGroup: SCServiceGroupTable,
  MaterialStockLocation: MaterialStockLocationTable,
  Material: MaterialTable,
  MaterialMaster: MaterialMasterTable,
  MaterialGroup: MaterialGroupTable,
  ObjectType: ObjectTypeTable,
  ObjectTypeParents: ObjectTypeParentsTable,
  InterruptionType: InterruptionTypeTable,
  PurchasePackage: PurchasePackageTable,
  Task2Purchase: Task2PurchaseTable,
  OrderReturnsReason: OrderReturnsReasonTable,
  Driver: DriverTable,
  Attachments: AttachmentsTable,
  AttachmentFilter: AttachmentFilterTable,
  Report: ReportTable,
  ReportDictionary: ReportDictionaryTable,
  ReportMapping: ReportMappingTable,
  ReportData: ReportDataTable,
  PaymentMethod: PaymentMethodTable,
  PurchaseArticle: PurchaseArticleTable,
  ArticleType: ArticleTypeTable,
  ArticleTypeHierarchy: ArticleTypeHierarchyTable,
  TranslationKey: TranslationKeyTable,
  Translation: TranslationTable,
  ReportTemplateData: ReportTemplateDataTable,
  MobileWorkerJournalEntry: MobileWorkerJournalEntryTable,
} as const;

export type EntityName = keyof typeof EntityTables;

/** The state of the entity store before any record has arrived, and again after a logout. */
export const EntitySchema = Object.fromEntries(
  Object.entries(EntityTables).map(([name, table]) => [name, emptySlice(table)]),
) as Readonly<Record<EntityName, EntitySlice>>;

/** The local table with the records of all types that the server has described. */
export const CustomObjectData = 'customObjectData';

/** True for a type that the server has described, and for a name that nobody knows. */
export function isCustomEntityName(name: string): boolean {
  return !Object.hasOwn(EntitySchema, name);
}
