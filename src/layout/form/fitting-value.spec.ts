import { fittingValue } from './fitting-value';
import type { FormElement } from './form-elements';

const options = [
  { value: 5, label: 'Seal' },
  { value: 'a', label: 'Pump' },
];
const items: readonly FormElement[] = [
  { id: 'fault', outputId: 'fault', type: 'customInput', config: {} },
  { id: 'amount', outputId: 'amount', type: 'customInput', config: { inputType: 'number' } },
];

it.each<[type: string, config: FormElement['config'], kept: unknown, fitting: unknown]>([
  ['customInput', {}, 'Pump', 'Pump'],
  ['customInput', {}, 5, '5'],
  ['customInput', {}, true, undefined],
  ['customInput', {}, [{ a: 1 }], undefined],
  ['customInput', { inputType: 'number' }, '12.5', 12.5],
  ['customInput', { inputType: 'number' }, '8949020000123456789', '8949020000123456789'],
  ['customInput', { inputType: 'number' }, '01067', '01067'],
  ['customInput', { inputType: 'number' }, 'Pump', ''],
  ['customInput', { inputType: 'number' }, null, ''],
  ['customInput', { inputType: 'date' }, '1955-03-02', '1955-03-02'],
  ['customInput', { inputType: 'date' }, 'Pump', ''],
  ['customInput', { inputType: 'datetime' }, '1955-03-02T07:30', '1955-03-02T07:30'],
  ['customCheckbox', {}, false, false],
  ['customCheckbox', {}, 'Pump', undefined],
  ['select', { options }, '5', 5],
  ['select', { options }, 'gone', 'gone'],
  ['select', { options }, [], undefined],
  ['listInput', { items }, [{ fault: 'Leak', amount: '2', gone: 'x' }, 'x'], [{ fault: 'Leak', amount: 2 }]],
  ['listInput', {}, 'Pump', undefined],
  ['signature', {}, '1;2;', '1;2;'],
  ['signature', {}, undefined, undefined],
])('a %s %j holds %j as %j', (type, config, kept, fitting) => {
  expect(fittingValue({ id: 'x', outputId: 'x', type, config }, kept)).toEqual(fitting);
});
