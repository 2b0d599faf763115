import { entityTable } from '../entity-table';
import { dateTime, int, text } from '../field-kinds';

/** The technician resource; the active resource of the application is one `Engineer` record, and tours, calls and material postings point to engineers by `Nr`. */
export const EngineerTable = entityTable({
  idField: 'Nr',
  modifiedField: 'LastModified',
  addressGroups: {
    Start: {
      Street: 'StartStreet',
      PostalCode: 'StartPostalCode',
      City: 'StartCity',
      X: 'StartGeoX',
      Y: 'StartGeoY',
    },
    End: { Street: 'EndStreet', PostalCode: 'EndPostalCode', City: 'EndCity', X: 'EndGeoX', Y: 'EndGeoY' },
  },
  lookupFields: {
    RegionNr: { entity: 'Region', lookupProp: 'Nr' },
    TeamNr: { entity: 'Team', lookupProp: 'NR' },
  },
  fields: {
    Nr: int,
    FirstName: text(30),
    Name: text(30),
    RegionNr: int,
    StartStreet: text(80),
    StartPostalCode: text(10),
    StartCity: text(50),
    StartGeoX: int,
    StartGeoY: int,
    EndStreet: text(80),
    EndPostalCode: text(10),
    EndCity: text(50),
    EndGeoX: int,
    EndGeoY: int,
    LastModified: dateTime,
    Id: text(30),
    TeamNr: int,
    LicensePLate: text(20),
  },
});
