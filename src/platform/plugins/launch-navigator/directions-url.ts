import type { NavigateOptions } from './launch-navigator.plugin';

/** The page of a map provider that shows the way; null for an app without such a page. */
export function directionsUrl(options: NavigateOptions): string | null {
  const { transportMode } = options;
  const start = (separator: string) => placeOf(options.startLat, options.startLon, separator);
  switch (options.app) {
    case 'google_maps': {
      const origin = start(',');
      const parameters = [
        'api=1',
        `destination=${destinationOf(options, ',')}`,
        ...(origin ? [`origin=${origin}`] : []),
        `travelmode=${transportMode || 'driving'}`,
      ];
      return `https://www.google.com/maps/dir/?${parameters.join('&')}`;
    }
    case 'bing_maps': {
      const origin = start('_');
      const way = `${origin && `pos.${origin}`}~pos.${destinationOf(options, '_')}`;
      return `https://www.bing.com/maps/default.aspx?rtp=${way}&mode=${transportMode || 'D'}`;
    }
    case 'apple_maps': {
      const origin = start(',');
      const way = `${origin && `saddr=${origin}&`}daddr=${destinationOf(options, ',')}`;
      return `https://maps.apple.com/?${way}&dirflg=${transportMode || 'd'}`;
    }
    default:
      return null;
  }
}

function destinationOf(options: NavigateOptions, separator: string): string {
  const { destinationName, destinationLat, destinationLon } = options;
  return destinationName
    ? encodeURIComponent(destinationName)
    : [destinationLat, destinationLon].join(separator);
}

/** Without a start the way begins where the device is. */
function placeOf(latitude: number | undefined, longitude: number | undefined, separator: string): string {
  return latitude && longitude ? [latitude, longitude].join(separator) : '';
}
