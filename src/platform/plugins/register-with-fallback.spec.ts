import { WebPlugin } from '@capacitor/core';
import { registerWithFallback } from './register-with-fallback';

class EchoWeb extends WebPlugin {
  async say(text: string): Promise<void> {
    this.notifyListeners('echo', text);
  }
}

it('lets first calls that come together meet in one fallback, also after it could not be loaded', async () => {
  const load = vi.fn(async () => new EchoWeb()).mockRejectedValueOnce(new Error('no network'));
  const echo = registerWithFallback<EchoWeb>('Echo', load);
  await expect(echo.say('lost')).rejects.toThrow('no network');

  const heard: string[] = [];
  const listen = (name: string) => echo.addListener('echo', (text) => heard.push(`${name}: ${text}`));
  await Promise.all([listen('A'), listen('B')]);
  await echo.say('hello');
  expect(heard).toEqual(['A: hello', 'B: hello']);
});
