import { CustomObjectData } from '../entity-schema';

/** The chains of types that screens and services hand on by name. */
export const TaskTaskTypePath = ['Task', 'TaskType'] as const;
export const TourTaskTypePath = ['TourData', 'Task', 'TaskType'] as const;
export const TaskArticleTypePath = [
  'Task',
  'Task2Purchase',
  'Purchase',
  'PurchasePackage',
  'PurchaseArticle',
  'ArticleType',
] as const;
export const TaskMaterialPostingPath = [
  'Task',
  'MaterialPosting',
  'MaterialMaster',
  'MaterialGroup',
] as const;
export const TaskMaterialOrderPath = ['Task', 'MaterialOrder', 'MaterialMaster', 'MaterialGroup'] as const;
export const TaskServicePath = ['Task', 'SCService2Call', 'SCService', 'SCServiceGroup'] as const;
export const TaskAttachmentsPath = ['Task', 'Attachments'] as const;
export const TaskObjectTypePath = ['Task', 'Object', 'ObjectType'] as const;
export const TourInterruptionPath = ['TourData', 'Interruption', 'InterruptionType'] as const;

/** Along these chains records of different types belong together; a search takes the first that fits. */
export const EntityRelationPaths: readonly (readonly string[])[] = [
  TaskTaskTypePath,
  TourTaskTypePath,
  TaskArticleTypePath,
  ['PurchasePackage', 'Purchase'],
  ['TourData', ...TaskArticleTypePath],
  ['TourData', 'Driver'],
  TaskMaterialPostingPath,
  TaskMaterialOrderPath,
  ['Task', 'Object'],
  ['Task', 'Object', CustomObjectData],
  ['TourData', 'Task', 'PaymentMethod'],
  TaskServicePath,
  ['TourData', ...TaskServicePath],
  ['SCService', 'SCServiceGroup'],
  TaskAttachmentsPath,
  TaskObjectTypePath,
  ['MaterialMaster', 'Material'],
  TourInterruptionPath,
];
