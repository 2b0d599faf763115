import { isSynchronisation, type RequestQueueItem, type RequestResponse } from './request-queue-item';

/** Leaves the request in the log, where it can still be read by hand; of a file only its name and size. */
export function describeGivenUp({ request, response }: RequestResponse): string {
  return `request ${request.ws} refused for good | result ${response.result} | ${describeContent(request)}`;
}

export function describeContent(item: RequestQueueItem): string {
  const { ws, body, file, localChanges } = item;
  if (file) return `file: ${file.path} (${file.size} bytes)`;
  if (isSynchronisation(item)) return `changes: ${JSON.stringify(localChanges)}`;
  return ws === 'AddAttachment' ? `files: ${filesIn(body)}` : `body: '${body}'`;
}

function filesIn(body: string): string {
  const files = body.matchAll(/<Name>(.*?)<\/Name>.*?<Data>(.*?)<\/Data>/gs);
  return [...files].map(([, name, data]) => `${name} (${bytesOf(data)} bytes)`).join(', ');
}

/** Four characters of Base64 stand for three bytes. */
function bytesOf(data: string): number {
  return Math.floor((data.replaceAll('=', '').length * 3) / 4);
}
