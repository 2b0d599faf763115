/** The pages that a logged-in user may open. */
export const allowedRoutes: readonly string[] = ['no-process', 'root-process', 'settings'];

/** Names of pages that a reload comes back to; from anywhere else the work goes on where it stood. */
const pagesBesideWork: readonly string[] = ['no-process', 'settings'];

/** Where a start leads: `addressed` stands in the address, `stored` is the page of the last run. */
export function firstPage(addressed: string, stored: string, isLoggedIn: boolean): string {
  if (ngDevMode && pageName(addressed) === 'gallery') return addressed;
  if (!isLoggedIn) return '/login';
  if (pagesBesideWork.includes(pageName(addressed))) return addressed;
  return allowedRoutes.includes(pageName(stored)) ? stored : '/root-process';
}

function pageName(url: string): string {
  return url.split(/[/?#]/).find(Boolean) ?? '';
}
