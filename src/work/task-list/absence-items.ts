import type { AbsenceType } from '../../core/entities/entity-types';
import { EnumAbsencePriority } from '../../core/entities/enums/resources/enum-absence-priority';
import { EnumTaskStatus } from '../../core/entities/enums/calls/enum-task-status';
import { EnumTourDataAbsence } from '../../core/entities/enums/resources/enum-tour-data-absence';
import { bgrToHex } from '../../core/utility/values/colours';
import type { AbsenceItem } from '../day/call-list-item';
import { CallListItemColor } from '../day/status-colors';
import type { ListedTour } from './listed-tours';

/** An absence type with its name in the user's language. */
export type TitledAbsenceType = AbsenceType & { readonly localizedTitle: string };

/** The days on which the technician is away. */
export function absenceItems(
  tours: readonly ListedTour[],
  absenceTypes: readonly TitledAbsenceType[],
  translate: (key: string) => string,
): AbsenceItem[] {
  return tours.filter(isAbsence).map(({ tour, tourIndex }) => {
    const type = absenceTypes.find(({ NR }) => NR === tour.Type) ?? unknownAbsence(translate);
    return {
      Type: 'absence',
      time: tour.Date,
      sequenceNumber: 0,
      tourIndex,
      status: EnumTaskStatus.task_status_entered,
      relations: [],
      disabled: false,
      readonly: true,
      data: { ...type, date: tour.Date, hexColor: bgrToHex(type.Color) ?? CallListItemColor.Absence },
    };
  });
}

function isAbsence({ tour: { Type = 0 } }: ListedTour): boolean {
  return Type >= EnumTourDataAbsence.tourdata_absence_01 && Type <= EnumTourDataAbsence.tourdata_absence_49;
}

function unknownAbsence(translate: (key: string) => string): TitledAbsenceType {
  return {
    NR: 0,
    AbsenceShort: '',
    Color: -1,
    localizedTitle: translate('oxel_full_day_absence_default_title'),
    Summary: '',
    LocalizationID: 'default_absence_tour_item',
    Priority: EnumAbsencePriority.enum_absence_priority_low_id,
    ResourceType: '',
  };
}
