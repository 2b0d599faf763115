import { type FunctionalComponent, h } from '@stencil/core';
import { type ColorStyle, getEventColorStyle } from '../colours/get-event-color-style';
import { hasLightText } from '../colours/has-light-text';
import { pressByKey } from '../kit/press-by-key';
import { pixelsOf, pixelsToTime, px } from './calendar-pixels';
import { timeOfDay } from './calendar-texts';
import type { SchedulerEvent } from './scheduler-event';

/** Pixels below which the time and the text share a line, and below which they are written small: in usual letters. */
const twoLines = 38;
const oneLine = 20;

interface EventBlockProps {
  readonly entry: SchedulerEvent;
  /** Pixels an hour. */
  readonly zoom: number;
  readonly textScale: number;
  /** The line of the present time runs over it and leaves its words free. */
  readonly isUnderLine?: boolean;
  readonly onTap?: () => void;
}

/** An entry in the column of its day. Plain elements: a week may hold hundreds. */
export const EventBlock: FunctionalComponent<EventBlockProps> = (props) => {
  const { entry, zoom, textScale, isUnderLine, onTap } = props;
  const { id, start, duration, text, color, statusColor } = entry;
  const height = pixelsOf(duration, zoom);
  const { style, isLight } = appearanceOf(color);
  const time = timeOfDay(start);
  return (
    <div
      key={id}
      id={id}
      class={{
        event: true,
        condensed: height < twoLines * textScale,
        low: height < oneLine * textScale,
        light: isLight,
        'has-status': !!statusColor,
        'under-line': !!isUnderLine,
      }}
      style={{
        top: px(pixelsToTime(start, zoom)),
        height: px(height),
        '--fill': style?.backgroundColor as string,
        '--edge': style?.borderColor as string,
        '--text': style?.color as string,
        '--status': statusColor!,
      }}
      // The text is left out where there is no room for it.
      {...(onTap && {
        role: 'button',
        tabindex: '0',
        'aria-label': `${time} ${text ?? ''}`,
        onClick: onTap,
        onKeyDown: pressByKey,
      })}
    >
      <div class="words">
        <time>{time}</time>
        <span>{text}</span>
      </div>
    </div>
  );
};

interface Appearance {
  readonly style?: ColorStyle;
  readonly isLight: boolean;
}

const appearances = new Map<string | undefined, Appearance>();

/** Many entries have few colours. */
function appearanceOf(color: string | undefined): Appearance {
  const known = appearances.get(color);
  if (known) return known;
  const style = getEventColorStyle(color);
  const appearance = { style, isLight: hasLightText(style) };
  appearances.set(color, appearance);
  return appearance;
}
