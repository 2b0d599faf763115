import { TestBed } from '@angular/core/testing';
import { DatabaseService } from '../../storage/database.service';
import { type TypedValues, TypedValuesService } from './typed-values.service';

/** The table "settings", which other things lie in as well. */
class SettingsTable {
  readonly rows = new Map<unknown, string>([['credential', JSON.stringify({ token: 'own' })]]);
  readonly select = async () => [...this.rows.values()].map((data) => JSON.parse(data));
  readonly upsert = async (_table: string, [{ id, data }]: { id: string; data: string }[]) =>
    this.rows.set(id, data);
}

describe('what was typed and not finished', () => {
  let settings: SettingsTable;
  beforeEach(() => (settings = new SettingsTable()));

  async function start(): Promise<TypedValuesService> {
    TestBed.resetTestingModule();
    TestBed.configureTestingModule({ providers: [{ provide: DatabaseService, useValue: settings }] });
    const typedValues = TestBed.inject(TypedValuesService);
    await typedValues.restore();
    return typedValues;
  }

  const typed = (fields: object): TypedValues => ({ fields: { ...fields }, records: {} });

  it('is there after a restart, beside what else lies in the table', async () => {
    const before = await start();
    before.keep('call 17', typed({ Comment: 'Seal repl' }));
    before.keep('call 17', typed({ Comment: 'Seal repl', Floor: 3 }));
    await vi.waitFor(async () =>
      expect((await start()).find('call 17')).toEqual(typed({ Comment: 'Seal repl', Floor: 3 })),
    );
    expect([...settings.rows.keys()]).toEqual(['credential', 'typedValues']);
  });

  it('is forgotten for screens that lie far behind', async () => {
    const typedValues = await start();
    for (let call = 1; call <= 21; call++) typedValues.keep(`call ${call}`, typed({ Comment: 'x' }));
    const found = [1, 2].map((call) => typedValues.find(`call ${call}`).fields);
    expect(found).toEqual([{}, { Comment: 'x' }]);
  });
});
