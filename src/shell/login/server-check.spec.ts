import { TestBed } from '@angular/core/testing';
import { RequestService } from '../../sync/queue/request.service';
import { type CheckedServer, ServerCheck } from './server-check';

/** Seconds until a server answers at the address; none at the others, which is known after 40. */
type Servers = Readonly<Record<string, number>>;

const silence = 40;
const pass = (seconds: number) => vi.advanceTimersByTimeAsync(1000 * seconds);

let asked: string[];
let shown: CheckedServer[];

function type(address: string, servers: Servers): void {
  asked = [];
  shown = [];
  const executeRequest = async (_ping: unknown, url: string) => {
    asked.push(url);
    await new Promise((resolve) => setTimeout(resolve, 1000 * (servers[url] ?? silence)));
    return { meta: { success: url in servers } };
  };
  TestBed.configureTestingModule({
    providers: [{ provide: RequestService, useValue: { executeRequest } }],
  });
  TestBed.inject(ServerCheck)
    .check(address)
    .subscribe((checked) => shown.push(checked));
}

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

it('asks for nothing but the secure address when that answers', async () => {
  type('field.example', { 'https://field.example': 1, 'http://field.example': 0 });
  await pass(60);
  expect(asked).toEqual(['https://field.example']);
  expect(shown.at(-1)).toEqual({ answer: 'answers', url: 'https://field.example' });
});

it('does not wait for a silent secure port, and still prefers it when it answers later', async () => {
  type('field.example', { 'https://field.example': 9, 'http://field.example': 0 });
  await pass(5);
  expect(shown.at(-1)).toEqual({ answer: 'answers', url: 'http://field.example' });
  await pass(5);
  expect(shown.at(-1)).toEqual({ answer: 'answers', url: 'https://field.example' });
});

it('calls an address silent when nobody answers at either', async () => {
  type('field.example', {});
  await pass(30);
  expect(shown.map(({ answer }) => answer)).toEqual(['awaited']);
  await pass(30);
  expect(shown.map(({ answer }) => answer)).toEqual(['awaited', 'silent']);
});
