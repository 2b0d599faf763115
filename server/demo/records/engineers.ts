import { recordList } from './record-list';

const depot = {
  StartStreet: 'Werkstraße 4',
  StartPostalCode: '38999',
  StartCity: 'Lindhofen',
  StartGeoX: 1052300,
  StartGeoY: 5226100,
  EndStreet: 'Werkstraße 4',
  EndPostalCode: '38999',
  EndCity: 'Lindhofen',
  EndGeoX: 1052300,
  EndGeoY: 5226100,
};

export const engineers = recordList('Engineer', [
  { ...depot, Nr: 5, Id: 'R17', FirstName: 'Jana', Name: 'Albers', TeamNr: 12, LicensePLate: 'LH-JA 17' },
  { ...depot, Nr: 6, Id: 'S17', FirstName: 'Mirko', Name: 'Thom', TeamNr: 12, LicensePLate: 'LH-MT 18' },
  { ...depot, Nr: 7, Id: 'slow', FirstName: 'Edda', Name: 'Brink', TeamNr: 3, LicensePLate: 'LH-EB 19' },
  { ...depot, Nr: 8, Id: 'L17', FirstName: 'Piet', Name: 'Harms', TeamNr: 4, LicensePLate: 'LH-PH 20' },
]);
