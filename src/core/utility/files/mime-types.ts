/*
 * Translates between file extensions and MIME types, using the package's full tables with one
 * entry of the application's own laid over them.
 */
import { Mime } from 'mime';
import otherTypes from 'mime/types/other.js';
import standardTypes from 'mime/types/standard.js';

/** Pictures are named ".jpeg", as on the server. */
const mimeTypes = new Mime(standardTypes, otherTypes, { 'image/jpeg': ['jpeg'] });

export function getMimeType(extensionOrName: string): string | null {
  return mimeTypes.getType(extensionOrName);
}

/**
 * Null for a type that the tables lack, such as "a/b".
 */
export function getFileExtension(mimeType: string): string | null {
  return mimeTypes.getExtension(mimeType);
}
