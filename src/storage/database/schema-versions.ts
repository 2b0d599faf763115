export const databaseName = 'OxelDB';

/** What is half done. No logout empties it. */
export const draftTable = 'drafts';

/**
 * The tables that each version of the database has added, from version 1 on. A table once added stays, with its
 * rows. `ReportTemplate` is such a leftover: nothing reads or writes it.
 */
export const tablesAddedByVersion: readonly (readonly string[])[] = [
  [
    'keys',
    'requests',
    'settings',
    'cache',
    'Engineer',
    'Task',
    'TourData',
    'Purchase',
    'PurchasePackage',
    'Driver',
  ],
  ['Module'],
  ['Task2Purchase'],
  ['PurchaseArticle', 'ArticleType', 'ArticleTypeHierarchy'],
  ['Depot', 'PaymentMethod'],
  ['messages', 'OrderReturnsReason'],
  ['SCService', 'SCServiceGroup', 'Attachments'],
  ['SCService2Call', 'AttachmentFilter'],
  [
    'customObjectDefinitions',
    'customObjectData',
    'ObjectHistory',
    'Object',
    'MaterialStock',
    'MaterialPosting',
    'MaterialMaster',
    'MaterialGroup',
    'ObjectType',
    'ObjectTypeParents',
  ],
  ['SCPriceList', 'TaskType', 'Translation', 'TranslationKey'],
  ['Interruption', 'InterruptionType'],
  ['Material'],
  ['Settings'],
  ['MaterialOrder'],
  [],
  ['MaterialStockLocation'],
  ['Customer'],
  ['ReportData', 'ReportMapping'],
  ['ReportTemplateData'],
  ['AbsenceType', 'MobileWorkerJournalEntry'],
  ['ReportTemplate', 'Report'],
  [],
  [],
  ['ReportDictionary'],
  [draftTable],
  ['reportedSteps'],
];
