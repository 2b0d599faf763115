const ownOrigins = /^(capacitor:\/\/localhost|https?:\/\/(localhost|127\.0\.0\.1)(:\d+)?)$/;

/** The application runs in a browser or a web view of this machine; pages from elsewhere have no business here. */
export function isWelcome(origin: string | undefined): boolean {
  return origin === undefined || ownOrigins.test(origin);
}

export function crossOriginHeaders(origin: string | undefined): Record<string, string> {
  if (origin === undefined) return {};
  return {
    'Access-Control-Allow-Origin': origin,
    'Access-Control-Allow-Methods': 'POST, PUT',
    'Access-Control-Allow-Headers':
      'Accept, Authorization, Content-Type, x-lang, x-UDID, x-KVX-Agent, x-request-id',
    'Access-Control-Max-Age': '600',
    Vary: 'Origin',
  };
}
