import { inject, Injectable } from '@angular/core';
import { toLocalIsoSeconds } from '../../core/dates/iso-texts';
import { DataType } from '../../core/entities/data-type';
import type { LocalChanges } from '../../core/entities/entity-changes';
import type { SyncContext } from '../../core/entities/sync-context';
import { formatNumberRanges } from '../../core/utility/values/number-ranges';
import { createUuid } from '../../core/utility/values/uuid';
import { AppSettingsService } from '../../platform/settings/app-settings.service';
import type { CacheItem } from '../../storage/cache/cache-item';
import { DatabaseService } from '../../storage/database.service';
import { mobileData, type RequestQueueItem } from './request-queue-item';

export interface SyncRequestBody {
  readonly ResourceId: string;
  readonly Entities: Readonly<Record<string, SyncEntityRequest>>;
  readonly LocalTime: string;
  readonly PushRegId: string;
  readonly AppId: string;
  readonly AppVersion: string;
  readonly SyncContext: SyncContext;
}

export interface SyncEntityRequest {
  /** The ids held on the device. */
  readonly Local: string;
  /** The newest modification that has been received. */
  readonly Modified: string;
  readonly Filter?: { readonly ObjectNos: string } | { readonly TaskIds: string };
  readonly Changes?: LocalChanges[string];
  /** Asks for the description of a type that only the server knows. */
  readonly types?: true;
}

/** Leaves those of the pending changes that the synchronisation shall carry. */
export type ChooseChanges = (item: CacheItem) => CacheItem;

/** Builds the request that tells the server what a sync context holds, what changed in it and what it wants. */
@Injectable({ providedIn: 'root' })
export class SyncRequestService {
  private readonly database = inject(DatabaseService);
  private readonly appSettings = inject(AppSettingsService);

  /** Null when there is nothing to synchronise, as before the login. */
  async getSyncRequest(context: SyncContext, choose?: ChooseChanges): Promise<RequestQueueItem | null> {
    const body = await this.getSyncBody(context, choose);
    if (!body) return null;
    return {
      guid: createUuid(),
      ws: mobileData,
      body: JSON.stringify(body),
      localChanges: carriedBy(body),
      syncContextName: context,
      numOfTries: 0,
    };
  }

  async getSyncBody(
    context: SyncContext,
    choose: ChooseChanges = (item) => item,
  ): Promise<SyncRequestBody | null> {
    const cacheItems = (await this.database.getCacheItems(context)).map(choose);
    const ResourceId = this.appSettings.activeResourceId;
    if (!cacheItems.length || !ResourceId) return null;
    return {
      ResourceId,
      Entities: Object.fromEntries(cacheItems.map((item) => [item.name, getSyncEntity(item)])),
      LocalTime: toLocalIsoSeconds(new Date()),
      PushRegId: this.appSettings.pushToken || '',
      AppId: this.appSettings.appId || '',
      AppVersion: this.appSettings.appVersion,
      SyncContext: context,
    };
  }
}

export function getSyncEntity(item: CacheItem): SyncEntityRequest {
  const filter = filterOf(item);
  return {
    Local: heldIds(item),
    Modified: toLocalIsoSeconds(item.maxModified ?? new Date(0)),
    ...(filter && { Filter: filter }),
    ...(Object.keys(item.changesToWrite ?? {}).length && { Changes: item.changesToWrite }),
    ...(item.customEntity && !item.idField && { types: true }),
  };
}

function carriedBy({ Entities }: SyncRequestBody): LocalChanges {
  return Object.fromEntries(
    Object.entries(Entities).flatMap(([name, { Changes }]) => (Changes ? [[name, Changes]] : [])),
  );
}

/** Left out are records that the server doesn't know yet, which have negative numbers, and those that it shall send. */
function heldIds({ idType, local, idsToRenew }: CacheItem): string {
  const held = idsToRenew.length ? local.filter((id) => !idsToRenew.includes(id)) : local;
  if (idType !== DataType.TInt) return held.join(',');
  return formatNumberRanges(held.map(Number).filter((id) => id >= 0));
}

function filterOf({ name, idsToLoad }: CacheItem): SyncEntityRequest['Filter'] {
  const ids = idsToLoad.join(',');
  if (name === 'Object') return { ObjectNos: ids };
  return name === 'Task' && ids ? { TaskIds: ids } : undefined;
}
