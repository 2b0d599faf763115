import { TestBed } from '@angular/core/testing';
import { provideStore } from '@ngxs/store';
import { DynamicConditionService } from '../../expressions/services/dynamic-condition.service';
import { InterpolationService } from '../../expressions/services/interpolation.service';
import type { ExpressionEvaluator, FormEvaluationContext } from '../../expressions/expression-evaluator';
import { LocalizationService } from '../../platform/localisation/localization.service';
import { EntityDefinitionsService } from '../../state/entities/entity-definitions.service';
import { AppState } from '../../state/app/app.state';
import { DraftDisk } from '../../storage/drafts/draft-disk.fixture';
import { Drafts } from '../../storage/drafts/drafts';
import { FileLogService } from '../../storage/log/file-log.service';
import { EntityDataService } from '../../sync/data/entity-data.service';
import type { LayoutFieldset } from '../model/layout-template';
import { UserTaskLayoutFormService } from './user-task-layout-form.service';

type Config = Readonly<Record<string, unknown>>;
type Element = readonly [type: string, outputId: string, config: Config, compiled?: Config];

const writeLogMessage = vi.fn();

beforeEach(() => {
  vi.useFakeTimers();
  TestBed.configureTestingModule({
    providers: [
      UserTaskLayoutFormService,
      { provide: DynamicConditionService, useValue: {} },
      { provide: InterpolationService, useValue: { getCustomTextValue: (text = '') => text } },
      { provide: FileLogService, useValue: { writeLogMessage } },
      { provide: LocalizationService, useValue: { getFormattingLocale: () => 'de-DE' } },
      new DraftDisk().provider,
      provideStore([AppState]),
      { provide: EntityDataService, useValue: {} },
      { provide: EntityDefinitionsService, useValue: {} },
    ],
  });
});

afterEach(() => vi.useRealTimers());

function formOf(...elements: readonly Element[]) {
  const service = TestBed.inject(UserTaskLayoutFormService);
  service.createFormGroup([fieldset(elements)], {});
  return service;
}

function fieldset(elements: readonly Element[]): LayoutFieldset {
  return {
    type: 'details',
    config: {},
    elements: elements.map(([type, outputId, config, compiled]) => ({
      id: outputId,
      outputId,
      type,
      config,
      compiled: compiled as Readonly<Record<string, ExpressionEvaluator>>,
    })),
  };
}

/** An expression of a report form that reads the named fields. */
function reckon(evaluate: (context: FormEvaluationContext) => unknown, ...fields: string[]) {
  return { evaluate, crossFieldReferences: new Set(fields) };
}

const noon = reckon(() => '12:00');

it.each<[string, Config, unknown, Record<string, unknown> | null, Config?]>([
  ['customInput', { required: true }, '', { required: true }],
  ['customInput', { required: 1 }, '', null],
  ['customInput', { minLength: 3 }, '', { minlength: { requiredLength: 3, actualLength: 0 } }],
  ['customInput', { minLength: 3, maxLength: 3 }, 'abc', null],
  ['customInput', { maxLength: 3 }, 'abcd', { maxlength: { requiredLength: 3, actualLength: 4 } }],
  ['customInput', { inputType: 'text', min: 5 }, '3 apples', { min: { min: 5, actual: 3 } }],
  // Typed texts are read as the language writes them, the limits of a workflow as they are.
  ['customInput', { inputType: 'text', min: '1.100', max: 1300 }, '1.200', null],
  ['customInput', {}, '1.200', null, { max: reckon(() => '1.300,5') }],
  ['customInput', { inputType: 'number', min: '2', max: 4 }, 4.5, { max: { max: 4, actual: 4.5 } }],
  ['customInput', { inputType: 'number', min: 5, max: 'much' }, 5, null],
  ['customInput', { pattern: 'a|b' }, 'ax', { pattern: expect.anything() }],
  ['customInput', { pattern: 'a|b' }, '', null],
  ['customInput', { pattern: '(' }, 'x', null],
  // What was typed as 12.50 and 7.00.
  ['customInput', { inputType: 'number', pattern: '\\d+\\.\\d{2}' }, 12.5, null],
  ['customInput', { inputType: 'number', pattern: '\\d+\\.\\d{2}' }, 7, null],
  ['customInput', { inputType: 'number', pattern: '\\d+\\.\\d' }, 12.55, { pattern: expect.anything() }],
  ['customInput', { inputType: 'number', pattern: '\\d+.\\d{2}' }, 12.5, null],
  ['customInput', { inputType: 'number', pattern: '.{4}' }, 12, { pattern: expect.anything() }],
  ['customInput', { inputType: 'number', pattern: '.{4}' }, 12.5, null],
  ['customInput', { inputType: 'date', minDate: '2024-05-02' }, '2024-05-01', { minDate: '2024-05-02' }],
  ['customInput', { inputType: 'date', minDate: '2024-05-02' }, '2024-05-02', null],
  ['customInput', { inputType: 'date', minDate: '2024-05-02', maxDate: '2024-05-01' }, '2024-06-01', null],
  ['customInput', { inputType: 'time', minTime: '22:00', maxTime: '06:00' }, '12:00', null],
  [
    'customInput',
    { inputType: 'time' },
    '12:00',
    { minTime: '22:00', maxTime: '06:00' },
    { minTime: reckon(() => '22:00'), maxTime: reckon(() => '06:00') },
  ],
  ['customInput', { inputType: 'time', minTime: '08:00' }, '11:59', { minTime: '12:00' }, { minTime: noon }],
  ['customInput', { inputType: 'datetime', minTime: '08:00' }, '2024-05-01T07:59', { minTime: '08:00' }],
  ['customInput', { inputType: 'datetime', minTime: '08:00' }, '2024-05-01T08:00', null],
  [
    'customInput',
    { inputType: 'datetime', minTime: '08:00', maxDateTime: '2024-05-01T07:00' },
    '2024-05-01T07:30',
    { maxDateTime: '2024-05-01T07:00' },
  ],
  ['customCheckbox', { required: 1 }, false, { required: true }],
  ['select', { required: true }, '', { required: true }],
  ['select', { required: 1 }, '', null],
  [
    'customInput',
    {},
    'abc',
    { errorMessage: 'not abc' },
    { errorMessage: reckon(({ value }) => `not ${value}`) },
  ],
  ['customInput', {}, 'abc', null, { errorMessage: reckon(() => '') }],
])('%s %j with %j has the errors %j', (type, config, value, errors, compiled) => {
  const control = formOf([type, 'x', config, compiled]).controlOf('x');
  control?.setValue(value);
  expect(control?.errors ?? null).toEqual(errors);
});

it.each([
  ['customCheckbox', { checked: true }, true],
  ['customCheckbox', { checked: 'yes' }, false],
  ['select', { defaultValue: 0 }, 0],
  ['select', {}, ''],
  ['customInput', { initialValue: 'WP-7' }, 'WP-7'],
  ['customInput', { inputType: 'number', initialValue: '90' }, 90],
  ['customInput', { inputType: 'number', initialValue: 7 }, 7],
  ['customInput', { inputType: 'number', initialValue: 'ninety' }, ''],
  [
    'customInput',
    { inputType: 'date', initialValue: new Date(2024, 4, 1, 7, 15).toISOString() },
    '2024-05-01',
  ],
  ['customInput', { inputType: 'date', initialValue: '1.5.2024' }, '2024-05-01'],
  ['customInput', { inputType: 'time', initialValue: new Date(1970, 0, 1, 7, 15).toISOString() }, '07:15'],
  ['customInput', { inputType: 'datetime', initialValue: '2024-05-01T07:15:30' }, '2024-05-01T07:15'],
  ['customInput', { inputType: 'datetime', initialValue: '1.5.2024 7:15' }, '2024-05-01T07:15'],
  ['signature', {}, ''],
  ['listInput', {}, []],
])('%s %j starts with %j', (type, config, value) => {
  expect(formOf([type, 'x', config]).form.value).toEqual({ x: value });
});

it('puts saved values in place of the first ones, never over what was typed', () => {
  const service = formOf(
    ['customInput', 'date', { inputType: 'date', initialValue: '2024-05-01' }],
    ['customInput', 'amount', { inputType: 'number' }],
    ['customInput', 'typed', {}],
    ['listInput', 'parts', { items: [{ outputId: 'name', type: 'customInput', config: {} }] }],
  );
  service.controlOf('typed')?.markAsDirty();
  service.controlOf('typed')?.setValue('new');
  service.fillIn({ date: '2024-05-02', amount: '12.5', typed: 'old', parts: [{ name: 'Seal' }] });
  expect(service.form.value).toEqual({
    date: '2024-05-02',
    amount: 12.5,
    typed: 'new',
    parts: [{ name: 'Seal' }],
  });
});

it('shows what was stored by others since it was stored here, and what was only typed', async () => {
  await TestBed.inject(Drafts).ready;
  const fault = { outputId: 'fault', type: 'customInput', config: {} };
  const elements = [
    ['customInput', 'amount', { inputType: 'number' }],
    ['listInput', 'faults', { items: [fault] }],
    ['signature', 'sign', {}],
  ] as const;
  const service = formOf(...elements);
  for (const [name, value] of [
    ['amount', 2.5],
    ['faults', []],
    ['sign', '1;2;'],
  ] as const) {
    service.controlOf(name)?.markAsDirty();
    service.controlOf(name)?.setValue(value);
  }
  service.settle({ amount: '2.5', faults: [], sign: '' });
  service.createFormGroup([fieldset(elements)], {});
  service.fillIn({ amount: '3', faults: [{ fault: 'Leak' }], sign: '' });
  expect(service.form.value).toEqual({ amount: 3, faults: [{ fault: 'Leak' }], sign: '1;2;' });
});

it('makes one field for a key and none for what is no field', () => {
  const { form } = formOf(['customText', 'a', {}], ['select', 'x', {}], ['customCheckbox', 'x', {}]);
  expect(form.value).toEqual({ x: '' });
});

it('asks a list for as many entries as it needs', () => {
  const service = formOf(['listInput', 'x', { minItems: 2 }]);
  expect(service.controlOf('x')?.errors).toEqual({ required: true });
});

it('checks a field again once another one that its limit reads has settled', () => {
  const highest = reckon(({ values }) => values?.['most'], 'most');
  const service = formOf(
    ['customInput', 'amount', { inputType: 'number', initialValue: '5' }, { max: highest }],
    ['customInput', 'most', { inputType: 'number', initialValue: '9' }],
  );
  expect(service.isValid()).toBe(true);

  service.controlOf('most')?.setValue('4');
  vi.advanceTimersByTime(199);
  expect(service.isValid()).toBe(true);
  vi.advanceTimersByTime(1);

  expect(service.controlOf('amount')?.errors).toEqual({ max: { max: 4, actual: 5 } });
  expect(service.isValid()).toBe(false);
});

it('knows from the first moment what limits over other fields say', () => {
  const highest = reckon(({ values }) => values?.['most'], 'most');
  const service = formOf(
    ['customInput', 'amount', { initialValue: '5' }, { max: highest }],
    ['customInput', 'most', { initialValue: '4' }],
  );
  expect(service.isValid()).toBe(false);
});

it('forgets the fields of the layout before', () => {
  const service = formOf(['customInput', 'old', { required: true }]);
  service.createFormGroup([fieldset([['customCheckbox', 'new', {}]])], {});
  expect(service.form.value).toEqual({ new: false });
  expect(service.isValid()).toBe(true);
});

it('says in the log which pattern of a workflow is none', () => {
  formOf(['customInput', 'x', { pattern: '(' }]);
  expect(writeLogMessage).toHaveBeenCalledWith(expect.stringContaining('"x"'));
});

it('leaves a field empty whose first text cannot be filled', () => {
  vi.spyOn(TestBed.inject(InterpolationService), 'getCustomTextValue').mockImplementation(() => {
    throw new Error('no such field');
  });
  const { form } = formOf(['customInput', 'name', { initialValue: '{{ a }}' }]);
  expect(form.value).toEqual({ name: '' });
  expect(writeLogMessage).toHaveBeenCalledWith('workflow: no such field');
});
