import { BarcodeScannerBridge } from './barcode-scanner-bridge';

describe('BarcodeScannerBridge', () => {
  let see: (ratio: number) => void;
  /** When the next scanner has been drawn. */
  let drawn: Promise<void> | undefined;
  const element = document.createElement('div');
  const scanner = () => document.querySelector<HTMLElement>('oxel-scanner');
  const find = (text: string) =>
    scanner()?.dispatchEvent(new CustomEvent('scanResult', { detail: { text } }));

  beforeAll(() => {
    class Scanner extends HTMLElement {
      private readonly drawn = drawn;
      componentOnReady = () => this.drawn;
    }
    customElements.define('oxel-scanner', Scanner);
  });

  beforeEach(() => {
    const observer = { observe: vi.fn(), disconnect: vi.fn() };
    vi.stubGlobal('IntersectionObserver', function (report: (entries: object[]) => void) {
      see = (intersectionRatio) => report([{ intersectionRatio }]);
      return observer;
    });
    vi.stubGlobal('ResizeObserver', function () {
      return observer;
    });
    element.getBoundingClientRect = () => new DOMRect(20.4, 100.6, 300, 200);
  });

  afterEach(() => vi.unstubAllGlobals());

  it('reads codes over the element until nobody wants them any more', async () => {
    const codes: string[] = [];
    const bridge = new BarcodeScannerBridge({ writeLogMessage: vi.fn() });
    const scanning = bridge.scan(element).subscribe((code) => codes.push(code));
    await vi.waitFor(() => {
      find('A');
      expect(codes).toEqual(['A']);
    });
    for (const code of ['A', 'B', 'A']) find(code);
    expect(codes).toEqual(['A', 'B', 'A']);

    expect(scanner()?.style).toMatchObject({ top: '101px', left: '20px', visibility: 'visible' });
    see(0.5);
    await vi.waitFor(() => expect(scanner()?.style.visibility).toBe('hidden'));
    see(1);
    await vi.waitFor(() => expect(scanner()?.style.visibility).toBe('visible'));

    scanning.unsubscribe();
    await vi.waitFor(() => expect(scanner()).toBeNull());
  });

  it('leaves the camera to who wants it last, however late the first one gets it', async () => {
    const bridge = new BarcodeScannerBridge({ writeLogMessage: vi.fn() });
    let draw = () => {};
    drawn = new Promise((resolve) => (draw = resolve));
    const first = bridge.scan(element).subscribe();
    await vi.waitFor(() => expect(scanner()).not.toBeNull());
    first.unsubscribe();
    drawn = undefined;

    const codes: string[] = [];
    const next = [bridge, new BarcodeScannerBridge({ writeLogMessage: vi.fn() })].map((owner) =>
      owner.scan(element).subscribe((code) => codes.push(code)),
    );
    next[0].unsubscribe();
    draw();
    await vi.waitFor(() => {
      find('A');
      expect(codes).toEqual(['A']);
    });
    expect(document.querySelectorAll('oxel-scanner')).toHaveLength(1);
    next[1].unsubscribe();
    await vi.waitFor(() => expect(scanner()).toBeNull());
  });
});
