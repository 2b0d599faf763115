import type { EntityTypeDescription } from '../../src/core/entities/entity-slice';
import { EnumDistanceUnit } from '../../src/core/entities/enums/reports/enum-distance-unit';
import type { RecordSet } from '../records/record-store';
import { demoDays } from './demo-days';
import { attachments } from './records/attachments';
import { calls, callTypes } from './records/calls';
import { customers } from './records/customers';
import { engineers } from './records/engineers';
import {
  materialGroups,
  materialOrders,
  materialPostings,
  materials,
  materialStocks,
  pieces,
  stores,
} from './records/material';
import {
  articleTypes,
  callsWithPurchases,
  deliveryCalls,
  deliveryTours,
  purchaseArticles,
  purchasePackages,
  purchases,
  returnReasons,
} from './records/deliveries';
import {
  checklists,
  checklistType,
  objectHistory,
  objects,
  objectTypeParents,
  objectTypes,
} from './records/equipment';
import { recordList } from './records/record-list';
import { reportData, reportDictionary, reportMappings, reports, reportTemplates } from './records/reports';
import { bookedServices, serviceGroups, services } from './records/services';
import { translationKeys, translations } from './records/texts';
import { absenceTypes, interruptions, interruptionTypes, tours } from './records/tours';

export const demoTypes: Readonly<Record<string, EntityTypeDescription>> = { Checklist: checklistType };

/** A day's work around Lindhofen, a town that no map knows. */
export function demoRecords(today: Date): RecordSet {
  const days = demoDays(today);
  return {
    Engineer: engineers,
    TourData: [...tours(days), ...deliveryTours(days)],
    Task: [...calls(days), ...deliveryCalls(days)],
    TaskType: callTypes,
    Attachments: attachments,
    Customer: customers,
    Interruption: interruptions(days),
    InterruptionType: interruptionTypes,
    AbsenceType: absenceTypes,
    // Devices get these by a message of their own.
    MobileWorkerJournalEntry: [],
    SCServiceGroup: serviceGroups,
    SCService: services,
    SCService2Call: bookedServices,
    MaterialGroup: materialGroups,
    MaterialMaster: materials,
    Material: pieces,
    MaterialStockLocation: stores,
    MaterialStock: materialStocks,
    MaterialOrder: materialOrders(days),
    MaterialPosting: materialPostings,
    Purchase: purchases,
    Task2Purchase: callsWithPurchases,
    PurchasePackage: purchasePackages,
    PurchaseArticle: purchaseArticles,
    ArticleType: articleTypes,
    OrderReturnsReason: returnReasons,
    ObjectType: objectTypes,
    ObjectTypeParents: objectTypeParents,
    Object: objects,
    ObjectHistory: objectHistory(days),
    Checklist: checklists(days.midnight(-200)),
    ReportTemplateData: reportTemplates(days),
    ReportMapping: reportMappings,
    ReportDictionary: reportDictionary,
    Report: reports,
    ReportData: reportData,
    Settings: recordList('Settings', [
      {
        NR: 1,
        PartialDoneStateCreateFollowUp: true,
        DistanceUnit: EnumDistanceUnit.enumdistanceunit_kilometer,
      },
    ]),
    Module: recordList('Module', [
      { Nr: 1, Name: 'M_MOBILE' },
      { Nr: 2, Name: 'M_REPORTS' },
    ]),
    TranslationKey: translationKeys,
    Translation: translations,
  };
}
