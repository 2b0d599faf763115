import { EnumAbsencePriority } from './enums/resources/enum-absence-priority';
import { EnumAttachmentOrigins } from './enums/calls/enum-attachment-origins';
import { EnumAttachmentSource } from './enums/calls/enum-attachment-source';
import { EnumDeliveryStatus } from './enums/calls/enum-delivery-status';
import { EnumDistanceUnit } from './enums/reports/enum-distance-unit';
import { EnumMaterialOrderStatus } from './enums/material/enum-material-order-status';
import { EnumMaterialTableType } from './enums/material/enum-material-table-type';
import { EnumObjectHistoryType } from './enums/customers/enum-object-history-type';
import { EnumPackageHandlingState } from './enums/material/enum-package-handling-state';
import { EnumPickupType } from './enums/material/enum-pickup-type';
import { EnumReportType } from './enums/reports/enum-report-type';
import { EnumServiceReportingType } from './enums/calls/enum-service-reporting-type';
import { EnumTaskElevatorForUse } from './enums/calls/enum-task-elevator-for-use';
import { EnumTaskMainType } from './enums/calls/enum-task-main-type';
import { EnumTaskPriority } from './enums/calls/enum-task-priority';
import { EnumTaskRelationType } from './enums/calls/enum-task-relation-type';
import { EnumTaskStatus } from './enums/calls/enum-task-status';
import { EnumTourDataAbsence } from './enums/resources/enum-tour-data-absence';
import { EnumTourStatus } from './enums/resources/enum-tour-status';

/**
 * Every enum that a field of the entity model can name. A member's name is also the key of its text
 * in the translation catalogues.
 */
export const EntityEnums = {
  EnumAbsencePriority,
  EnumAttachmentOrigins,
  EnumAttachmentSource,
  EnumDeliveryStatus,
  EnumDistanceUnit,
  EnumMaterialOrderStatus,
  EnumMaterialTableType,
  EnumObjectHistoryType,
  EnumPackageHandlingState,
  EnumPickupType,
  EnumReportType,
  EnumServiceReportingType,
  EnumTaskElevatorForUse,
  EnumTaskMainType,
  EnumTaskPriority,
  EnumTaskRelationType,
  EnumTaskStatus,
  EnumTourDataAbsence,
  EnumTourStatus,
} as const;

export type EntityEnumName = keyof typeof EntityEnums;
