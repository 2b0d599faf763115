import { inject, Injectable, InjectionToken } from '@angular/core';
import { Translation, TranslocoLoader } from '@jsverse/transloco';
import { OxelEnvironmentToken } from '../environment/environment.token';

/** Tells the log of a catalogue that could not be loaded. */
export const reportMissingCatalogue = new InjectionToken<(language: string, error: unknown) => void>(
  'reportMissingCatalogue',
  { factory: () => () => undefined },
);

const triesAtMost = 3;

/** Loads the catalogue of a language from the build's asset folder. */
@Injectable({ providedIn: 'root' })
export class AssetTranslationLoader implements TranslocoLoader {
  private readonly folder = inject(OxelEnvironmentToken).assetDir || 'client7';
  private readonly report = inject(reportMissingCatalogue);

  /** A catalogue that cannot be had counts as empty: English then answers, and the chosen language stays. */
  async getTranslation(language: string): Promise<Translation> {
    for (let tried = 1; ; tried++) {
      try {
        return await this.fetchCatalogue(language);
      } catch (error) {
        if (tried < triesAtMost) continue;
        this.report(language, error);
        return {};
      }
    }
  }

  private async fetchCatalogue(language: string): Promise<Translation> {
    const answer = await fetch(`./${this.folder}/locale-${language}.json`);
    if (!answer.ok) throw new Error(`HTTP ${answer.status}`);
    return (await answer.json()) as Translation;
  }
}
