/*
 * Binds a search bar to a form control and follows the value both ways, then the touched and
 * disabled states. The test needs no real search bar behind the element: its properties and events
 * are enough for the directive.
 */
import { ChangeDetectionStrategy, Component, CUSTOM_ELEMENTS_SCHEMA } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { ComponentValueAccessorDirective } from './component-value-accessor.directive';

@Component({
  imports: [ComponentValueAccessorDirective, ReactiveFormsModule],
  template: '<oxel-searchbar [formControl]="search" />',
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class SearchComponent {
  readonly search = new FormControl('pump');
}

it('a search bar is a control of a form', () => {
  const fixture = TestBed.createComponent(SearchComponent);
  fixture.detectChanges();
  const { search } = fixture.componentInstance;
  const bar = (fixture.nativeElement as HTMLElement).querySelector<HTMLInputElement>('oxel-searchbar')!;
  expect(bar.value).toBe('pump');

  // The directive reads the value from the element and not from the event's detail, so it has to
  // be set first.
  bar.value = 'seal';
  bar.dispatchEvent(new CustomEvent('ionChange', { detail: { value: 'seal' } }));
  expect(search.value).toBe('seal');
  bar.dispatchEvent(new CustomEvent('ionBlur'));
  expect(search.touched).toBe(true);
  search.disable();
  expect(bar.disabled).toBe(true);
});
