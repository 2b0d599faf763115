import * as L from 'leaflet/dist/leaflet-src.esm.js';
import { highestZoom, scaleOf, tileRequest, tileSize, toDegrees, toMetres, zoomOf } from './map-grid';
import type { Coordinates } from './map-location';

/** Takes the request of a tile and gives its picture. */
export type TileLoader = (request: string) => Promise<ArrayBuffer>;

/** Pixels that a pin needs around its foot. */
const pinSize = 48;
const pinFoot = 45;

const grid: L.CRS = Object.assign({}, L.CRS, {
  code: 'EPSG:32662',
  infinite: true,
  transformation: new L.Transformation(1, 0, -1, 0),
  projection: {
    project: ({ lat, lng }: L.LatLng) => new L.Point(...toMetres(lat, lng)),
    unproject: ({ x, y }: L.Point) => new L.LatLng(...toDegrees(x, y)),
  },
  scale: scaleOf,
  zoom: zoomOf,
}) as unknown as L.CRS;

/** A map that stands still: it shows pins and says where it was tapped. */
export class MapView {
  private readonly map: L.Map;
  private readonly pins = L.layerGroup();
  private readonly tiles: TileLayer;

  constructor(area: HTMLElement, attribution: string, loadTile: TileLoader) {
    this.map = L.map(area, {
      crs: grid,
      minZoom: 0,
      maxZoom: highestZoom,
      maxBounds: [
        [-90, -180],
        [90, 180],
      ],
      boxZoom: false,
      doubleClickZoom: false,
      dragging: false,
      fadeAnimation: false,
      keyboard: false,
      scrollWheelZoom: false,
      tapHold: false,
      touchZoom: false,
      trackResize: false,
      zoomAnimation: false,
      zoomControl: false,
    });
    this.map.attributionControl.setPrefix(false).setPosition('topright');
    this.tiles = new TileLayer(loadTile, { tileSize, attribution });
    this.tiles.addTo(this.map);
    this.pins.addTo(this.map);
  }

  onTap(listener: (place: Coordinates) => void): void {
    this.map.on('click', ({ latlng }) => listener({ latitude: latlng.lat, longitude: latlng.lng }));
  }

  /** One pin in the middle. */
  showCentre({ latitude, longitude }: Coordinates, zoom: number): void {
    this.putPins([{ latitude, longitude }]);
    this.map.setView([latitude, longitude], zoom, { animate: false });
  }

  /** All pins, as near as they can be seen; `covered` pixels at the foot lie behind something else. */
  showAll(places: readonly Coordinates[], covered: number): void {
    this.putPins(places);
    const bounds = L.latLngBounds(places.map(({ latitude, longitude }) => [latitude, longitude]));
    this.map.fitBounds(bounds.pad(0.01), {
      animate: false,
      paddingTopLeft: [pinSize / 2, pinSize],
      paddingBottomRight: [pinSize / 2, covered + pinSize - pinFoot],
    });
  }

  /** The map stays where it was. */
  showNone(): void {
    this.putPins([]);
  }

  measure(): void {
    this.map.invalidateSize({ animate: false });
  }

  loadMissingTiles(): void {
    this.tiles.loadMissing();
  }

  remove(): void {
    this.map.remove();
  }

  private putPins(places: readonly Coordinates[]): void {
    this.pins.clearLayers();
    for (const { latitude, longitude } of places) {
      const icon = L.divIcon({
        className: 'pin',
        html: Object.assign(document.createElement('oxel-icon'), { name: 'location' }),
        iconSize: [pinSize, pinSize],
        iconAnchor: [pinSize / 2, pinFoot],
      });
      L.marker([latitude, longitude], { icon, interactive: false, keyboard: false }).addTo(this.pins);
    }
  }
}

/** Tiles that somebody else fetches. One that can't be had stays empty: a map without network is no fault. */
class TileLayer extends L.GridLayer {
  private isComplete = true;

  constructor(
    private readonly loadTile: TileLoader,
    options: L.GridLayerOptions,
  ) {
    super(options);
  }

  loadMissing(): void {
    if (this.isComplete) return;
    this.isComplete = true;
    this.redraw();
  }

  protected override createTile({ x, y, z }: L.Coords, done: L.DoneCallback): HTMLElement {
    const image = document.createElement('img');
    image.alt = '';
    this.loadTile(tileRequest(x, y, z)).then(
      (data) => {
        const address = URL.createObjectURL(new Blob([data]));
        image.onload = image.onerror = () => URL.revokeObjectURL(address);
        image.src = address;
        done(undefined, image);
      },
      () => (this.isComplete = false),
    );
    return image;
  }
}
