import {
  EnvironmentProviders,
  inject,
  Injector,
  makeEnvironmentProviders,
  provideAppInitializer,
} from '@angular/core';
import { provideTransloco, provideTranslocoTranspiler, TranslocoService } from '@jsverse/transloco';
import { firstValueFrom } from 'rxjs';
import { buildEnvironment } from '../../core/environment/build-environment';
import { giveWay } from '../../core/utility/functions/give-way';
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
    provideAppInitializer(loadEnglish),
  ]);
}

async function loadEnglish(): Promise<void> {
  const injector = inject(Injector);
  // In a piece of its own, for slow phones.
  await giveWay();
  await firstValueFrom(injector.get(TranslocoService).load(defaultLanguage));
}
