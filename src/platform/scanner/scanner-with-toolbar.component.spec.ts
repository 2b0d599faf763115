import { provideZonelessChangeDetection } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ModalController } from '../overlays/modal-controller';
import { TranslocoTestingModule } from '@jsverse/transloco';
import { FileLogService } from '../../storage/log/file-log.service';
import { ScannerWithToolbarComponent } from './scanner-with-toolbar.component';

describe('ScannerWithToolbarComponent', () => {
  const dismiss = vi.fn();

  function open(): HTMLElement {
    const observer = { observe: vi.fn(), disconnect: vi.fn() };
    for (const name of ['IntersectionObserver', 'ResizeObserver']) {
      vi.stubGlobal(name, function () {
        return observer;
      });
    }
    TestBed.configureTestingModule({
      imports: [TranslocoTestingModule.forRoot({ langs: {} })],
      providers: [
        provideZonelessChangeDetection(),
        { provide: ModalController, useValue: { dismiss } },
        { provide: FileLogService, useValue: { writeLogMessage: vi.fn(), writeLogError: vi.fn() } },
      ],
    });
    const fixture = TestBed.createComponent(ScannerWithToolbarComponent);
    fixture.detectChanges();
    return fixture.nativeElement as HTMLElement;
  }

  afterEach(() => vi.unstubAllGlobals());

  it('says so where nothing can scan', async () => {
    const page = open();
    await vi.waitFor(() => expect(page.textContent).toContain('global_error_camera_not_available'));
  });

  it('closes with the first code and lets go of the camera', async () => {
    customElements.define('oxel-scanner', class extends HTMLElement {});
    open();
    const find = (text: string) =>
      document
        .querySelector('oxel-scanner')
        ?.dispatchEvent(new CustomEvent('scanResult', { detail: { text } }));
    await vi.waitFor(() => {
      find('');
      find('https://server.example');
      expect(dismiss).toHaveBeenCalled();
    });
    find('another');
    expect(dismiss.mock.calls).toEqual([['https://server.example']]);
    await vi.waitFor(() => expect(document.querySelector('oxel-scanner')).toBeNull());
  });
});
