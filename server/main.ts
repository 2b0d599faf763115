import { parseArgs } from 'node:util';
import { startServer } from './start-server';

const { values } = parseArgs({ options: { port: { type: 'string', default: '8420' } } });
const port = Number(values.port);
const { url } = await startServer({ port }).catch(({ message }: Error) => {
  console.error(`${message}\nChoose another port: npm run server -- --port ${port + 1}`);
  process.exit(1);
});
console.log(`The stand-in server answers at ${url}; ${url}/__demo shows what it received.`);
