/** The fixed colours of the calendar and the call list. */
export const CallListItemColor = {
  Pause: '#94a3bc',
  Absence: '#5a6b86',
  TrafficJam: '#f5aa38',
  Interruption: '#e0560b',
  Call: '#fbc02d',
} as const;

export type StatusColorPart = 'foreground' | 'color' | 'background';

const lastStatusWithColor = 11;

/** The theme's colour for the status of a call. */
export function getStatusColor(
  status: number | null | undefined,
  part: StatusColorPart | undefined = 'background',
): string {
  const hasColor = status != null && status >= 0 && status <= lastStatusWithColor;
  switch (part) {
    case 'foreground':
    case 'color':
      return hasColor ? `var(--kvx-status-foreground-color-${status})` : 'var(--color-gray-500)';
    case 'background':
      return hasColor ? `var(--kvx-status-color-${status})` : 'white';
    default:
      return '';
  }
}
