import { ChangeDetectionStrategy, Component, computed, input, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { BehaviorSubject, Subject } from 'rxjs';
import { latestOf } from './latest-of';

const texts = {
  a: new BehaviorSubject('first'),
  b: new BehaviorSubject('second'),
  late: new Subject<string>(),
};
type Name = keyof typeof texts;
let opened: Name[] = [];

function open(name: Name) {
  opened.push(name);
  return texts[name];
}

@Component({ template: '{{ text() }}', changeDetection: ChangeDetectionStrategy.OnPush })
class ScreenComponent {
  readonly name = input.required<Name>();
  protected readonly text = latestOf(() => open(this.name()));
}

describe('latestOf', () => {
  beforeEach(() => (opened = []));

  it('follows the stream that the signals lead to, and none before it', () => {
    const config = signal({ name: 'a' as Name });
    const name = computed(() => config().name);
    const text = TestBed.runInInjectionContext(() => latestOf(() => open(name())));
    expect(text()).toBe('first');

    config.set({ name: 'a' });
    texts.a.next('changed');
    expect(text()).toBe('changed');
    expect(opened).toEqual(['a']);

    config.set({ name: 'b' });
    expect(text()).toBe('second');
    expect(texts.a.observed).toBe(false);

    config.set({ name: 'late' });
    expect(text()).toBeUndefined();
    texts.late.error(new Error('broken'));
    expect(text).toThrow('broken');
  });

  it('draws a screen anew with each value, for as long as the screen lives', async () => {
    const screen = TestBed.createComponent(ScreenComponent);
    const shown = async () => {
      await screen.whenStable();
      return (screen.nativeElement as HTMLElement).textContent;
    };
    screen.componentRef.setInput('name', 'b');
    expect(await shown()).toBe('second');
    texts.b.next('changed');
    expect(await shown()).toBe('changed');
    screen.destroy();
    expect(texts.b.observed).toBe(false);
  });
});
