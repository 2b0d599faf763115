import { everydayIcons } from './everyday-icons.generated';

/** Names that texts and workflows still use for icons which the set has renamed. */
const renamed: Record<string, string> = { 'done-all': 'checkmark-done', clear: 'close' };

/** The drawing of an icon that is at hand at once. */
export function everydayIconSource(name: string): string | undefined {
  return everydayIcons[currentName(name)];
}

/** The drawing of any other icon of the set, which comes in one piece with the first that is asked for. */
export async function loadIconSource(name: string): Promise<string | undefined> {
  const icons = await import('ionicons/icons');
  return (icons as unknown as Record<string, string | undefined>)[camelCase(currentName(name))];
}

const currentName = (name: string) => renamed[name] ?? name;

const camelCase = (name: string) => name.replace(/-(.)/g, (_, letter: string) => letter.toUpperCase());
