/*
 * Gathers what a new call state still needs from the technician: a listed reason, a reason in his
 * own words and the minutes of work that remain. The configuration decides which of these are
 * asked, and a question that doesn't apply adds no field to the merged answer. Nothing is caught
 * here, so a dialog that rejects ends the whole round and no partial answer is returned.
 */
import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import { EnumTaskStatus } from '../../../core/entities/enums/calls/enum-task-status';
import { readTypedNumber } from '../../../core/format/typed-number';
import { ActionSheetService } from '../../../platform/dialogs/action-sheet.service';
import { AlertService, type AlertValues, type Validated } from '../../../platform/dialogs/alert.service';
import { ToastNotificationService } from '../../../platform/dialogs/toast-notification.service';
import { LocalizationService } from '../../../platform/localisation/localization.service';
import { selectSetting } from '../../../state/entities/entities.selectors';
import { numberMistake } from '../../../widgets/forms/number-mistake';

export interface CallStateConfigs {
  readonly State?: number | string;
  readonly reasons?: readonly CallStateReason[] | null;
  readonly skipSelectWithOneReason?: boolean;
  readonly enterCustomReason?: boolean;
  readonly followUpIfNextDayCall?: boolean;
}

export interface CallStateReason {
  readonly id: number | string;
  readonly text: string;
}

/** What the technician adds to a state, as the fields of its message. */
export interface CallStateAnswers {
  readonly Substate?: number;
  readonly Info?: string;
  readonly CustomResultText?: string;
  /** The minutes that the rest of the work will take. */
  readonly Duration?: number;
}

/** Asks why a call takes its new state, and what is left to do. */
@Injectable({ providedIn: 'root' })
export class CallStateQuestionsService {
  private readonly store = inject(Store);
  private readonly actionSheets = inject(ActionSheetService);
  private readonly alerts = inject(AlertService);
  private readonly toasts = inject(ToastNotificationService);
  private readonly localization = inject(LocalizationService);

  async ask(configs: CallStateConfigs, state: EnumTaskStatus): Promise<CallStateAnswers> {
    // Each part is awaited before the next begins, so the dialogs come one after another and never
    // lie on top of each other.
    return {
      ...(await this.handleReasons(configs)),
      ...(await this.handleCustomReason(configs)),
      ...(await this.handleRemainingTime(configs, state)),
    };
  }

  private async handleReasons(configs: CallStateConfigs): Promise<CallStateAnswers> {
    const { reasons, skipSelectWithOneReason } = configs;
    if (!reasons?.length) return {};
    // A single reason is taken without a question only where the configuration allows it;
    // otherwise even a list of one is shown.
    const isClear = reasons.length === 1 && skipSelectWithOneReason;
    const { id, text } = isClear ? reasons[0] : await this.chooseReason(reasons);
    // An id may come as text but has to be numeric: '12' with the text 'No parts' gives Substate
    // 12 and the Info 'No parts (12)'.
    return { Substate: Number(id), Info: `${text} (${Number(id)})` };
  }

  private async chooseReason(reasons: readonly CallStateReason[]): Promise<CallStateReason> {
    // The whole reason is the value of its item, so the choice brings back the id together with
    // the text.
    const items = reasons.map((reason) => ({ label: reason.text, value: reason }));
    return (await this.actionSheets.showActionSheet('global_provide_reason', items)).value;
  }

  private async handleCustomReason({ enterCustomReason }: CallStateConfigs): Promise<CallStateAnswers> {
    if (!enterCustomReason) return {};
    const text = await this.alerts.prompt(
      ({ customReason }) => ({ valid: true, value: customReason }),
      'set_call_state_enter_reason_title',
      { name: 'customReason', type: 'textarea' },
    );
    // The prompt accepts an empty text too; it then leaves the field out instead of sending an
    // empty one.
    return text ? { CustomResultText: text } : {};
  }

  private async handleRemainingTime(
    { followUpIfNextDayCall }: CallStateConfigs,
    state: EnumTaskStatus,
  ): Promise<CallStateAnswers> {
    const isPartlyDone = state === EnumTaskStatus.task_status_10_done_partially;
    const leadsToFollowUp = this.store.selectSnapshot(selectSetting('PartialDoneStateCreateFollowUp'));
    // All three conditions must hold. Where one doesn't, Duration is absent, which is not the same
    // as 0 minutes.
    if (!followUpIfNextDayCall || !isPartlyDone || !leadsToFollowUp) return {};
    return { Duration: await this.enterRemainingTimeForFollowUpTask() };
  }

  private enterRemainingTimeForFollowUpTask(): Promise<number> {
    return this.alerts.prompt((values) => this.validateMinutes(values), 'setcallstate_enterremainingtime', {
      name: 'remainingTime',
      attributes: { inputmode: 'numeric' },
    });
  }

  private validateMinutes({ remainingTime }: AlertValues): Validated<number> {
    const locale = this.localization.getFormattingLocale();
    // What can't be read as a number becomes 0, and the check below lets no 0 through.
    const value = readTypedNumber(remainingTime, locale, 0) ?? 0;
    // The mistake in the typed text comes first. A plain 0 may be well typed and is refused only
    // by the second part, with a message of its own.
    const mistake =
      numberMistake(remainingTime, locale, 0) ?? (value === 0 && 'global_value_positivenumber_error');
    if (mistake) void this.toasts.showToast(mistake, { color: 'danger' });
    return { valid: !mistake, value };
  }
}
