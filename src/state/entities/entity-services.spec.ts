import { TestBed } from '@angular/core/testing';
import { provideStore, Store } from '@ngxs/store';
import { CreateOrReplace } from './entities.actions';
import { EntitiesState } from './entities.state';
import { EntityDefinitionsService } from './entity-definitions.service';
import { EntityTranslationService } from './entity-translation.service';

beforeEach(() => {
  TestBed.configureTestingModule({ providers: [provideStore([EntitiesState])] });
});

describe('EntityDefinitionsService', () => {
  it.each([
    ['SCPriceList', { NR: 1 }, 'Name'],
    ['PaymentMethod', { PaymentName: 'Cash' }, 'PaymentName'],
    ['Task', { Name: 'A', Name2: 'B' }, 'Name'],
    ['Task', { Name2: 'B' }, 'Name2'],
    ['Translation', { NR: 1 }, ''],
    ['Unknown', { Name: 'A' }, ''],
  ])('labels a %s %o by "%s"', (entityName, record, field) => {
    expect(TestBed.inject(EntityDefinitionsService).getSummaryProp(entityName, record)).toBe(field);
  });

  it('knows nothing of a type or field that is not there', () => {
    const definitions = TestBed.inject(EntityDefinitionsService);
    expect(definitions.getField('Task', 'Nr')?.name).toBe('Nr');
    expect(definitions.getField('Task', 'toString')).toBeNull();
    expect(definitions.getAddressGroups('Module')).toEqual({});
    expect(definitions.getAddressGroups('Unknown')).toBeNull();
    expect(definitions.getId('Unknown', { Nr: 1 })).toBeNull();
  });
});

describe('EntityTranslationService', () => {
  beforeEach(() => {
    TestBed.inject(Store).dispatch([
      new CreateOrReplace('TranslationKey', [
        { NR: 1, Id: 'repair' },
        { NR: 2, Id: 'twice' },
      ]),
      new CreateOrReplace('Translation', [
        { NR: 1, TextNr: 1, Text: 'Reparatur' },
        { NR: 2, TextNr: 2, Text: 'A' },
        { NR: 3, TextNr: 2, Text: 'B' },
      ]),
      new CreateOrReplace('TaskType', [{ Nr: 5, LocalizationID: 'repair' }, { Nr: 6 }]),
    ]);
  });

  it('gives the one text of a key', () => {
    const texts = TestBed.inject(EntityTranslationService);
    expect(['repair', 'twice', 'unknown'].map((key) => texts.getTranslation(key))).toEqual([
      'Reparatur',
      '',
      '',
    ]);
  });

  it('gives the label of the record that has the value, or the value', () => {
    const texts = TestBed.inject(EntityTranslationService);
    expect([5, '5', 6, 7].map((nr) => texts.translateByEntityName(nr, 'TaskType', 'Nr'))).toEqual([
      'Reparatur',
      '5',
      6,
      7,
    ]);
  });
});
