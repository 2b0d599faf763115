export type Zone = 'prefix' | 'content' | 'suffix';

export type PrimaryActionTrigger = 'default' | Zone;

export type Action = 'primaryAction' | 'secondaryAction';

/** What a tap on a part of the row sends, if anything. */
export function actionOfZone(
  zone: Zone,
  trigger: PrimaryActionTrigger,
  isSuffixTappable: boolean,
): Action | undefined {
  if (zone !== 'suffix') return trigger === 'default' || trigger === zone ? 'primaryAction' : undefined;
  if (!isSuffixTappable) return undefined;
  return trigger === 'suffix' ? 'primaryAction' : 'secondaryAction';
}
