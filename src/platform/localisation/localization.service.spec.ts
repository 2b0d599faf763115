import { TestBed } from '@angular/core/testing';
import { provideStore, Store } from '@ngxs/store';
import { selectApp } from '../../state/app/app.selectors';
import { AppState } from '../../state/app/app.state';
import { provideLocalization } from './localization.providers';
import { LocalizationService } from './localization.service';

const catalogues: Record<string, Record<string, string>> = {
  en: {
    hello: 'Hello {{Name}}',
    only_english: 'Only English',
    emptied: 'English',
    unit: 'km',
    length: '{{Value}} {{unit}}',
  },
  de: { hello: 'Hallo {{Name}}', emptied: '' },
};

describe('LocalizationService', () => {
  let localization: LocalizationService;
  let offline: boolean;
  let calls: string[];

  beforeEach(async () => {
    offline = false;
    calls = [];
    vi.stubGlobal('fetch', async (path: string) => {
      calls.push(path);
      if (offline) throw new TypeError('Failed to fetch');
      const language = /locale-(\w+)\.json$/.exec(path)![1];
      return new Response(JSON.stringify(catalogues[language]));
    });
    TestBed.configureTestingModule({ providers: [provideStore([AppState]), provideLocalization()] });
    localization = TestBed.inject(LocalizationService);
    await vi.waitFor(() => expect(localization.translate('unit')).toBe('km'));
  });

  afterEach(() => vi.unstubAllGlobals());

  const storedLanguage = () => TestBed.inject(Store).selectSnapshot(selectApp.language);
  const switchTo = async (language: string) => {
    localization.setLanguage(language);
    await vi.waitFor(() => expect(localization.getLanguage()).toBe(language));
  };

  it('answers a text that the language lacks, or has empty, in English and an unknown key by itself', async () => {
    await switchTo('de');
    expect(localization.translate({ key: 'hello', Name: 'Ada' })).toBe('Hallo Ada');
    expect(localization.translate('only_english')).toBe('Only English');
    expect(localization.translate('emptied')).toBe('English');
    expect(localization.translate('nobody_knows')).toBe('nobody_knows');
  });

  it('fills a placeholder without a parameter by the text of that key, and reads no value as a placeholder', () => {
    expect(localization.translate({ key: 'length', Value: 3 })).toBe('3 km');
    expect(localization.translate('hello')).toBe('Hello ');
    expect(localization.translate({ key: 'hello', Name: '{{Name}}' })).toBe('Hello {{Name}}');
  });

  it('stores each change of the language and tells the present one at subscription', async () => {
    const heard: string[] = [];
    localization.translationChanged.subscribe((language) => heard.push(language));
    await switchTo('de');
    expect(storedLanguage()).toBe('de');
    await switchTo('en');
    expect(heard).toEqual(['en', 'de', 'en']);
    expect(localization.getLocale()).toBe('en-GB');
  });

  it('keeps the chosen language and shows English when its catalogue cannot be had', async () => {
    offline = true;
    await switchTo('de');
    expect(calls.filter((path) => path.includes('locale-de'))).toHaveLength(3);
    expect(localization.translate({ key: 'hello', Name: 'Ada' })).toBe('Hello Ada');
    expect(storedLanguage()).toBe('de');

    offline = false;
    await localization.setLanguage('de');
    expect(localization.translate({ key: 'hello', Name: 'Ada' })).toBe('Hallo Ada');
  });
});
