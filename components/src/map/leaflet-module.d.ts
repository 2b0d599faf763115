/** The library's module has the types of the library. */
declare module 'leaflet/dist/leaflet-src.esm.js' {
  export * from 'leaflet';
}
