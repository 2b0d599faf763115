/*
 * Checks how FormatService writes single values by the type of their field, and how it follows
 * lookup fields to the name of another record. The translations are faked to return their keys,
 * while dates and numbers are written for de-DE, so expected texts mix keys with German formats.
 * The lookup tests first put records into the store, because the formatter reads them from there.
 */
import { TestBed } from '@angular/core/testing';
import { provideStore, Store } from '@ngxs/store';
import { DataType } from '../../core/entities/data-type';
import { OxelEnvironmentToken } from '../../platform/environment/environment.token';
import { LocalizationService } from '../../platform/localisation/localization.service';
import { AppState } from '../../state/app/app.state';
import { ApplyWorkerChange, CreateOrReplace } from '../../state/entities/entities.actions';
import { EntitiesState } from '../../state/entities/entities.state';
import { FormatService } from './format.service';

/** Answers each key by itself. */
const localization = { translate: (key: string) => key, getFormattingLocale: () => 'de-DE' };

let formatter: FormatService;
let store: Store;

beforeEach(() => {
  TestBed.configureTestingModule({
    providers: [
      provideStore([AppState, EntitiesState]),
      { provide: LocalizationService, useValue: localization },
      { provide: OxelEnvironmentToken, useValue: {} },
    ],
  });
  formatter = TestBed.inject(FormatService);
  store = TestBed.inject(Store);
});

/**
 * Built from local parts, so the expected 08:05 holds in whatever time zone the tests run.
 */
const morning = new Date(2024, 4, 1, 8, 5);

// Values that don't fit their field come back unchanged, such as the text "2" for an enumeration
// or "abc" for an amount. An empty amount counts as 0, a date of 0 ms has no text, and
// "constructor" must not be found as an inherited member.
it.each<[string, unknown, unknown]>([
  ['Status', 2, 'task_status_confirmed'],
  ['Status', '2', '2'],
  ['TourArrival', morning, '08:05'],
  ['TourDate', morning, 'Mittwoch, 1. Mai 2024'],
  ['TourDate', '2024-05-01', 'Mittwoch, 1. Mai 2024'],
  ['TourDate', null, null],
  ['TourDate', '', ''],
  ['DateFrom', morning, 'Mi., 1. Mai 2024, 08:05'],
  ['DateFrom', new Date(0), ''],
  ['DepotStop', true, 'common_yes'],
  ['DepotStop', '', 'common_no'],
  ['PaymentTotalAmount', 12.5, '12,50\u00a0€'],
  ['PaymentTotalAmount', '', '0,00\u00a0€'],
  ['PaymentTotalAmount', 'abc', 'abc'],
  ['TourApproachInMeters', 1500, '1,5 global_measurement_kilometer_abbrev'],
  ['TourApproachMin', 75, '1 global_time_hours_abbrev 15 global_time_minutes_abbrev'],
  ['Name', 'Rossi', 'Rossi'],
  ['constructor', 5, 5],
])('shows %s %j as %j', (field, value, text) => {
  expect(formatter.format(value, 'Task', field)).toBe(text);
});

describe('a lookup field', () => {
  it('shows what names the one record it points to', () => {
    store.dispatch(
      new CreateOrReplace('Engineer', [
        { Nr: 7, Id: 'a', Name: 'Ann' },
        { Nr: 8, Id: 'b' },
      ]),
    );
    // Engineer 8 has no name and is shown by its Id, 9 has no record and stays a number, and null
    // stays null.
    const shown = [7, 8, 9, null].map((nr) => formatter.format(nr, 'Task', 'TourEngineerNr'));
    expect(shown).toEqual(['Ann', 'b', 9, null]);
  });

  it('shows the raw value where the lookups lead back to their beginning', () => {
    // The field that names a record of this type is itself a lookup into the other type.
    const type = (name: string, other: string) => ({
      name,
      idProp: 'Id',
      idPropType: DataType.TString,
      modifiedProp: '',
      summaryProp: other,
      addressGroups: {},
      lookupFields: { [other]: { entity: other, lookupProp: 'Id' } },
      names: ['Id', other],
      maxLengths: [-1, -1],
      types: [DataType.TString, DataType.TString],
    });
    store.dispatch(
      new ApplyWorkerChange({
        Pump: { type: type('Pump', 'Station'), items: [{ Id: 'pump', Station: 'station' }] },
        Station: { type: type('Station', 'Pump'), items: [{ Id: 'station', Pump: 'pump' }] },
      }),
    );
    // Pump.Station leads to the station, whose name is Station.Pump. That leads to the pump, whose
    // name is Pump.Station again, and there the chain ends with the value "station".
    expect(formatter.format('station', 'Pump', 'Station')).toBe('station');
    expect(formatter.optionalResolveSummaryProperty('station', 'Pump', 'Station')).toBe('station');
  });
});
