/*
 * Drives the virtual list through a small host component that supplies items, a filter, a header
 * rule and a template. The tests send the events a user would cause, wait for the drawing, and
 * read the rows back from the page. The simple list is used, which draws all items whatever the
 * height of the viewport.
 */
import { ChangeDetectionStrategy, Component, provideZonelessChangeDetection } from '@angular/core';
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { TranslocoTestingModule } from '@jsverse/transloco';
import { BehaviorSubject } from 'rxjs';
import { VirtualListComponent } from './virtual-list.component';

interface Service {
  readonly name: string;
  readonly group?: string;
}

@Component({
  imports: [VirtualListComponent],
  template: `
    <oxel-virtual-list
      [items$]="services$"
      [useSimpleList]="true"
      [useSearchBar]="true"
      [selectableItems]="true"
      [filterFn]="passes"
      [headerFn]="groupOf"
      (selectedItemChanged)="selected.push($event.name)"
    >
      <ng-template #itemTemplate let-service>{{ service.name }}</ng-template>
    </oxel-virtual-list>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class ServicesComponent {
  readonly services$ = new BehaviorSubject<Service[]>([
    { name: 'Inspection', group: 'Planned' },
    { name: 'Cleaning', group: 'Planned' },
    { name: 'Repair' },
  ]);
  readonly selected: string[] = [];
  readonly passes = (filter: string, { name }: Service) => name.includes(filter);
  /**
   * Gives a header only where the group changes. Inspection has no predecessor and gets 'Planned',
   * Cleaning shares that group and gets '', Repair has no group and gets undefined; the last two
   * mean no header.
   */
  readonly groupOf = ({ group }: Service, index: number, services: readonly Service[]) =>
    group === services[index - 1]?.group ? '' : group;
}

describe('VirtualListComponent', () => {
  let fixture: ComponentFixture<ServicesComponent>;

  const find = (selector: string) => [...(fixture.nativeElement as HTMLElement).querySelectorAll(selector)];
  // The rows come in document order whatever part of the selector they match, so a header's place
  // among the items is checked too.
  const shown = async () => {
    await fixture.whenStable();
    return find('.header, ion-item, oxel-no-data').map((row) => row.textContent?.trim());
  };
  // The list listens for the bar's event, so a plain custom event with the same detail stands in
  // for typing.
  const search = (value?: string) =>
    find('oxel-searchbar')[0].dispatchEvent(new CustomEvent('ionChange', { detail: { value } }));

  beforeEach(() => {
    TestBed.configureTestingModule({
      imports: [TranslocoTestingModule.forRoot({ langs: {} })],
      providers: [provideZonelessChangeDetection()],
    });
    fixture = TestBed.createComponent(ServicesComponent);
  });

  it('puts the headers of what the search leaves', async () => {
    expect(await shown()).toEqual(['Planned', 'Inspection', 'Cleaning', 'Repair']);
    search('Clean');
    // Headers are reckoned after filtering: Cleaning is now first at index 0 and gets the header
    // that Inspection had.
    expect(await shown()).toEqual(['Planned', 'Cleaning']);
    search('Sweeping');
    // No translations are loaded, so the key itself appears, with the language before it.
    expect(await shown()).toEqual(['en.no_data_available']);
    // A missing value clears the filter: three items and one header are back.
    search(undefined);
    expect(await shown()).toHaveLength(4);
  });

  it('tells a selected item once', async () => {
    // The rows must be drawn before they can be picked out and tapped.
    await shown();
    const [inspection, cleaning] = find('ion-item') as HTMLElement[];
    // The second tap meets the item that is already selected and emits nothing, so three taps give
    // two names.
    for (const row of [inspection, inspection, cleaning]) row.click();
    expect(fixture.componentInstance.selected).toEqual(['Inspection', 'Cleaning']);
    await fixture.whenStable();
    // The mark moves with the selection instead of adding up.
    expect(find('.selected')).toEqual([cleaning]);
  });
});
