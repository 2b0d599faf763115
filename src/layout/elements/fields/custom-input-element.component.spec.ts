import { TestBed } from '@angular/core/testing';
import { LocalizationService } from '../../../platform/localisation/localization.service';
import { LayoutWorld, nextButton, part, ShownLayout, templateOf } from '../../shown-layout.fixture';

beforeEach(() => new LayoutWorld());

async function open(inputType: string): Promise<ShownLayout> {
  const elements = [part('customInput', 'field', { inputType }), nextButton];
  return new ShownLayout(templateOf({ elements })).settle();
}

it.each<[locale: string, typed: string, handedOn: unknown]>([
  ['de-DE', '123,456', 123.456],
  ['en-GB', '1.013', 1.013],
  ['de-DE', '1.500,5', 1500.5],
  ['de-DE', '2,5', 2.5],
  ['de-DE', '12,50 €', 12.5],
  ['de-DE', '01067', '01067'],
  ['de-DE', '0012345', '0012345'],
  ['de-DE', '8949020000123456789', '8949020000123456789'],
  ['de-DE', ' ', ''],
])('hands on in %s what was typed as %j as %j', async (locale, typed, handedOn) => {
  vi.spyOn(TestBed.inject(LocalizationService), 'getFormattingLocale').mockReturnValue(locale);
  const layout = await open('number');
  await layout.type('field', typed);
  await layout.press('next');
  expect(layout.finished[0].output['field']).toBe(handedOn);
});

it.each<[what: string, inputType: string, text: string, enter: (layout: ShownLayout) => Promise<void>]>([
  ['word', 'number', 'global_value_number_error', (layout) => layout.type('field', 'fifty')],
  ['thousand or one', 'number', 'global_value_number_error', (layout) => layout.type('field', '1.200')],
  ['half a date', 'date', '', (layout) => layout.typeUnreadable('field')],
])('holds up the screen with a %s', async (_, inputType, text, enter) => {
  vi.spyOn(TestBed.inject(LocalizationService), 'getFormattingLocale').mockReturnValue('de-DE');
  const layout = await open(inputType);
  await enter(layout);
  layout.element.querySelector('#field')!.dispatchEvent(new CustomEvent('ionBlur'));
  await layout.settle();
  expect(layout.text).toContain(text);
  expect(layout.read('next', 'disabled')).toBe(true);
});
