/*
 * Gathers a request's body into one UTF-8 text and rejects once more than 64 MiB have arrived.
 */
import type { IncomingMessage } from 'node:http';

const longest = 64 * 1024 * 1024;

export async function readBody(request: IncomingMessage): Promise<string> {
  const chunks: Buffer[] = [];
  let length = 0;
  for await (const chunk of request as AsyncIterable<Buffer>) {
    length += chunk.length;
    if (length > longest) throw new Error(`The body is longer than ${longest} bytes.`);
    chunks.push(chunk);
  }
  // Decoding only the joined bytes keeps a character whole when its bytes are split over two
  // chunks.
  return Buffer.concat(chunks).toString('utf8');
}
