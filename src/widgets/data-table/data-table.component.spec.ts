/*
 * Drives the table through its inputs and reads what it draws and emits. The browser's observers
 * are replaced by stubs, so a test decides the width itself by calling a function in
 * `reportWidths`; the popover is a stub too, and closes with whatever `chosen` holds. Without
 * zones a change is sure to show only after `whenStable`, which `show` awaits once it has set the
 * inputs.
 */
import { provideZonelessChangeDetection } from '@angular/core';
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { PopoverController } from '../../platform/overlays/popover-controller';
import { TranslocoService, TranslocoTestingModule } from '@jsverse/transloco';
import { DataTableComponent } from './data-table.component';
import type { DataTableAction, DataTableActionEvent, DataTableItem } from './data-table-column';

describe('DataTableComponent', () => {
  let fixture: ComponentFixture<DataTableComponent>;
  // One function for each ResizeObserver made, in order of creation. The first is that of the
  // table, whose constructor runs before its children exist.
  let reportWidths: ((width: number) => void)[];
  let chosen: DataTableAction | undefined;

  const items = [{ part: 'Pump' }, { part: null }];
  const edit = { id: 'edit', icon: 'pencil', label: 'Edit' };
  const remove = { id: 'delete', icon: 'trash-outline', label: 'Delete' };
  const find = (selector: string) => [...(fixture.nativeElement as HTMLElement).querySelectorAll(selector)];
  const click = (element: Element) => (element as HTMLElement).click();

  async function show(inputs: Record<string, unknown>): Promise<void> {
    for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
    await fixture.whenStable();
  }

  beforeEach(async () => {
    reportWidths = [];
    // A `function` and not an arrow, because it is called with `new`; the object it returns stands
    // in for the observer.
    vi.stubGlobal('ResizeObserver', function (report: (entries: object[]) => void) {
      reportWidths.push((width) => report([{ contentRect: { width, height: 600 } }]));
      return { observe: vi.fn(), disconnect: vi.fn() };
    });
    vi.stubGlobal('IntersectionObserver', function () {
      return { observe: vi.fn(), disconnect: vi.fn() };
    });
    // `chosen` is read when the dismissal is asked for, so a test can change it between two taps.
    const popover = { present: vi.fn(), onDidDismiss: async () => ({ data: chosen }) };
    TestBed.configureTestingModule({
      imports: [TranslocoTestingModule.forRoot({ langs: {} })],
      providers: [
        provideZonelessChangeDetection(),
        { provide: PopoverController, useValue: { create: async () => popover } },
      ],
    });
    fixture = TestBed.createComponent(DataTableComponent);
    await show({ items, columns: [{ columnId: 'part', title: 'Component' }] });
  });

  afterEach(() => vi.unstubAllGlobals());

  it('is a table only where it is wider than 1024 pixels', async () => {
    // 1024 is the last width with cards and 1025 the first with a table; 1000 then checks the way
    // back.
    for (const [width, tables] of [
      [1024, 0],
      [1025, 1],
      [1000, 0],
    ]) {
      reportWidths[0](width);
      await fixture.whenStable();
      expect(find('[role=table]')).toHaveLength(tables);
      expect(find('oxel-data-table-value').map((value) => value.textContent?.trim())).toEqual(['Pump', '—']);
    }
  });

  it('writes amounts with the decimal sign of the language, and numbers of calls as they are', async () => {
    TestBed.inject(TranslocoService).setActiveLang('de');
    // The German comma is expected in 2,125, but no grouping point in 104711.
    await show({ items: [{ part: 2.125 }, { part: 104711 }] });
    expect(find('oxel-data-table-value').map((value) => value.textContent?.trim())).toEqual([
      '2,125',
      '104711',
    ]);
  });

  it('tells taps on records only when they can be tapped', async () => {
    const tapped: DataTableItem[] = [];
    fixture.componentInstance.itemClick.subscribe((item) => tapped.push(item));
    expect(find('.card button')).toHaveLength(0);
    await show({ itemsClickable: true });
    // Even the record without a value can be tapped as a card, so the second button is that of
    // `items[1]`.
    click(find('.card button')[1]);
    reportWidths[0](1200);
    await fixture.whenStable();
    // A record without a value has nothing to tap.
    expect(find('[role=row] button')).toHaveLength(1);
    click(find('[role=row] button')[0]);
    expect(tapped).toEqual([items[1], items[0]]);
  });

  it('does a single action at once and lets choose among several', async () => {
    const told: DataTableActionEvent[] = [];
    fixture.componentInstance.actionClick.subscribe((event) => told.push(event));
    await show({ actions: [edit] });
    click(find('.menu')[1]);
    await show({ actions: [edit, remove] });
    // The first round closes the menu without a choice and must tell nothing; the second picks
    // `remove`. The dismissal is a chain of promises that `whenStable` doesn't know of, hence the
    // `waitFor` below.
    for (const choice of [undefined, remove]) {
      chosen = choice;
      click(find('.menu')[0]);
      await fixture.whenStable();
    }
    await vi.waitFor(() =>
      expect(told).toEqual([
        { item: items[1], action: edit, index: 1 },
        { item: items[0], action: remove, index: 0 },
      ]),
    );
  });

  it('lets the first record be added to an empty table', async () => {
    const told: DataTableAction[] = [];
    fixture.componentInstance.headerActionClick.subscribe((action) => told.push(action));
    await show({ items: [], title: 'faults', headerAction: edit });
    expect(find('oxel-no-data')[0].textContent).toContain('no_data_available');
    // The header listens for `buttonClick` and not for a click, so that event is dispatched by
    // hand.
    find('[data-test-id=add-button]')[0].dispatchEvent(new CustomEvent('buttonClick'));
    expect(told).toEqual([edit]);
  });
});
