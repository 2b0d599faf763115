import { isEmptyObject } from '../../../core/utility/records/records';
import { ReportServiceErrorCode } from '../../messages/documents/report-service-error-code';
import { WebServiceResultCode as Code } from '../../messages/web-service-result-code';
import { isAnswered, isBeforeLogin, type QVResponse } from '../../transport/qv-response';
import {
  isSynchronisation,
  lengthOf,
  type RequestPayload,
  type RequestQueueItem,
} from '../request-queue-item';

/** The refusals after which a request counts as done. */
const doneWhenRefusedWith: Readonly<Record<string, readonly number[]>> = {
  MobileSendTimeStamp: [
    Code.PauseStatusBereitsGemeldet,
    Code.PauseBegonnen,
    Code.WorkerHasAbsence,
    Code.ZeitspanneUngueltig,
  ],
  MobileSendReportData: [ReportServiceErrorCode.ReportTemplateNotFound],
};

/** What nobody has entered holds up nothing: the server is asked twice at most. */
const byTheWay: readonly string[] = ['ConfirmNotification'];

/** Material is booked once: what has left the phone never leaves it again, whatever came of it. */
const sentOnce: readonly string[] = ['MobileMaterialOrder', 'MobileMaterialBooking'];

/** The elements by which messages name their calls. */
const callNumbers = /<(?:CallNr|DepotCallNr|QVID|Delivery><Nr)>(\d+)</g;

/** The request is at fault, or too large. */
const refusingStatuses: readonly number[] = [400, 413];

/** Characters that servers commonly take in one request. A longer one many cut off without an answer. */
const usualLimit = 28_000_000;

/** The refusals that mean every state still waiting to be reported for the same call. */
const refusalsOfTheCall: readonly Code[] = [
  Code.AuftragStatusZuHochFuerEskalation,
  Code.KeineTourverfuegbar,
  Code.AuftragNichtGefunden,
  Code.RueckmeldungAuftragFalscheReihenfolge,
  Code.RueckmeldungAuftragNichtOderBeiAnderenMitarbeiterVerplant,
  Code.PauseBegonnen,
  Code.WorkerHasAbsence,
];

/**
 * The record is gone, somebody else's, or further on than what was reported: this will not be otherwise in a moment.
 * A call that is further on may still take the next state, above all when only the answer to this one was lost.
 */
const refusalsForGood: readonly Code[] = [
  Code.AuftragNichtGefunden,
  Code.AuftragStatusZuHoch,
  Code.RueckmeldungAuftragFalscherMitarbeiter,
  Code.RueckmeldungAuftragAufFolgeTag,
];

/** Milliseconds within which all refusals are one: a server may be out of order for a moment. */
export const lengthOfHiccup = 3 * 60_000;

/**
 * What a newer request makes pointless. A report brings all signatures that it has: an older one may be gone from it. And
 * a file is read when it leaves, as it is then.
 */
const superseding: Readonly<Record<string, readonly string[]>> = {
  MobileSendSignature: ['MobileSendSignature'],
  MobileSendReportData: ['MobileSendReportData', 'MobileSendSignature'],
  AddAttachment: ['AddAttachment'],
};

export function isSentOnce({ ws }: RequestQueueItem): boolean {
  return sentOnce.includes(ws);
}

/** No other request builds on it. */
export function isFile({ ws }: RequestQueueItem): boolean {
  return ws === 'AddAttachment';
}

export function isDoneAlthoughFailed(item: RequestQueueItem, response: QVResponse): boolean {
  // The server has been told of its changes in another way, or the application ended before it noted the answer.
  if (isSynchronisation(item)) return isEmptyObject(item.localChanges);
  if (isSentOnce(item)) return !isBeforeLogin(response);
  if (byTheWay.includes(item.ws) && isAnswered(response)) return isRefusal(response) || item.numOfTries > 0;
  return isRefusal(response) && !!doneWhenRefusedWith[item.ws]?.includes(response.result);
}

/** The server read the request and said no. A page of somebody else's network is no refusal. */
export function isRefusal({ httpStatus, result, response, isFault }: QVResponse): boolean {
  const hasCode = result !== 0 && response !== null;
  return refusingStatuses.includes(httpStatus) || (httpStatus === 200 && (hasCode || isFault === true));
}

/** Whether a server that is within reach may have refused the request for its size. */
export function isCutOff(item: RequestQueueItem, { httpStatus }: QVResponse): boolean {
  return httpStatus === 0 && lengthOf(item) > usualLimit;
}

/** What the server goes on refusing is dropped, or it would hold up everything behind it for ever. */
export function isGivenUp(item: RequestQueueItem, { result }: QVResponse, now: number): boolean {
  const { ws, numOfRefusals = 0, refusedSince = now } = item;
  const isForGood = refusalsForGood.includes(result) && ws !== 'MobileSendTimeStamp';
  return numOfRefusals > 1 && (isForGood || isNoHiccup(refusedSince, now));
}

export function isNoHiccup(since: number, now: number): boolean {
  return Math.abs(now - since) >= lengthOfHiccup;
}

/** The states of one call that are pointless to report once the server has refused this one. */
export function statesRefusedWith(
  refused: RequestQueueItem,
  result: number,
  waiting: readonly RequestQueueItem[],
): RequestQueueItem[] {
  const [call] = callsOf(refused);
  if (refused.ws !== 'MobileSetCallState' || !call || !refusalsOfTheCall.includes(result)) return [];
  return waiting.filter((item) => {
    const calls = callsOf(item);
    return item.ws === 'MobileSetCallState' && calls.length === 1 && calls[0] === call;
  });
}

/** The signatures on a report that the server has refused: without it they stand on nothing. */
export function signaturesRefusedWith(
  refused: RequestQueueItem,
  waiting: readonly RequestQueueItem[],
): RequestQueueItem[] {
  if (refused.ws !== 'MobileSendReportData') return [];
  const ofReport = waiting
    .filter(({ guid }) => guid !== refused.guid)
    .filter((item) => meanTheSame(item, refused));
  const isNewerWaiting = ofReport.some(({ ws }) => ws === refused.ws);
  return isNewerWaiting ? [] : ofReport;
}

/** Reports and signatures that still wait while a newer form of the same one is added. */
export function supersededBy(
  added: readonly RequestQueueItem[],
  waiting: readonly RequestQueueItem[],
): RequestQueueItem[] {
  return waiting.filter((old) =>
    added.some((item) => superseding[item.ws]?.includes(old.ws) && meanTheSame(item, old)),
  );
}

function meanTheSame(one: RequestQueueItem, other: RequestQueueItem): boolean {
  if (one.file) return one.file.path === other.file?.path;
  const [a, b] = [one.payload, other.payload];
  return !!a && !!b && a.CallNr === b.CallNr && a.ReportType === b.ReportType && isSameSignature(a, b);
}

function isSameSignature(a: RequestPayload, b: RequestPayload): boolean {
  return a.SignatureId == null || b.SignatureId == null || a.SignatureId === b.SignatureId;
}

/** The numbers of the calls that the request tells of. */
export function callsOf({ localChanges, payload, body }: RequestQueueItem): number[] {
  const named = [...body.matchAll(callNumbers)].map(([, nr]) => Number(nr));
  const changed = Object.keys(localChanges['Task'] ?? {}).map(Number);
  return [...new Set([...changed, ...(payload ? [payload.CallNr] : []), ...named])];
}
