import { inject, Injectable } from '@angular/core';
import { TranslocoService } from '@jsverse/transloco';
import { distinctUntilChanged, firstValueFrom, Observable, shareReplay, skip, tap } from 'rxjs';
import { setDateLocale } from '../../core/dates/date-locale';
import { AppSettingsService } from '../settings/app-settings.service';
import { AssetTranslationLoader, reportMissingCatalogue } from './asset-translation-loader';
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
  private readonly report = inject(reportMissingCatalogue);
  private readonly loader = inject(AssetTranslationLoader);
  private readonly missed = new Set<string>();
  private chosen = defaultLanguage;

  /** The active language at once, and then each change to another one. */
  readonly translationChanged: Observable<string> = this.transloco.langChanges$.pipe(
    distinctUntilChanged(),
    shareReplay({ bufferSize: 1, refCount: false }),
  );

  constructor() {
    this.translationChanged
      .pipe(
        tap((language) => void this.writeDatesIn(language)),
        skip(1),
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

  /** The texts change once all that the language needs is there; of two changes in a row the later one counts. */
  async setLanguage(language: string): Promise<void> {
    this.chosen = language;
    await Promise.all([this.loadTexts(language), this.writeDatesIn(language)]);
    if (this.chosen === language) this.transloco.setActiveLang(language);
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

  /** Transloco keeps a catalogue that could not be had as an empty one: without network at first, it may come now. */
  private async loadTexts(language: string): Promise<void> {
    await firstValueFrom(this.transloco.load(language));
    const isMissing = !Object.keys(this.transloco.getTranslation(language)).length;
    if (isMissing && this.missed.has(language))
      this.transloco.setTranslation(await this.loader.getTranslation(language), language);
    if (isMissing) this.missed.add(language);
  }

  private writeDatesIn(language: string): Promise<void> {
    return setDateLocale(language).catch((error: unknown) => this.report(language, error));
  }
}
