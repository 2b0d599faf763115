import type { DepositConfig } from './deposit-config';

/** Null where the workflow doesn't say where pictures lie. An article's ID may hold anything, the folder is as written. */
export function articleImageUrl(
  serverUrl: string,
  { imageDir, imageFileExt }: Pick<DepositConfig, 'imageDir' | 'imageFileExt'>,
  articleId: string | undefined,
): string | null {
  if (!imageDir || !imageFileExt || !articleId) return null;
  return `${serverUrl.replace(/\/$/, '')}/${imageDir}/${encodeURIComponent(articleId)}.${imageFileExt}`;
}
