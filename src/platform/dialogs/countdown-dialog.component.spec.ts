import { provideZonelessChangeDetection } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { PopoverController } from '../overlays/popover-controller';
import { TranslocoTestingModule } from '@jsverse/transloco';
import { CountdownDialogComponent } from './countdown-dialog.component';

describe('CountdownDialogComponent', () => {
  const dismiss = vi.fn();

  beforeEach(() => {
    vi.useFakeTimers();
    dismiss.mockReset();
  });

  afterEach(() => vi.useRealTimers());

  function open(seconds: number) {
    const en = { question: 'Send?', warning: 'Sent in {{Seconds}} seconds.', stop: 'Do not send' };
    TestBed.configureTestingModule({
      imports: [
        TranslocoTestingModule.forRoot({ langs: { en }, translocoConfig: { availableLangs: ['en'] } }),
      ],
      providers: [provideZonelessChangeDetection(), { provide: PopoverController, useValue: { dismiss } }],
    });
    const dialog = TestBed.createComponent(CountdownDialogComponent);
    const inputs = { header: 'question', message: 'warning', button: 'stop', seconds };
    for (const [name, value] of Object.entries(inputs)) dialog.componentRef.setInput(name, value);
    dialog.detectChanges();
    return dialog;
  }

  it('counts the seconds down and closes when they are over', async () => {
    const dialog = open(3);
    const shown: (string | undefined)[] = [];
    for (let tick = 0; tick < 3; tick++) {
      await vi.advanceTimersByTimeAsync(tick ? 1000 : 1);
      dialog.detectChanges();
      const message = dialog.nativeElement.querySelectorAll('oxel-text')[1] as HTMLElement;
      shown.push(message.textContent);
    }
    expect(shown).toEqual(['Sent in 3 seconds.', 'Sent in 2 seconds.', 'Sent in 1 seconds.']);
    expect(dismiss).not.toHaveBeenCalled();
    await vi.advanceTimersByTimeAsync(1000);
    expect(dismiss).toHaveBeenCalledExactlyOnceWith({ countdownFinished: true });
  });

  it('closes by its button, and then no second time', async () => {
    const dialog = open(3);
    dialog.nativeElement.querySelector('oxel-button').dispatchEvent(new CustomEvent('buttonClick'));
    dialog.destroy();
    await vi.advanceTimersByTimeAsync(5000);
    expect(dismiss).toHaveBeenCalledExactlyOnceWith({ countdownFinished: false });
  });
});
