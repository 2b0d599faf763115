import { TestBed } from '@angular/core/testing';
import { Store } from '@ngxs/store';
import { BehaviorSubject } from 'rxjs';
import { selectLineLabel, selectProcessTitle } from '../../state/oxel/oxel.selectors';
import type { HeaderActionButton } from './header-buttons';
import { HeaderService } from './header.service';

describe('HeaderService', () => {
  let header: HeaderService;
  let activity: BehaviorSubject<{ guid: string } | null>;
  let processTitle: BehaviorSubject<string>;
  let lineLabel: BehaviorSubject<string>;

  beforeEach(() => {
    activity = new BehaviorSubject<{ guid: string } | null>({ guid: 'list' });
    processTitle = new BehaviorSubject('Working day');
    lineLabel = new BehaviorSubject('');
    const titles = new Map<unknown, BehaviorSubject<string>>([
      [selectProcessTitle, processTitle],
      [selectLineLabel, lineLabel],
    ]);
    const select = (selector: unknown) => titles.get(selector) ?? activity;
    TestBed.configureTestingModule({ providers: [{ provide: Store, useValue: { select } }] });
    header = TestBed.inject(HeaderService);
  });

  function latest<Value>(follow: (next: (value: Value) => void) => unknown): () => Value | undefined {
    let value: Value | undefined;
    follow((next) => (value = next));
    return () => value;
  }

  it('shows the buttons of the current step alone, and tells its screen alone of the taps', () => {
    const sync: HeaderActionButton = { type: 'action', id: 'sync', label: 'sync', iconName: 'sync' };
    const shown = latest((next) => header.getActionButtons().subscribe(next));
    const [heardByList, heardByCall] = [vi.fn(), vi.fn()];
    header.getActionButtonsEvents('list').subscribe(heardByList);
    header.getActionButtonsEvents('call').subscribe(heardByCall);

    header.registerActionButtons('call', [sync]);
    expect(shown()).toEqual([]);
    activity.next({ guid: 'call' });
    expect(shown()).toEqual([sync]);
    header.triggerActionButtonEvent('sync', true);
    expect(heardByCall).toHaveBeenCalledExactlyOnceWith({
      id: 'sync',
      currentActivityGuid: 'call',
      state: true,
    });
    expect(heardByList).not.toHaveBeenCalled();

    header.unregisterActionButtons('call');
    expect(shown()).toEqual([]);
  });

  it('titles a step by its own title, alone or behind that of the process', () => {
    const title = latest((next) => header.getTitle().subscribe(next));
    expect(title()).toBe('Working day');
    header.registerHeaderTitle('list', 'Route');
    expect(title()).toBe('Route');
    header.registerHeaderTitle('list', 'Route', true);
    expect(title()).toBe('Working day - Route');
    processTitle.next('');
    expect(title()).toBe('Route');
    activity.next({ guid: 'call' });
    expect(title()).toBe('');
    lineLabel.next('Break');
    expect(title()).toBe('Break');
  });
});
