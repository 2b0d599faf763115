import type { LocalizationService, TranslatableText } from '../localisation/localization.service';

const entities: Readonly<Record<string, string>> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  "'": '&#39;',
};

/** Dialogs draw their message as markup; what a server, a workflow or a person wrote must stay text there. */
export function escapeMarkup(text: unknown): string {
  return String(text ?? '').replace(/[&<>"']/g, (character) => entities[character]);
}

/** The text of a key with its own line breaks; parameters, and texts that are no key at all, stay text. */
export function translateToMarkup(
  localization: Pick<LocalizationService, 'translate'>,
  text: TranslatableText,
): string {
  const { key, ...parameters } = typeof text === 'string' ? { key: text } : text;
  const escaped = Object.fromEntries(
    Object.entries(parameters).map(([name, value]) => [name, escapeMarkup(value)]),
  );
  const translated = localization.translate({ key, ...escaped });
  return translated === key ? escapeMarkup(key) : translated;
}
