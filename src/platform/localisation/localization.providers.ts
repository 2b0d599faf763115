import { EnvironmentProviders, inject, makeEnvironmentProviders, provideAppInitializer } from '@angular/core';
import { provideTransloco, provideTranslocoTranspiler, TranslocoService } from '@jsverse/transloco';
import { firstValueFrom } from 'rxjs';
import { buildEnvironment } from '../../core/environment/build-environment';
import { inOwnPiece } from '../timers/in-own-piece';
import { AssetTranslationLoader } from './asset-translation-loader';
import { defaultLanguage, shippedLanguages } from './languages';
import { PlaceholderTranspiler } from './placeholder-transpiler';

/** Translation with the English catalogue at hand before the first screen shows. */
export function provideLocalization(): EnvironmentProviders {
  return makeEnvironmentProviders([
    provideTransloco({
      config: {
        availableLangs: [...shippedLanguages],
        defaultLang: defaultLanguage,
        fallbackLang: defaultLanguage,
        reRenderOnLangChange: true,
        prodMode: buildEnvironment.production,
        missingHandler: { useFallbackTranslation: true, allowEmpty: false, logMissingKey: false },
      },
      loader: AssetTranslationLoader,
    }),
    provideTranslocoTranspiler(PlaceholderTranspiler),
    provideAppInitializer(() => inOwnPiece(loadEnglish)),
  ]);
}

function loadEnglish(): Promise<unknown> {
  return firstValueFrom(inject(TranslocoService).load(defaultLanguage));
}
