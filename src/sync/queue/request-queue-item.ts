import type { ReportedChanges } from '../../core/entities/entity-changes';
import type { EntityId } from '../../core/entities/entity-slice';
import type { SyncContext } from '../../core/entities/sync-context';
import type { QVResponse } from '../transport/qv-response';

export const mobileData = 'MobileData';

/** A file on the device that goes to the server. */
export interface QueuedFile {
  readonly path: string;
  /** Bytes. */
  readonly size: number;
  /** When it was written, in milliseconds since the epoch, as a text. */
  readonly time: string;
}

/** A request on its way to the server. It is stored as JSON, so every field must survive that. */
export interface RequestQueueItem {
  readonly guid: string;
  /** The name of the web service. */
  readonly ws: string;
  readonly body: string;
  /** Is read when the request leaves, and until then leaves the element `Data` of the body empty. */
  readonly file?: QueuedFile;
  /** Absent on synchronisations: their JSON goes out as plain text. */
  readonly isJson?: boolean;
  /** The changes on this device that the request carries to the server: of a synchronisation, those in the books. */
  readonly localChanges: ReportedChanges;
  readonly payload?: RequestPayload;
  readonly syncContextName: SyncContext;
  /** How often a run stopped on this request. */
  readonly numOfTries: number;
  /** How often the server read the request and said no. */
  readonly numOfRefusals?: number;
  /** When it did so for the first time. */
  readonly refusedSince?: number;
  /** The office has deleted a record that the request tells of. */
  readonly isOrphan?: boolean;
  /** When the server answered with an error, but took everything else: for the first time and for the latest, and how often. */
  readonly failing?: { readonly since: number; readonly latest: number; readonly times?: number };
  /** A request that may go out only once is on its way, or was when the application ended. */
  readonly hasLeft?: boolean;
}

/** Tells which waiting report or signature a newer one replaces. */
export interface RequestPayload {
  readonly CallNr: number;
  readonly ReportType: number;
  readonly SignatureId?: EntityId;
}

/** A request in the queue. The index is its place, and goes to the server as the request's id. */
export interface QueueEntry {
  readonly index: number;
  readonly item: RequestQueueItem;
}

export interface RequestResponse {
  readonly request: RequestQueueItem;
  readonly response: QVResponse;
}

export function isSynchronisation({ ws }: Pick<RequestQueueItem, 'ws'>): boolean {
  return ws === mobileData;
}

/** In characters, as the request goes to the server. */
export function lengthOf({ body, file }: Pick<RequestQueueItem, 'body' | 'file'>): number {
  // Base64 has four for three bytes.
  return body.length + 4 * Math.ceil((file?.size ?? 0) / 3);
}
