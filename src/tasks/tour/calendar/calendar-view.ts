import type { HeaderMenuButton, HeaderMenuItem } from '../../../widgets/header/header-buttons';

export type CalendarView = 'day' | 'threeDays' | 'workweek' | 'week';

interface CalendarViewEntry extends HeaderMenuItem {
  readonly value: CalendarView;
}

const views: readonly CalendarViewEntry[] = [
  { label: 'call_list_view_day', value: 'day', icon: 'today-outline' },
  { label: 'call_list_view_three_days', value: 'threeDays', icon: 'today-outline' },
  { label: 'call_list_view_workweek', value: 'workweek', icon: 'calendar-outline' },
  { label: 'call_list_view_week', value: 'week', icon: 'calendar-outline' },
];

/** The menu in the page's header that chooses how many days to show. */
export function viewMenu(iconName: string, list: readonly HeaderMenuItem[]): HeaderMenuButton {
  return {
    type: 'menu',
    id: 'schedulerToggleButton',
    label: 'scheduler_default_header_title',
    iconName,
    list,
  };
}

export function viewEntries(...wanted: readonly CalendarView[]): readonly CalendarViewEntry[] {
  return views.filter(({ value }) => wanted.includes(value));
}
