import { TestBed } from '@angular/core/testing';
import type { AlertOptions } from '@ionic/angular';
import { LocalizationService, TranslatableText } from '../localisation/localization.service';
import { AlertController } from '../overlays/alert-controller';
import { AlertService } from './alert.service';

const texts: Record<string, string> = {
  failed: 'Failed.<br>Info: {{InfoText}}',
  common_yes: 'Yes',
  common_no: 'No',
  global_label_button_ok: 'OK',
};

function translate(text: TranslatableText): string {
  const { key, ...parameters } = typeof text === 'string' ? { key: text } : text;
  return (texts[key] ?? key).replace(/\{\{(\w+)\}\}/g, (_, name: string) =>
    String(parameters[name as never] ?? ''),
  );
}

describe('AlertService', () => {
  let shown: AlertOptions | undefined;
  let dismiss: (detail: { role?: string }) => void;
  let alerts: AlertService;

  beforeEach(() => {
    shown = undefined;
    const create = async (options: AlertOptions) => {
      shown = options;
      const dismissed = new Promise<{ role?: string }>((resolve) => (dismiss = resolve));
      const alert = document.createElement('div');
      return Object.assign(alert, { present: async () => undefined, onDidDismiss: () => dismissed });
    };
    vi.spyOn(Object.getPrototypeOf(AlertController.prototype), 'create').mockImplementation(create as never);
    TestBed.configureTestingModule({
      providers: [{ provide: LocalizationService, useValue: { translate } }],
    });
    alerts = TestBed.inject(AlertService);
  });

  it('draws the markup of the catalogue and nobody else’s', async () => {
    await alerts.alert({ key: 'failed', InfoText: '<img src=x onerror=alert(1)>' });
    expect(shown?.message).toBe('Failed.<br>Info: &lt;img src=x onerror=alert(1)&gt;');

    await alerts.show('<b>Text of a workflow</b>', {});
    expect(shown?.message).toBe('&lt;b&gt;Text of a workflow&lt;/b&gt;');

    await alerts.alertWithButtons(['Smith & <i>Sons</i>', 'two'], []);
    expect(shown?.message).toBe('<p>Smith &amp; &lt;i&gt;Sons&lt;/i&gt;</p><br><p>two</p>');
  });

  it('says the same once, and again after it was read', async () => {
    await alerts.show('failed', {});
    shown = undefined;
    await alerts.alert('failed');
    expect(shown).toBeUndefined();

    dismiss({});
    await Promise.resolve();
    await alerts.alert('failed');
    expect(shown).toBeDefined();
  });

  it.each([
    ['confirm', true],
    ['cancel', false],
    ['backdrop', false],
  ])('a question closed by "%s" answers %s', async (role, answer) => {
    const asked = alerts.yesNo('failed');
    await vi.waitFor(() => expect(shown?.buttons).toHaveLength(2));
    dismiss({ role });
    expect(await asked).toBe(answer);
  });

  it('asks the same once when it is asked for twice before it stands there', async () => {
    const answers: boolean[] = [];
    const ask = () => void alerts.yesNo('failed').then((answer) => answers.push(answer));
    ask();
    ask();
    await vi.waitFor(() => expect(shown).toBeDefined());
    dismiss({ role: 'confirm' });
    await vi.waitFor(() => expect(answers).toEqual([false, true]));
    shown = undefined;
    ask();
    await vi.waitFor(() => expect(shown).toBeDefined());
  });

  it('a prompt stays open until its value is valid', async () => {
    const asked = alerts.prompt(({ reason }) => ({ valid: reason !== '', value: reason }), 'title', {
      name: 'reason',
    });
    await vi.waitFor(() => expect(shown).toBeDefined());
    const ok = shown!.buttons![0] as { handler: (values: Record<string, string>) => boolean };
    expect(ok.handler({ reason: '' })).toBe(false);
    expect(ok.handler({ reason: 'rain' })).toBe(true);
    expect(await asked).toBe('rain');
  });
});
