import { Component, Element, Env, Event, type EventEmitter, Prop, Watch, h } from '@stencil/core';
import { readZoom } from '../map-grid';
import { type MapLocation, readLocation } from '../map-location';
import type { MapView, TileLoader } from '../map-view';

/** Where something is, on tiles that the host fetches. Everything it shows stands beside it in words. */
@Component({ tag: 'oxel-map', styleUrl: 'oxel-map.css', shadow: true })
export class OxelMap {
  /** The place of the single pin, as a JSON text: latitude and longitude. */
  @Prop() center?: string;
  /** From 0 to 11, the nearest; used with `center`. */
  @Prop() zoom?: string;
  /** The places of all pins: they are shown together, whatever `center` says. */
  @Prop() locations?: readonly MapLocation[];
  /** Another one is asked for the tiles that the last one didn't get. */
  @Prop() loadLeafletTile?: TileLoader;

  /** Latitude and longitude of a tap. */
  @Event() mapMessage!: EventEmitter<string>;

  @Element() host!: HTMLElement;

  private area?: HTMLElement;
  private view?: MapView;
  private size?: ResizeObserver;

  componentDidLoad() {
    void this.draw();
  }

  connectedCallback() {
    // Only when it comes back to the page: before the first drawing there is no area.
    if (this.area) void this.draw();
  }

  disconnectedCallback() {
    this.size?.disconnect();
    this.view?.remove();
    this.view = undefined;
  }

  @Watch('loadLeafletTile')
  loadMissingTiles() {
    this.view?.loadMissingTiles();
  }

  @Watch('center')
  @Watch('zoom')
  @Watch('locations')
  show() {
    if (!this.view || !this.area?.clientHeight) return;
    if (this.locations?.length) {
      this.view.showAll(this.locations.map(readLocation), this.coveredHeight());
    } else if (this.center) {
      this.view.showCentre(readLocation(this.center), readZoom(this.zoom));
    } else {
      this.view.showNone();
      // eslint-disable-next-line no-console
      console.info('oxel-map: no valid coordinates found');
    }
  }

  private async draw() {
    // Plates share their code with the map and need none of this.
    const { MapView } = await import('../map-view');
    if (this.view || !this.host.isConnected) return;
    const attribution = `© ${new Date().getFullYear()} ${Env['mapAttribution']}`;
    this.view = new MapView(this.area!, attribution, (request) => this.loadTile(request));
    this.view.onTap(({ latitude, longitude }) => this.mapMessage.emit(`${latitude}, ${longitude}`));
    this.size = new ResizeObserver(() => {
      this.view?.measure();
      this.show();
    });
    this.size.observe(this.area!);
  }

  private loadTile(request: string) {
    return this.loadLeafletTile?.(request) ?? Promise.reject(new Error('There is nobody to load tiles.'));
  }

  /** As a background the map fades out towards its foot. */
  private coveredHeight(): number {
    const frame = this.host.closest<HTMLElement & { isBackground: boolean }>('oxel-map-container');
    return frame?.isBackground ? this.area!.clientHeight / 3 : 0;
  }

  render() {
    return <div id="oxel-map" aria-hidden="true" ref={(area) => (this.area = area)} />;
  }
}
