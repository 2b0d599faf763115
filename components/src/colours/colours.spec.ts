import { getColorVariable } from './get-color-variable';
import { getEventColorStyle } from './get-event-color-style';

describe('getColorVariable', () => {
  it.each([
    [undefined, undefined, undefined],
    ['', 'shade', undefined],
    ['warning', undefined, 'var(--ion-color-warning)'],
    ['warning', 'tint', 'var(--ion-color-warning-tint)'],
  ] as const)('%s, %s', (color, variant, reference) => {
    expect(getColorVariable(color, variant)).toBe(reference);
  });
});

describe('getEventColorStyle', () => {
  const dark = 'rgba(0,0,0,0.9)';
  const light = 'rgba(255,255,255,0.9)';

  it.each([
    ['#fbc02d', 'hsl(43,96.3%,58%)', 'hsl(43,96.3%,48%)', dark],
    ['#FBC02D', 'hsl(43,96.3%,58%)', 'hsl(43,96.3%,48%)', dark],
    ['#1d5998', 'hsl(211,68%,35.5%)', 'hsl(211,68%,25.5%)', light],
    ['#ffffff', 'hsl(0,0%,100%)', 'hsl(0,0%,90%)', dark],
    ['#808080', 'hsl(0,0%,50.2%)', 'hsl(0,0%,40.2%)', light],
    ['#000', 'hsl(0,0%,0%)', 'hsl(0,0%,0%)', light],
    ['#c8102e', 'hsl(350,85.2%,42.4%)', 'hsl(350,85.2%,32.4%)', light],
  ])('%s', (color, backgroundColor, borderColor, text) => {
    expect(getEventColorStyle(color)).toEqual({ backgroundColor, borderColor, color: text });
  });

  it('reads the short form as each digit doubled', () => {
    expect(getEventColorStyle('#abc')).toEqual(getEventColorStyle('#aabbcc'));
  });

  it('takes a theme colour by its exact name', () => {
    expect(getEventColorStyle('note')).toEqual({
      backgroundColor: 'var(--ion-color-note)',
      borderColor: 'var(--ion-color-note-shade)',
      color: 'var(--ion-color-note-contrast)',
    });
  });

  it.each([undefined, '', 'fbc02d', '#12345', 'red', 'rgb(1,2,3)', 'Primary'])(
    '%s gives nothing',
    (color) => {
      expect(getEventColorStyle(color)).toBeUndefined();
    },
  );
});
