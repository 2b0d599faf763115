/**
 * None stands last but has the lowest value, 0.
 */
export enum EnumAbsencePriority {
  enum_absence_priority_low_id = 1,
  enum_absence_priority_standard_id = 2,
  enum_absence_priority_high_id = 3,
  enum_absence_priority_veryhigh_id = 4,
  enum_absence_priority_none_id = 0,
}
