import { inject, Injectable, Injector } from '@angular/core';
import type { AlertButton, AlertInput, AlertOptions } from '@ionic/angular';
import { LocalizationService, TranslatableText } from '../localisation/localization.service';
import { escapeMarkup, translateToMarkup } from './markup';

/** Alert options whose texts are translation keys. */
export interface TranslatedAlertOptions extends Omit<
  AlertOptions,
  'header' | 'subHeader' | 'message' | 'buttons'
> {
  header?: TranslatableText;
  subHeader?: TranslatableText;
  buttons?: AlertButton[];
  /** Lines below the message, shown as they are. */
  details?: readonly string[];
}

export interface QuestionOptions {
  header?: TranslatableText;
  /** The texts are shown as they are. */
  noTranslation?: boolean;
  /** Lines below the message, shown as they are. */
  details?: readonly string[];
  cssClass?: string;
}

export interface Validated<Value> {
  valid: boolean;
  value: Value;
}

export type AlertValues = Record<string, string>;
export interface DismissDetail {
  data?: unknown;
  role?: string;
}

/** Alerts and questions. Each text is a translation key; only the catalogue's own markup is drawn as such. */
@Injectable({ providedIn: 'root' })
export class AlertService {
  private readonly injector = inject(Injector);
  private readonly localization = inject(LocalizationService);

  /** The messages on the screen, each with what it is about. */
  private readonly open = new Set<string>();

  /** From then on no message needs a file of the application any more. */
  load() {
    return import('../overlays/alert-controller');
  }

  /** The options are shown as they are: escape in `message` whatever is not the application's own. */
  async showAlertWithOptions(
    options: AlertOptions,
    dismissed?: (detail: DismissDetail) => void,
  ): Promise<void> {
    const message = identify(options);
    this.open.add(message);
    try {
      const { AlertController } = await this.load();
      const alert = await this.injector.get(AlertController).create(options);
      void alert.onDidDismiss().then((detail) => {
        this.open.delete(message);
        dismissed?.(detail);
      });
      await alert.present();
    } catch (error) {
      this.open.delete(message);
      throw error;
    }
  }

  /** Says nothing while the same message is on the screen: it would only have to be closed twice. */
  async alert(message: TranslatableText, header?: TranslatableText, subject?: string): Promise<void> {
    const options: AlertOptions = {
      ...this.translateDialogOptions({ header }),
      subHeader: subject,
      message: this.markup(message),
      buttons: this.getDefaultAlertButton(),
    };
    if (!this.open.has(identify(options))) await this.showAlertWithOptions(options);
  }

  /** Each line a paragraph, shown as it is. */
  alertWithButtons(
    lines: readonly string[],
    buttons: readonly AlertButton[],
    dismissed?: () => void,
    look: Pick<AlertOptions, 'id' | 'cssClass'> = {},
  ): Promise<void> {
    const options: AlertOptions = {
      ...look,
      message: paragraphs(lines.map(escapeMarkup)),
      buttons: this.translateAlertButtons(buttons),
      backdropDismiss: false,
    };
    return this.showAlertWithOptions(options, dismissed);
  }

  /** Without options the message stands alone, without a button. */
  show(message: TranslatableText, options?: TranslatedAlertOptions): Promise<void> {
    return this.showAlertWithOptions(
      options ? this.translate(message, options) : { message: this.markup(message) },
    );
  }

  /** Done when it was read: gives the role of the button, or of whatever else has closed it. */
  answerTo(message: TranslatableText, options: TranslatedAlertOptions = {}): Promise<string | undefined> {
    return this.waitForAnswer(this.translate(message, options));
  }

  async yesNo(message: TranslatableText, options: QuestionOptions = {}): Promise<boolean> {
    const { header, noTranslation = false, details = [], cssClass } = options;
    const question = noTranslation ? escapeMarkup(plain(message)) : this.markup(message);
    const answer = await this.waitForAnswer({
      header: header && (noTranslation ? plain(header) : this.localization.translate(header)),
      message: withDetails(question, details),
      cssClass,
      buttons: [
        { text: this.localization.translate('common_no'), role: 'cancel' },
        { text: this.localization.translate('common_yes'), role: 'confirm' },
      ],
    });
    return answer === 'confirm';
  }

  /** Stays open until the validator accepts the input; cancelling rejects without a reason. */
  prompt<Value>(
    validator: (values: AlertValues) => Validated<Value>,
    header: TranslatableText,
    input: AlertInput,
    cancellable = false,
  ): Promise<Value> {
    return new Promise((resolve, reject) => {
      const accept = (values: AlertValues) => {
        const { valid, value } = validator(values);
        if (valid) resolve(value);
        return valid;
      };
      const buttons: AlertButton[] = [{ text: 'global_label_button_ok', handler: accept }];
      if (cancellable)
        buttons.push({ text: 'global_label_button_cancel', role: 'cancel', handler: () => reject() });
      this.showAlertWithOptions({
        ...this.translateDialogOptions({ header }),
        inputs: [input],
        buttons: this.translateAlertButtons(buttons),
        backdropDismiss: false,
        keyboardClose: false,
      }).catch(reject);
    });
  }

  translateAlertButtons(buttons: readonly AlertButton[]): AlertButton[] {
    return buttons.map((button) => ({ ...button, text: this.localization.translate(button.text) }));
  }

  translateDialogOptions({ header, subHeader }: Pick<TranslatedAlertOptions, 'header' | 'subHeader'>) {
    return {
      header: header && this.localization.translate(header),
      subHeader: subHeader && this.localization.translate(subHeader),
    };
  }

  getDefaultAlertButton(): AlertButton[] {
    return [{ text: this.localization.translate('global_label_button_ok'), role: 'cancel' }];
  }

  private translate(message: TranslatableText, options: TranslatedAlertOptions): AlertOptions {
    const { details = [], ...look } = options;
    return {
      ...look,
      ...this.translateDialogOptions(options),
      message: withDetails(this.markup(message), details),
      buttons: options.buttons ? this.translateAlertButtons(options.buttons) : this.getDefaultAlertButton(),
    };
  }

  private waitForAnswer(options: AlertOptions): Promise<string | undefined> {
    return new Promise((resolve, reject) => {
      this.showAlertWithOptions(options, ({ role }) => resolve(role)).catch(reject);
    });
  }

  private markup(text: TranslatableText): string {
    return translateToMarkup(this.localization, text);
  }
}

function identify({ subHeader = '', message }: AlertOptions): string {
  return `${subHeader}|${message}`;
}

function withDetails(markup: string, details: readonly string[]): string {
  return details.length ? paragraphs([markup, ...details.map(escapeMarkup)]) : markup;
}

function paragraphs(markup: readonly string[]): string {
  return markup.map((line) => `<p>${line}</p>`).join('<br>');
}

function plain(text: TranslatableText): string {
  return typeof text === 'string' ? text : text.key;
}
