import { TestBed } from '@angular/core/testing';
import { AttachmentService } from '../../../sync/attachments/attachment.service';
import type { LayoutContext } from '../../model/layout-context';
import { LayoutWorld, nextButton, part, ShownLayout, templateOf } from '../../shown-layout.fixture';
import type { SignatureStroke } from './signature-strokes';

/** A pad without a surface: what is drawn on it is told by the test. */
class SignaturePad extends HTMLElement {
  strokes: SignatureStroke[] = [];
  getData = async () => this.strokes;
  /** In a group that was never opened it has no size. */
  getDimensions = () =>
    this.closest('oxel-group') ? new Promise(() => {}) : Promise.resolve({ width: 440, height: 200 });
  getCanvasElem = async () => ({ toDataURL: () => 'data:image/jpeg;base64,AAAA' });
  clearSignature = () => this.setData([]);

  async setData(strokes: SignatureStroke[]) {
    this.strokes = strokes;
    this.dispatchEvent(new CustomEvent('isCleared', { detail: strokes.length === 0 }));
  }
}

let world: LayoutWorld;
const upload = vi.fn().mockResolvedValue(undefined);
beforeAll(() => customElements.define('oxel-signature-pad', SignaturePad));
beforeEach(() => {
  upload.mockClear();
  world = new LayoutWorld();
  world.store('Task', { Nr: 17, Id: 'A-12/3', Name: 'Ann' });
  vi.spyOn(TestBed.inject(AttachmentService), 'upload').mockImplementation(upload);
});

async function open(config: object, context: LayoutContext = { activityName: 'Sign off' }) {
  const signature = part('signature', 'sign', { required: true, ...config });
  const elements = [part('customCheckbox', 'away'), signature, nextButton];
  return new ShownLayout(templateOf({ elements }), context).settle();
}

const padOf = ({ element }: ShownLayout) => element.querySelector<SignaturePad>('oxel-signature-pad')!;

/** @param reach how far the finger moves, from edge to edge for a signature */
async function sign(layout: ShownLayout, reach = 440, pad = padOf(layout)): Promise<void> {
  const points = [0, reach].map((at) => ({ x: at, y: at / 2.2, time: 0 }));
  await pad.setData([{ color: 'black', points }]);
  pad.dispatchEvent(new CustomEvent('strokeEnd'));
  await layout.settle();
}

it('holds up the screen until somebody has signed, and sends the picture with every button', async () => {
  const layout = await open({ overlayText: '' });
  expect(layout.read('next', 'disabled')).toBe(true);
  const tap = 10;
  await sign(layout, tap);
  expect(layout.read('next', 'disabled')).toBe(true);
  await sign(layout);
  await layout.press('next');
  expect(layout.finished[0].output['sign']).toBe('0;0;220;100;');
  const picture = { Name: 'a_12_3_sign_off_Signature.jpeg', Data: 'AAAA', ContentType: 'image/jpeg' };
  expect(upload.mock.calls).toEqual([[expect.objectContaining({ Nr: 17 }), picture]]);
});

it('sends a picture of its own for each signature of a screen', async () => {
  const elements = [part('signature', 'customer'), part('signature', 'second man'), nextButton];
  const layout = await new ShownLayout(templateOf({ elements }), { activityName: 'Sign off' }).settle();
  for (const pad of layout.element.querySelectorAll<SignaturePad>('oxel-signature-pad'))
    await sign(layout, 440, pad);
  await layout.press('next');
  expect(upload.mock.calls.map(([, { Name }]) => Name)).toEqual([
    'a_12_3_sign_off_Signature.jpeg',
    'a_12_3_sign_off_Signature_second_man.jpeg',
  ]);
});

it('counts for nothing while its section is hidden, but in a group that is folded', async () => {
  const hideIf = { _type: 'TRUTHY_CHECK', v: { _type: 'PROPERTY_VALUE', e: 'Values', p: 'away' } };
  const screenWith = (config: Readonly<Record<string, unknown>>) =>
    new ShownLayout(
      templateOf(
        { elements: [part('customCheckbox', 'away'), nextButton] },
        { config, elements: [part('signature', 'sign')] },
      ),
    ).settle();
  const layout = await screenWith({ hideIf });
  await sign(layout);
  await layout.tick('away', true);
  await layout.press('next');
  expect(layout.finished[0].output).not.toHaveProperty('sign');
  expect(upload).not.toHaveBeenCalled();

  const folded = await screenWith({ expandable: true, initialExpand: false });
  await folded.press('next');
  expect(folded.finished[0].output['sign']).toBe('0;0;220;100;');
  expect(upload).toHaveBeenCalledTimes(1);
});

it('sends nothing of a pad on which nobody has signed, nor of one in a report', async () => {
  const unsigned = await open({ required: false });
  await sign(unsigned, 0);
  await unsigned.press('next');
  expect(unsigned.finished[0].output['sign']).toBe('');
  const report = await open({}, { activityImpl: 'reporting' });
  await sign(report);
  await report.press('next');
  expect(report.finished).toHaveLength(1);
  expect(upload).not.toHaveBeenCalled();
});

it('asks for nothing while it is hidden, and shows the signature again when it is back', async () => {
  const hideIf = { _type: 'TRUTHY_CHECK', v: { _type: 'PROPERTY_VALUE', e: 'Values', p: 'away' } };
  const layout = await open({ hideIf });
  await layout.tick('away', true);
  expect(layout.read('next', 'disabled')).toBe(false);
  await layout.tick('away', false);
  await sign(layout);
  await layout.tick('away', true);
  await layout.tick('away', false);
  expect(padOf(layout).strokes).toEqual([
    {
      color: 'black',
      points: [
        { x: 66, y: 30, time: 0 },
        { x: 374, y: 170, time: 0 },
      ],
    },
  ]);
});
