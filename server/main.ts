import { parseArgs } from 'node:util';
import { startServer } from './start-server';

const { values } = parseArgs({ options: { port: { type: 'string', default: '8420' } } });
const { url } = await startServer({ port: Number(values.port) });
console.log(`The stand-in server answers at ${url}; ${url}/__demo shows what it received.`);
