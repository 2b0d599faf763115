import { createOnce } from './create-once';

class Catalogue {}

class Dialog {
  isConnected = true;
  private show!: () => void;
  private readonly shown = new Promise<void>((resolve) => (this.show = resolve));
  present = () => this.shown;
  onDidDismiss = async () => ({ data: 'chosen' });

  finishOpening(): Promise<void> {
    this.show();
    return this.shown;
  }
}

describe('a dialog that two hurried taps ask for', () => {
  let made: Dialog[];
  const tap = async (backdropDismiss?: boolean) => {
    const create = async () => {
      made.push(new Dialog());
      return made.at(-1) as unknown as HTMLIonModalElement;
    };
    const dialog = await createOnce({ component: Catalogue, backdropDismiss }, create);
    const presented = dialog.present();
    return { presented, answer: (await dialog.onDidDismiss()).data };
  };

  beforeEach(() => (made = []));

  it('opens once, and again when it has been there', async () => {
    const taps = await Promise.all([tap(), tap()]);
    expect(taps.map(({ answer }) => answer)).toEqual(['chosen', undefined]);
    expect((await tap()).answer).toBeUndefined();
    expect(made).toHaveLength(1);

    await made[0].finishOpening();
    await taps[0].presented;
    expect((await tap()).answer).toBe('chosen');
    // Taken away before it was seen.
    made[1].isConnected = false;
    expect((await tap()).answer).toBe('chosen');
  });

  it('asks each of them when it must be answered', async () => {
    await Promise.all([tap(false), tap(false)]);
    expect(made).toHaveLength(2);
  });
});
