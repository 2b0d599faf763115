import { inject, Injectable } from '@angular/core';
import { TranslocoService } from '@jsverse/transloco';
import { distinctUntilChanged, Observable, shareReplay, skip, tap } from 'rxjs';
import { setDateLocale } from '../../core/dates/date-locale';
import { AppSettingsService } from '../settings/app-settings.service';
import { defaultLanguage, formattingLocaleOf, localeOf } from './languages';

/** A translation key, or a key with the values of its text's `{{Name}}` placeholders. */
export type TranslatableText = string | TextWithParameters;

export interface TextWithParameters {
  readonly key: string;
  readonly [parameter: string]: unknown;
}

/** Translates, and tells the language of the texts that the user reads. */
@Injectable({ providedIn: 'root' })
export class LocalizationService {
  private readonly transloco = inject(TranslocoService);
  private readonly appSettings = inject(AppSettingsService);
  private chosen = defaultLanguage;

  /** The active language at once, and then each change to another one. */
  readonly translationChanged: Observable<string> = this.transloco.langChanges$.pipe(
    distinctUntilChanged(),
    shareReplay({ bufferSize: 1, refCount: false }),
  );

  constructor() {
    setDateLocale(this.getLanguage());
    this.translationChanged
      .pipe(
        skip(1),
        tap((language) => setDateLocale(language)),
      )
      .subscribe((language) => (this.appSettings.language = language));
  }

  static isSectionKeyWithoutVariable(value: TranslatableText): value is string {
    return typeof value === 'string';
  }

  translate(text: TranslatableText): string {
    if (LocalizationService.isSectionKeyWithoutVariable(text)) return this.transloco.translate<string>(text);
    const { key, ...parameters } = text;
    return this.transloco.translate<string>(key, parameters);
  }

  /** The texts change once the catalogue is there; of two changes in a row the later one counts. */
  setLanguage(language: string): void {
    this.chosen = language;
    this.transloco.load(language).subscribe(() => {
      if (this.chosen === language) this.transloco.setActiveLang(language);
    });
  }

  getLanguage(): string {
    return this.transloco.getActiveLang();
  }

  getDefaultLanguage(): string {
    return defaultLanguage;
  }

  getLocale(): string {
    return localeOf(this.getLanguage());
  }

  /** Where `getLocale` names the language to others, this one formats its numbers and dates. */
  getFormattingLocale(): string {
    return formattingLocaleOf(this.getLanguage());
  }
}
