import type { RequestResponse } from './request-queue-item';

/** Leaves the request in the log, where it can still be read by hand; of a file only its name and size. */
export function describeGivenUp({ request, response }: RequestResponse): string {
  const content =
    request.ws === 'AddAttachment' ? `files: ${filesIn(request.body)}` : `body: '${request.body}'`;
  return `request ${request.ws} refused for good | result ${response.result} | ${content}`;
}

function filesIn(body: string): string {
  const files = body.matchAll(/<Name>(.*?)<\/Name>.*?<Data>(.*?)<\/Data>/gs);
  return [...files].map(([, name, data]) => `${name} (${bytesOf(data)} bytes)`).join(', ');
}

/** Four characters of Base64 stand for three bytes. */
function bytesOf(data: string): number {
  return Math.floor((data.replaceAll('=', '').length * 3) / 4);
}
