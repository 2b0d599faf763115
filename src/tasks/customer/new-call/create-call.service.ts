import { inject, Injectable } from '@angular/core';
import { map, type Observable } from 'rxjs';
import type { TaskType } from '../../../core/entities/entity-types';
import { isDefined } from '../../../core/utility/values/type-tests';
import { ToastNotificationService } from '../../../platform/dialogs/toast-notification.service';
import type { TranslatableText } from '../../../platform/localisation/localization.service';
import { AppSettingsService } from '../../../platform/settings/app-settings.service';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { OfficeMidnightService } from '../../../sync/data/office-midnight.service';
import { CallCondition, CallFunctionCode, CallRequest } from '../../../sync/messages/calls/call';
import { type ImmediateRequestResult, RequestService } from '../../../sync/queue/request.service';

export interface NewCallData {
  /** The days on which the call may be done. */
  readonly dateFrom: Date;
  readonly dateTo: Date;
  /** The time of day for it. */
  readonly timeFrom: Date;
  readonly timeTo: Date;
  readonly customerNr?: number;
  /** Minutes. */
  readonly duration: number;
  readonly comment?: string;
  /** Nobody else is to do it. */
  readonly fixToCurrentFieldManager: boolean;
  readonly taskTypeId?: number;
}

export type CreateCallResult =
  | { readonly success: true; readonly taskId?: number }
  | { readonly success: false; readonly errorMessage: TranslatableText };

/** Lets the server make a new call, and tells the technician what came of it. */
@Injectable({ providedIn: 'root' })
export class CreateCallService {
  private readonly request = inject(RequestService);
  private readonly officeMidnight = inject(OfficeMidnightService);
  private readonly toasts = inject(ToastNotificationService);
  private readonly appSettings = inject(AppSettingsService);
  private readonly entityData = inject(EntityDataService);

  async createCall(data: NewCallData): Promise<CreateCallResult> {
    const result = readCreateCallAnswer(await this.request.executeRequest(await this.toRequest(data)));
    if (result.success) await this.showResult('create_call_successful_label', 'success');
    else await this.showResult(result.errorMessage, 'warning', 8000);
    return result;
  }

  /** By name, each with its label in the language of the user. */
  loadTaskTypes(): Observable<readonly TaskType[]> {
    return this.entityData
      .selectAllEntityItems('TaskType')
      .pipe(map((types) => [...types].sort((a, b) => (a.Name ?? '').localeCompare(b.Name ?? ''))));
  }

  private async toRequest(data: NewCallData): Promise<CallRequest> {
    return new CallRequest({
      FunctionCode: CallFunctionCode.ErfassenOderAendern,
      DateFrom: await this.officeMidnight.of(data.dateFrom),
      DateTo: await this.officeMidnight.of(data.dateTo),
      TimeFrom: data.timeFrom,
      TimeTo: data.timeTo,
      ...(isDefined(data.customerNr) && { CustomerID: data.customerNr }),
      Duration: data.duration,
      Condition: CallCondition.NichtAutomatischPlanbar,
      ...(data.fixToCurrentFieldManager && { FixedFieldManagerID: this.appSettings.activeResourceId }),
      CallInfo1: data.comment ?? '',
      Spareparts: [],
      Orders: [],
      OrderType: String(data.taskTypeId ?? ''),
    });
  }

  private showResult(message: TranslatableText, color: 'success' | 'warning', duration = 4000) {
    return this.toasts.showToast(message, { color, duration, position: 'bottom' });
  }
}

/** An incomplete call is there, but nobody can go on with it before the dispatcher has seen it. */
const incomplete = 2;

export function readCreateCallAnswer({
  meta,
  response,
}: ImmediateRequestResult<CallRequest>): CreateCallResult {
  const { httpStatus, success, result } = meta;
  if (success && response) return { success, taskId: response.QVID };
  return { success: false, errorMessage: problemOf(httpStatus, result) };
}

function problemOf(httpStatus: number, result: number): TranslatableText {
  if (httpStatus === 0) return { key: 'create_call_server_not_reachable', Error: '' };
  if (httpStatus !== 200) return { key: 'create_call_http_error', HttpStatus: String(httpStatus) };
  if (result === incomplete) return 'create_call_incomplete_call';
  return { key: 'create_call_unknown_result', Result: String(result) };
}
