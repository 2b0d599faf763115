/**
 * A bare call with exactly the headers given, beside the HTTP client and its interceptors.
 * It gives the body of whatever answer comes, and fails without a value when none does.
 */
export function xhrRequest(
  url: string,
  headers: Readonly<Record<string, string | number>> | null | undefined,
  body?: string,
  method = 'POST',
  responseType: XMLHttpRequestResponseType = 'json',
): Promise<unknown> {
  return new Promise((resolve, reject) => {
    if (!url || !headers) return reject();
    const request = new XMLHttpRequest();
    request.open(method, url, true);
    request.responseType = responseType;
    for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, String(value));
    request.onload = () => resolve(request.response);
    request.onerror = request.onabort = request.ontimeout = () => reject();
    request.send(body || null);
  });
}
