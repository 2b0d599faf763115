/** The code of a field's type, shared by the entity model and the records of the web services. */
export enum DataType {
  TEnum = -2,
  TCustomType = -1,
  TString = 0,
  TInt = 1,
  TBool = 2,
  TFloat = 3,
  TDate = 4,
  TDateTime = 5,
  TGUID = 6,
  TTime = 7,
  TPhone = 8,
  TEmail = 9,
  TURL = 10,
  /** Metres. */
  TDistance = 11,
  /** Minutes. */
  TDuration = 12,
  TCurrency = 13,
  /** The `Id` of a `TranslationKey`. */
  TTranslation = 14,
}
