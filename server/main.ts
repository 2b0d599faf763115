/*
 * Starts the server on the port given with --port, 8420 by default, and prints its address; a
 * failed start prints the reason and exits with code 1.
 */
import { parseArgs } from 'node:util';
import { startServer } from './start-server';

const { values } = parseArgs({ options: { port: { type: 'string', default: '8420' } } });
const port = Number(values.port);
const { url } = await startServer({ port }).catch(({ code, message }: NodeJS.ErrnoException) => {
  const taken = `Port ${port} is taken. Choose another one: npm run server -- --port ${port + 1}`;
  console.error(code === 'EADDRINUSE' ? taken : message);
  process.exit(1);
});
console.log(`The stand-in server answers at ${url}; ${url}/__demo shows what it received.`);
