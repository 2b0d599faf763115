import { registerPlugin } from '@capacitor/core';

/**
 * A plugin of the phone, and what stands in for it in browsers, which is loaded with the first call. Of several first
 * calls in one moment the phone bridge would give each a fallback of its own: what one hears, another tells.
 */
export function registerWithFallback<Plugin>(name: string, load: () => Promise<object>): Plugin {
  let fallback: Promise<object> | undefined;
  const web = () =>
    (fallback ??= load().catch((error: unknown) => {
      fallback = undefined;
      throw error;
    }));
  return registerPlugin<Plugin>(name, { web });
}
