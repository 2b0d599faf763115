import { ReportServiceErrorCode } from '../../messages/documents/report-service-error-code';
import { WebServiceResultCode as Code } from '../../messages/web-service-result-code';
import type { QVResponse } from '../../transport/qv-response';
import type { RequestPayload, RequestQueueItem } from '../request-queue-item';

/** The refusals after which a request counts as done; material is sent once, whatever comes of it. */
const doneAlthoughFailed: Readonly<Record<string, readonly number[] | 'always'>> = {
  MobileSendTimeStamp: [
    Code.PauseStatusBereitsGemeldet,
    Code.PauseBegonnen,
    Code.WorkerHasAbsence,
    Code.ZeitspanneUngueltig,
  ],
  MobileSendReportData: [ReportServiceErrorCode.ReportTemplateNotFound],
  MobileMaterialOrder: 'always',
  MobileMaterialBooking: 'always',
};

/** The refusals that mean every state still waiting to be reported for the same call. */
const refusalsOfTheCall: readonly Code[] = [
  Code.AuftragStatusZuHochFuerEskalation,
  Code.KeineTourverfuegbar,
  Code.AuftragNichtGefunden,
  Code.RueckmeldungAuftragFalscheReihenfolge,
  Code.RueckmeldungAuftragNichtOderBeiAnderenMitarbeiterVerplant,
  Code.AuftragStatusZuHoch,
  Code.PauseBegonnen,
  Code.WorkerHasAbsence,
];

/** Refused twice, these would be refused for ever and hold up everything behind them. */
const givenUpWhenRefusedTwice: readonly string[] = [
  'Break',
  'AddAttachment',
  'MobileRegisterService',
  'MobileEditObjectAssignment',
  'MobileSetCallState',
];

const supersededByNewer: readonly string[] = ['MobileSendSignature', 'MobileSendReportData'];

export function isDoneAlthoughFailed(ws: string, result: number): boolean {
  const codes = doneAlthoughFailed[ws] ?? [];
  return codes === 'always' || codes.includes(result);
}

/** The server read the request and said no; a fault or a page of somebody else's network is no refusal. */
export function isRefusal({ httpStatus, result, response }: QVResponse): boolean {
  return httpStatus === 200 && result !== 0 && response !== null;
}

export function isGivenUp({ ws, numOfRefusals = 0 }: RequestQueueItem): boolean {
  return numOfRefusals > 1 && givenUpWhenRefusedTwice.includes(ws);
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

/** Reports and signatures that still wait while a newer form of the same one is added. */
export function supersededBy(
  added: readonly RequestQueueItem[],
  waiting: readonly RequestQueueItem[],
): RequestQueueItem[] {
  const newer = added.filter(({ ws }) => supersededByNewer.includes(ws));
  return waiting.filter((old) => newer.some((item) => item.ws === old.ws && meanTheSame(item, old)));
}

function meanTheSame({ payload: a }: RequestQueueItem, { payload: b }: RequestQueueItem): boolean {
  return !!a && !!b && a.CallNr === b.CallNr && a.ReportType === b.ReportType && isSameSignature(a, b);
}

function isSameSignature(a: RequestPayload, b: RequestPayload): boolean {
  return a.SignatureId == null || b.SignatureId == null || a.SignatureId === b.SignatureId;
}

/** The numbers of the calls that the request tells of. */
export function callsOf({ localChanges }: RequestQueueItem): string[] {
  return Object.keys(localChanges['Task'] ?? {});
}
