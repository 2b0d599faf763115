import { ChangeDetectionStrategy, Component, ErrorHandler, input, signal, type Type } from '@angular/core';
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { Store } from '@ngxs/store';
import { createUuid } from '../../core/utility/values/uuid';
import { WorkflowMistakesService } from '../../expressions/services/workflow-mistakes.service';
import type { ActivityRef } from '../../state/oxel/activity-ref';
import { notStartedGuid } from '../../state/oxel/instances';
import type { ActivityAnnouncement, HostedScreen } from './activity-announcement';
import { ActivityLoaderComponent } from './activity-loader.component';
import { DYNAMIC_COMPONENT_MANIFESTS } from './dynamic-component-manifest';

let created = 0;

@Component({
  selector: 'oxel-test-screen',
  template: '{{ number }}: {{ currentActivity()?.guid }} {{ note() }}',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class ScreenComponent implements HostedScreen {
  readonly currentActivity = input<ActivityAnnouncement>();
  readonly note = signal('');
  readonly number = ++created;
}

const delays: Record<string, number> = { slow: 20 };
let isOnline = true;

async function loadScreen(name: string): Promise<Type<HostedScreen>> {
  await new Promise((resolve) => setTimeout(resolve, delays[name] ?? 0));
  if (name === 'broken' || !isOnline) throw new Error('no network');
  return ScreenComponent;
}

const process = createUuid();

/** Started by the events that they are named after. */
const lines = Object.fromEntries(
  ['day', ...'123456'].map((triggerEventId) => {
    const guid = createUuid();
    return [triggerEventId, { guid, id: 'Process_Day', triggerEventId, pendingActivityGuids: [] }];
  }),
);
const instances = Object.fromEntries(Object.values(lines).map((line) => [line.guid, line]));

function activityOf(impl: string, guid = createUuid(), parentGuid = process): ActivityRef {
  return { guid, impl, $type: 'bpmn:UserTask', parentGuid, id: `Task_${impl}` };
}

describe('ActivityLoaderComponent', () => {
  let fixture: ComponentFixture<ActivityLoaderComponent>;
  const errors: string[] = [];

  beforeEach(() => {
    created = 0;
    errors.length = 0;
    const names = ['a', 'b', 'c', 'slow', 'broken'];
    TestBed.configureTestingModule({
      providers: [
        {
          provide: DYNAMIC_COMPONENT_MANIFESTS,
          useValue: names.map((name) => ({ componentId: name, loadComponent: () => loadScreen(name) })),
        },
        { provide: Store, useValue: { selectSnapshot: () => instances } },
        { provide: WorkflowMistakesService, useValue: { warn: vi.fn() } },
        { provide: ErrorHandler, useValue: { handleError: (error: Error) => errors.push(error.message) } },
      ],
    });
    fixture = TestBed.createComponent(ActivityLoaderComponent);
    fixture.componentRef.setInput('parentGuid', process);
  });

  async function show(...activities: (ActivityRef | null)[]): Promise<void> {
    for (const activity of activities) {
      fixture.componentRef.setInput('activityInstance', activity);
      await fixture.whenStable();
      await new Promise((resolve) => setTimeout(resolve, 5));
      await fixture.whenStable();
    }
  }

  /** The screens in the loader, those that are hidden in brackets. */
  function screens(): string[] {
    const elements: Element[] = [...fixture.nativeElement.querySelectorAll('oxel-test-screen')];
    return elements.map((element) => {
      const name = `${element.getAttribute('data-test-id')?.slice(5)}${element.textContent?.split(':')[0]}`;
      return element.classList.contains('ion-page-hidden') ? `(${name})` : name;
    });
  }

  const shownText = () =>
    fixture.nativeElement.querySelector('oxel-test-screen:not(.ion-page-hidden)')?.textContent;

  it.each([
    ['a', ['a1']],
    ['a b', ['(a1)', 'b2']],
    ['a b a', ['a1', '(b2)']],
    ['a b c', ['(b2)', 'c3']],
    ['a a', ['a1']],
    ['a b b a', ['a1', '(b2)']],
  ])('keeps the screen before the present one: %s', async (sequence, expected) => {
    await show(...sequence.split(' ').map((impl) => activityOf(impl)));
    expect(screens()).toEqual(expected);
  });

  it('gives each line of work its own screens, and keeps those that were seen last', async () => {
    const inLine = (line: string, impl: string) => activityOf(impl, undefined, lines[line].guid);
    await show(inLine('day', 'a'), inLine('1', 'a'));
    expect(screens()).toEqual(['(a1)', 'a2']);
    await show(inLine('1', 'b'), inLine('1', 'c'), inLine('day', 'a'));
    expect(screens()).toEqual(['a1', '(b3)', '(c4)']);
    await show(...[...'23456'].map((line) => inLine(line, 'a')));
    expect(screens()).toEqual(['(a1)', '(a5)', '(a6)', '(a7)', '(a8)', 'a9']);
  });

  it('draws nothing on a screen while one of another line of work is on its way', async () => {
    const [line, other] = ['1', '2'].map((name) => lines[name].guid);
    await show(activityOf('a', undefined, line));
    const next = activityOf('a', undefined, line);
    fixture.componentRef.setInput('activityInstance', activityOf('slow', undefined, other));
    await fixture.whenStable();
    const [screen] = fixture.debugElement.children.map(({ componentInstance }) => componentInstance);
    screen.note.set('seen');
    await fixture.whenStable();
    expect(shownText()).not.toContain('seen');
    await vi.waitFor(() => expect(screens()).toEqual(['(a1)', 'slow2']));
    await show(next);
    expect(shownText()).toContain('seen');
  });

  it('hands a kept screen its next activity', async () => {
    const [first, between, last] = [activityOf('a'), activityOf('b'), activityOf('a')];
    await show(first, between, last);
    expect(shownText()).toContain(`1: ${last.guid}`);
  });

  it('takes no taps on what has only just come', async () => {
    const takesTaps = () => getComputedStyle(fixture.nativeElement).pointerEvents !== 'none';
    await show(activityOf('a'));
    expect(takesTaps()).toBe(false);
    await vi.waitFor(() => expect(takesTaps()).toBe(true));
    await show(activityOf('a'));
    expect(takesTaps()).toBe(false);
  });

  it('stops a tap that the busy page gets to late, and all that follow it in a hurry', async () => {
    await show(activityOf('a'));
    const shown = new Event('shown').timeStamp;
    await vi.waitFor(() => expect(getComputedStyle(fixture.nativeElement).pointerEvents).not.toBe('none'));
    const screen: Element = fixture.nativeElement.querySelector('oxel-test-screen');
    const tapped = vi.fn();
    screen.addEventListener('click', tapped);
    const tap = (fingerDown: number) => {
      const down = Object.defineProperty(new Event('pointerdown'), 'timeStamp', { value: fingerDown });
      document.dispatchEvent(down);
      screen.dispatchEvent(new MouseEvent('click', { detail: 1 }));
    };
    for (const late of [100, 250, 500]) tap(shown + late);
    expect(tapped).not.toHaveBeenCalled();
    tap(shown + 1000);
    expect(tapped).toHaveBeenCalledTimes(1);
  });

  it('shows activities in their order, however slowly a screen arrives', async () => {
    const last = activityOf('b');
    fixture.componentRef.setInput('activityInstance', activityOf('slow'));
    await fixture.whenStable();
    fixture.componentRef.setInput('activityInstance', last);
    await fixture.whenStable();
    await vi.waitFor(() => expect(screens()).toEqual(['(slow1)', 'b2']));
  });

  it('stays where it is for an activity without a process of its own yet, and for none', async () => {
    await show(activityOf('a'), activityOf('b', notStartedGuid), null);
    expect(screens()).toEqual(['a1']);
  });

  it('reports a screen that does not come and goes on with the next', async () => {
    await show(activityOf('a'), activityOf('broken'), activityOf('A'), activityOf('b', process));
    expect(errors).toEqual([
      'no network',
      'UserTaskLoader: Unknown componentId "A"',
      'circular structure detected',
    ]);
    await show(activityOf('b'));
    expect(screens()).toEqual(['(a1)', 'b2']);
  });

  it('shows a screen that could not be fetched as soon as the network is back, if it is still wanted', async () => {
    await show(activityOf('a'));
    isOnline = false;
    await show(activityOf('b'), activityOf('c'));
    expect(screens()).toEqual(['a1']);
    isOnline = true;
    window.dispatchEvent(new Event('online'));
    await vi.waitFor(() => expect(screens()).toEqual(['(a1)', 'c2']));
  });

  it('creates no screen before it is shown, and draws nothing while it is hidden', async () => {
    fixture.componentRef.setInput('isVisible', false);
    await show(activityOf('a'));
    expect(screens()).toEqual([]);

    fixture.componentRef.setInput('isVisible', true);
    await show(activityOf('a'));
    expect(screens()).toEqual(['a1']);
    const before = shownText();

    fixture.componentRef.setInput('isVisible', false);
    const next = activityOf('a');
    await show(next);
    expect(shownText()).toBe(before);

    fixture.componentRef.setInput('isVisible', true);
    await vi.waitFor(() => expect(shownText()).toContain(next.guid));
  });

  it('leaves nothing behind when it goes before its screen has come', async () => {
    fixture.componentRef.setInput('activityInstance', activityOf('slow'));
    await fixture.whenStable();
    fixture.destroy();
    await new Promise((resolve) => setTimeout(resolve, 30));
    expect([created, errors]).toEqual([0, []]);
  });
});
