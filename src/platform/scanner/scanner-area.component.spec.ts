import { provideZonelessChangeDetection } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { TranslocoTestingModule } from '@jsverse/transloco';
import { FileLogService } from '../../storage/log/file-log.service';
import { stubObservers } from '../../core/utility/functions/idle-observers.fixture';
import { ScannerAreaComponent } from './scanner-area.component';

afterEach(() => vi.unstubAllGlobals());

it('has the camera only while it is in sight, also where its screen is no longer drawn', async () => {
  stubObservers();
  const reports: ((entries: object[]) => void)[] = [];
  vi.stubGlobal('IntersectionObserver', function (report: (entries: object[]) => void) {
    reports.push(report);
    return { observe: vi.fn(), disconnect: vi.fn() };
  });
  const see = (intersectionRatio: number) => reports[0]([{ intersectionRatio }]);
  customElements.define('oxel-scanner', class extends HTMLElement {});
  const find = (text: string) =>
    document
      .querySelector('oxel-scanner')
      ?.dispatchEvent(new CustomEvent('scanResult', { detail: { text } }));
  TestBed.configureTestingModule({
    imports: [TranslocoTestingModule.forRoot({ langs: {} })],
    providers: [
      provideZonelessChangeDetection(),
      { provide: FileLogService, useValue: { writeLogMessage: vi.fn(), writeLogError: vi.fn() } },
    ],
  });
  const fixture = TestBed.createComponent(ScannerAreaComponent);
  const codes: string[] = [];
  fixture.componentInstance.codeScanned.subscribe((code) => codes.push(code));
  fixture.componentRef.setInput('isOn', true);
  fixture.detectChanges();
  fixture.componentRef.changeDetectorRef.detach();

  for (const [at, code] of ['A', 'B'].entries()) {
    see(1);
    await vi.waitFor(() => {
      find(code);
      expect(codes.at(at)).toBe(code);
    });
    see(0.005);
    await vi.waitFor(() => expect(document.querySelector('oxel-scanner')).toBeNull());
  }
});
