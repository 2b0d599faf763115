import { ChangeDetectionStrategy, Component, provideZonelessChangeDetection, viewChild } from '@angular/core';
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { TranslocoTestingModule } from '@jsverse/transloco';
import { BehaviorSubject } from 'rxjs';
import { InfiniteListComponent } from './infinite-list.component';

interface Call {
  readonly nr: number;
  readonly day: string;
}

@Component({
  imports: [InfiniteListComponent],
  template: `
    <oxel-infinite-list
      noItemsTranslation="call_list_no_items"
      [items$]="calls$"
      [filterValue$]="filter$"
      [filterFn]="passes"
      [headerFn]="dayOf"
      [minimalItemHeight]="80"
    >
      <ng-template #headerTemplate let-day>
        <h2>{{ day }}</h2>
      </ng-template>
      <ng-template #itemTemplate let-call>
        <p [id]="'call_' + call.nr">{{ call.nr }}</p>
      </ng-template>
    </oxel-infinite-list>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class CallsComponent {
  readonly calls$ = new BehaviorSubject<Call[]>([]);
  readonly filter$ = new BehaviorSubject('');
  readonly passes = (filter: string, { nr }: Call) => String(nr).includes(filter);
  readonly dayOf = ({ day }: Call) => day;
  readonly list = viewChild.required<InfiniteListComponent<Call>>(InfiniteListComponent);
}

describe('InfiniteListComponent', () => {
  let fixture: ComponentFixture<CallsComponent>;
  let screen: CallsComponent;
  let reportHeight: (height: number) => void;
  let reachEnd: () => void;

  const callsOf = (days: readonly string[]) => days.map((day, index) => ({ nr: index + 1, day }));
  const shown = async () => {
    await fixture.whenStable();
    return [...(fixture.nativeElement as HTMLElement).querySelectorAll('h2, p')].map((row) =>
      row.textContent?.trim(),
    );
  };

  beforeEach(() => {
    vi.stubGlobal('ResizeObserver', function (report: (entries: object[]) => void) {
      reportHeight = (height) => report([{ contentRect: { height } }]);
      return { observe: vi.fn(), disconnect: vi.fn() };
    });
    vi.stubGlobal('IntersectionObserver', function (report: (entries: object[]) => void) {
      reachEnd = () => report([{ isIntersecting: true, intersectionRatio: 1 }]);
      return { observe: vi.fn(), disconnect: vi.fn() };
    });
    vi.stubGlobal('matchMedia', () => ({ matches: false }));
    TestBed.configureTestingModule({
      imports: [TranslocoTestingModule.forRoot({ langs: {} })],
      providers: [provideZonelessChangeDetection()],
    });
    fixture = TestBed.createComponent(CallsComponent);
    screen = fixture.componentInstance;
  });

  afterEach(() => vi.unstubAllGlobals());

  it('draws a page, as much as fits once its height is known, and more at its end', async () => {
    screen.calls$.next(callsOf(Array(20).fill('')));
    expect(await shown()).toEqual(['en.list_no_group_label', '1', '2']);
    reportHeight(640);
    expect(await shown()).toHaveLength(1 + 8);
    reportHeight(300);
    expect(await shown()).toHaveLength(1 + 8);
    reportHeight(640);
    reachEnd();
    expect(await shown()).toHaveLength(1 + 16);
  });

  it('puts a header where a named group begins', async () => {
    screen.calls$.next(callsOf(['Mon', 'Mon', '', 'Tue']));
    reportHeight(640);
    expect(await shown()).toEqual(['Mon', '1', '2', '3', 'Tue', '4']);
  });

  it('says when there is nothing, or nothing that passes the filter', async () => {
    expect(await shown()).toEqual(['en.call_list_no_items']);
    screen.calls$.next(callsOf(['Mon', 'Tue']));
    screen.filter$.next('7');
    expect(await shown()).toEqual(['en.call_list_no_items']);
    screen.filter$.next('2');
    expect(await shown()).toEqual(['Tue', '2']);
  });

  it('draws on until an item is there to scroll to, and fails for one that the list lacks', async () => {
    screen.calls$.next(callsOf(Array(50).fill('Mon')));
    await shown();
    // Another list, kept behind this one.
    const kept = Object.assign(document.createElement('p'), { id: 'call_33' });
    document.body.prepend(kept);
    await screen.list().scrollToElementById('call_33');
    expect((await shown()).at(-1)).toBe('34');
    kept.remove();
    await expect(screen.list().scrollToElementById('call_99')).rejects.toThrow(
      'Scrolling to element with ID call_99 in list: Element not found in the DOM.',
    );
  });
});
