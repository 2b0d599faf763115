import { inject, Injectable } from '@angular/core';
import { isToday } from 'date-fns';
import type { MobileWorkerJournalEntry } from '../../../../core/entities/entity-types';
import { nextFreeNegativeIds } from '../../../../core/entities/next-free-negative-id';
import { AlertService } from '../../../../platform/dialogs/alert.service';
import { LoadingSpinnerService } from '../../../../platform/dialogs/loading-spinner.service';
import {
  type ToastColor,
  ToastNotificationService,
} from '../../../../platform/dialogs/toast-notification.service';
import { DistanceFormatter } from '../../../../platform/format/distance-formatter';
import { DistanceUnitService } from '../../../../platform/format/distance-unit.service';
import type { TranslatableText } from '../../../../platform/localisation/localization.service';
import { EntityDataService } from '../../../../sync/data/entity-data.service';
import { OfficeMidnightService } from '../../../../sync/data/office-midnight.service';
import { MobileGetWorkerJournalRequest } from '../../../../sync/messages/working-time/mobile-get-worker-journal';
import {
  MobileSetWorkerJournalRequest,
  type MobileSetWorkerJournalResponse,
} from '../../../../sync/messages/working-time/mobile-set-worker-journal';
import { RequestService } from '../../../../sync/queue/request.service';
import { ActiveResourceService } from '../../../../sync/resource/active-resource.service';
import type { QVResponse } from '../../../../sync/transport/qv-response';
import { canBeSubmitted, entriesOfDay, hasReportedDistance } from './journal-day';

const entityName = 'MobileWorkerJournalEntry';

/** Fetches the journal of a day, keeps it, and hands it in. All of it needs the server at once. */
@Injectable({ providedIn: 'root' })
export class WorkerJournalDataService {
  private readonly requests = inject(RequestService);
  private readonly entityData = inject(EntityDataService);
  private readonly officeMidnight = inject(OfficeMidnightService);
  private readonly activeResource = inject(ActiveResourceService);
  private readonly spinner = inject(LoadingSpinnerService);
  private readonly alerts = inject(AlertService);
  private readonly toasts = inject(ToastNotificationService);
  private readonly distances = inject(DistanceFormatter);
  private readonly distanceUnit = inject(DistanceUnitService);

  /**
   * A day that the server keeps already is fetched only by `force`.
   *
   * @returns why nothing came from the server, as a translation key or in its own words; null when all went well
   */
  async loadWorkerJournalEntriesForDate(day: Date, force = false): Promise<string | null> {
    if (!force && this.getAllEntriesForDate(day).some(({ Nr }) => Nr > 0)) return null;
    const overlay = await this.spinner.showLoadingSpinner('global_loading_data');
    try {
      const date = await this.officeMidnight.of(day);
      const ResourceTag = this.activeResource.getActiveResourceId();
      const request = new MobileGetWorkerJournalRequest({ ResourceTag, FromDate: date, ToDate: date });
      const { meta, response } = await this.requests.executeRequest(request);
      const entries = response?.WorkerJournalEntries ?? [];
      if (entries.length || meta.success) {
        this.saveWorkerJournalEntries(
          entries.map((entry) => ({ ...entry, Nr: entry.Nr ?? 0 })),
          day,
        );
      }
      return meta.success ? null : meta.info || 'global_connection_error';
    } finally {
      await overlay.dismiss();
    }
  }

  /** Asks before corrections are lost that nobody else knows of. */
  async refreshWorkerJournalEntriesForDate(day: Date): Promise<string | null> {
    if (this.couldHaveEditedEntries(day) && !(await this.mayDiscardChanges())) return null;
    return this.loadWorkerJournalEntriesForDate(day, true);
  }

  /** @param distance in the unit of the user */
  updateEntryDistance(entryNr: number, distance: number): void {
    const meters = this.distances.getMeters(distance, this.distanceUnit.getUnit());
    this.entityData.update(entityName, entryNr, { ReportedDistance: Math.round(meters) });
  }

  /** Hands in all tours of the day. */
  async sendJournalEntries(day: Date): Promise<void> {
    const sent = {
      ModifiedBy: this.activeResource.getActiveResourceNr() ?? undefined,
      Modified: new Date(),
    };
    const entries = this.getAllEntriesForDate(day).map((entry) => ({ ...entry, ...sent }));
    const { meta, response } = await this.requests.executeRequest(
      new MobileSetWorkerJournalRequest({ Entries: entries }),
    );
    if (!this.handleSendJournalEntriesResponse(meta, response)) return;
    // Known to be sent even if the server can't be asked for them now: nobody shall hand them in twice.
    this.entityData.upsert(entityName, entries);
    await this.loadWorkerJournalEntriesForDate(day, true);
  }

  private getAllEntriesForDate(day: Date): MobileWorkerJournalEntry[] {
    return entriesOfDay(this.entityData.getAllEntityItems(entityName), day);
  }

  /**
   * As long as the closing time of a day is not reported its entries have no number: they all get one of the device. So
   * do those of today, which more tours may follow. What the next answer lacks is gone, these as well as entries that the
   * office has taken back.
   */
  private saveWorkerJournalEntries(entries: readonly MobileWorkerJournalEntry[], day: Date): void {
    const isTemporary = isToday(day) || entries.some(({ Nr }) => !Nr);
    const answered = new Set(entries.map(({ Nr }) => Nr));
    const outdated = this.getAllEntriesForDate(day).filter(({ Nr }) => isTemporary || !answered.has(Nr));
    if (outdated.length) {
      this.entityData.delete(
        entityName,
        outdated.map(({ Nr }) => Nr),
      );
    }
    this.entityData.upsert(entityName, isTemporary ? this.numberTemporarily(entries) : entries);
  }

  private numberTemporarily(entries: readonly MobileWorkerJournalEntry[]): MobileWorkerJournalEntry[] {
    const numbers = nextFreeNegativeIds(entries.length, this.entityData.getEntitiesMap(entityName));
    return entries.map((entry, at) => ({ ...entry, Nr: numbers[at] }));
  }

  private couldHaveEditedEntries(day: Date): boolean {
    const entries = this.getAllEntriesForDate(day);
    return canBeSubmitted(entries, day) && entries.some(hasReportedDistance);
  }

  private async mayDiscardChanges(): Promise<boolean> {
    const answer = await this.alerts.answerTo('worker_journal_refresh_warning_text', {
      header: 'worker_journal_refresh_warning_header',
      buttons: [
        { text: 'global_label_button_cancel', role: 'cancel' },
        { text: 'global_label_button_ok', role: 'confirm', id: 'worker_journal_refresh_confirm' },
      ],
    });
    return answer === 'confirm';
  }

  /** Tells the technician how it went. */
  private handleSendJournalEntriesResponse(
    { httpStatus, result }: QVResponse,
    response: MobileSetWorkerJournalResponse | undefined,
  ): boolean {
    if (httpStatus === 0) return this.fail({ key: 'send_worker_journal_server_not_reachable', Error: '' });
    if (httpStatus !== 200)
      return this.fail({ key: 'send_worker_journal_http_error', HttpStatus: String(httpStatus) });
    if (response?.Result === undefined)
      return this.fail({ key: 'send_worker_journal_unknown_result', Result: String(result) });
    const { Result, Info: ErrorMsg = '' } = response;
    if (Result !== 0)
      return this.fail({ key: 'send_worker_journal_error', ErrorCode: String(Result), ErrorMsg });
    this.showResultInToastMessage('send_worker_journal_success', 'success');
    return true;
  }

  private fail(message: TranslatableText): false {
    this.showResultInToastMessage(message, 'danger', 8000);
    return false;
  }

  private showResultInToastMessage(message: TranslatableText, color: ToastColor, duration?: number): void {
    void this.toasts.showToast(message, { color, duration, position: 'bottom' });
  }
}
