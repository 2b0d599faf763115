/*
 * Checks how records become buttons, by the properties of the drawn elements, and how a tap gives
 * the record back. The three records cover a field that is given, one that is left out and one
 * that is present but undefined. Each test starts from a fresh component with the same records,
 * and after a changed input waits for `whenStable` before it looks.
 */
import { provideZonelessChangeDetection } from '@angular/core';
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { TranslocoTestingModule } from '@jsverse/transloco';
import type { FooterButton } from './footer-button';
import { UserTaskFooterComponent } from './user-task-footer.component';

describe('UserTaskFooterComponent', () => {
  // `back` holds `expand` unset and `skip` leaves it out; the footer tells these apart with `in`,
  // so only the first stays without `block`.
  const buttons: readonly FooterButton[] = [
    { id: 'back', label: 'global_back', fill: 'outline', expand: undefined },
    { id: 'skip', label: 'common_skip' },
    { id: 'next', label: 'global_continue', color: 'success' },
  ];
  let fixture: ComponentFixture<UserTaskFooterComponent>;

  // Reads properties of the elements rather than attributes, in the order of the buttons; one that
  // was never set gives undefined.
  const drawn = <Member extends string>(member: Member) =>
    [...(fixture.nativeElement as HTMLElement).querySelectorAll('oxel-button')].map(
      (button) => (button as unknown as Record<Member, unknown>)[member],
    );
  const testIds = () => drawn('dataset').map((data) => (data as DOMStringMap)['testId']);

  beforeEach(async () => {
    TestBed.configureTestingModule({
      imports: [TranslocoTestingModule.forRoot({ langs: {} })],
      providers: [provideZonelessChangeDetection()],
    });
    fixture = TestBed.createComponent(UserTaskFooterComponent);
    fixture.componentRef.setInput('buttons', buttons);
    await fixture.whenStable();
  });

  it('draws a button for each record and gives the record back on a tap', () => {
    const tapped: FooterButton[] = [];
    fixture.componentInstance.footerButtonClick.subscribe((button) => tapped.push(button));
    expect(drawn('color')).toEqual(['primary', 'primary', 'success']);
    expect(drawn('fill')).toEqual(['outline', 'solid', 'solid']);
    expect(drawn('expand')).toEqual([undefined, 'block', 'block']);

    (fixture.nativeElement as HTMLElement)
      .querySelector('#skip')!
      .dispatchEvent(new CustomEvent('buttonClick'));
    expect(tapped).toEqual([buttons[1]]);
  });

  it('marks the button that goes on, unless the screen is only there to read', async () => {
    expect([drawn('disabled'), testIds()]).toEqual([
      [false, false, false],
      [undefined, undefined, 'btnContinue'],
    ]);
    fixture.componentRef.setInput('disableFinishTask', true);
    await fixture.whenStable();
    expect(drawn('disabled')).toEqual([true, true, true]);
    // `disableFinishTask` stays true from above, so both inputs apply here.
    fixture.componentRef.setInput('readonly', true);
    await fixture.whenStable();
    expect(testIds()).toEqual([undefined, undefined, undefined]);
  });
});
