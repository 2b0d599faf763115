/*
 * Tests the elements that only show something, in two layers. The plain functions for links,
 * opening hours and arrivals are called directly, mostly with tables of values. After that whole
 * layouts are rendered from a template and read back from the page. Those tests get a fresh world
 * each, and the records they put into its store are what the elements find.
 */
import { TestBed } from '@angular/core/testing';
import { setDateLocale } from '../../../core/dates/date-locale';
import { DataType } from '../../../core/entities/data-type';
import { NavigationService } from '../../../platform/plugins/launch-navigator/navigation.service';
import { LayoutWorld, part, ShownLayout, templateOf } from '../../shown-layout.fixture';
import { linkTarget } from './link-target';
import { openingHoursLines } from './opening-hours';
import { plannedArrival } from './planned-arrival';

/**
 * Sixteen digits make one day: a shift from 0800 to 1200 and one from 1300 to 1700. Five of these
 * and two closed days give the 112 characters that a week must have.
 */
const workday = '0800120013001700';
const closed = '0000000000000000';

describe('links', () => {
  // The scheme is judged on the finished target. A phone number has got its prefix by then and
  // passes, while "Hall 3" gets an empty prefix and stays without a scheme. A number of type TInt
  // fails earlier, as that type has no prefix at all.
  it.each([
    ['05999 1', DataType.TPhone, 'tel: 05999 1'],
    ['a@b.example', DataType.TEmail, 'mailto:a@b.example'],
    ['https://a.example', DataType.TString, 'https://a.example'],
    ['javascript:alert(1)', DataType.TString, null],
    [' JavaScript:alert(1)', DataType.TURL, null],
    ['data:text/html,a', DataType.TString, null],
    ['Hall 3', DataType.TString, null],
    ['', DataType.TPhone, null],
    [5, DataType.TInt, null],
    ['a', undefined, null],
  ])('from %j of type %j to %j', (value, type, target) => expect(linkTarget(value, type)).toBe(target));
});

describe('opening hours', () => {
  // The locale outlives a single call, so it is put back afterwards: the arrival tests further
  // down expect English texts.
  beforeAll(() => setDateLocale('de'));
  afterAll(() => setDateLocale('en'));

  // A shorter Wednesday splits the week into three runs. The last case has 113 characters, one too
  // many for a week, and gives no lines.
  it.each([
    [workday.repeat(5) + closed.repeat(2), ['Mo-Fr: 08:00 - 12:00 / 13:00 - 17:00']],
    [
      workday.repeat(2) + '0800120000000000' + workday.repeat(4),
      ['Mo-Di: 08:00 - 12:00 / 13:00 - 17:00', 'Mi: 08:00 - 12:00', 'Do-So: 08:00 - 12:00 / 13:00 - 17:00'],
    ],
    [closed.repeat(7), []],
    [workday.repeat(7) + '0', []],
  ])('%s', (text, lines) => expect(openingHoursLines(text)).toEqual(lines));
});

// The state matters only once the arrival has passed: ten minutes late is danger in state 4,
// medium in 5 and primary from 6 on, while ten minutes ahead is primary even in state 4.
it.each([
  [10, 4, 'in 10 minutes', 'primary'],
  [-10, 4, '10 minutes ago', 'danger'],
  [-10, 5, '10 minutes ago', 'medium'],
  [-10, 6, '10 minutes ago', 'primary'],
  [-10, 11, '10 minutes ago', 'primary'],
])('an arrival in %j minutes in state %j reads "%s" in %s', (minutes, Status, text, color) => {
  // A fixed now keeps the distance exact. Date carries minutes below zero over to the hour before,
  // so -10 means 11:50.
  const now = new Date(2024, 4, 1, 12);
  expect(plannedArrival({ Status, TourArrival: new Date(2024, 4, 1, 12, minutes) }, now)).toEqual({
    text,
    color,
  });
});

it('takes a mere time of arrival for one of the tour', () => {
  // The arrival brings only its time, 12:10, and the tour date brings the day. Seen from noon of
  // that day ten minutes remain.
  const task = { TourArrival: new Date(1970, 0, 1, 12, 10), TourDate: new Date(2024, 4, 1) };
  expect(plannedArrival(task, new Date(2024, 4, 1, 12)).text).toBe('in 10 minutes');
});

describe('on the screen', () => {
  let world: LayoutWorld;
  beforeEach(() => (world = new LayoutWorld()));
  // Each call renders a layout of its own, so a test can change the store or the configuration
  // between two calls and compare the texts.
  const show = async (type: string, config: object) =>
    (await new ShownLayout(templateOf({ elements: [part(type, 'x', { ...config })] })).settle()).text;

  it('an address has a line for each part that there is', async () => {
    world.store('Task', { Nr: 17, Name: 'Bad', Street: '', PostalCode: '38999', City: 'Lindhofen' });
    const address = { entity: 'Task', addressGroup: 'CustomerAddress' };
    // The empty street takes no line, and postal code and city share one.
    expect(await show('customAddress', address)).toBe('Bad\n38999 Lindhofen');
    expect(await show('customAddress', { entity: 'Task' })).toBe('');
  });

  // The stored whole numbers come out as degrees with the latitude first: GeoY 4813743 is written
  // as 48.13743. Zero for both counts as no place.
  it.each([
    [{ GeoX: 1157549, GeoY: 4813743 }, '48.13743, 11.57549'],
    [{ GeoX: 0, GeoY: 0 }, ''],
  ])('an address without words tells where %j is', async (place, text) => {
    world.store('Object', { Nr: 5, ...place });
    const address = { entity: 'Object', addressGroup: 'qvsobjekt_Address0' };
    expect(await show('customAddress', address)).toBe(text);
  });

  // Unlike the text of an address, the map gets the numbers as they are stored. Without a place
  // there is no map in the page, so centre and zoom are both undefined.
  it.each([
    [{ GeoX: 1157549, GeoY: 4813743 }, '[4813743,1157549]'],
    [{ GeoX: 0, GeoY: 0 }, undefined],
  ])('a map leads to %j', async (place, center) => {
    world.store('Task', { Nr: 17, ...place });
    const { element } = await new ShownLayout(templateOf({ elements: [part('mapElement', 'x')] })).settle();
    const map = element.querySelector<HTMLElement & { center: string }>('oxel-map');
    expect([map?.center, map?.getAttribute('zoom')]).toEqual([center, center && '8']);
  });

  it('a tap on an address asks for the way there once', async () => {
    // The spy takes the place of the real method, so no navigation starts during the test.
    const jumpToNavigation = vi
      .spyOn(TestBed.inject(NavigationService), 'jumpToNavigation')
      .mockResolvedValue(undefined);
    world.store('Task', { Nr: 17, City: 'Lindhofen' });
    const address = part('customAddress', 'x', { entity: 'Task', addressGroup: 'CustomerAddress' });
    const { element } = await new ShownLayout(templateOf({ elements: [address] })).settle();
    // The row takes the mouse click out of detail and stops it, so there must be a real event
    // inside. The outer event bubbles as well: if it were heard a second time further out, the
    // count below would be two.
    const action = new CustomEvent('primaryAction', { bubbles: true, detail: new MouseEvent('click') });
    element.querySelector('oxel-item')!.dispatchEvent(action);
    expect(jumpToNavigation).toHaveBeenCalledTimes(1);
  });

  it('a field shows the values of all records, or nothing', async () => {
    const duration = { entity: 'Task', field: 'TourApproachMin' };
    expect(await show('entityFieldElement', duration)).toBe('');
    // The record without a value adds nothing to the list, not even a comma, and 60 minutes are
    // written as one hour.
    world.store('Task', { Nr: 17, TourApproachMin: 5 }, { Nr: 18, TourApproachMin: 60 }, { Nr: 19 });
    expect(await show('entityFieldElement', duration)).toBe(
      '5 global_time_minutes_abbrev, 1 global_time_hours_abbrev',
    );
  });

  it('a date that nobody has set is no date', async () => {
    world.store('Task', { Nr: 17, DateFrom: new Date(0) });
    expect(await show('entityFieldElement', { entity: 'Task', field: 'DateFrom' })).toBe('');
  });

  it('a text speaks the language of the user and hides when it is empty', async () => {
    const customText = [
      { lang: 'en', text: 'Call {{Task.Nr}} &amp; go' },
      { lang: 'de', text: 'Auftrag {{Task.Nr}} &amp; los' },
    ];
    world.store('Task', { Nr: 17 });
    // The German entry is chosen, the placeholder takes the number and &amp; is shown as a plain
    // sign. Label and text are read without a gap.
    expect(await show('customText', { customText, label: 'Label' })).toBe('LabelAuftrag 17 & los');
    expect(await show('customText', { customText: '', label: 'Label' })).toBe('');
  });

  it('what a report has filled in is no template', async () => {
    world.store('Task', { Nr: 17 });
    // The same placeholder stands in all three texts, and the task in the store could fill it.
    // Because of isFilled the braces must stay.
    const texts = { label: 'Of {{Task.Nr}}', customText: 'For {{Task.Nr}}', initialValue: 'By {{Task.Nr}}' };
    const elements = ['customText', 'customInput'].map((type) => ({
      ...part(type, type, texts),
      isFilled: true,
    }));
    const layout = await new ShownLayout(templateOf({ elements })).settle();
    expect(layout.text).toContain('Of {{Task.Nr}}For {{Task.Nr}}');
    expect(layout.read('customInput', 'value')).toBe('By {{Task.Nr}}');
  });
});
