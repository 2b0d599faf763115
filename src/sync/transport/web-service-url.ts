/** The empty text while the server's address or the name is missing. */
export function webServiceUrl(baseUrl: string, name: string): string {
  if (!baseUrl || !name) return '';
  return `${baseUrl}${baseUrl.endsWith('/') ? '' : '/'}QVS/WS/${name}`;
}
