import { type ErrorHandler, inject, Injectable, Injector } from '@angular/core';
import { type ActionContext, ActionStatus, getActionTypeFromInstance } from '@ngxs/store';
import type { Observable } from 'rxjs';
import { isPlainObject, isString } from '../../core/utility/values/type-tests';
import { SetLastMobileDataSync, SetPushToken, SetRequestQueueStatus } from '../../state/app/app.actions';
import type { PackageListEntry } from '../../state/call-process/package-list-entry';
import { UpdateDefinitions } from '../../state/oxel/oxel-engine.actions';
import { lengthOf } from '../../storage/log/describe-data';
import { FileLogService } from '../../storage/log/file-log.service';
import { describeError } from '../../storage/log/log-lines';

const loggedStatuses: readonly ActionStatus[] = [ActionStatus.Dispatched, ActionStatus.Errored];

/** Too large for the log, or not for the eyes of its readers. */
const withoutPayload: readonly string[] = [UpdateDefinitions.type, SetPushToken.type];

/** They come with each synchronisation, and the queue's own lines say as much. */
const saidByOthers: readonly string[] = [SetRequestQueueStatus.type, SetLastMobileDataSync.type];

/** Lets the daily log tell the story of a working day: each action, each one that failed, each error. */
@Injectable({ providedIn: 'root' })
export class ActionLogErrorHandler implements ErrorHandler {
  /** Errors are handled from the first moment on, before the log can be had. */
  private readonly injector = inject(Injector);

  follow(actions: Observable<ActionContext>): void {
    actions.subscribe((record) => {
      if (loggedStatuses.includes(record.status)) this.actionHandler(record);
    });
  }

  actionHandler(record: ActionContext): void {
    const type = getActionTypeFromInstance(record.action) ?? '';
    if (saidByOthers.includes(type) && record.status === ActionStatus.Dispatched) return;
    const payload = this.getLogPayload(type, record);
    this.write(payload ? `${type} | ${payload}` : type);
  }

  getLogPayload(type: string, record: ActionContext): string {
    return withoutPayload.includes(type) ? '' : JSON.stringify(record, withoutTexts);
  }

  handleError(error: unknown): void {
    const text = describe(error);
    this.write(text);
    // eslint-disable-next-line no-console
    console.error(text);
  }

  private write(text: string): void {
    this.injector.get(FileLogService).writeLogMessage(text);
  }
}

/**
 * Titles name customers, and packages show what was ordered. Of what a task leaves, the log gets the names: among the
 * values are those that people have typed.
 */
function withoutTexts(key: string, value: unknown): unknown {
  if (key === 'title' && isString(value)) return lengthOf(value);
  if (key === 'packageList') return (value as readonly PackageListEntry[]).map(pickProgress);
  if (!['output', 'lastTaskOutput'].includes(key) || !isPlainObject(value)) return value;
  return { Type: value['Type'], Id: value['Id'], fields: Object.keys(value) };
}

function pickProgress({ id, identCode, status }: PackageListEntry): Partial<PackageListEntry> {
  return { id, identCode, status };
}

function describe(error: unknown): string {
  return error instanceof Error ? `${error.message} | ${error.stack}` : describeError(error);
}
