import type { AlertService } from '../../platform/dialogs/alert.service';
import type { LocalizationService } from '../../platform/localisation/localization.service';

/** True when the technician knows that nothing can be changed afterwards, and wants it. */
export function askBeforeSaving(dialogs: AlertService): Promise<boolean> {
  return ask(dialogs, 'reporting_confirm_save', [
    { id: 'reporting_cancel_save', text: 'global_label_button_cancel' },
    { id: 'reporting_submit_save', text: 'global_label_button_ok' },
  ]);
}

/** True when he turns to another screen all the same. */
export function tellIncomplete(dialogs: AlertService): Promise<boolean> {
  return ask(dialogs, 'reporting_report_not_valid', [
    { id: 'reporting_stay', text: 'reporting_edit_report_button_label' },
    { id: 'reporting_leave', text: 'global_continue' },
  ]);
}

/** For who turns to another screen, and can do so without having saved for good. */
export function askWhetherToSave(dialogs: AlertService, localization: LocalizationService): Promise<boolean> {
  const header = `${localization.translate('reporting_save_button_label')}?`;
  return dialogs.yesNo(localization.translate('reporting_confirm_save'), { header, noTranslation: true });
}

type Button = Readonly<Record<'id' | 'text', string>>;

async function ask(
  dialogs: AlertService,
  message: string,
  [no, yes]: readonly [no: Button, yes: Button],
): Promise<boolean> {
  const cssClass = 'secondary';
  const buttons = [
    { ...no, role: 'cancel', cssClass },
    { ...yes, role: 'ok', cssClass },
  ];
  return (await dialogs.answerTo(message, { buttons })) === 'ok';
}
