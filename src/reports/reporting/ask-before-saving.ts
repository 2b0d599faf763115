import type { AlertService } from '../../platform/dialogs/alert.service';
import type { LocalizationService } from '../../platform/localisation/localization.service';

const buttons = [
  { id: 'reporting_cancel_save', text: 'global_label_button_cancel', role: 'cancel', cssClass: 'secondary' },
  { id: 'reporting_submit_save', text: 'global_label_button_ok', role: 'ok', cssClass: 'secondary' },
];

/** True when the technician knows that nothing can be changed afterwards, and wants it. */
export function askBeforeSaving(dialogs: AlertService, localization: LocalizationService): Promise<boolean> {
  return new Promise((resolve, reject) => {
    const question = {
      message: localization.translate('reporting_confirm_save'),
      buttons: dialogs.translateAlertButtons(buttons),
    };
    dialogs.showAlertWithOptions(question, ({ role }) => resolve(role === 'ok')).catch(reject);
  });
}
